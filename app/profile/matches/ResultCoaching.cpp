/*
 * Turns the counters of a match result into advice. Notes holds the conditions and builds the
 * list; Lines strips it to the texts, and LossTip picks one topic from it, so a new condition in
 * Notes reaches both.
 */
#include "app/profile/matches/ResultCoaching.h"

#include <algorithm>
#include <cstdint>

#include "app/profile/ProfileData.h"
#include "presentation/text/Loc.h"

namespace app {

using presentation::Loc;

namespace {

/// At least every third. Who misses one now and then knows when to tap.
bool MissedManyTaps(const MatchResultData& result) {
    // Multiplied in 64 bits, so a large count cannot overflow. Missing 2 of 6 gives 6 >= 6 and
    // counts as many; 1 of 4 gives 3 >= 4 and does not.
    return std::int64_t{3} * result.MissedTapReceptions >= result.ReceptionAttempts;
}

} // namespace

// The order of the notes is their priority, since LossTip takes the first that fits.
std::vector<CoachingNote> ResultCoaching::Notes(const MatchResultData& result) {
    std::vector<CoachingNote> notes;
    if (!result.MetricsAvailable) return notes;
    if (result.MissedTapReceptions > 0)
        notes.push_back(
            {Loc::P("coach.note.reception", result.MissedTapReceptions, result.MissedTapReceptions), "reception"});
    if (!result.ExtendedStatsAvailable) return notes;
    if (result.TipKills == 0 && result.AttacksBlocked > 2) notes.push_back({Loc::T("coach.note.attack"), "attack"});
    if (result.FastSetsOffered > 0 && result.FastSetsTaken == 0)
        notes.push_back({Loc::T("coach.note.setting"), "setting"});
    if (result.BlockCommits >= 3 && result.BlockReadsCorrect == 0)
        notes.push_back({Loc::F("coach.note.blocking", result.BlockCommits), "blocking"});
    return notes;
}

std::vector<std::string> ResultCoaching::Lines(const MatchResultData& result) {
    std::vector<std::string> lines;
    for (CoachingNote& note : Notes(result)) lines.push_back(std::move(note.Text));
    return lines;
}

std::string ResultCoaching::LossTip(const MatchResultData& result) {
    if (result.Won()) return {};
    const auto notes = Notes(result);
    // A reception note with few misses is passed over, and the next topic gets the tip.
    const auto note = std::ranges::find_if(
        notes, [&](const CoachingNote& n) { return n.Topic != "reception" || MissedManyTaps(result); });
    return note == notes.end() ? std::string() : Loc::T("coach.tip." + std::string(note->Topic));
}

} // namespace app
