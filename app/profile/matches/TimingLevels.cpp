/*
 * Decides how much time the player gets to react and writes that into sessions and tunings. The
 * level is the player's choice if there is one, else it follows from league progress. Start
 * settles it for a session and stores its name, from which it is parsed again later, so changed
 * preferences do not touch that session. The tuning steps then scale slow motion, reaction seconds
 * and pass bands by the level and by the share left after restarts.
 */
#include "app/profile/matches/TimingLevels.h"

#include <algorithm>

#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerRestart.h"
#include "base/EnumNames.h"
#include "base/Numbers.h"
#include "gameplay/core/GameplayTuning.h"
#include "presentation/text/Loc.h"

namespace app {

using presentation::Loc;

namespace {

constexpr float RelaxedPace = 0.8f;
constexpr float RelaxedSlowScale = 0.5f;
constexpr float StandardDecisionSlowScale = 0.6f;
constexpr float StandardActionSlowScale = 0.7f;
constexpr float SharpReactionShare = 0.5f;
constexpr float LeastPerfectSeconds = 0.15f;

/// Seconds to react at a full share, and how slow the game may become meanwhile.
struct Budget {
    float SlowBall;
    float FastBall;
    float Dive;
    float DigSlowFloor;
    float DiveSlowFloor;
};
constexpr Budget RelaxedBudget{1.3f, 1.2f, 1.0f, 0.35f, 0.25f};
constexpr Budget StandardBudget{1.0f, 0.9f, 0.8f, 0.4f, 0.3f};

float GiveBackFor(float cardProgress) { return base::Clamp01(cardProgress) * 0.05f; }

} // namespace

std::optional<TimingLevel> TimingLevels::Parse(std::string_view id) {
    if (id.empty()) return std::nullopt;
    const auto level = base::FromName<TimingLevel>(id);
    if (!level) throw base::InvalidOperationError("Invalid timing level.");
    return level;
}

// A stored name wins over the two older flags. With no name, both flags off mean Sharp, and any
// other combination means no choice, so that ForLeague decides.
std::optional<TimingLevel> TimingLevels::Chosen(const PlayerPreferences& preferences) {
    if (const auto level = Parse(preferences.TimingLevelId)) return level;
    // From before there were levels: both aids off.
    if (!preferences.RelaxedTiming && !preferences.DecisionSlowdown) return TimingLevel::Sharp;
    return std::nullopt;
}

TimingLevel TimingLevels::ForLeague(const ProfileData& profile, AppMatchMode mode, std::string_view fixtureId) {
    const CareerFixture* fixture = mode == AppMatchMode::Career ? CareerCatalog::Find(fixtureId) : nullptr;
    // The league's number serves directly as the level's: 0 is Relaxed, 1 Standard, 2 Sharp.
    // Reordering the enum would change this.
    if (fixture) return static_cast<TimingLevel>(CareerCatalog::LeagueOf(*fixture));
    // Counts from the first league and stops at the first incomplete one, so a later league
    // finished out of turn adds nothing.
    std::int32_t complete = 0;
    while (complete < CareerCatalog::PlayableLeagues && CareerCatalog::ChapterComplete(profile, complete)) ++complete;
    return complete == 0                               ? TimingLevel::Relaxed
           : complete < CareerCatalog::PlayableLeagues ? TimingLevel::Standard
                                                       : TimingLevel::Sharp;
}

TimingLevel TimingLevels::Of(const ProfileData& profile, AppMatchMode mode, std::string_view fixtureId) {
    const auto chosen = Chosen(profile.Preferences);
    return chosen ? *chosen : ForLeague(profile, mode, fixtureId);
}

std::optional<TimingLevel> TimingLevels::Of(const MatchSessionData& session) { return Parse(session.TimingLevelId); }

void TimingLevels::Choose(PlayerPreferences& preferences, std::optional<TimingLevel> level) {
    preferences.TimingLevelId = level ? base::NameOf(*level) : std::string_view();
    // An empty `level` also differs from Sharp and sets both flags. With the flags off and no
    // name, Chosen would read the cleared choice as Sharp.
    preferences.RelaxedTiming = preferences.DecisionSlowdown = level != TimingLevel::Sharp;
}

std::optional<TimingLevel> TimingLevels::Easier(TimingLevel level) {
    switch (level) {
        case TimingLevel::Sharp:
            return TimingLevel::Standard;
        case TimingLevel::Standard:
            return TimingLevel::Relaxed;
        case TimingLevel::Relaxed:
            break;
    }
    return std::nullopt;
}

bool TimingLevels::ShowsHomeChip(const ProfileData& profile) { return profile.CompletedMatches < HomeChipMatches; }

std::string TimingLevels::Label(TimingLevel level) { return Loc::T("level." + std::string(base::NameOf(level))); }

std::string TimingLevels::Summary(TimingLevel level) {
    return Loc::T("level." + std::string(base::NameOf(level)) + ".summary");
}

float TimingLevels::Pace(TimingLevel level, float stagePace) {
    // A stage pace of 0.9 becomes 0.8 for Relaxed, while 0.7 stays 0.7.
    return level == TimingLevel::Relaxed ? std::min(stagePace, RelaxedPace) : stagePace;
}

void TimingLevels::Start(MatchSessionData& session, const ProfileData& profile, AppMatchMode mode,
                         std::string_view fixtureId, float stagePace) {
    const TimingLevel level = Of(profile, mode, fixtureId);
    session.TimingLevelId = base::NameOf(level);
    // Both aids are on for each level, Sharp included; the stored name is what tells the levels
    // apart.
    session.RelaxedTiming = true;
    session.DecisionSlowdown = true;
    session.GameSpeed = Pace(level, stagePace);
}

void TimingLevels::Apply(gameplay::GameplayTuning& tuning, std::optional<TimingLevel> level) {
    // Standard, Sharp and a session without a level keep the tuning they came with.
    if (level != TimingLevel::Relaxed) return;
    tuning.DecisionSlowdownScale = RelaxedSlowScale;
    tuning.ActionSlowdownScale = RelaxedSlowScale;
    tuning.ActionSlowdownLeadIn = 0.55f;
    tuning.SetChoiceSlowFraction = 1.0f;
    tuning.RelaxedReceiveWindow = 0.85f;
    tuning.RelaxedAttackWindow = 0.75f;
}

void TimingLevels::ApplyReactionBudgetsGiven(gameplay::GameplayTuning& tuning, std::optional<TimingLevel> level,
                                             float restartShare, float giveBack) {
    // Runs even when digs need no tap, and takes the share without `giveBack`, so returned
    // reaction time does not alter the slow motion.
    ApplyRestartSlowMotion(tuning, level, restartShare);
    if (!tuning.UserDigsNeedTap) return;
    const bool sharp = level == TimingLevel::Sharp;
    const float share = RestartShareGiven(level, restartShare, giveBack);
    tuning.UserRingShowsEarly = share < 1.0f;
    tuning.UserRingOpensAtBudget = share < 1.0f || sharp;
    // The inverse of the share, so that budgets times seconds give the level's full time again. On
    // Standard, a restart share of 0.8 with 0.05 given back makes 0.85: a slow ball leaves 0.85
    // seconds, and the ring shows about 1.18 budgets.
    tuning.UserRingShowsBudgets = share < 1.0f ? 1.0f / share : 1.0f;

    const Budget& budget = level == TimingLevel::Relaxed ? RelaxedBudget : StandardBudget;
    // Sharp has no budget of its own but halves the Standard one: 0.5, 0.45 and 0.4 seconds.
    const float seconds = share * (sharp ? SharpReactionShare : 1.0f);
    tuning.UserReactionSecondsSlowBall = budget.SlowBall * seconds;
    tuning.UserReactionSecondsFastBall = budget.FastBall * seconds;
    tuning.UserReactionSecondsDive = budget.Dive * seconds;
    tuning.UserDigSlowFloor = budget.DigSlowFloor;
    tuning.UserDiveSlowFloor = budget.DiveSlowFloor;
    // Needs the dive seconds written above, already scaled, since the bands must fit into them.
    const Bands bands = PassBands(level, tuning.UserReactionSecondsDive);
    tuning.UserOrangePassRoom = bands.Orange;
    tuning.UserLatePassRoom = bands.Late;
    tuning.UserReceptionSlowSeconds = 0.0f;
}

void TimingLevels::ApplyRestartSlowMotion(gameplay::GameplayTuning& tuning, std::optional<TimingLevel> level,
                                          float restartShare) {
    // At a full share the scales already in the tuning stand. Below it they are overwritten,
    // moving towards 1 as the share falls: on Standard, 0.8 gives 1 - 0.4 * 0.8 = 0.68 for
    // decisions and 0.76 for actions. Sharp is treated like Standard here, although its reaction
    // windows ignore restarts.
    const float share = std::max(restartShare, CareerRestart::LeastReactionShare);
    if (share >= 1.0f) return;
    const bool relaxed = level == TimingLevel::Relaxed;
    const float decision = relaxed ? RelaxedSlowScale : StandardDecisionSlowScale;
    const float action = relaxed ? RelaxedSlowScale : StandardActionSlowScale;
    tuning.DecisionSlowdownScale = 1.0f - (1.0f - decision) * share;
    tuning.ActionSlowdownScale = 1.0f - (1.0f - action) * share;
}

float TimingLevels::RestartShareGiven(std::optional<TimingLevel> level, float restartShare, float giveBack) {
    if (level == TimingLevel::Sharp || restartShare >= 1.0f) return 1.0f;
    // The floor is applied before `giveBack` is added, so even the lowest share gains from it. A
    // negative `giveBack` counts as 0, and 0.98 with 0.05 stops at 1.
    return base::Clamp(std::max(restartShare, CareerRestart::LeastReactionShare) + std::max(0.0f, giveBack),
                       CareerRestart::LeastReactionShare, 1.0f);
}

void TimingLevels::ApplyReactionBudgets(gameplay::GameplayTuning& tuning, std::optional<TimingLevel> level,
                                        float restartShare, float cardProgress) {
    ApplyReactionBudgetsGiven(tuning, level, restartShare, GiveBackFor(cardProgress));
}

float TimingLevels::RestartShare(std::optional<TimingLevel> level, float restartShare, float cardProgress) {
    return RestartShareGiven(level, restartShare, GiveBackFor(cardProgress));
}

TimingLevels::Bands TimingLevels::PassBands(std::optional<TimingLevel> level, float diveBudget) {
    const float scale = level == TimingLevel::Sharp ? 0.5f : 1.0f;
    Bands bands{0.2f * scale, 0.1f * scale};
    const float all = bands.Orange + bands.Late;
    const float room = diveBudget - LeastPerfectSeconds;
    // Shrinks both bands in proportion to keep LeastPerfectSeconds free. A dive budget of 0.4 on
    // Standard leaves room for 0.25 of 0.3 seconds, so the bands become about 0.167 and 0.083. At
    // 0.15 or less both are 0, but a budget of 0 or below leaves them at full size.
    if (diveBudget > 0.0f && room < all) {
        const float fit = std::max(0.0f, room) / all;
        bands.Orange *= fit;
        bands.Late *= fit;
    }
    return bands;
}

} // namespace app
