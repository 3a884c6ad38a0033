#pragma once

#include <initializer_list>

#include "gameplay/core/ContactLedger.h"
#include "gameplay/physics/BallFlightPlan.h"
#include "gameplay/physics/Ballistics.h"

namespace gameplay {

/// A ball without air that leaves a contact at second 0 and passes through `to` after `seconds`.
inline BallFlightPlan TestFlight(ContactKind kind, TeamSide by, Vec3 from, Vec3 to, float seconds,
                                 std::int32_t segment = 1) {
    const Vec3 velocity = Ballistics::SolveInitialVelocity(from, to, seconds, Ballistics::Gravity);
    return {segment, from, velocity, 0.0f, kind, to, by, AthleteId{200}, 1.0f, {}, Ballistics::Gravity};
}

/// A rally in which that team has just made those contacts, each by another athlete, from 200 on.
inline ContactLedger TestLedger(TeamSide team, std::initializer_list<ContactKind> contacts) {
    ContactLedger ledger(1);
    AthleteId athlete{200};
    for (const ContactKind kind : contacts) {
        ledger.Register(1, 1, team, {&athlete, 1}, kind, {}, {}, {}, 1.0f);
        ++athlete.Value;
    }
    return ledger;
}

} // namespace gameplay
