#pragma once

#include "engine/menu/Element.h"

namespace engine::menu {

/// A picture; `image` in a sheet. It has no size of its own. Every element can show one too: see `Style::Picture`.
class Image : public Element {
public:
    explicit Image(std::shared_ptr<Texture> picture = {}, Fit fit = Fit::Contain) : Element("image") {
        Set(&Style::PictureFit, fit);
        SetPicture(std::move(picture));
    }

    /// Null shows nothing, and so does a texture that has been released.
    void SetPicture(std::shared_ptr<Texture> picture) { Set(&Style::Picture, std::move(picture)); }
};

} // namespace engine::menu
