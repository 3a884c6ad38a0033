/*
 * Turns the end of a rally into a timed reaction of the modelled spectators. Create sorts them
 * through Bind into figures that play the clip and bobbers that hop. Publish opens a window in
 * match time, OnLateTick plays within it, and the PreServe phase closes it.
 */
#include "presentation/venues/crowd/CrowdPresenter.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

using engine::Node;

namespace {

// One cycle lasts 0.625 seconds, half of it in the air.
constexpr float HopsPerSecond = 1.6f, HopHeight = 0.03f;

} // namespace

CrowdPresenter& CrowdPresenter::Create(Node& hall, gameplay::MatchSimulation& match) {
    auto& crowd = Node::Create("Crowd reactions", &hall).Add<CrowdPresenter>(match, hall.GetAbove<LiveMatch>());
    for (Node* anchor : hall.FindContaining(CheeringAnchor))
        if (anchor->Name == CheeringAnchor && anchor->IsActive()) crowd.Bind(*anchor);
    return crowd;
}

CrowdPresenter::CrowdPresenter(gameplay::MatchSimulation& match, const LiveMatch* runner)
    : _match(match), _runner(runner), _clip(engine::Clip::Load("DownloadedArt/Female_Sitting_Cheering")) {}

void CrowdPresenter::OnCreated() { _listening = _match.Events().AddListener(*this); }

// A bobber's present position becomes its rest, to which Stop returns it, so the anchor must
// already stand in its final place.
void CrowdPresenter::Bind(Node& anchor) {
    engine::Rig rig(anchor);
    if (_clip && rig.Bone(engine::HumanBone::Hips))
        _figures.emplace_back(std::move(rig), std::span(&_clip, 1)).Body[0].Weight = 1.0f;
    else
        _bobbers.push_back({anchor, anchor.LocalPosition()});
}

bool CrowdPresenter::Reacting() const { return !_match.Clock().IsPaused() && _match.Clock().SimTime() < _playUntil; }

void CrowdPresenter::Publish(const gameplay::MatchEventPtr& event) {
    if (gameplay::As<gameplay::RallyEndedEvent>(event)) {
        if (_runner && _runner->ReducedMotion()) return;
        // Starts the count at the event, so that the first tick adds only the time since then.
        // With a budget of 3 seconds at match time 40, the reaction lasts until 43.
        _lastSim = _match.Clock().SimTime();
        _playUntil = _lastSim + _match.CurrentDeadBallBudget();
        _played = 0.0f;
    } else if (const auto* phase = gameplay::As<gameplay::PhaseChangedEvent>(event)) {
        if (phase->Phase == gameplay::MatchPhase::PreServe) Stop();
    }
}

void CrowdPresenter::Stop() {
    _playUntil = -1.0f;
    // A body may have been destroyed since it was bound, hence the check.
    for (const Bobber& each : _bobbers)
        if (each.Body) each.Body->SetLocalPosition(each.Rest);
}

void CrowdPresenter::OnLateTick() {
    const float now = _match.Clock().SimTime(), passed = std::max(now - _lastSim, 0.0f);
    // Updated even when nothing plays, or the idle time would be added to the next step. A clock
    // that went back counts as no time passed.
    _lastSim = now;
    if (!Reacting() || passed == 0.0f) return;
    _played += passed;
    for (engine::PoseMixer& figure : _figures) {
        // Loops the clip: with a length of 2 seconds, 5 seconds played gives 1. The clip can't be
        // null here, as Bind adds figures only when it was loaded.
        figure.Body[0].Time = std::fmod(_played, _clip->Length());
        figure.Evaluate();
    }
    // The negative half of the sine is cut off, so that bodies rest on their seats between hops.
    // The first peak of 0.03 comes after about 0.16 seconds, the landing after about 0.31.
    const float lift = std::max(std::sin(2.0f * base::Pi * HopsPerSecond * _played), 0.0f) * HopHeight;
    for (const Bobber& each : _bobbers)
        if (each.Body) each.Body->SetLocalPosition(each.Rest + engine::Up * lift);
}

} // namespace presentation
