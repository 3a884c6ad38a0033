#pragma once

#include "gameplay/core/DefaultRosters.h"
#include "gameplay/tactics/TeamCoordinator.h"
#include "gameplay/tactics/TeamState.h"

namespace gameplay {

/// The default club on court, with all that a team looks at. Its athletes are numbered by role; in rotation 0 they
/// stand on court as
///
///     Opposite   Middle1    Outside1
///     Outside2   Middle2    Setter
///
/// and each further rotation moves everybody one position on. The libero is on the bench.
struct TestTeam {
    static constexpr AthleteId Setter{100};
    static constexpr AthleteId Outside1{101};
    static constexpr AthleteId Middle1{102};
    static constexpr AthleteId Opposite{103};
    static constexpr AthleteId Outside2{104};
    static constexpr AthleteId Middle2{105};
    static constexpr AthleteId Libero{106};

    explicit TestTeam(TeamSide side = TeamSide::Near, const GameplayTuning& tuning = {}, int rotation = 0,
                      bool isUserControlled = false)
        : Tuning(tuning),
          State(side, DefaultRosters::PlayerClub(),
                LineupController::CreateDefault(DefaultRosters::PlayerClub(), rotation), Profile, isUserControlled,
                Court, Tuning) {}

    TeamCoordinator& Coordinator() { return State.Coordinator(); }
    Athlete& Get(AthleteId id) { return State.Get(id); }

    void Step() {
        for (Athlete& athlete : State.Athletes()) athlete.Step(1.0f / 60.0f, Court);
    }

    GameplayTuning Tuning;
    CourtGeometry Court;
    OpponentProfile Profile;
    TeamState State;
};

} // namespace gameplay
