/*
 * Lays out a text as textured quads in the node's plane and hands them to the draw list, one batch
 * for each page of the layout. `Collect` asks `Bounds`, which runs `Update` to measure and lay out
 * the text anew, then skips what no view sees. Layout units are pixels with Y down; they become
 * metres with Y up only when bounds and corners are computed.
 */
#include "engine/text/TextMesh.h"

#include "engine/gpu/DrawList.h"
#include "engine/render/Texture.h"
#include "engine/scene/Node.h"

namespace engine {

struct TextMesh::Built {
    std::shared_ptr<const TextLayout> Layout;
    Vec2 Offset;
    /// One for each page of the layout: the same material reads them all.
    std::vector<Values> Pages;
};

namespace {

/// Where the text's upper left corner lies when the anchor is the origin; Y counts down.
Vec2 OffsetOf(TextAnchor anchor, Vec2 size) {
    // Anchors count in rows of three: the remainder is the column, the quotient the row. Number 4
    // with a size of 200 by 50 gives (-100, -25), which centres the text on the origin.
    const int place = static_cast<int>(anchor);
    return {size.X * -0.5f * static_cast<float>(place % 3), size.Y * -0.5f * static_cast<float>(place / 3)};
}

} // namespace

const TextMesh::Built& TextMesh::Update() const {
    if (!_built) _built = std::make_shared<Built>();
    TextStyle style;
    style.Face = Face;
    style.Size = static_cast<float>(FontSize);
    style.LineSpacing = LineSpacing;
    // Aligned to the left, centre or right; the height is this mesh's own matter.
    style.Anchor = static_cast<TextAnchor>(static_cast<int>(Anchor) % 3);
    const Vec2 size = TextService::Measure(Text, style);
    _built->Layout = TextService::Lay(Text, style, size);
    _built->Offset = OffsetOf(Anchor, size);
    return *_built;
}

Bounds TextMesh::Bounds() const {
    const Built& built = Update();
    const float metres = CharacterSize * 0.1f;
    const Vec2 half = built.Layout->Size * (0.5f * metres);
    // With `CharacterSize` 1, 200 pixels are 20 metres, so `half.X` is 10. Anchored in the centre
    // the offset is -10 metres and the middle lands on 0.
    const Vec2 center = built.Offset * metres + half;
    return engine::Bounds{{center.X, -center.Y, 0.0f}, {half.X, half.Y, 0.0f}}.Moved(Owner().LocalToWorld());
}

void TextMesh::Collect(DrawList& list) {
    if (Text.empty()) return;
    const engine::Bounds bounds = Bounds();
    if (!list.ViewsOf(bounds, ShadowMode::Off)) return;
    // `_built` is filled by the call to `Bounds` above, so that has to come first.
    Built& built = *_built;
    const TextLayout& layout = *built.Layout;
    const auto& face = Face ? Face : engine::Font::Default();
    const std::shared_ptr<engine::Material> look = Material() ? Material() : face ? face->Material() : nullptr;
    if (!look) return;

    const Matrix4& place = Owner().LocalToWorld();
    const float metres = CharacterSize * 0.1f;
    const Color tint = Tint.Linear();
    // Sized before the loop, since the list is given pointers to the elements and growing later
    // would move them.
    built.Pages.resize(layout.Pages.size());
    // Shared by all text meshes to reuse their memory, so only one `Collect` may run at a time.
    static std::vector<FreshVertex> vertices;
    static std::vector<std::uint32_t> triangles;
    for (std::uint32_t page = 0; page < layout.Pages.size(); ++page) {
        built.Pages[page] = Overrides;
        built.Pages[page].Set("_MainTex", layout.Pages[page]);
        vertices.clear();
        triangles.clear();
        for (const TextLayout::Quad& quad : layout.Quads) {
            if (quad.Page != page) continue;
            const Rect at = quad.Place.Moved(built.Offset);
            const auto first = static_cast<std::uint32_t>(vertices.size());
            const auto corner = [&](float x, float y, float u, float v) {
                vertices.push_back({place.Point({x * metres, -y * metres, 0.0f}), {u, v}, tint});
            };
            // Y counts down in the layout but up in the page, so the lower edge `YMax` takes the
            // lower `Uv.Y`.
            corner(at.X, at.YMax(), quad.Uv.X, quad.Uv.Y);
            corner(at.X, at.Y, quad.Uv.X, quad.Uv.YMax());
            corner(at.XMax(), at.Y, quad.Uv.XMax(), quad.Uv.YMax());
            corner(at.XMax(), at.YMax(), quad.Uv.XMax(), quad.Uv.Y);
            // Corners run bottom left, top left, top right, bottom right. The second quad starts
            // at 4 and gives 4 5 6 and 4 6 7.
            for (const std::uint32_t v : {0u, 1u, 2u, 0u, 2u, 3u}) triangles.push_back(first + v);
        }
        list.Add(*this, *look, vertices, triangles, bounds, &built.Pages[page]);
    }
}

} // namespace engine
