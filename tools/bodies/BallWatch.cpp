/*
 * Draws the ball and measures how far it sinks into athletes around a touch, both where it is
 * drawn and where the match alone would put it. Publish opens a Touch for each athlete concerned,
 * Frame measures the open ones, and Note hands their greatest depths to the gauge once their time
 * is over. The list behind PrintWorst is shared by all watches, so it ranks touches across them.
 */
#include "tools/bodies/BallWatch.h"

#include <algorithm>
#include <cstdio>

#include "base/EnumNames.h"
#include "base/Format.h"
#include "engine/render/Renderer.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/ball_and_cameras/ball/LimbFit.h"
#include "presentation/body/ServePresentation.h"
#include "presentation/body/SkinnedContactSurface.h"
#include "presentation/imported_athlete/ImportedAthleteAdapter.h"
#include "presentation/live_match/ImpactFeedback.h"

using namespace engine;
using namespace presentation;

namespace {

/// Seconds around a touch that count.
constexpr float BeforeTouch = 0.1f;
// Also how long Frame keeps a touch open before it is noted.
constexpr float AfterTouch = 0.15f;

float SkinDepth(const AthletePresenter& athlete, Vec3 ball, float radius) {
    static MeshData pose;
    float nearest = radius;
    for (const SkinnedMeshRenderer* skin : athlete.Owner().GetAllBelow<SkinnedMeshRenderer>()) {
        if (!skin->IsEnabled() || !skin->Mesh) continue;
        skin->Bake(pose);
        // The ball is brought into the skin's space once, instead of moving each corner out of it.
        // The closest point goes back to the world, so that the depth is in metres there.
        const Vec3 local = skin->Owner().ToLocal(ball);
        for (const auto& triangles : skin->Mesh->Data().SubMeshes)
            for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
                const auto at = [&](std::size_t corner) { return pose.Positions[triangles[i + corner]]; };
                // Judges a triangle by its first corner alone, which holds while no edge is longer
                // than the margin of 0.1.
                if (Vec3::Distance(at(0), local) > radius + 0.1f) continue;
                const Vec3 near = SkinnedContactSurface::ClosestPoint(local, at(0), at(1), at(2));
                nearest = std::min(nearest, Vec3::Distance(skin->Owner().ToWorld(near), ball));
            }
    }
    return radius - nearest;
}

// The ball is passed as a capsule whose two ends coincide, which is a sphere. The deepest limb
// counts, and 0 means that none is touched.
float LimbDepth(const AthletePresenter& athlete, Vec3 ball, float radius) {
    LimbFit::Body body;
    body.Read(athlete);
    float depth = 0.0f;
    for (const LimbCapsule& limb : body.Limbs)
        depth = std::max(depth, LimbCapsule::Overlap(limb, {ball, ball, radius}));
    return depth;
}

} // namespace

// The athletes are kept by reference, so the caller's list must outlive the watch. Listening
// starts last, when everything that Publish uses is in place.
BallWatch::BallWatch(gameplay::MatchSimulation& match, Node& court, const std::vector<AthletePresenter*>& athletes,
                     Gauge& gauge)
    : _match(match),
      _athletes(athletes),
      _gauge(gauge),
      _ball(BallPresenter::Create(court, match, ImpactFeedback::Create(court, match))),
      _listening(match.Events().AddListener(*this)) {}

void BallWatch::Publish(const gameplay::MatchEventPtr& event) {
    using enum gameplay::ContactKind;
    const auto* touch = gameplay::As<gameplay::ContactResolvedEvent>(event);
    if (!touch) return;
    const gameplay::ContactRecord& record = touch->Record;
    // Other contacts count only if they struck a body.
    if (!touch->IsBodyContact && record.Kind != Dig && record.Kind != Tip && record.Kind != Block) return;
    const std::string kind = touch->IsBodyContact ? "body" : std::string(base::NameOf(record.Kind));
    // A block by two athletes opens two touches, each measured against its own body.
    for (const AthletePresenter* athlete : _athletes)
        if (athlete->Team() == record.Team && std::ranges::count(record.Participants, athlete->Id()))
            _touches.push_back({kind, athlete, event->SimTime});
}

void BallWatch::Frame(float simTime) {
    // The lag is set before Sync, and the simulated position below uses the same one; otherwise
    // the difference would contain time as well as correction.
    _ball.PresentationLag = _match.Clock().PresentationLag();
    _ball.Sync(simTime, false);
    const Vec3 simulated = _ball.Loose() ? _ball.LooseState()->Position()
                                         : ServePresentation::BallPosition(_match, simTime, _ball.PresentationLag) +
                                               BallPresenter::BlockReboundBridge(_match, simTime);
    const Vec3 correction = _ball.Owner().Position() - simulated;
    // Measures how far the correction jumps from one frame to the next. It is stored even when no
    // touch is open, so that the first frame of a touch has a fresh value to compare with.
    if (!_touches.empty()) _gauge.Add("ball's correction moves", Vec3::Distance(correction, _correction));
    _correction = correction;
    for (Touch& touch : _touches) Measure(touch, simulated, simTime);
    // The test for removal also notes the touch, so each is noted once, as it leaves.
    std::erase_if(_touches, [&](const Touch& touch) {
        const bool isOver = simTime > touch.SimTime + AfterTouch;
        if (isOver) Note(touch);
        return isOver;
    });
}

void BallWatch::Measure(Touch& touch, Vec3 simulated, float simTime) {
    const float age = simTime - touch.SimTime;
    if (age < -BeforeTouch || age > AfterTouch || !touch.Athlete->Body()) return;
    const Vec3 drawn = _ball.Owner().Position();
    const float radius = _ball.Owner().LocalScale().X * 0.5f;
    const Depths now{SkinDepth(*touch.Athlete, drawn, radius), LimbDepth(*touch.Athlete, drawn, radius)};
    const Depths without{SkinDepth(*touch.Athlete, simulated, radius), LimbDepth(*touch.Athlete, simulated, radius)};
    // Must come before Drawn is raised to the new maximum, or no frame would ever count as deeper.
    if (now.Skin > touch.Drawn.Skin) touch.Deepest = age;
    touch.Drawn = {std::max(touch.Drawn.Skin, now.Skin), std::max(touch.Drawn.Limbs, now.Limbs)};
    touch.Simulated = {std::max(touch.Simulated.Skin, without.Skin), std::max(touch.Simulated.Limbs, without.Limbs)};
    // Off starts at 1, beyond the window, so the first frame measured is taken; after that only a
    // nearer one replaces it. A frame 0.004 after the touch displaces one 0.012 before it.
    if (std::abs(age) >= touch.Off) return;
    touch.Off = std::abs(age);
    touch.AtTouch = now;
}

// A touch that was never measured, because its athlete had no body, still adds its zeros.
void BallWatch::Note(const Touch& touch) {
    _gauge.Add("ball in skin, " + touch.Kind, touch.Drawn.Skin);
    _gauge.Add("ball in skin at the touch, " + touch.Kind, touch.AtTouch.Skin);
    _gauge.Add("ball in skin, uncorrected, " + touch.Kind, touch.Simulated.Skin);
    _gauge.Add("ball in limbs, " + touch.Kind, touch.Drawn.Limbs);
    _gauge.Add("ball in limbs, uncorrected, " + touch.Kind, touch.Simulated.Limbs);
    const ImportedAthleteAdapter* body = touch.Athlete->Body();
    _faults.push_back({touch.Drawn.Skin, base::Format("{0} m in {1} at {2}: {3}, {4} s after it; plays {5}",
                                                      touch.Drawn.Skin, touch.Athlete->Id(), touch.SimTime, touch.Kind,
                                                      touch.Deepest, body ? NameOf(body->Motion()) : "nothing")});
}

void BallWatch::PrintWorst(std::size_t count) {
    std::ranges::sort(_faults, std::greater(), &Fault::Depth);
    // Asking for more than there are prints them all.
    for (std::size_t i = 0; i < std::min(count, _faults.size()); ++i) std::printf("  %s\n", _faults[i].Text.c_str());
}
