/*
 * Makes the hall's texts and fits those on cloth to the cloth behind them. Label looks its kind up
 * in Banners, turns the cloth's place into one relative to the text and hands it to
 * LocalBannerInk; a kind that is not listed stays a plain text. SewName does the same for a flag,
 * with fixed measures in the flag's own units.
 */
#include <algorithm>

#include "app/catalogues/ClubIdentity.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/venues/boards/SignText.h"
#include "presentation/venues/gym/HallSponsors.h"
#include "presentation/venues/gym/LocalBannerInk.h"
#include "presentation/venues/gym/LocalGym.h"

namespace presentation {

using engine::Color;
using engine::Node;
using engine::TextMesh;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr std::string_view TitleFont = "Fonts/Graduate-Regular";
constexpr int FontSize = 96;
// The Z of the end wall's cloth in the hall, from which Label takes the depth behind a text.
constexpr float EndWallClothZ = 18.35f;

/// The cloth that a kind of label is printed on. Metres.
struct Banner {
    std::string_view Kind;
    Vec2 Size;
    float CenterY;
    // Smaller than Size, to leave a margin: the title may fill 4.5 of 5.0 across, 0.25 free on
    // each side.
    Vec2 Printable;
    /// Behind the text; those without it hang on the end wall.
    std::optional<float> Depth = std::nullopt;
};

// Found by the exact kind. The title and the presenting line lie on the same cloth, so their Size
// and CenterY must stay equal.
constexpr auto Banners = std::to_array<Banner>({
    {"title", {5.0f, 1.1f}, 3.02f, {4.5f, 0.62f}},
    {"presenting", {5.0f, 1.1f}, 3.02f, {3.6f, 0.16f}},
    {"left-wall", {1.6f, 3.1f}, 3.65f, {1.28f, 1.9f}, 0.06f},
    {"left-pennant", {1.55f, 2.13f}, 4.28f, {1.24f, 1.24f}},
    {"right-pennant", {1.55f, 2.13f}, 4.28f, {1.24f, 1.24f}},
});

TextMesh& HangText(Node& parent, std::string name, std::string words, Vec3 position, float characterSize,
                   const Color& color, std::string_view font) {
    auto& text = SignText::Create(parent, std::move(name), position, characterSize, color, font, FontSize);
    text.Text = std::move(words);
    return text;
}

} // namespace

TextMesh& LocalGym::Label(Node& parent, std::string_view words, std::string_view kind, Vec3 position,
                          float characterSize, const Color& color, float yaw) {
    TextMesh& text = HangText(parent, "Local " + std::string(kind), std::string(words), position, characterSize, color,
                              kind == "title" ? TitleFont : SignText::Display);
    text.Owner().SetLocalRotation(engine::Quaternion::AngleAxis(yaw, engine::Up));
    const auto banner = std::ranges::find(Banners, kind, &Banner::Kind);
    if (banner == Banners.end()) return text;
    // The top edge is measured from the text. The title's cloth ends at 3.02 + 0.55 = 3.57, so a
    // text at Y 3.1 has it 0.47 above. CenterY and EndWallClothZ are places in the hall, so
    // position must be given in the same space.
    const LocalBannerInk::Cloth cloth{0.0f, banner->CenterY + banner->Size.Y / 2.0f - position.Y, banner->Size.X,
                                      banner->Size.Y};
    text.Owner().Add<LocalBannerInk>().Bind(text, cloth, banner->Depth.value_or(EndWallClothZ - position.Z),
                                            banner->Printable, 0.0f);
    return text;
}

std::string_view LocalGym::Pennant(bool left) {
    if (GraphicsTier::AllSponsors()) return HallSponsors::Banner(left);
    return left ? "COMMUNITY\nBUILDS\nCHAMPIONS" : "GOOD\nPLAYERS\nBETTER\nPEOPLE";
}

void LocalGym::SewName(Node& flag, const Color& cloth, std::string_view name) {
    constexpr float Depth = 0.007f, Width = 0.88f;
    // Exactly 0.65 still gets white thread; only a brighter cloth gets navy.
    const Color thread = LocalLook::Luminance(cloth) > 0.65f ? Navy : Color::White;
    TextMesh& text = HangText(flag, "Club flag name", app::ClubIdentity::UpperName(name), {0.0f, -0.43f, -Depth},
                              0.014f, thread, SignText::Display);
    // The cloth is 1.5 high about the flag's origin: the text sits at -0.43 and the top edge 1.18
    // above it, at 0.75. FlagFolds is also the cloth's fold strength in HangFlag, so lettering and
    // cloth are given the same folds.
    text.Owner().Add<LocalBannerInk>().Bind(text, {0.0f, 1.18f, 1.05f, 1.5f}, Depth, {Width, 0.0f}, FlagFolds);
}

} // namespace presentation
