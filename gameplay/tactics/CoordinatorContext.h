#pragma once

#include <optional>

#include "gameplay/core/MatchTerms.h"
#include "gameplay/core/TeamSide.h"
#include "gameplay/physics/AthleteAction.h"

namespace gameplay {

class BallFlightPlan;
class ContactLedger;
struct PlannedContact;

/// What a team may know of the rally at one step. Built for each team before its coordinator moves it; valid for that
/// step only.
struct CoordinatorContext {
    float Now = 0.0f;
    /// Nobody moves: the team lets this ball go, or waits for the user's tap.
    bool LeavingBall = false;
    MatchPhase Phase = MatchPhase::PreServe;
    /// The ball's current flight; null while it is held.
    const BallFlightPlan* Plan = nullptr;
    const ContactLedger* Ledger = nullptr;
    /// Who plays the next contact of this flight.
    std::optional<TeamSide> NextContactSide;
    /// The contact planned on this flight by either team; null when there is none.
    const gameplay::PlannedContact* PlannedContact = nullptr;
    /// How this team's attacker will finish: `Spike` or `Tip`.
    AthleteActionKind AttackFinish = AthleteActionKind::Spike;
    /// When the opponent's set of this possession was played.
    std::optional<float> OpponentSetContactTime;
    bool ServingTeamIsUs = false;
    /// The opponent's setter could tip the ball over instead of setting it.
    bool OpponentSetterCanTip = false;
    /// World x where the opponent's decoy jumps for the current set.
    std::optional<float> OpponentDecoyX;
    /// The planned reception starts only on the user's tap.
    bool FirstTouchWaitsForTap = false;
};

} // namespace gameplay
