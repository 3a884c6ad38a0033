/*
 * Collects flat shapes as one run of vertices and indices, cut into batches that are drawn in
 * order. Fills, pictures, sliced pictures and text all become quads that go through one function,
 * which applies the current matrix and the opacity and extends the last batch where texture, clip
 * and mask allow. Matrix, Clip and Mask are read when a shape is added, so they have to be set
 * before it. A group is closed by rewriting its batches into several blending passes.
 */
#include "engine/gui/Canvas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "engine/render/Texture.h"
#include "engine/text/TextService.h"

namespace engine {

namespace {

// Two triangles that share the diagonal from the top left to the bottom right.
constexpr std::array<std::uint32_t, 6> Corners{0, 1, 2, 0, 2, 3};
/// Tells the shader to leave the batch's texture out.
constexpr Vec2 NoTexture{-1000.0f, 0.0f};
/// Pixels.
constexpr float SmallestGround = 100'000.0f;

/// Clockwise from the top left.
std::array<Canvas::Vertex, 4> Quad(const Rect& area, const Rect& uv, Color32 tint) {
    // Y grows downwards here but upwards in the texture, so the top edge takes YMax.
    return {{{{area.X, area.Y}, {uv.X, uv.YMax()}, tint},
             {{area.XMax(), area.Y}, {uv.XMax(), uv.YMax()}, tint},
             {{area.XMax(), area.YMax()}, {uv.XMax(), uv.Y}, tint},
             {{area.X, area.YMax()}, {uv.X, uv.Y}, tint}}};
}

/// Whole pixels.
Rect Around(std::span<const Canvas::Vertex> vertices) {
    // Needs at least one vertex. Rounds outwards: 1.2 to 3.5 becomes 1 to 4.
    Vec2 low = vertices.front().At, high = low;
    for (const Canvas::Vertex& vertex : vertices) {
        low = {std::min(low.X, vertex.At.X), std::min(low.Y, vertex.At.Y)};
        high = {std::max(high.X, vertex.At.X), std::max(high.Y, vertex.At.Y)};
    }
    low = {std::floor(low.X), std::floor(low.Y)};
    return {low.X, low.Y, std::ceil(high.X) - low.X, std::ceil(high.Y) - low.Y};
}

bool IsLarge(std::span<const Canvas::Vertex> shape) {
    if (shape.empty()) return false;
    const Vec2 size = Around(shape).Size();
    return size.X * size.Y >= SmallestGround;
}

} // namespace

void Canvas::Clear() {
    _vertices.clear();
    _indices.clear();
    _batches.clear();
    _group.reset();
    Matrix = {};
    Clip.reset();
    Mask.reset();
}

Canvas::Batch& Canvas::BatchFor(const std::shared_ptr<Texture>& texture, bool isGround) {
    // Never reaches back past the start of an open group, because Fade changes every batch from
    // there on and would catch shapes drawn before it.
    const bool hasLast = _batches.size() > (_group ? _group->FirstBatch : 0) && _batches.back().Mix == Mixing::Over;
    if (hasLast && _batches.back().IsGround == isGround && _batches.back().Clip == Clip &&
        _batches.back().Mask == Mask) {
        Batch& last = _batches.back();
        // Untextured shapes carry NoTexture, so they can share a batch with any one texture. A
        // fill, picture A and a small fill make one batch, and picture B starts the next. Only the
        // last batch is looked at, which keeps the order of painting.
        if (!last.Texture) last.Texture = texture;
        if (!texture || last.Texture == texture) return last;
    }
    return _batches.emplace_back(Batch{.Texture = texture,
                                       .Clip = Clip,
                                       .Mask = Mask,
                                       .From = static_cast<std::uint32_t>(_indices.size()),
                                       .IsGround = isGround});
}

void Canvas::Add(const std::shared_ptr<Texture>& texture, std::span<const Vertex> vertices,
                 std::span<const std::uint32_t> indices, float opacity) {
    const bool isPlain = !texture;
    // Comes before the indices are appended, since a new batch takes their present number as its
    // start.
    BatchFor(texture, isPlain && IsLarge(vertices)).Count += static_cast<std::uint32_t>(indices.size());
    const std::size_t firstVertex = _vertices.size(), firstIndex = _indices.size();
    _vertices.insert(_vertices.end(), vertices.begin(), vertices.end());
    _indices.insert(_indices.end(), indices.begin(), indices.end());

    const Affine2 matrix = Matrix;
    // Opacity 1 gives 256, which leaves alpha as it is: (255 * 256 + 128) >> 8 is 255. At 0.5 it
    // becomes 128. Expects 0 to 1.
    const auto share = static_cast<unsigned>(opacity * 256.0f);
    for (Vertex& vertex : std::span(_vertices).subspan(firstVertex)) {
        vertex.At = matrix.Point(vertex.At);
        if (isPlain) vertex.Uv = NoTexture;
        vertex.Tint.A = static_cast<std::uint8_t>((vertex.Tint.A * share + 128) >> 8);
    }
    // The given indices count from the shape's own first vertex.
    for (std::uint32_t& index : std::span(_indices).subspan(firstIndex))
        index += static_cast<std::uint32_t>(firstVertex);
}

// Groups do not nest: a second call before Fade replaces the first.
void Canvas::BeginGroup() { _group = Group{_vertices.size(), _batches.size()}; }

// Without a picture of its own, which would make a phone's graphics card store and load the screen each time: first the
// background is dimmed by as much as the group hides of it, then the layers are added from front to back, each with the
// share that those before it have left.
void Canvas::Fade(float opacity) {
    // Throws when no group is open, and closes the group even if it turns out empty.
    const auto [firstVertex, first] = std::exchange(_group, std::nullopt).value();
    if (firstVertex == _vertices.size()) return;
    const std::size_t last = _batches.size();
    const Rect area = Around(std::span(_vertices).subspan(firstVertex));
    const auto share = static_cast<int>(std::lround(std::clamp(opacity, 0.0f, 1.0f) * 255.0f));

    // For layers A and B the batches end up as SetShare, A, B, AddShare, Dim, B, A, SetShare. A
    // and B come first with TakeShare and again, reversed, with Under; the rest are veils over the
    // whole area.
    for (Batch& layer : std::span(_batches).subspan(first)) layer.Mix = Mixing::TakeShare;
    _batches.push_back(Veil(area, 255 - share, Mixing::AddShare));
    _batches.push_back(Veil(area, share, Mixing::Dim));
    // The condition is tested before the step down, so the loop also ends properly when `first` is
    // 0.
    for (std::size_t layer = last; layer-- > first;) _batches.push_back(Reversed(_batches[layer]));
    _batches.push_back(Veil(area, 255, Mixing::SetShare));
    // Inserted last, as it shifts the positions that the loop above uses. Its indices lie behind
    // those of the batches it precedes, so `From` does not rise along the list.
    _batches.insert(_batches.begin() + static_cast<std::ptrdiff_t>(first), Veil(area, share, Mixing::SetShare));
}

// Appends the corners but leaves placing the batch to the caller. The area comes from vertices
// already transformed, so Matrix is not applied again. The Clip in force when Fade is called
// applies.
Canvas::Batch Canvas::Veil(const Rect& area, int alpha, Mixing mix) {
    const Batch veil{nullptr, Clip, std::nullopt, static_cast<std::uint32_t>(_indices.size()), Corners.size(), mix};
    for (const std::uint32_t corner : Corners)
        _indices.push_back(static_cast<std::uint32_t>(_vertices.size()) + corner);
    for (const Vertex& corner : Quad(area, {}, {0, 0, 0, static_cast<std::uint8_t>(alpha)}))
        _vertices.push_back({corner.At, NoTexture, corner.Tint});
    return veil;
}

// Within a layer the triangles must run from front to back too: 0 1 2 0 2 3 becomes 3 2 0 2 1 0.
// The vertices are shared with the first pass.
Canvas::Batch Canvas::Reversed(Batch batch) {
    const std::uint32_t from = std::exchange(batch.From, static_cast<std::uint32_t>(_indices.size()));
    // Grows before the spans are taken, since growing may move the storage.
    _indices.resize(_indices.size() + batch.Count);
    std::ranges::reverse_copy(std::span(_indices).subspan(from, batch.Count), _indices.begin() + batch.From);
    batch.Mix = Mixing::Under;
    return batch;
}

void Canvas::Fill(const Rect& area, const Color& color) { Add(nullptr, Quad(area, {}, color), Corners); }

void Canvas::Draw(const Rect& area, const std::shared_ptr<Texture>& texture, const Color& tint, const Rect& uv) {
    Add(texture, Quad(area, uv, tint), Corners);
}

void Canvas::DrawSliced(const Rect& area, const std::shared_ptr<Texture>& texture, const Vec4& border,
                        const Color& tint) {
    if (!texture) return;
    const auto width = static_cast<float>(texture->Width()), height = static_cast<float>(texture->Height());
    // In an area smaller than its corners, they shrink together.
    const float across = std::min(1.0f, area.Width / std::max(border.X + border.Y, 1e-3f));
    // Borders of 10 and 10 in a height of 10 give 0.5. The small minimum avoids dividing by zero
    // without borders.
    const float down = std::min(1.0f, area.Height / std::max(border.Z + border.W, 1e-3f));
    // The border holds left, right, top and bottom in X, Y, Z and W.
    const std::array<float, 4> x{area.X, area.X + border.X * across, area.XMax() - border.Y * across, area.XMax()};
    const std::array<float, 4> y{area.Y, area.Y + border.Z * down, area.YMax() - border.W * down, area.YMax()};
    const std::array<float, 4> u{0.0f, border.X / width, 1.0f - border.Y / width, 1.0f};
    // Runs from 1 at the top to 0 at the bottom, which is why the height of a part is v[row] -
    // v[row + 1].
    const std::array<float, 4> v{1.0f, 1.0f - border.Z / height, border.W / height, 0.0f};
    for (std::size_t row = 0; row < 3; ++row)
        for (std::size_t column = 0; column < 3; ++column) {
            // Parts vanish where a border is 0 or the corners use up the area, and are then left
            // out.
            const Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            if (part.Width > 0.0f && part.Height > 0.0f)
                Draw(part, texture, tint, {u[column], v[row + 1], u[column + 1] - u[column], v[row] - v[row + 1]});
        }
}

// Rounds the place with the matrix's offset included, then takes the offset off because Add
// applies it again: 10.3 with offset 0.5 becomes 10.5 and lands on 11.
void Canvas::Draw(const TextLayout& text, Vec2 at, const Color& tint) {
    // Letters are drawn for whole pixels. Where nothing turns or scales them, that is where they go.
    if (Matrix.A == 1.0f && Matrix.B == 0.0f && Matrix.C == 0.0f && Matrix.D == 1.0f)
        at = {std::round(at.X + Matrix.X) - Matrix.X, std::round(at.Y + Matrix.Y) - Matrix.Y};
    for (const TextLayout::Quad& quad : text.Quads) Draw(quad.Place.Moved(at), text.Pages[quad.Page], tint, quad.Uv);
}

} // namespace engine
