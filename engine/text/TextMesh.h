#pragma once

#include <memory>
#include <string>

#include "engine/render/Renderer.h"
#include "engine/text/Font.h"
#include "engine/text/TextService.h"

namespace engine {

/// A text in the world, in the plane Z = 0 of its node, read by an eye that looks along +Z. Its material is the font's
/// own unless `Materials` names another; that one gets the font's atlas as "_MainTex".
class TextMesh : public Renderer {
public:
    std::string Text;
    std::shared_ptr<engine::Font> Face;
    /// Pixels of a glyph; more are sharper, not larger: one is a tenth of `CharacterSize`.
    int FontSize = 48;
    /// Metres for ten pixels of the font.
    float CharacterSize = 1.0f;
    /// Which point of the text lies on the node; its left, centre or right also aligns the lines.
    TextAnchor Anchor = TextAnchor::UpperLeft;
    float LineSpacing = 1.0f;
    Color Tint = Color::White;

    engine::Bounds Bounds() const override;
    void Collect(DrawList& list) override;

private:
    struct Built;

    const Built& Update() const;
    mutable std::shared_ptr<Built> _built;
};

} // namespace engine
