#pragma once

#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/menu/Element.h"
#include "presentation/widgets/ArtDrawings.h"

namespace engine {
class ResourceRequest;
}

namespace presentation {

/// A symbol of the menus: the picture "UiArt/" + name where there is one, else a vector drawing in an ink. A picture
/// ignores an opaque ink, and shows pale in a faded one.
///
///     row.Add<AppArt>(".career-cup", "trophy", AppVisuals::Gold);
class AppArt : public engine::menu::Element {
public:
    using Picture = std::shared_ptr<engine::Texture>;

    /// A deferred one does not look for its picture: its maker hands that to `ApplyPainted`.
    explicit AppArt(std::string_view name, const engine::Color& ink = engine::Color::White, const KitInks& kit = {},
                    bool isDeferred = false);
    static std::shared_ptr<AppArt> Deferred(std::string_view name, const engine::Color& ink, const KitInks& kit = {});

    /// The name of its drawing.
    const std::string& Symbol() const { return _symbol; }
    /// The drawing that stands for a name: "crest" for "shield-3".
    static std::string_view Family(std::string_view name);
    /// Nothing when the picture has not been looked for yet; null when there is none.
    static std::optional<Picture> TryPainted(std::string_view name);
    /// Loads the picture in the background, for `TryPainted`. Null while too many others are on their way.
    static std::shared_ptr<engine::ResourceRequest> RequestPainted(std::string_view name, std::size_t concurrentLimit);

    /// Colours the picture, or the drawing of a star.
    AppArt& Tinted(const engine::Color& tint);
    /// For good; null changes nothing.
    void ApplyPainted(const Picture& picture);

private:
    void Draw(engine::menu::VectorPainter& painter) const;

    std::string _symbol;
    engine::Color _ink;
    KitInks _kit;
    std::optional<engine::Color> _tint;
};

} // namespace presentation
