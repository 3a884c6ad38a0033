/*
 * Turns a text into a mesh of small cells that a cloth shader can bend, and draws it in place of
 * the text. Bind sets up the material and the mesh once, hides the text and listens for rebuilt
 * fonts. Reprint picks the font and leads to Refresh, which lays out the lines, scales them and
 * replaces the mesh. A rebuilt font also leads to Refresh, as the letters may then lie elsewhere
 * in its atlas. The mesh holds its own copy of the letters and their colour, so Reprint has to
 * follow a change.
 */
#include "presentation/venues/gym/LocalBannerInk.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <sstream>

#include "engine/render/Texture.h"
#include "engine/scene/Node.h"
#include "engine/text/Characters.h"
#include "engine/text/TextShaper.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/gym/LocalGymMaterials.h"

namespace presentation {

using engine::Font;
using engine::MeshData;
using engine::Vec2;
using engine::Vec4;

namespace {

constexpr const char* PrintName = "Cloth print";
constexpr float LineSpacing = 1.15f;
/// Metres: the most that a cell of a letter measures, and the room that the shader has for moving it.
constexpr float InkCell = 0.035f, BoundsSlack = 0.25f;

/// Of a line, in pixels of the font.
float WidthOf(std::string_view line, Font& font, int size) {
    float width = 0.0f;
    for (const char32_t character : engine::Characters(line))
        if (const auto glyph = font.GlyphOf(character, size)) width += glyph->Advance;
    return width;
}

/// The font that can write most of a text; its own where no other does better.
std::shared_ptr<Font> FontFor(const engine::TextMesh& text) {
    const auto missing = [&](const std::shared_ptr<Font>& font) {
        return std::ranges::count_if(engine::Characters(text.Text), [&](char32_t character) {
            return character > U' ' && !font->GlyphOf(character, text.FontSize);
        });
    };
    if (!text.Face) return nullptr;
    std::shared_ptr<Font> best = text.Face;
    auto least = missing(best);
    for (const auto& other : engine::FallbackFonts()) {
        if (least == 0) break;
        // A font has to lack fewer characters to win, so on a tie the earlier one stays: with 3, 3
        // and 1 missing, the third is taken.
        if (const auto lacks = missing(other); lacks < least) {
            best = other;
            least = lacks;
        }
    }
    return best;
}

/// Centred lines of letters, in pixels of the font.
struct Block {
    struct Letter {
        Font::Glyph Shape;
        Vec2 Pen;
    };
    std::vector<Letter> Letters;
    float Width = 0.0f;
    // Starting the wrong way round lets the first letter set both, and an empty block shows itself
    // by Top being below Bottom.
    float Top = -std::numeric_limits<float>::infinity();
    float Bottom = std::numeric_limits<float>::infinity();
};

Block Lay(const std::string& text, Font& font, int size) {
    Block block;
    float baseline = 0.0f;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        const float width = WidthOf(line, font, size);
        float pen = -width / 2.0f;
        for (const char32_t character : engine::Characters(line)) {
            const auto glyph = font.GlyphOf(character, size);
            if (!glyph) continue;
            block.Letters.push_back({*glyph, {pen, baseline}});
            block.Top = std::max(block.Top, baseline + glyph->Top);
            block.Bottom = std::min(block.Bottom, baseline + glyph->Bottom);
            pen += glyph->Advance;
        }
        block.Width = std::max(block.Width, width);
        // An empty line moves down as well: at size 100 each line lies 115 pixels below the last.
        baseline -= LineSpacing * static_cast<float>(size);
    }
    return block;
}

/// Metres for a pixel of the font.
float ScaleOf(const Block& block, float characterSize, Vec2 printable) {
    // One scale for both directions, and the limits can only lower it: a character size of 0.05
    // gives 0.005 m a pixel, so 400 pixels take 2 m, and a printable width of 1.6 m brings it down
    // to 0.004. The checks on the block keep an empty one out of the division.
    float scale = characterSize / 10.0f;
    if (printable.X > 0.0f && block.Width > 0.0f) scale = std::min(scale, printable.X / block.Width);
    if (printable.Y > 0.0f && block.Top > block.Bottom)
        scale = std::min(scale, printable.Y / (block.Top - block.Bottom));
    return scale;
}

// A letter 0.08 m wide gets 3 cells, and one without any width still gets 1, so AddLetter does not
// divide by zero.
std::uint32_t CellsIn(float metres) { return static_cast<std::uint32_t>(std::max(1.0f, std::ceil(metres / InkCell))); }

void AddLetter(MeshData& print, const Font::Glyph& glyph, Vec2 pen, float scale) {
    const Vec2 corner = (pen + Vec2{glyph.Left, glyph.Bottom}) * scale;
    const Vec2 size = Vec2{glyph.Right - glyph.Left, glyph.Top - glyph.Bottom} * scale;
    const std::uint32_t columns = CellsIn(size.X), rows = CellsIn(size.Y);
    for (std::uint32_t row = 0; row <= rows; ++row)
        for (std::uint32_t column = 0; column <= columns; ++column) {
            const float across = static_cast<float>(column) / static_cast<float>(columns);
            const float up = static_cast<float>(row) / static_cast<float>(rows);
            const auto here = static_cast<std::uint32_t>(print.Positions.size()), above = here + columns + 1;
            print.Positions.push_back({corner.X + across * size.X, corner.Y + up * size.Y, 0.0f});
            // Blended from all four corners and not from a plain range of left and right, so that
            // a glyph stored turned in the atlas comes out upright too.
            print.Uv[0].emplace_back(Vec2::Lerp(Vec2::Lerp(glyph.BottomLeft, glyph.BottomRight, across),
                                                Vec2::Lerp(glyph.TopLeft, glyph.TopRight, across), up));
            // The last row and column only close the cells before them. With 3 columns a row has 4
            // vertices, so above is here + 4.
            if (row == rows || column == columns) continue;
            for (const std::uint32_t vertex : {here, above, here + 1, here + 1, above, above + 1})
                print.SubMeshes[0].push_back(vertex);
        }
}

MeshData Print(const engine::TextMesh& text, Font& font, Vec2 printable) {
    const Block block = Lay(text.Text, font, text.FontSize);
    const float scale = ScaleOf(block, text.CharacterSize, printable);
    // Without letters this adds two opposite infinities, but then no letter uses the result.
    const Vec2 middle{0.0f, (block.Top + block.Bottom) / 2.0f};
    MeshData print;
    print.SubMeshes.resize(1);
    for (const Block::Letter& letter : block.Letters) AddLetter(print, letter.Shape, letter.Pen - middle, scale);
    print.Normals.assign(print.Positions.size(), -engine::Forward);
    print.Colors.assign(print.Positions.size(), text.Tint);
    return print;
}

/// Holds a flag up while it lives.
class Raised {
public:
    explicit Raised(bool& flag) : _flag(flag) { _flag = true; }
    ~Raised() { _flag = false; }

private:
    bool& _flag;
};

} // namespace

void LocalBannerInk::Bind(engine::TextMesh& text, const Cloth& cloth, float depth, Vec2 printable, float folds) {
    _source = text;
    _printable = printable;

    // The text's node must have a parent, whose resources keep the material and the mesh.
    auto& owner = PresentationResources::For(*text.Owner().Parent());
    _ink = owner.Own(std::make_shared<engine::Material>(engine::Shader::Find("BrimvaleArt/Local/ClothInk"), PrintName));
    _ink->Set("_Pennant", cloth.Height < 2.5f && cloth.Width < 2.0f ? 1.0f : 0.0f);
    _ink->Set("_Cloth", Vec4{cloth.Aside, cloth.Top, cloth.Width, cloth.Height});
    _ink->Set("_Depth", depth);
    _ink->Set("_FoldStrength", folds);
    LocalGymMaterials::Weave(*_ink);

    _mesh = owner.Own(std::make_shared<engine::Mesh>(PrintName));
    engine::Node::Create(PrintName, &text.Owner()).Add<engine::MeshRenderer>(_mesh, _ink).Shadows =
        engine::ShadowMode::Off;
    text.SetEnabled(false);
    _listening = Font::Rebuilt().Add([this](const Font& rebuilt) { Refresh(rebuilt); });
    Reprint();
}

void LocalBannerInk::Reprint() {
    if (!_source) return;
    // The chosen font goes back into the text, so the next Reprint starts from it and not from the
    // first face.
    _source->Face = _font = FontFor(*_source);
    if (_font) Refresh(*_font);
}

void LocalBannerInk::Refresh(const Font& rebuilt) {
    // Rebuilt fonts of other texts arrive here as well and are ignored. The flag stops a rebuild
    // that Prepare itself sets off from coming back in.
    if (!_source || &rebuilt != _font.get() || _rebuilding) return;
    const Raised rebuilding(_rebuilding);
    _font->Prepare(_source->Text, _source->FontSize);
    // Read after Prepare, so that the texture, the texel size and the glyphs that Print looks up
    // belong to the same atlas.
    const auto& atlas = _font->Atlas();
    _ink->SetTexture(atlas);
    _ink->Set("_Texel", Vec4{1.0f / static_cast<float>(atlas->Width()), 1.0f / static_cast<float>(atlas->Height())});

    _mesh->Edit() = Print(*_source, *_font, _printable);
    const engine::Bounds letters = _mesh->Data().ComputeBounds();
    // The shader moves the flat letters, so the box grows by 0.25 m to each side; a tight one
    // could have them culled while they are in view.
    _mesh->SetBounds({letters.Center, letters.Extents + engine::One * BoundsSlack});
}

} // namespace presentation
