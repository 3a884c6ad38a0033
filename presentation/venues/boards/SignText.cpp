/*
 * Creates centred text nodes and gives them their font and material; Create sets up the text and
 * leaves both of these to Apply, which also works on existing texts.
 */
#include "presentation/venues/boards/SignText.h"

#include <memory>
#include <utility>

#include "engine/platform/Resources.h"

namespace presentation {

engine::TextMesh& SignText::Create(engine::Node& parent, std::string name, engine::Vec3 at, float characterSize,
                                   const engine::Color& ink, std::string_view font, int points) {
    engine::Node& node = engine::Node::Create(std::move(name), &parent);
    node.SetLocalPosition(at);
    auto& text = node.Add<engine::TextMesh>();
    text.FontSize = points;
    text.CharacterSize = characterSize;
    text.Anchor = engine::TextAnchor::MiddleCenter;
    text.Tint = ink;
    text.Shadows = engine::ShadowMode::Off;
    Apply(text, font);
    return text;
}

void SignText::Apply(engine::TextMesh& text, std::string_view font, bool depthTested) {
    const auto face = engine::Resources::Load<engine::Font>(font);
    // Returning before anything is touched leaves a text its former font and materials.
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
