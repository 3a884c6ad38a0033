/*
 * Walks the libero and the athlete on the other side of the change off and onto the court one
 * after the other. Repeated updates take the outgoing athlete over the side line, bring the
 * incoming one to the entry point and on to the destination, and end by clearing both ids; Cleared
 * and AtGate mark how far this has come. An exchange can also be finished at once by snapping both
 * athletes into place, or be saved to a checkpoint and restored.
 */
#include "gameplay/core/GameplayClock.h"
#include "gameplay/tactics/Formations.h"
#include "gameplay/tactics/TeamCoordinator.h"

namespace gameplay {
namespace {

/// Where the outgoing athlete leaves the court, and where the incoming one enters it: both on the bench side.
Vec3 SideLinePoint(TeamSide side) { return {5.15f, 0, 2.2f * SignZ(side)}; }
Vec3 EntryPoint(TeamSide side) { return {5.85f, 0, 2.2f * SignZ(side)}; }
// Lies 0.2 inside the point the outgoing athlete walks to, so stopping 0.15 short of that point
// still counts as clear.
constexpr float ClearLineX = 4.95f;

bool IsAt(const Athlete& athlete, Vec3 place) { return Vec3::HorizontalDistance(athlete.Position(), place) <= 0.15f; }

} // namespace

bool TeamCoordinator::SerializedLiberoExchangeEnabled() const { return _tuning.SerializeLiberoExchange; }

void TeamCoordinator::BeginLiberoExchange(const LiberoTransition& transition, bool serving) {
    if (!SerializedLiberoExchangeEnabled() || transition.Kind == LiberoTransitionKind::None) return;
    const LineupController& lineup = _team.Lineup();
    const bool enters = transition.Kind == LiberoTransitionKind::LiberoEntered;
    const AthleteId incoming = enters ? lineup.LiberoId() : transition.Regular;
    const AthleteId outgoing = enters ? transition.Regular : lineup.LiberoId();

    // The lineup must already hold the change, because the incoming athlete's place is looked up
    // there; position 6 stands in if none is found.
    const std::int32_t position = lineup.CourtPositionOf(incoming).value_or(6);
    const std::optional<ReceiveAttackPlan> upcoming = UpcomingReceivePlan();
    const TeamPoint anchor = serving ? ServeAnchor(position) : ReceiveAnchor(position, upcoming ? &*upcoming : nullptr);
    _liberoExchange = {.Outgoing = outgoing,
                       .Incoming = incoming,
                       .Wait = _team.Get(incoming).Position().Horizontal(),
                       .Destination = Floor(anchor)};
}

void TeamCoordinator::UpdateLiberoExchangeTargets() {
    LiberoExchange& exchange = _liberoExchange;
    if (!exchange.Outgoing || !exchange.Incoming) return;
    Athlete& outgoing = _team.Get(*exchange.Outgoing);
    Athlete& incoming = _team.Get(*exchange.Incoming);

    // Cleared is not taken back during an exchange, so an outgoing athlete who drifts inside again
    // does not halt it.
    if (outgoing.Position().X >= ClearLineX && outgoing.IsAvailableForNewAction()) exchange.Cleared = true;
    outgoing.SetTarget(exchange.Cleared ? Formations::BenchPosition(Side()) : SideLinePoint(Side()), AthleteTask::Base);

    Vec3 target = exchange.Wait;
    // AtGate is set in the branch below and acted on in the next update, which makes the incoming
    // athlete pass through the entry point instead of cutting straight across.
    if (exchange.Cleared && exchange.AtGate) {
        if (IsAt(incoming, exchange.Destination) && incoming.IsAvailableForNewAction()) {
            exchange.Outgoing = exchange.Incoming = std::nullopt;
            return;
        }
        target = exchange.Destination;
    } else if (exchange.Cleared) {
        target = EntryPoint(Side());
        exchange.AtGate = IsAt(incoming, target);
    }
    incoming.SetTarget(target, AthleteTask::Base);
}

void TeamCoordinator::FinishLiberoExchangeNow() {
    if (!LiberoExchangePending()) return;
    _team.Get(*_liberoExchange.Outgoing).SnapTo(Formations::BenchPosition(Side()));
    _team.Get(*_liberoExchange.Incoming).SnapTo(_liberoExchange.Destination);
    _liberoExchange = {};
}

void TeamCoordinator::CompleteLiberoExchangeAfterMatch() {
    if (!LiberoExchangePending()) return;
    // Both references are taken before the update, since the update may clear the ids on arrival.
    Athlete& incoming = _team.Get(*_liberoExchange.Incoming);
    Athlete& outgoing = _team.Get(*_liberoExchange.Outgoing);
    UpdateLiberoExchangeTargets();
    // Each call advances these two athletes by one fixed step, so it has to be repeated until
    // nothing is pending.
    incoming.Step(GameplayClock::FixedStep, _geometry);
    outgoing.Step(GameplayClock::FixedStep, _geometry);
}

void TeamCoordinator::CaptureLiberoExchange(TeamCheckpoint& checkpoint) const {
    checkpoint.LiberoExchangePending = LiberoExchangePending();
    checkpoint.LiberoExchangeOutgoing = _liberoExchange.Outgoing.value_or(AthleteId{}).Value;
    checkpoint.LiberoExchangeIncoming = _liberoExchange.Incoming.value_or(AthleteId{}).Value;
    checkpoint.LiberoExchangeCleared = _liberoExchange.Cleared;
    checkpoint.LiberoExchangeAtGate = _liberoExchange.AtGate;
    checkpoint.LiberoExchangeWait = _liberoExchange.Wait;
    checkpoint.LiberoExchangeDestination = _liberoExchange.Destination;
}

void TeamCoordinator::RestoreLiberoExchange(const TeamCheckpoint& checkpoint) {
    if (!checkpoint.LiberoExchangePending) return;
    const AthleteId outgoing{checkpoint.LiberoExchangeOutgoing};
    const AthleteId incoming{checkpoint.LiberoExchangeIncoming};
    // A pending exchange is accepted only if the tuning allows it and it names two different
    // athletes of this roster.
    CheckpointGuard::Require(SerializedLiberoExchangeEnabled() && incoming != outgoing &&
                                 _team.Roster().Contains(incoming) && _team.Roster().Contains(outgoing),
                             "Invalid libero exchange");
    // Given by position, so the order must match the fields of LiberoExchange; the two
    // neighbouring flags would swap without an error.
    _liberoExchange = {outgoing,
                       incoming,
                       checkpoint.LiberoExchangeCleared,
                       checkpoint.LiberoExchangeAtGate,
                       checkpoint.LiberoExchangeWait.Restore(),
                       checkpoint.LiberoExchangeDestination.Restore()};
}

} // namespace gameplay
