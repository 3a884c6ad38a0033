/*
 * Draws balls with their trails, rings and splashes at places in the world by projecting them
 * through the main camera to GUI pixels. Find does this for the drawing methods, which leave out
 * what it cannot place, and Flight gives the curve that a ball and its trail share. SwipeFlight
 * joins Ball and Splash into one stroke that depends on the time alone.
 */
#include "presentation/hud/lessons/CourtSketch.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/platform/Screen.h"
#include "engine/render/Camera.h"
#include "presentation/hud/court/CourtMarkers.h"
#include "presentation/hud/lessons/Sketch.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Vec3;

constexpr float NearestDepth = 0.1f;
constexpr float BallRadius = 0.105f;
/// So that a sketched ball is found at once.
constexpr float BallGrowth = 1.5f;
constexpr int TrailDots = 18;
constexpr float FlightSeconds = 0.8f;
constexpr float SplashSeconds = 0.55f;

} // namespace

CourtSketch::CourtSketch(const Sketch& sketch, float scale)
    : _sketch(sketch), _scale(scale), _camera(engine::Camera::Main()) {}

std::optional<engine::Vec2> CourtSketch::Find(Vec3 world) const {
    if (!_camera) return std::nullopt;
    const Vec3 seen = _camera->ToScreen(world);
    if (seen.Z <= NearestDepth) return std::nullopt;
    // Screen Y counts from the bottom and GUI Y from the top: on a screen 1080 high, 1000 becomes
    // 80.
    return engine::Vec2{seen.X, engine::Screen::Size().Y - seen.Y};
}

// The factor 4t(1 - t) is 0 at both ends and 1 halfway, so an apex of 2 adds 1.5 m at a quarter of
// the way. Only the straight part is clamped; a t outside 0 to 1 would sink the ball below its
// line.
Vec3 CourtSketch::Flight(Vec3 from, Vec3 to, float apex, float t) {
    return Vec3::Lerp(from, to, base::Clamp01(t)) + engine::Up * (apex * 4.0f * t * (1.0f - t));
}

void CourtSketch::Ball(Vec3 from, Vec3 to, float apex, float t, float alpha) const {
    for (int i = 1; i <= TrailDots; ++i) {
        const float at = static_cast<float>(i) / static_cast<float>(TrailDots);
        if (at > t) break;
        const float age = base::Clamp01(at / std::max(t, 0.01f));
        if (const auto dot = Find(Flight(from, to, apex, at)))
            _sketch.Disc(*dot, 2.4f * _scale, Color::White.WithAlpha(alpha * 0.65f * (0.25f + 0.75f * age)));
    }
    const Vec3 ball = Flight(from, to, apex, t);
    const auto at = Find(ball);
    if (!at) return;
    // Find has already proved that there is a camera and that the depth is positive. On a screen
    // 1080 high with a field of view of 60 degrees this is about 935, so a ball 10 m away gets a
    // radius of 14.7 pixels before the clamp.
    const float pixelsAtOneMetre =
        0.5f * engine::Screen::Size().Y / std::tan(0.5f * engine::Radians(_camera->FieldOfView));
    const float radius = pixelsAtOneMetre * BallRadius / _camera->ToScreen(ball).Z * BallGrowth;
    _sketch.Ball(*at, base::Clamp(radius, 6.0f * _scale, 15.0f * _scale), alpha);
}

void CourtSketch::Ring(const CourtRing& ring) const {
    const Vec3 center = ring.Center.WithY(0.0f);
    const auto middle = Find(center), side = Find(center + engine::Right * ring.Radius);
    const auto near = Find(center - engine::Forward * ring.Radius), far = Find(center + engine::Forward * ring.Radius);
    if (!middle || !side || !near || !far) return;
    // The circle is drawn as an ellipse: half the height between its near and far edge over its
    // half width, so 30 pixels over a radius of 40 give 0.375. Its middle is taken between those
    // edges, since perspective moves the projected centre off it.
    const float radius = std::abs(side->X - middle->X), flat = 0.5f * std::abs(far->Y - near->Y) / radius;
    _sketch.Ring({middle->X, 0.5f * (near->Y + far->Y)}, radius, ring.Width < 0.15f * ring.Radius, flat, ring.Color);
}

void CourtSketch::Splash(Vec3 at, float t, Color color) const {
    const auto point = Find(at);
    if (!point) return;
    const float radius = (26.0f * std::min(std::sqrt(t), 1.0f) + 8.0f) * _scale;
    _sketch.Ring(*point, radius, true, at.Y < FloorHeight ? 0.42f : 1.0f, color.WithAlpha(0.95f * (1.0f - t)));
}

// At 0.95 s the ball has flown 0.4 of 0.8 s and is halfway; from 1.35 s it rests at its goal and
// fades under the splash, and from 1.9 s both are invisible.
void CourtSketch::SwipeFlight(Vec3 from, Vec3 to, float apex, float seconds, Color color) const {
    const float flown = seconds - SwipeSeconds;
    if (flown < 0.0f) return;
    if (flown < FlightSeconds) return Ball(from, to, apex, flown / FlightSeconds, 1.0f);
    const float landed = base::Clamp01((flown - FlightSeconds) / SplashSeconds);
    Splash(to, landed, color);
    Ball(from, to, apex, 1.0f, 1.0f - landed);
}

} // namespace presentation
