/*
 * Stages the moment between the deciding rally and the results, driven by match events. Serves,
 * attacks and blocks leave their position behind; the rally that ends the match sets the winner
 * and arms the beat, and the match-ended event that follows starts it. The beat is then measured
 * against both the simulation clock and HudState::Now(). The sting has a latch of its own, so a
 * caller may ask for it as soon as the beat is armed and it still plays once.
 */
#include "presentation/hud/MatchFinishDirector.h"

#include <utility>

#include "engine/scene/Node.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/ball_and_cameras/cameras/PortraitCameraRig.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/court/CourtMarkers.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/sound/CourtAudio.h"
#include "presentation/venues/court/GrayboxCourtBuilder.h"

namespace presentation {

using engine::Vec3;
using gameplay::As;
using gameplay::ContactKind;
using gameplay::TeamSide;

namespace {

constexpr Vec3 ConfettiAbove{0.0f, 6.0f, 0.0f};
constexpr Vec3 ConfettiSpread{9.0f, 0.4f, 9.0f};

bool MakesHero(ContactKind kind) {
    return kind == ContactKind::Serve || kind == ContactKind::Attack || kind == ContactKind::Block;
}

} // namespace

MatchFinishDirector& MatchFinishDirector::Create(engine::Node& root, gameplay::MatchSimulation& match) {
    return engine::Node::Create("Finish", &root).Add<MatchFinishDirector>(match);
}

void MatchFinishDirector::OnCreated() {
    _runner = Owner().GetAbove<LiveMatch>();
    _listening = _match.Events().AddListener(*this);
}

std::function<void(bool)>& MatchFinishDirector::StingRequested() {
    static std::function<void(bool)> requested;
    return requested;
}

Vec3 MatchFinishDirector::HalfCentre(TeamSide side) { return gameplay::TeamSpace::ToWorld(side, 0.0f, 4.5f, 1.4f); }

engine::Color MatchFinishDirector::Ink(TeamSide side) {
    return side == TeamSide::Near ? GrayboxCourtBuilder::NearInk : GrayboxCourtBuilder::FarInk;
}

bool MatchFinishDirector::Finished() const { return _beat.Finished({_match.Clock().SimTime()}, HudState::Now()); }

void MatchFinishDirector::Publish(const gameplay::MatchEventPtr& event) {
    if (const auto* contact = As<gameplay::ContactResolvedEvent>(event); contact && MakesHero(contact->Record.Kind)) {
        // Overwritten by the next such contact, so at the end it holds the last one.
        _hero = contact->Record.Position;
    } else if (const auto* ended = As<gameplay::RallyEndedEvent>(event); ended && ended->Result.MatchEnded) {
        _winner = ended->Result.Scorer;
        // Without a runner, reduced motion counts as off.
        _beat.Arm(_winner == _match.Config().UserTeam, _runner && _runner->ReducedMotion(), HudState::Now());
    } else if (As<gameplay::MatchEndedEvent>(event) && Armed() && !Holding()) {
        // Reached only when armed and not yet running, so a repeated event can't restart a beat in
        // progress.
        BeginFinish();
    }
}

void MatchFinishDirector::BeginFinish() {
    _beat.Begin({_match.Clock().SimTime()});
    PlaySting();
    // The sting stands before this return, so reduced motion leaves out the camera and the
    // confetti but not the sound.
    if (!_runner || _beat.ReducedMotion()) return;
    if (PortraitCameraRig* rig = _runner->CameraRig())
        rig->PlayHeroBeat(_winner, _hero.value_or(HalfCentre(_winner)), _beat.HeroSeconds());
    if (CourtMarkers* markers = _runner->Markers(); markers && UserWon())
        markers->Confetti(HalfCentre(_winner) + ConfettiAbove, ConfettiSpread, Ink(_winner));
}

void MatchFinishDirector::PlaySting() {
    // The order of the two tests matters: a call before the match is decided returns at the first
    // and doesn't use up the latch.
    if (!Armed() || std::exchange(_stingPlayed, true)) return;
    CourtAudio* audio = _runner ? _runner->Audio() : nullptr;
    if (audio) audio->Hush();
    if (StingRequested())
        StingRequested()(UserWon());
    else if (audio && UserWon())
        audio->PlayVictory();
}

} // namespace presentation
