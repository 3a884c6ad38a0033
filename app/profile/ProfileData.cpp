/*
 * Carries the record rules that need more than plain fields: training levels by track, lifetime
 * totals, the unsupported-version message and the reward day check. Level and Set share one
 * mapping from track to field, and Add folds one finished match into the totals.
 */
#include "app/profile/ProfileData.h"

#include <algorithm>

#include "base/LocalDay.h"
#include "base/Numbers.h"

namespace app {
namespace {

// Gives a pointer to member, so the same lookup serves reading and writing; a value outside the
// three tracks raises an error.
std::int32_t TrainingLevels::*LevelOf(TrainingTrack track) {
    switch (track) {
        case TrainingTrack::Reception:
            return &TrainingLevels::Reception;
        case TrainingTrack::Precision:
            return &TrainingLevels::Precision;
        case TrainingTrack::Coordination:
            return &TrainingLevels::Coordination;
    }
    throw base::ArgumentOutOfRangeError("track");
}

} // namespace

std::int32_t TrainingLevels::Level(TrainingTrack track) const { return this->*LevelOf(track); }

void TrainingLevels::Set(TrainingTrack track, std::int32_t level) {
    if (level < 0 || level > 3) throw base::ArgumentOutOfRangeError("level");
    this->*LevelOf(track) = level;
}

// Nothing here remembers which results were added, so the caller must pass each match once.
void LifetimeStatsData::Add(const MatchResultData& result) {
    const auto add = [](std::int32_t& total, std::int32_t amount) { total = base::CheckedAdd(total, amount); };
    add(TrackedMatches, 1);
    // Won asks for strictly more points, so a 10 to 10 result would count as a loss.
    add(result.Won() ? Wins : Losses, 1);
    add(PointsScored, result.UserScore);
    add(PointsConceded, result.OpponentScore);
    ActiveSeconds += result.ActiveSeconds;
    // Keeps the maximum: with 42 seconds on record, a match of 30 changes nothing, nor does an
    // unfilled 0.
    LongestRallySeconds = std::max(LongestRallySeconds, result.LongestRallySeconds);
    if (result.MetricsAvailable) {
        add(ReceptionAttempts, result.ReceptionAttempts);
        add(SuccessfulReceptions, result.SuccessfulReceptions);
        add(MissedTapReceptions, result.MissedTapReceptions);
        add(AttackPoints, result.AttackPoints);
        add(BlockPoints, result.BlockPoints);
    }
    if (result.ExtendedStatsAvailable) {
        // Counts the matches behind the sums below: if 4 of 10 had extended statistics, those sums
        // cover 4 matches, not 10.
        add(TrackedDetailMatches, 1);
        add(SpikeKills, result.SpikeKills);
        add(TipKills, result.TipKills);
        add(BlockCommits, result.BlockCommits);
        add(BlockReadsCorrect, result.BlockReadsCorrect);
        add(FastSetsOffered, result.FastSetsOffered);
        add(FastSetsTaken, result.FastSetsTaken);
        add(AttacksBlocked, result.AttacksBlocked);
        add(ServeErrors, result.ServeErrors);
    }
}

UnsupportedProfileVersionException::UnsupportedProfileVersionException(std::string_view kind, std::int32_t version)
    : InvalidOperationError("Unsupported " + std::string(kind) + " version " + std::to_string(version) +
                            ". Original data is preserved.") {}

void ProfileData::ValidateRewardDay(std::string_view day) {
    if (!base::LocalDay::IsValid(day)) throw base::InvalidOperationError("Invalid local reward date.");
}

} // namespace app
