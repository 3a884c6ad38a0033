/*
 * Works out how the streak behind the ball looks and passes it to a trail renderer on the ball's
 * node. LookOf is a pure calculation from speed, strength, tier and staging, and Show copies its
 * result to the renderer. Emission is switched separately.
 */
#include "presentation/ball_and_cameras/ball/BallTrail.h"

#include <algorithm>

#include "engine/scene/Node.h"
#include "presentation/ball_and_cameras/ball/EffectParticles.h"
#include "presentation/venues/court/CourtMaterials.h"

namespace presentation {

using engine::Color;

namespace {

std::shared_ptr<engine::Material> TrailMaterial() {
    const auto material = StreakMaterial("Ball trail");
    // Without the streak material, a plain one made by the court's materials takes its place.
    return material ? material : CourtMaterials::MakeMaterial({1.0f, 0.95f, 0.6f, 0.6f}, true);
}

struct Inks {
    Color Start;
    Color End;
};
Inks InksOf(const BallTrail::Flight& flight) {
    if (flight.Tier >= 3) return {{1.0f, 0.42f, 0.08f, 0.95f}, {1.0f, 0.12f, 0.02f, 0.0f}};
    if (flight.Tier == 2) return {{1.0f, 0.66f, 0.18f, 0.9f}, {1.0f, 0.66f, 0.18f, 0.0f}};
    if (flight.Tier == 1) return {{1.0f, 1.0f, 1.0f, 0.9f}, {1.0f, 1.0f, 1.0f, 0.0f}};
    const Color ink =
        flight.IsStrong ? Color::Lerp(flight.Ink, Color::White, 0.4f).WithAlpha(0.85f) : flight.Ink.WithAlpha(0.75f);
    // The end keeps the hue and loses only its alpha, so the trail fades without changing colour.
    return {ink, ink.WithAlpha(0.0f)};
}

} // namespace

BallTrail::Look BallTrail::LookOf(const Flight& flight) {
    // At 15 m/s haste is 0.5, which gives an ordinary ball 0.25 s and a width of 0.14 before
    // scaling by its size.
    const float haste = base::Clamp01((flight.Speed - 6.0f) / 18.0f);
    const auto tier = static_cast<float>(flight.Tier);
    float seconds = flight.IsStrong ? 0.26f : 0.2f + 0.1f * haste;
    float width = flight.IsStrong ? 0.22f : 0.11f + 0.06f * haste;
    // A tier overrides both strength and speed: tier 2 gives 0.36 s and a width of 0.40.
    if (flight.Tier > 0) {
        seconds = 0.22f + 0.07f * tier;
        width = 0.22f + 0.09f * tier;
    }
    Inks inks = InksOf(flight);
    if (flight.Staged) {
        // Staging can only lengthen or widen the trail. Its ink wins up to tier 1; from tier 2 on,
        // the tier's own colours stay.
        seconds = std::max(seconds, flight.Staged->Seconds);
        width = std::max(width, flight.Staged->Width);
        if (flight.Tier <= 1)
            inks = {Color::Lerp(flight.Staged->Ink, Color::White, 0.45f), flight.Staged->Ink.WithAlpha(0.0f)};
    }
    return {seconds, flight.Size * width, flight.Size * 0.015f, inks.Start, inks.End};
}

BallTrail::BallTrail(engine::Node& ball) : _trail(ball.Add<engine::TrailRenderer>()) {
    _trail.SetMaterial(TrailMaterial());
    _trail.MinVertexDistance = 0.05f;
    _trail.CapVertices = 3;
    _trail.Shadows = engine::ShadowMode::Off;
    _trail.Emitting = false;
}

void BallTrail::Show(const Look& look) {
    _trail.Seconds = look.Seconds;
    _trail.StartWidth = look.StartWidth;
    _trail.EndWidth = look.EndWidth;
    _trail.StartColor = look.Start;
    _trail.EndColor = look.End;
}

} // namespace presentation
