/*
 * Draws floor rings from a pool of quads and throws confetti from one particle system. A frame
 * starts by setting the used count to zero, each Ring takes the next quad, and End hides those
 * left over. Either part stays idle when its shader is not found.
 */
#include "presentation/hud/court/CourtMarkers.h"

#include <algorithm>

#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"
#include "presentation/venues/court/CourtMaterials.h"

namespace presentation {

namespace {

/// From each ring of a frame to the next.
constexpr float HeightStep = 0.0004f;
constexpr engine::Color ConfettiGold{1.0f, 0.84f, 0.42f};
// Part of ConfettiCount, not added to it: 100 pieces fall in the ink and 50 in gold, which
// together reach MaxParticles.
constexpr int GoldCount = 50;

engine::ParticleSystem::Settings ConfettiSettings() {
    engine::ParticleSystem::Settings set;
    set.MaxParticles = CourtMarkers::ConfettiCount;
    set.Loops = false;
    set.Lifetime = {2.2f, 3.8f};
    set.Speed = {0.15f, 1.0f};
    set.Gravity = 0.3f;
    set.Shape = engine::ParticleSystem::Emitter::Box;
    set.SizeAxes = {{0.09f, 0.03f, 1.0f}, {0.17f, 0.07f, 1.0f}};
    set.Turn = {{}, {360.0f, 0.0f, 360.0f}};
    // Converts radians to degrees: 3.4 becomes about 195 per second, in either direction.
    const engine::Vec3 tumble = engine::Vec3{3.4f, 0.0f, 2.1f} * (180.0f / base::Pi);
    set.TurnSpeed = {-tumble, tumble};
    set.Drift = {{-0.45f, 0.0f, -0.3f}, {0.45f, 0.0f, 0.3f}};
    set.Fade = {{0.0f, 1.0f}, {0.72f, 1.0f}, {1.0f, 0.0f}};
    return set;
}

} // namespace

CourtMarkers& CourtMarkers::Create(engine::Node& root) {
    auto& markers = engine::Node::Create("Court markers", &root).Add<CourtMarkers>();
    if (const auto shader = engine::Shader::Find("BrimvaleMarker")) {
        markers._material = std::make_shared<engine::Material>(shader, "Court marker");
        markers._quad = CourtMaterials::RingSquare();
    }
    if (const auto shader = engine::Shader::Find("BrimvaleGlow")) {
        auto& confetti = engine::Node::Create("Confetti", &markers.Owner()).Add<engine::ParticleSystem>();
        confetti.Set = ConfettiSettings();
        confetti.SetMaterial(std::make_shared<engine::Material>(shader, "Confetti"));
        confetti.Shadows = engine::ShadowMode::Off;
        markers._confetti = &confetti;
    }
    return markers;
}

void CourtMarkers::Ring(const CourtRing& ring) {
    static const engine::PropertyId colorId("_Color"), bandColorId("_BandColor"), ringId("_Ring"), bandId("_Band");
    if (!_material) return;
    engine::MeshRenderer& quad = NextQuad();
    // The quad must reach past the outermost edge. Radius 1 and width 0.05 without a band give
    // 1.2, and the lengths below are divided by it because the quad is scaled by it, so the radius
    // is passed as 0.83.
    const float size = 3.0f * ring.Width + std::max(ring.Radius, ring.BandOuter) + 0.05f;
    // NextQuad has already counted this ring, so the first lies at 0.0284 and the second at
    // 0.0288; equal heights would make overlapping rings flicker.
    quad.Owner().SetPosition({ring.Center.X, Height + HeightStep * static_cast<float>(_used), ring.Center.Z});
    quad.Owner().SetLocalScale({size, size, size});
    quad.Overrides.Set(colorId, ring.Color);
    quad.Overrides.Set(bandColorId, ring.Band);
    // A sweep of -1 stands for the whole ring.
    quad.Overrides.Set(ringId,
                       engine::Vec4{ring.Radius / size, ring.Width / size, ring.Fill, ring.Sweep.value_or(-1.0f)});
    quad.Overrides.Set(bandId, engine::Vec4{ring.BandInner / size, ring.BandOuter / size, 0.0f, 0.0f});
    // End may have hidden this quad in an earlier frame.
    quad.ForcedOff = false;
}

// The pool grows to the fullest frame and is never shrunk.
engine::MeshRenderer& CourtMarkers::NextQuad() {
    if (_used == _pool.size()) {
        auto& quad = engine::Node::Create("Marker", &Owner()).Add<engine::MeshRenderer>(_quad, _material);
        quad.Shadows = engine::ShadowMode::Off;
        quad.ReceivesShadows = false;
        _pool.push_back(&quad);
    }
    return *_pool[_used++];
}

// Without this call, rings of a fuller earlier frame would stay on the floor.
void CourtMarkers::End() {
    for (std::size_t i = _used; i < _pool.size(); ++i) _pool[i]->ForcedOff = true;
}

void CourtMarkers::Confetti(engine::Vec3 over, engine::Vec3 spread, engine::Color ink) {
    if (!_confetti) return;
    _confetti->Owner().SetPosition(over);
    _confetti->Set.Box = spread;
    // Fall sets the start colour before it emits, so each colour needs its own call.
    Fall(ink, ConfettiCount - GoldCount);
    Fall(ConfettiGold, GoldCount);
    if (!_confetti->IsPlaying()) _confetti->Play();
}

void CourtMarkers::Fall(engine::Color color, int count) {
    _confetti->Set.StartColor = color;
    _confetti->Emit(count);
}

int CourtMarkers::ConfettiAlive() const { return _confetti ? _confetti->Count() : 0; }

} // namespace presentation
