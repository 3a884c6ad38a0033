/*
 * Keeps one line of words with two deadlines, one for showing it and one for keeping ordinary cues
 * away. `Hear` and `HearRival` go through `Announce` to `Show`, but only `Hear` respects the hold;
 * the others replace the line at once.
 */
#include "presentation/hud/rules/CueLine.h"

#include <algorithm>
#include <array>

#include "gameplay/simulation/Labels.h"
#include "presentation/hud/rules/CueCopy.h"
#include "presentation/text/Loc.h"

namespace presentation {

namespace {

namespace labels = gameplay::labels;

template <std::size_t Count>
bool IsAmong(const std::array<std::string_view, Count>& list, std::string_view text) {
    return std::find(list.begin(), list.end(), text) != list.end();
}

constexpr std::array ImportantCues{labels::MissedReceive, labels::MissedSet,     labels::NoHit,
                                   labels::OutOfReach,    labels::EarlyTapAgain, std::string_view("TOO EARLY")};
constexpr std::array HarmlessReturns{labels::FreeBallOver,
                                     labels::SafeReturn,
                                     labels::EmergencyReturn,
                                     labels::SetterOutOfReachFreeBall,
                                     labels::HitterRecoveringFreeBall,
                                     labels::NoHitterReadyFreeBall};
// Compared with displayed words, unlike the two lists above, which hold raw cues. `AmbientKeys`
// covers the same five in translation, so the two lists should change together.
constexpr std::array<std::string_view, 5> AmbientCues{"GREAT DIG", "SAFE RETURN", "BLOCK TOUCH",
                                                      "BLOCKER READS THE SET", "POOR PASS · HIGH SET"};
constexpr std::array<std::string_view, 5> AmbientKeys{"cue.great-dig", "cue.safe-return", "cue.block-touch",
                                                      "cue.blocker-reads-the-set", "cue.poor-pass-high-set"};

bool IsFeedback(std::string_view words) { return CueCopy::IsTimingGrade(words) || CueLine::AmbientCue(words); }

} // namespace

void CueLine::Show(std::string words, RealMoment now) {
    _isFeedback = IsFeedback(words);
    _words = std::move(words);
    _until = now + ShownSeconds;
}

void CueLine::Announce(std::string words, float hold, RealMoment now) {
    // Hidden or filtered cues arrive here empty and leave the present line and its deadlines
    // alone.
    if (words.empty()) return;
    Show(std::move(words), now);
    // Without a hold of its own, an announcement does not shorten one that is running.
    if (hold > 0.0f) _importantUntil = now + hold;
}

void CueLine::Hear(std::string_view cue, bool feedback, RealMoment now) {
    const bool important = IsAmong(ImportantCues, cue);
    // An important cue passes even during a hold and renews it: heard at 0.5 s, it holds until 1.3
    // s.
    if (!important && Held(now)) return;
    Announce(FeedbackCueWords(CueCopy::Display(cue), feedback), important ? ImportantSeconds : 0.0f, now);
}

void CueLine::HearRival(std::string_view cue, RealMoment now) {
    // The hold equals the time shown, so ordinary cues cannot replace this line while it is
    // visible.
    if (TheirFreeBall(cue)) Announce(Loc::T("hud.cue.free-ball-no-block"), ShownSeconds, now);
}

std::string_view CueLine::Words(RealMoment now, bool feedback) const {
    // The view points into `_words`, so it must not be kept past the next `Show`.
    return now < _until && (feedback || !_isFeedback) ? std::string_view(_words) : std::string_view();
}

bool CueLine::TheirFreeBall(std::string_view cue) { return IsAmong(HarmlessReturns, cue); }

bool CueLine::AmbientCue(std::string_view words) {
    if (words.empty()) return false;
    return IsAmong(AmbientCues, words) ||
           std::any_of(AmbientKeys.begin(), AmbientKeys.end(), [&](auto key) { return Loc::T(key) == words; });
}

std::string CueLine::FeedbackCueWords(std::string words, bool feedback) {
    return feedback || !IsFeedback(words) ? std::move(words) : std::string();
}

} // namespace presentation
