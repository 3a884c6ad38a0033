/*
 * Decides whether an approaching athlete is drawn running in for a spike or for a fake jump. It
 * compares his movement target with the take-off places that the planned contact, the offered
 * plays and the chosen play would give him, and the first that fits decides. Nothing is
 * remembered, so the answer can change whenever the plans or the target do.
 */
#include "presentation/athletes/modelled/RunInPlant.h"

#include "gameplay/core/PlayOption.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/tactics/PlayPlanner.h"
#include "gameplay/tactics/TeamCoordinator.h"

using gameplay::AirContactFrame;
using gameplay::Athlete;
using gameplay::ContactKind;
using gameplay::PlayOption;
using Action = gameplay::AthleteActionKind;
using enum presentation::ImportedMotion;

namespace presentation {
namespace {

/// Metres within which a target is the take-off of an attack.
constexpr float PlantMatch = 0.1f;
constexpr float QuickUnderReach = 0.02f;

bool RunsTo(const Athlete& athlete, Vec3 plant) {
    return Vec3::HorizontalDistance(plant, athlete.Target()) < PlantMatch;
}

/// Runs in to strike a ball there.
bool RunsInFor(const Athlete& athlete, Vec3 point) {
    // A spike and a tip can have different take-offs for the same ball, so either will do.
    for (const Action finish : {Action::Spike, Action::Tip})
        if (RunsTo(athlete, athlete.AttackPlant(athlete.CreateAirContactFrame(point, finish)))) return true;
    return false;
}

bool RunsInForPlannedBall(const SyncFrame& frame) {
    const gameplay::PlannedContact* planned = frame.Planned;
    if (!planned || planned->Team != frame.Team.Side() || planned->Athlete != frame.Athlete.Id()) return false;
    if (planned->Kind != ContactKind::Attack && planned->Kind != ContactKind::Tip) return false;
    // A protected action brings its own contact frame. If he still heads for its take-off he
    // counts as running in, even when the planned point alone would give another place.
    const auto& running = frame.Action().AirContactFrame;
    if (frame.Action().IsProtected() && running && RunsTo(frame.Athlete, frame.Athlete.AttackPlant(*running)))
        return true;
    return RunsInFor(frame.Athlete, planned->Point);
}

/// A fast hitter whom the setter has not chosen deceives the block when the chosen set is of the other pace.
bool IsDecoy(const SyncFrame& frame, const std::optional<PlayOption>& chosen, bool quick) {
    // Without a chosen play, or when it is a free ball, his own or a combination, there is nobody
    // to deceive for.
    if (!frame.Tuning().RouteDecoys || !chosen || chosen->Template == gameplay::PlayTemplateKind::FreeBall ||
        chosen->Hitter == frame.Athlete.Id() || chosen->Combination())
        return false;
    // A quick hitter deceives for a fast set that is not quick, and another fast hitter for a set
    // that is not fast. When a slow set is chosen, a quick route is therefore still drawn as a
    // spike.
    return quick ? chosen->IsFast() && !chosen->IsQuick() : !chosen->IsFast();
}

Vec3 PointOf(const SyncFrame& frame, const PlayOption& play) {
    return gameplay::PlayPlanner::ContactPoint(play, frame.Tuning(), frame.Team.Side(),
                                               frame.Athlete.Attributes().AttackReach());
}

/// The fast set of this athlete that he runs in for before it is given.
const PlayOption* FastRoute(const SyncFrame& frame, const std::vector<PlayOption>& offered) {
    for (const PlayOption& play : offered) {
        if (play.Hitter != frame.Athlete.Id() || !play.IsFast() || play.Combination()) continue;
        const AirContactFrame meeting = frame.Athlete.CreateAirContactFrame(PointOf(frame, play), Action::Spike);
        // His target may be the root's place at the contact or the take-off before it, and both
        // count.
        if (RunsTo(frame.Athlete, meeting.RootTarget()) || RunsTo(frame.Athlete, frame.Athlete.AttackPlant(meeting)))
            return &play;
    }
    return nullptr;
}

/// The middle blocker draws the block away from a combination.
bool RunsBeforeCombination(const SyncFrame& frame) {
    if (!frame.Tuning().Combinations || frame.Athlete.Info().Role != gameplay::Role::MiddleBlocker) return false;
    const float u = gameplay::PlayPlanner::LaneU(gameplay::Lane::Middle, frame.Tuning(), true);
    // The point lies just under his full reach, as no set to him exists from which it could be
    // taken.
    const float height = frame.Athlete.Attributes().AttackReach() - QuickUnderReach;
    const Vec3 point = gameplay::TeamSpace::ToWorld(frame.Team.Side(), u, frame.Tuning().AttackContactV, height);
    return RunsTo(frame.Athlete, frame.Athlete.AttackPlant(frame.Athlete.CreateAirContactFrame(point, Action::Spike)));
}

} // namespace

// The planned contact comes first because it concerns a definite ball; plays that are merely
// offered or chosen are asked after it.
std::optional<ImportedMotion> RunInClip(const SyncFrame& frame) {
    if (!frame.Match || frame.Athlete.Task() != gameplay::AthleteTask::Approach) return std::nullopt;
    if (RunsInForPlannedBall(frame)) return SpikeForward;

    const gameplay::TeamCoordinator& plans = frame.Team.Coordinator();
    const std::optional<PlayOption>& chosen = plans.ChosenPlay;
    const bool own = chosen && chosen->Hitter == frame.Athlete.Id();
    // His own chosen play skips the offered routes and is judged by its own contact point below.
    if (frame.Tuning().FastBallRoutes && plans.OfferedPlays && !own)
        if (const PlayOption* route = FastRoute(frame, *plans.OfferedPlays))
            return IsDecoy(frame, chosen, route->IsQuick()) ? FakeJump : SpikeForward;
    if (own && RunsInFor(frame.Athlete, PointOf(frame, *chosen))) return SpikeForward;
    // Only a combination chosen for somebody else makes him a decoy here.
    if (chosen && !own && chosen->Combination() && RunsBeforeCombination(frame)) return FakeJump;
    return std::nullopt;
}

} // namespace presentation
