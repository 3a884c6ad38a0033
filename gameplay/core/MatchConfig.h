#pragma once

#include <cstdint>
#include <optional>

#include "gameplay/core/CourtGeometry.h"
#include "gameplay/core/GameplayTuning.h"
#include "gameplay/core/OpponentProfile.h"
#include "gameplay/core/ReceivePattern.h"
#include "gameplay/core/ScoringProfile.h"
#include "gameplay/core/TeamRoster.h"
#include "gameplay/core/TeamSkills.h"
#include "gameplay/core/UserTrainingModifiers.h"
#include "gameplay/core/WarmUpFeed.h"

namespace gameplay {

/// Everything that a match is built from.
struct MatchConfig {
    /// Contacts in which the user's side is favoured. Like the two below it, off while the autopilot plays.
    UserFavour FavourUser = UserFavour::None;
    /// The user times the block's jump.
    bool ManualBlockJump = false;
    /// The user's side is spared when the other has match point.
    bool UserCannotLose = false;
    /// Makes the match a warm-up drill.
    std::optional<WarmUpFeed> WarmUp;
    std::int32_t MatchId = 1;
    std::uint64_t Seed = 1;
    ScoringProfile Scoring = ScoringProfile::QuickMatch();
    TeamSide FirstServer = TeamSide::Near;
    TeamSide UserTeam = TeamSide::Near;
    /// The computer decides for the user's side too.
    bool UserTeamAutopilot = true;
    /// The user's receptions wait for his tap.
    bool ManualReception = true;
    /// Balls on their way out are the user's choice.
    bool HumanPlayOrLeaveOutBalls = false;
    /// How the computer decides for the user's side, and how it plays the other. The second changes with every point.
    gameplay::OpponentProfile UserTeamProfile;
    gameplay::OpponentProfile OpponentProfile;
    /// Without them, the default rosters of the club and of the opponent's profile.
    std::optional<TeamRoster> UserRoster;
    std::optional<TeamRoster> OpponentRoster;
    std::int32_t UserStartingRotation = 0;
    std::int32_t OpponentStartingRotation = 0;
    ReceivePattern UserReceivePattern = ReceivePattern::Legacy;
    ReceivePattern OpponentReceivePattern = ReceivePattern::Legacy;
    /// The match slows down while the user decides.
    bool DecisionSlowdownEnabled = false;
    /// 0.5..1.
    float GameSpeed = 1.0f;
    bool CelebrateBigPoints = false;
    /// A great dig of the user's side is shown slowly for a moment.
    bool ImpactSlowMotionEnabled = false;
    /// Seconds before the user's side reads the play, as it stands without training and form.
    float UserReadReactionDelay = 0.22f;
    UserTrainingModifiers UserTraining;
    std::int32_t UserTeamForm = 0;
    TeamSkillLevels UserSkills;
    TeamSkillLevels OpponentSkills;
    /// Quick sets to the middle are among the user's choices.
    bool QuickUnlocked = true;
    /// Wider timing windows for the user.
    bool RelaxedTiming = false;
    /// There are jump serves.
    bool ServeRisk = true;
    GameplayTuning Tuning;
    CourtGeometry Geometry;

    float EffectiveUserReadReactionDelay() const { return UserReadReactionDelay * UserTraining.CoordinationFactor(); }
    /// Raises `InvalidOperationError` for a configuration that no match can be built from.
    void Validate() const;
};

} // namespace gameplay
