#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"
#include "engine/text/Font.h"
#include "engine/text/TextMesh.h"

namespace presentation {

/// Prints the text of its node onto the cloth behind it, in the cloth's light and folds. Characters that no font has
/// are left out.
class LocalBannerInk final : public engine::Component {
public:
    /// Metres, from the text.
    struct Cloth {
        float Aside = 0.0f;
        float Top = 0.0f;
        float Width = 0.0f;
        float Height = 0.0f;
    };

    /// Once; the text itself is no longer drawn. The cloth hangs `depth` behind it. The letters shrink to fit
    /// `printable`, where 0 sets no limit.
    void Bind(engine::TextMesh& text, const Cloth& cloth, float depth, engine::Vec2 printable, float folds);
    /// After the text or its colour has changed.
    void Reprint();

private:
    void Refresh(const engine::Font& rebuilt);

    engine::Ref<engine::TextMesh> _source;
    std::shared_ptr<engine::Font> _font;
    std::shared_ptr<engine::Material> _ink;
    std::shared_ptr<engine::Mesh> _mesh;
    engine::Vec2 _printable;
    base::Subscription _listening;
    bool _rebuilding = false;
};

} // namespace presentation
