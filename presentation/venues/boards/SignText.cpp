#include "presentation/venues/boards/SignText.h"

#include <memory>

#include "engine/platform/Resources.h"

namespace presentation {

void SignText::Apply(engine::TextMesh& text, std::string_view font, bool depthTested) {
    const auto face = engine::Resources::Load<engine::Font>(font);
    if (!face) return;
    text.Face = face;
    text.Materials.clear();
    if (!depthTested) return;
    // All texts share it: each brings its letters along.
    static const std::shared_ptr<engine::Material> ink = [] {
        const auto shader = engine::Shader::Find("BrimvaleSignText");
        return shader ? std::make_shared<engine::Material>(shader, "Brimvale sign text") : nullptr;
    }();
    if (ink) text.SetMaterial(ink);
}

} // namespace presentation
