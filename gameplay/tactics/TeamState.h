#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <vector>

#include "gameplay/core/CourtGeometry.h"
#include "gameplay/core/GameplayTuning.h"
#include "gameplay/core/LineupController.h"
#include "gameplay/core/OpponentProfile.h"
#include "gameplay/core/ReceivePattern.h"
#include "gameplay/core/TeamRoster.h"
#include "gameplay/core/TeamSkills.h"
#include "gameplay/physics/Athlete.h"

namespace gameplay {

class TeamCoordinator;

/// The seven athletes of a team in roster order. They are built once and stay where they are for the whole match.
class TeamAthletes {
public:
    /// Raises `ArgumentError` for an athlete of another team.
    Athlete& Get(AthleteId id) { return _athletes[IndexOf(id)]; }
    const Athlete& Get(AthleteId id) const { return _athletes[IndexOf(id)]; }

    auto begin() { return _athletes.begin(); }
    auto end() { return _athletes.end(); }
    auto begin() const { return _athletes.begin(); }
    auto end() const { return _athletes.end(); }

private:
    friend class TeamState;
    std::size_t IndexOf(AthleteId id) const;

    std::vector<Athlete> _athletes;
};

/// One team inside a match: who plays, where they stand in the rotation, how they are inclined to play, and the
/// coordinator that moves them.
class TeamState {
public:
    /// Keeps looking at `profile`, `geometry` and `tuning`, which the match configuration owns.
    TeamState(TeamSide side, const TeamRoster& roster, const LineupController& lineup, const OpponentProfile& profile,
              bool isUserControlled, const CourtGeometry& geometry, const GameplayTuning& tuning);
    ~TeamState();
    TeamState(const TeamState&) = delete;
    TeamState& operator=(const TeamState&) = delete;

    TeamSide Side() const { return _side; }
    const TeamRoster& Roster() const { return _roster; }
    LineupController& Lineup() { return _lineup; }
    const LineupController& Lineup() const { return _lineup; }
    /// For the user's team: how it answers a prompt that the user leaves open.
    const OpponentProfile& Profile() const { return _profile; }
    bool IsUserControlled() const { return _isUserControlled; }

    gameplay::ReceivePattern ReceivePattern = gameplay::ReceivePattern::Legacy;
    /// Fast sets may be offered.
    bool QuickUnlocked = true;
    /// Seconds before the defence reacts to what it reads.
    float ReadReactionDelay;
    /// The front-row athlete who does not block follows the read of the set.
    bool FreeBlockerReadsSet = false;
    /// Scales how long two receivers hesitate over a serve between them.
    float SeamHesitationScale = 1.0f;
    TeamSkillLevels Skills;

    TeamCoordinator& Coordinator() { return *_coordinator; }
    const TeamCoordinator& Coordinator() const { return *_coordinator; }
    AthleteId DesignatedSetter() const { return _designatedSetter; }

    TeamAthletes& Athletes() { return _athletes; }
    const TeamAthletes& Athletes() const { return _athletes; }
    Athlete& Get(AthleteId id) { return _athletes.Get(id); }
    const Athlete& Get(AthleteId id) const { return _athletes.Get(id); }

    /// 0 (none) to 9.
    std::int32_t SkillLevel(AthleteId athlete, SkillLine line) const;

    /// Athletes on court, looked up in the lineup as they are asked for.
    template <typename Team, typename Member>
    class Members {
    public:
        class Iterator {
        public:
            Iterator(Team& team, bool frontRow, std::int32_t index)
                : _team(&team), _frontRow(frontRow), _index(index) {}
            Member& operator*() const {
                const LineupController& lineup = _team->Lineup();
                return _team->Get(_frontRow ? lineup.OccupantAtPosition(4 - _index) : lineup.OccupantAtSlot(_index));
            }
            Iterator& operator++() {
                ++_index;
                return *this;
            }
            bool operator==(const Iterator& other) const { return _index == other._index; }

        private:
            Team* _team;
            bool _frontRow;
            std::int32_t _index;
        };

        Members(Team& team, bool frontRow) : _team(team), _frontRow(frontRow) {}
        Iterator begin() const { return {_team, _frontRow, 0}; }
        Iterator end() const { return {_team, _frontRow, _frontRow ? 3 : LineupController::SlotCount}; }

    private:
        Team& _team;
        bool _frontRow;
    };

    /// Court positions 4, 3, 2: left to right.
    Members<TeamState, Athlete> FrontRowAthletes() { return {*this, true}; }
    Members<const TeamState, const Athlete> FrontRowAthletes() const { return {*this, true}; }
    /// The six on court, in service order.
    Members<TeamState, Athlete> ActiveAthletes() { return {*this, false}; }
    Members<const TeamState, const Athlete> ActiveAthletes() const { return {*this, false}; }
    /// The one who is not on court.
    Athlete* BenchedAthlete();

private:
    TeamSide _side;
    TeamRoster _roster;
    LineupController _lineup;
    const OpponentProfile& _profile;
    bool _isUserControlled;
    AthleteId _designatedSetter;
    TeamAthletes _athletes;
    std::unique_ptr<TeamCoordinator> _coordinator;
};

} // namespace gameplay
