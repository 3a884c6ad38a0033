/*
 * Builds the GUI styles of the match display from painted rounded surfaces. Each colour set goes
 * through Rounded to become a texture, Plated puts that texture and a matching border on a style,
 * and Pressable then gives buttons their own hover and active looks. The corner radii depend on
 * the scale given to the constructor, so another scale needs a new theme.
 */
#include "presentation/hud/skin/CourtHudTheme.h"

#include "engine/render/Texture.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSurface.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Gui;
using engine::GuiStyle;

struct PlateColours {
    Color Top;
    Color Bottom;
    Color Rim;
};

constexpr PlateColours PanelSurface{
    {0.07f, 0.19f, 0.40f, 0.97f}, {0.04f, 0.11f, 0.27f, 0.97f}, {0.30f, 0.52f, 0.86f, 0.55f}};
constexpr PlateColours ButtonSurface{{0.22f, 0.56f, 0.98f}, {0.09f, 0.34f, 0.80f}, {0.62f, 0.84f, 1.0f, 0.9f}};
constexpr PlateColours ButtonHover{{0.30f, 0.63f, 1.0f}, {0.12f, 0.40f, 0.86f}, {0.70f, 0.88f, 1.0f, 0.95f}};
constexpr PlateColours ButtonActive{{1.0f, 0.8f, 0.24f}, {0.95f, 0.58f, 0.10f}, {1.0f, 0.94f, 0.62f}};
constexpr PlateColours TileSurface{{1.0f, 1.0f, 1.0f}, {0.74f, 0.74f, 0.78f}, {1.0f, 1.0f, 1.0f, 0.85f}};
// Equal colours and a rim of alpha 0 leave a flat shape, so a tint is the only colour seen.
constexpr PlateColours PillSurface{{1.0f, 1.0f, 1.0f}, {1.0f, 1.0f, 1.0f}, {1.0f, 1.0f, 1.0f, 0.0f}};
constexpr PlateColours GlassSurface{
    {0.14f, 0.30f, 0.46f, 0.82f}, {0.05f, 0.14f, 0.25f, 0.92f}, {0.61f, 0.85f, 1.0f, 0.42f}};
constexpr PlateColours BackdropSurface{
    {0.06f, 0.14f, 0.25f, 0.74f}, {0.03f, 0.06f, 0.12f, 0.8f}, {0.61f, 0.85f, 1.0f, 0.42f}};
constexpr PlateColours GlassHover{
    {0.19f, 0.38f, 0.56f, 0.86f}, {0.07f, 0.20f, 0.34f, 0.94f}, {0.73f, 0.91f, 1.0f, 0.56f}};
constexpr PlateColours GlassActive{
    {1.0f, 0.84f, 0.35f, 0.82f}, {0.96f, 0.62f, 0.14f, 0.88f}, {1.0f, 0.96f, 0.72f, 0.95f}};

constexpr Color ButtonInk{0.98f, 0.99f, 1.0f};

std::shared_ptr<engine::Texture> Rounded(int radius, const PlateColours& surface) {
    // Captures by value, because the texture keeps this function as its Source after the arguments
    // are gone.
    const auto paint = [=] { return HudSurface::Rounded(radius, surface.Top, surface.Bottom, surface.Rim); };
    auto texture = std::make_shared<engine::Texture>(
        paint(), engine::TextureOptions{.Wrap = engine::TextureWrap::Clamp, .Mipmaps = false});
    texture->Name = "Brimvale HUD surface";
    texture->Source = paint;
    // Comes after Source is set, so that the texture already has the means to paint its picture
    // again when it lets the pixels go.
    texture->ForgetPixels();
    return texture;
}

GuiStyle Plated(GuiStyle style, int radius, const PlateColours& surface) {
    // The three states share one texture, so a plated style looks the same under the pointer until
    // Pressable replaces two of them.
    style.Normal.Background = style.Hover.Background = style.Active.Background = Rounded(radius, surface);
    // Two more than the radius, so that the border takes in the whole rounded corner: 10 gives 12
    // on each side.
    const auto border = static_cast<float>(radius + 2);
    style.Border = {border, border, border, border};
    return style;
}

// Expects a style that is already plated, since it leaves the normal background alone. Plating
// afterwards would overwrite the hover and active surfaces set here.
GuiStyle Pressable(GuiStyle style, int radius, const PlateColours& hover, const PlateColours& active, Color activeInk) {
    style.Normal.Ink = ButtonInk;
    style.Hover = {Rounded(radius, hover), ButtonInk};
    style.Active = {Rounded(radius, active), activeInk};
    style.Text.Bold = true;
    style.Text.Anchor = engine::TextAnchor::MiddleCenter;
    return style;
}

} // namespace

CourtHudTheme::CourtHudTheme(float uiScale) {
    // The border in Plated follows from the same radius as the texture, so a style must use one
    // radius throughout; Button and GlassButton pass theirs twice for that reason.
    const int small = HudSurface::CornerRadius(10.0f, uiScale, 8, 40);
    const int medium = HudSurface::CornerRadius(16.0f, uiScale, 12, 56);
    const int large = HudSurface::CornerRadius(22.0f, uiScale, 16, 72);
    Panel = Plated(Gui::BoxStyle(), small, PanelSurface);
    Button = Pressable(Plated(Gui::ButtonStyle(), small, ButtonSurface), small, ButtonHover, ButtonActive, ButtonInk);
    Tile = Plated(Gui::BoxStyle(), small, TileSurface);
    Pill = Plated(Gui::BoxStyle(), small, PillSurface);
    Glass = Plated(Gui::BoxStyle(), medium, GlassSurface);
    // Starts from a copy of Glass, which must therefore be finished first. Dark ink replaces the
    // light one on the gold active surface.
    GlassButton = Pressable(Glass, medium, GlassHover, GlassActive, HudPaint::InkOnGold);
    Backdrop = Plated(Gui::BoxStyle(), small, BackdropSurface);
    // Plating the copy again replaces its backgrounds and border, so nothing of the medium radius
    // remains.
    GlassCircle = Plated(Glass, large, GlassSurface);
}

} // namespace presentation
