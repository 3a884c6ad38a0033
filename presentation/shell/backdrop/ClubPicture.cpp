/*
 * Lets the menu camera draw into a picture within an element of the screen, and moves it from shot
 * to shot. `Aim` makes the picture, carries the present view over into it and starts a glide;
 * `End` carries the view back to the whole screen and glides to the full lens. Both rest on
 * `_seen`, the part of the screen that the camera's image covers, which has to be right before
 * each carry. The layout reports areas through `SetArea`; until then `Area` estimates them.
 */
#include "presentation/shell/backdrop/ClubPicture.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "base/Numbers.h"
#include "engine/core/Time.h"
#include "engine/platform/Screen.h"
#include "engine/render/Quality.h"
#include "presentation/device/GraphicsTier.h"
#include "presentation/device/LeanPicture.h"
#include "presentation/hud/rules/CourtHudLayout.h"
#include "presentation/shell/backdrop/AppBackdrop.h"

namespace presentation {

using engine::Rect;
using engine::Vec3;

namespace {

constexpr Rect WholeScreen{0.0f, 0.0f, 1.0f, 1.0f};

// Pixels, before a fine screen's are added.
constexpr float ClosedWidth = 780.0f, ClosedHeight = 536.0f, OpenHeight = 878.0f;
constexpr float ClosedAspect = ClosedWidth / ClosedHeight, PhoneAspect = 780.0f / OpenHeight;
/// The shares of a wide window's height that the pictures take, from side to side. A wide one leaves the list below the
/// open picture half of the room; a tablet has enough for both.
constexpr float OpenShare = 0.42f, TabletShare = 0.6f, ClosedShare = 0.48f;

constexpr float OpenLens = 40.0f, ClosedLens = 30.0f, BallLens = 24.0f;
constexpr float NarrowestLens = 8.0f, WidestLens = 100.0f;

/// The team in the club's picture.
constexpr TeamFraming::Band OpenBand{.Top = 0.62f, .Bottom = 0.13f, .Lens = OpenLens, .Nearest = 5.5f};
constexpr TeamFraming::Band ClosedBand{.Top = 0.84f, .Bottom = 0.05f, .Lens = ClosedLens, .Nearest = 5.5f};
constexpr std::size_t TryOnSpot = 4;

float ScreenWidth() { return static_cast<float>(engine::Screen::Width()); }
float ScreenHeight() { return static_cast<float>(engine::Screen::Height()); }

/// Pixels that are drawn for each that was planned, if that would take up so many of the screen's.
float Fineness(float onScreen) {
    if (GraphicsTier::MenuSharpOn()) return std::clamp(onScreen, 1.0f, 2.0f);
    // As fine as the processor can draw the hall.
    if (LeanPicture::IsOn()) return std::clamp(onScreen * engine::Pipeline::Current().RenderScale, 0.25f, 1.0f);
    return 1.0f;
}

} // namespace

// Upright phones keep the planned shape; wide windows, and the open picture on an upright tablet,
// fill the width at a fixed share of the height. An open picture in a window of 1600 by 900 gets
// 1600 / (900 * 0.42) = 4.23.
float ClubPicture::Aspect(bool open) {
    const float width = ScreenWidth(), height = ScreenHeight();
    const float own = open ? PhoneAspect : ClosedAspect;
    const bool isUpright = width < height;
    if (isUpright && !(open && CourtHudLayout::IsTablet(width, height))) return own;
    const float openShare = isUpright ? TabletShare : OpenShare;
    return std::max(own, width / (height * (open ? openShare : ClosedShare)));
}

void ClubPicture::SetArea(bool open, const Rect& area) {
    if (area.Width <= 0.0f || area.Height <= 0.0f) return;
    _areas[open ? 1 : 0] = area;
    // The layout has moved the picture on show, so the next carry must start from its new place.
    if (_isActive && _aimed && _aimed->Open == open) _seen = area;
}

Rect ClubPicture::Area(bool open) const {
    if (const auto& known = _areas[open ? 1 : 0]) return *known;
    // Until the first layout: as wide as the screen allows.
    const float aspect = ScreenHeight() < 1.0f ? 0.46f : ScreenWidth() / ScreenHeight();
    if (open) {
        const float height = std::min(1.0f, aspect / Aspect(true));
        return {0.0f, 1.0f - height, 1.0f, height};
    }
    constexpr float Margin = 0.046f, Top = 0.8f, Width = 1.0f - 2.0f * Margin;
    // A share of the width becomes one of the height: on a screen of 460 by 1000 this is 0.46 *
    // 0.908 / 1.455 = 0.287.
    const float height = std::min(Top, aspect * Width / Aspect(false));
    return {Margin, Top - height, Width, height};
}

// The camera stays in its place and only turns and zooms. The centre of `to` is placed within
// `_seen` from -1 to 1, and the tangent of half the lens makes a direction of it. That tangent
// also scales with the height: from a lens of 40 degrees, an area half as high gets about 20.6.
void ClubPicture::Carry(const Rect& to, float aspect) {
    const BackdropCamera::View view = _camera.Now();
    const float half = std::tan(engine::Radians(view.Lens) / 2.0f);
    const float across = (to.Center().X - _seen.X) / _seen.Width * 2.0f - 1.0f;
    const float up = (to.Center().Y - _seen.Y) / _seen.Height * 2.0f - 1.0f;
    const Vec3 towards = Vec3{across * half * aspect, up * half, 1.0f}.Normalized();
    const float distance = std::max(Vec3::Distance(view.Position, view.Aim), 1.0f);
    const engine::Quaternion facing = engine::Quaternion::Look(view.Aim - view.Position);
    const float lens = 2.0f * engine::Degrees(std::atan(to.Height * half / _seen.Height));
    _camera.Jump(view.Position + facing * towards * distance, std::clamp(lens, NarrowestLens, WidestLens));
    _seen = to;
}

MenuPicture::Picture ClubPicture::Aim(ClubShot shot, bool open) {
    const float height = open ? OpenHeight : ClosedHeight, width = Aspect(open) * height;
    const float onScreen = Area(open).Width * ScreenWidth() / width;
    const float fineness = Fineness(onScreen);
    const auto pixels = [&](float side) { return static_cast<int>(base::RoundHalfEven(side * fineness)); };
    // Compared in whole pixels, so a repeated call keeps the picture unless its size has changed.
    const bool isNew = !_picture || _picture->Width() != pixels(width) || _picture->Height() != pixels(height);
    if (isNew || !_isActive) {
        // Read before the target changes, because `Carry` needs the aspect of the image that
        // `_seen` describes.
        const float aspect = _camera.Eye.Aspect();
        if (isNew) _picture = MenuPicture::Make("Club live banner", pixels(width), pixels(height));
        Carry(Area(open), aspect);
        _camera.Eye.Target = _picture;
        // Small pictures are enlarged.
        if (LeanPicture::IsOn()) _camera.Eye.Edges = engine::Camera::Antialiasing::Rough;
    }
    const Aimed aimed{shot, open};
    // Calls with the same shot leave a running glide alone.
    if (isNew || !_isActive || _aimed != aimed) Glide(aimed);
    _isActive = true;
    _aimed = aimed;
    return _picture;
}

void ClubPicture::Glide(const Aimed& aimed) {
    const float lens = aimed.Open ? OpenLens : ClosedLens;
    switch (aimed.Shot) {
        case ClubShot::Shoes:
            if (aimed.Open) return _camera.Glide({{0.35f, 0.35f, -5.3f}, {0.0f, 0.22f, -3.6f}, lens});
            return _camera.Glide({{0.45f, 0.6f, -6.25f}, {-0.02f, 0.42f, -3.6f}, lens});
        case ClubShot::Player: {
            const Vec3 spot = MenuStage::Spots[TryOnSpot], chest = spot.WithY(1.05f);
            return _camera.Glide({chest - Vec3{0.0f, 0.0f, 5.3f}, chest, lens}, spot);
        }
        case ClubShot::Court:
            return _camera.Glide({{0.0f, 6.6f, -13.5f}, {0.0f, 0.1f, 2.2f}, lens});
        case ClubShot::Ball:
            return _camera.Glide({BallSpot + BallEye, BallSpot + Vec3{0.0f, 0.09f, 0.0f}, BallLens}, BallSpot);
        case ClubShot::Team:
            break;
    }
    // `Aim` has set the target by now, so the search works with the picture's aspect. When it
    // finds no view, a fixed one takes its place.
    const auto team = TeamFraming::Search(aimed.Open ? OpenBand : ClosedBand, _camera.Eye.Aspect());
    _camera.Glide(team.value_or(TeamFraming::View{{0.0f, 2.4f, -9.5f}, {0.0f, 0.9f, -3.1f}, lens}));
}

void ClubPicture::End() {
    if (!std::exchange(_isActive, false)) return;
    // Must come before the target is dropped, as the view still belongs to the picture. From an
    // area a quarter as high as the screen, a lens of 40 degrees would become 111 and is held at
    // 100.
    Carry(WholeScreen, _camera.Eye.Aspect());
    _camera.Eye.Target = nullptr;
    const BackdropCamera::View view = _camera.Now();
    _camera.Glide({view.Position, view.Aim, BackdropCamera::FullLens});
    // Has to be noted before `_aimed` is cleared below.
    _leftShoes = _aimed && _aimed->Shot == ClubShot::Shoes;
    _leftAt = engine::Time::Now();
    _aimed.reset();
}

bool ClubPicture::IsLeaving() const { return engine::Time::Now() - _leftAt < BackdropCamera::GlideSeconds; }

bool ClubPicture::IsLeavingShoes() const {
    return _leftShoes && IsLeaving() && _camera.GlideShare() < BackdropCamera::GlideSeconds;
}

} // namespace presentation
