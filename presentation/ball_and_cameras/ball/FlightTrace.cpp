/*
 * Draws the trace of a flying ball: a trail and sparks that move with it, and rings that stay
 * where they were born, widen and fade. `Begin` restarts the ring count for a flight, `Follow`
 * moves the emitters and adds rings by the distance flown, and `DrawRings` shows them by their age
 * on the clock that `Pass` advances. All flights share the same four ring places. Trail, sparks
 * and ring quads are each null without their shader, and are then passed over.
 */
#include "presentation/ball_and_cameras/ball/FlightTrace.h"

#include "engine/render/Strips.h"
#include "presentation/ball_and_cameras/ball/EffectParticles.h"
#include "presentation/venues/court/CourtMaterials.h"

namespace presentation {

using engine::Color;
using engine::Vec3;

namespace {

constexpr float RingSeconds = 0.34f;
/// Metres between two rings.
constexpr float RingEvery = 1.7f;
/// The first ring comes after this share of the way between two.
constexpr float FirstRing = 0.55f;
/// How much smaller each ring is than the one before.
constexpr float RingLoss = 0.18f;
/// Metres below which the ball has no direction.
constexpr float LeastMove = 0.001f;

engine::TrailRenderer* TraceCore(engine::Node& parent) {
    const auto material = StreakMaterial("Staging core");
    if (!material) return nullptr;
    auto& core = engine::Node::Create("Staging core", &parent).Add<engine::TrailRenderer>();
    core.SetMaterial(material);
    core.Seconds = 0.5f;
    core.StartWidth = 0.11f;
    core.EndWidth = 0.01f;
    core.MinVertexDistance = 0.05f;
    core.CapVertices = 2;
    core.Shadows = engine::ShadowMode::Off;
    // Stays off until `Follow` is given a look with a core.
    core.Emitting = false;
    return &core;
}

engine::ParticleSystem* TraceSparks(engine::Node& parent) {
    engine::ParticleSystem* sparks = EffectParticles{.Name = "Staging sparks",
                                                     .Shader = "BrimvaleGlow",
                                                     .Most = 160,
                                                     .Gravity = 0.35f,
                                                     .Growth = {1.0f, 0.25f},
                                                     .AreStretched = true}
                                         .Under(parent);
    if (!sparks) return nullptr;
    sparks->Set.Lifetime = {0.18f, 0.42f};
    sparks->Set.Speed = {0.2f, 1.6f};
    sparks->Set.Size = {0.07f, 0.16f};
    sparks->Set.Shape = engine::ParticleSystem::Emitter::Sphere;
    sparks->Set.Radius = 0.07f;
    return sparks;
}

} // namespace

FlightTrace::FlightTrace(engine::Node& parent) : _core(TraceCore(parent)), _sparks(TraceSparks(parent)) {
    const auto shader = engine::Shader::Find("BrimvaleMarker");
    if (!shader) return;
    const auto material = std::make_shared<engine::Material>(shader, "Staging ring");
    const auto square = CourtMaterials::RingSquare();
    for (Ring& ring : _rings) {
        ring.Quad = &engine::Node::Create("Staging ring", &parent).Add<engine::MeshRenderer>(square, material);
        ring.Quad->Shadows = engine::ShadowMode::Off;
        ring.Quad->ReceivesShadows = false;
        ring.Quad->SetEnabled(false);
    }
}

void FlightTrace::Begin() {
    _ringsMade = 0;
    // Drops the streak of the flight before; rings already born keep fading, since only their
    // count starts again.
    if (_core) _core->Clear();
}

void FlightTrace::Follow(Vec3 ball, float metresFlown, const std::optional<Look>& look, Color ink) {
    if (_core) {
        _core->Owner().SetPosition(ball);
        _core->Emitting = look && look->HasCore;
        if (_core->Emitting) {
            _core->StartColor = Color::Lerp(ink, Color::White, 0.85f);
            _core->EndColor = ink.WithAlpha(0.0f);
        }
    }
    if (_sparks) {
        _sparks->Owner().SetPosition(ball);
        _sparks->Set.PerMetre = look ? look->SparksPerMetre : 0.0f;
        if (look) {
            _sparks->Set.StartColor = ink;
            _sparks->Set.OtherColor = Color::Lerp(ink, Color::White, 0.8f);
        }
    }
    const Vec3 move = ball - _ballWas;
    // Stored before the early return, so that the next move spans a single call even while no ring
    // is due.
    _ballWas = ball;
    if (!look || _ringsMade >= look->Rings || move.Length() <= LeastMove) return;
    // Rings fall due at 0.55 * 1.7 = 0.935 metres, then at 2.635, 4.335 and so on. One call adds
    // one ring at most, so after a long step the rest follow in later calls.
    if (metresFlown >= (static_cast<float>(_ringsMade) + FirstRing) * RingEvery) AddRing(ball, move.Normalized(), ink);
}

void FlightTrace::AddRing(Vec3 at, Vec3 way, Color ink) {
    // Places are taken in turn, so a fifth ring would replace the first, whether or not that one
    // still shows.
    Ring& ring = _rings[static_cast<std::size_t>(_ringsMade) % MostRings];
    ring.At = at;
    ring.Way = way;
    ring.Ink = ink;
    // The first four sizes are 1, 0.82, 0.64 and 0.46.
    ring.Size = 1.0f - RingLoss * static_cast<float>(_ringsMade);
    ring.Born = _now;
    ++_ringsMade;
}

void FlightTrace::DrawRings() {
    _shown = 0;
    for (Ring& ring : _rings) {
        if (!ring.Quad) continue;
        // Frees the place once its time is up, which also keeps the age in `Draw` below 1.
        if (ring.Born && _now - *ring.Born >= RingSeconds) ring.Born.reset();
        ring.Quad->SetEnabled(ring.Born.has_value());
        if (!ring.Born) continue;
        Draw(ring);
        ++_shown;
    }
}

// Needs a ring with a quad and a birth time; `DrawRings` checks both.
void FlightTrace::Draw(const Ring& ring) const {
    static const engine::PropertyId colorId("_Color"), ringId("_Ring");
    const float age = (_now - *ring.Born) / RingSeconds;
    const float fade = (1.0f - age) * (1.0f - age);
    const float far = std::min(FarFactor(ring.At), 1.6f);
    // The ring opens fast and then slows. At half its life, with size and `far` at 1, `fade` is
    // 0.25, the radius 0.16 + 0.46 * 0.75 = 0.505, the band 0.041 and `half` 0.678.
    const float radius = ring.Size * (0.16f + 0.46f * (1.0f - fade)) * far;
    const float band = (0.07f - 0.058f * age) * far;
    const float half = radius + band * 3.0f + 0.05f;

    engine::Node& place = ring.Quad->Owner();
    // Turns the quad's up axis onto the flight direction, so that the ring lies across the ball's
    // path.
    place.SetWorld(ring.At, engine::Quaternion::FromTo(engine::Up, ring.Way));
    place.SetLocalScale(half);
    ring.Quad->Overrides.Set(colorId, Color::Lerp(ring.Ink, Color::White, 0.4f).WithAlpha(0.85f * fade));
    // Radius and band go in as shares of `half`, because the node is already scaled by it.
    ring.Quad->Overrides.Set(ringId, engine::Vec4{radius / half, band / half, 0.0f, -1.0f});
}

// Birth times are kept, so a later `DrawRings` brings back rings that are still young enough;
// `Clear` ends them for good.
void FlightTrace::HideRings() {
    _shown = 0;
    for (Ring& ring : _rings)
        if (ring.Quad) ring.Quad->SetEnabled(false);
}

void FlightTrace::Clear() {
    HideRings();
    for (Ring& ring : _rings) ring.Born.reset();
    if (_core) _core->Clear();
    if (_sparks) _sparks->Clear();
}

} // namespace presentation
