#include "presentation/hud/rules/CueCopy.h"

#include <algorithm>
#include <array>

#include "presentation/text/Loc.h"

namespace presentation {

namespace {

struct Copy {
    std::string_view Cue;
    /// Empty: not shown.
    std::string_view Key;
};

constexpr std::array Copies{
    Copy{"AUTO SAVE", ""},
    Copy{"RECEIVE READY", ""},
    Copy{"RECEIVE UPGRADED", ""},
    Copy{"BLOCK", ""},
    Copy{"NET", ""},
    Copy{"TAPE", ""},
    Copy{"SET CONTACT", ""},
    Copy{"PASS CONTACT", ""},
    Copy{"PANCAKE", ""},
    Copy{"PERFECT RECEIVE", "cue.perfect-timing"},
    Copy{"PERFECT ATTACK", "cue.perfect"},
    Copy{"EARLY ATTACK", "cue.early"},
    Copy{"MISSED RECEIVE", "cue.too-late-no-tap"},
    Copy{"TOO EARLY · RETRY MISSED", "cue.too-early"},
    Copy{"MISSED SET", "cue.missed-set"},
    Copy{"NO HIT", "cue.no-hit"},
    Copy{"EARLY · POOR PASS · TAP AGAIN", "cue.early-poor-pass"},
    Copy{"SETTER OUT OF REACH · FREE BALL", "cue.free-ball"},
    Copy{"HITTER RECOVERING · FREE BALL", "cue.free-ball"},
    Copy{"NO HITTER READY · FREE BALL", "cue.free-ball"},
    Copy{"EMERGENCY RETURN", "cue.scramble"},
    Copy{"FREE BLOCKER READS THE SET", "cue.blocker-reads-the-set"},
    Copy{"TIP CANCELLED · CHOOSE AGAIN", "cue.tip-canceled"},
    Copy{"POOR PASS · HIGH SET ONLY", "cue.poor-pass-high-set"},
    Copy{"HIGH SET · HITTER LATE", "cue.high-set"},
    Copy{"BLOCK TOUCH", "cue.block-touch"},
    Copy{"FIRST BALL · SPIKE READY", "cue.first-ball-spike-ready"},
    Copy{"OUT OF REACH", "cue.out-of-reach"},
    Copy{"SAFE RETURN", "cue.safe-return"},
    Copy{"SAVING · THIRD BALL", "cue.saving-third-ball"},
    Copy{"SETTER TIP", "cue.setter-tip"},
    Copy{"SETTER TIP READY", "cue.setter-tip-ready"},
    Copy{"NO SPIKE · PASSED IT", "cue.no-spike-passed-it"},
    Copy{"GREAT DIG", "cue.great-dig"},
    Copy{"HEAD SHOT", "cue.head-shot"},
    Copy{"THE X · DECOY QUICK", "cue.the-x-decoy-quick"},
    Copy{"TANDEM · DECOY QUICK", "cue.tandem-decoy-quick"},
    Copy{"FAST SET", "cue.fast-set"},
    Copy{"QUICK SET", "cue.quick-set"},
    Copy{"NET · SERVE INTO NET", "cue.net-serve-into-net"},
    Copy{"NET · NO HITS LEFT", "cue.net-no-hits-left"},
    Copy{"NET · BALL DROPPING", "cue.net-ball-dropping"},
    Copy{"NET · EMERGENCY RETURN", "cue.net-emergency-return"},
    Copy{"NET · STILL LIVE", "cue.net-still-live"},
    Copy{"TAPE · SERVE INTO NET", "cue.tape-serve-into-net"},
    Copy{"TAPE · NO HITS LEFT", "cue.tape-no-hits-left"},
    Copy{"TAPE · BALL DROPPING", "cue.tape-ball-dropping"},
    Copy{"TAPE · EMERGENCY RETURN", "cue.tape-emergency-return"},
    Copy{"TAPE · STILL LIVE", "cue.tape-still-live"},
    Copy{"ATTACK INTO NET", "cue.attack-into-net"},
    Copy{"SERVE INTO NET", "cue.serve-into-net"},
    Copy{"NET DEFLECTION · OUT", "cue.net-deflection-out"},
    Copy{"NET DEFLECTION · ANTENNA", "cue.net-deflection-antenna"},
    Copy{"NET REBOUND DROPPED", "cue.net-rebound-dropped"},
    Copy{"BLOCK TOUCH · OUT", "cue.block-touch-out"},
    Copy{"OPEN COURT", "cue.open-court"},
};

constexpr std::array<std::string_view, 38> Vocabulary{
    "AUTO SAVE",
    "BLOCK",
    "BLOCK TOUCH",
    "EARLY · POOR PASS · TAP AGAIN",
    "EARLY ATTACK",
    "EMERGENCY RETURN",
    "FIRST BALL · SPIKE READY",
    "FREE BLOCKER READS THE SET",
    "HITTER RECOVERING · FREE BALL",
    "MISSED RECEIVE",
    "NET",
    "NO HITTER READY · FREE BALL",
    "OUT OF REACH",
    "PERFECT ATTACK",
    "PERFECT RECEIVE",
    "POOR PASS · HIGH SET ONLY",
    "RECEIVE READY",
    "RECEIVE UPGRADED",
    "SAFE RETURN",
    "SAVING · THIRD BALL",
    "SETTER OUT OF REACH · FREE BALL",
    "SETTER TIP",
    "SETTER TIP READY",
    "TAPE",
    "TIP CANCELLED · CHOOSE AGAIN",
    "TOO EARLY · RETRY MISSED",
    "NO SPIKE · PASSED IT",
    "GREAT DIG",
    "THE X · DECOY QUICK",
    "TANDEM · DECOY QUICK",
    "FAST SET",
    "QUICK SET",
    "HIGH SET · HITTER LATE",
    "PANCAKE",
    "MISSED SET",
    "NO HIT",
    "HEAD SHOT",
    "REFLEX DIG",
};

constexpr std::array<std::string_view, 5> Grades{"PERFECT", "PERFECT TIMING", "EARLY", "LATE", "GOOD"};

} // namespace

std::string CueCopy::Display(std::string_view cue) {
    if (cue.empty()) return {};
    const auto copy = std::find_if(Copies.begin(), Copies.end(), [&](const Copy& c) { return c.Cue == cue; });
    if (copy == Copies.end()) return Loc::Core(cue);
    return copy->Key.empty() ? std::string() : Loc::T(copy->Key);
}

bool CueCopy::IsTimingGrade(std::string_view display) {
    if (display.empty()) return false;
    return std::find(Grades.begin(), Grades.end(), display) != Grades.end() || display == Loc::T("cue.perfect") ||
           display == Loc::T("cue.perfect-timing") || display == Loc::T("cue.early");
}

bool CueCopy::Known(std::string_view cue) {
    return cue.starts_with(NetPrefix) || cue.starts_with(TapePrefix) ||
           std::find(Vocabulary.begin(), Vocabulary.end(), cue) != Vocabulary.end();
}

} // namespace presentation
