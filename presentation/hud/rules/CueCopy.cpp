/*
 * Turns the English cues of a match into words for the player and answers questions about both
 * forms. `Display` looks a cue up in `Copies`, where an entry names a text key or hides the cue.
 * `IsTimingGrade` takes the displayed words that result, whereas `Known` takes the raw cue and has
 * a list of its own, so a new cue may need an entry in both tables.
 */
#include "presentation/hud/rules/CueCopy.h"

#include <algorithm>
#include <array>

#include "gameplay/simulation/Labels.h"
#include "presentation/text/Loc.h"

namespace presentation {

namespace {

namespace labels = gameplay::labels;

// The views do not own their text, so entries have to refer to constants that last as long as the
// program.
struct Copy {
    std::string_view Cue;
    /// Empty: not shown.
    std::string_view Key;
};

// Searched from the front for an exact match, so of two entries with the same cue the first one
// counts. The bare net and tape cues are hidden, while their joined forms, with the separator and
// an outcome, have entries of their own. Several cues may share a key, as the three free balls do.
constexpr std::array Copies{
    Copy{labels::AutoSave, ""},
    Copy{labels::ReceiveReady, ""},
    Copy{labels::ReceiveUpgraded, ""},
    Copy{labels::Block, ""},
    Copy{labels::Net, ""},
    Copy{labels::Tape, ""},
    Copy{CueCopy::SetContact, ""},
    Copy{CueCopy::PassContact, ""},
    Copy{labels::Pancake, ""},
    Copy{labels::PerfectReceive, "cue.perfect-timing"},
    Copy{labels::PerfectAttack, "cue.perfect"},
    Copy{labels::EarlyAttack, "cue.early"},
    Copy{labels::MissedReceive, "cue.too-late-no-tap"},
    Copy{labels::TooEarlyRetryMissed, "cue.too-early"},
    Copy{labels::MissedSet, "cue.missed-set"},
    Copy{labels::NoHit, "cue.no-hit"},
    Copy{labels::EarlyTapAgain, "cue.early-poor-pass"},
    Copy{labels::SetterOutOfReachFreeBall, "cue.free-ball"},
    Copy{labels::HitterRecoveringFreeBall, "cue.free-ball"},
    Copy{labels::NoHitterReadyFreeBall, "cue.free-ball"},
    Copy{labels::EmergencyReturn, "cue.scramble"},
    Copy{labels::FreeBlockerReadsTheSet, "cue.blocker-reads-the-set"},
    Copy{labels::TipCancelledChooseAgain, "cue.tip-canceled"},
    Copy{labels::PoorPassHighSetOnly, "cue.poor-pass-high-set"},
    Copy{labels::HighSetHitterLate, "cue.high-set"},
    Copy{labels::BlockTouch, "cue.block-touch"},
    Copy{labels::FirstBallSpikeReady, "cue.first-ball-spike-ready"},
    Copy{labels::OutOfReach, "cue.out-of-reach"},
    Copy{labels::SafeReturn, "cue.safe-return"},
    Copy{labels::SavingThirdBall, "cue.saving-third-ball"},
    Copy{labels::SetterTip, "cue.setter-tip"},
    Copy{labels::SetterTipReady, "cue.setter-tip-ready"},
    Copy{labels::NoSpikePassedIt, "cue.no-spike-passed-it"},
    Copy{labels::GreatDig, "cue.great-dig"},
    Copy{labels::HeadShot, "cue.head-shot"},
    Copy{labels::TheXDecoyQuick, "cue.the-x-decoy-quick"},
    Copy{labels::TandemDecoyQuick, "cue.tandem-decoy-quick"},
    Copy{labels::FastSet, "cue.fast-set"},
    Copy{labels::QuickSet, "cue.quick-set"},
    Copy{labels::Joined<labels::Net, labels::Separator, labels::ServeIntoNet>::Text, "cue.net-serve-into-net"},
    Copy{labels::Joined<labels::Net, labels::Separator, labels::NoHitsLeft>::Text, "cue.net-no-hits-left"},
    Copy{labels::Joined<labels::Net, labels::Separator, labels::BallDropping>::Text, "cue.net-ball-dropping"},
    Copy{labels::Joined<labels::Net, labels::Separator, labels::EmergencyReturn>::Text, "cue.net-emergency-return"},
    Copy{labels::Joined<labels::Net, labels::Separator, labels::StillLive>::Text, "cue.net-still-live"},
    Copy{labels::Joined<labels::Tape, labels::Separator, labels::ServeIntoNet>::Text, "cue.tape-serve-into-net"},
    Copy{labels::Joined<labels::Tape, labels::Separator, labels::NoHitsLeft>::Text, "cue.tape-no-hits-left"},
    Copy{labels::Joined<labels::Tape, labels::Separator, labels::BallDropping>::Text, "cue.tape-ball-dropping"},
    Copy{labels::Joined<labels::Tape, labels::Separator, labels::EmergencyReturn>::Text, "cue.tape-emergency-return"},
    Copy{labels::Joined<labels::Tape, labels::Separator, labels::StillLive>::Text, "cue.tape-still-live"},
    Copy{labels::CallAttackIntoNet, "cue.attack-into-net"},
    Copy{labels::ServeIntoNet, "cue.serve-into-net"},
    Copy{CueCopy::NetDeflectionOut, "cue.net-deflection-out"},
    Copy{CueCopy::NetDeflectionAntenna, "cue.net-deflection-antenna"},
    Copy{CueCopy::NetReboundDropped, "cue.net-rebound-dropped"},
    Copy{CueCopy::BlockTouchOut, "cue.block-touch-out"},
    Copy{labels::OpenCourt, "cue.open-court"},
};

// Separate from `Copies`: `ReflexDig` stands here without an entry there, and `PassContact` the
// other way round. The size is written out, so it has to change with the list. One entry too many
// does not compile, but one too few would leave an empty view at the end, and an empty cue would
// then count as known.
constexpr std::array<std::string_view, 38> Vocabulary{
    labels::AutoSave,
    labels::Block,
    labels::BlockTouch,
    labels::EarlyTapAgain,
    labels::EarlyAttack,
    labels::EmergencyReturn,
    labels::FirstBallSpikeReady,
    labels::FreeBlockerReadsTheSet,
    labels::HitterRecoveringFreeBall,
    labels::MissedReceive,
    labels::Net,
    labels::NoHitterReadyFreeBall,
    labels::OutOfReach,
    labels::PerfectAttack,
    labels::PerfectReceive,
    labels::PoorPassHighSetOnly,
    labels::ReceiveReady,
    labels::ReceiveUpgraded,
    labels::SafeReturn,
    labels::SavingThirdBall,
    labels::SetterOutOfReachFreeBall,
    labels::SetterTip,
    labels::SetterTipReady,
    labels::Tape,
    labels::TipCancelledChooseAgain,
    labels::TooEarlyRetryMissed,
    labels::NoSpikePassedIt,
    labels::GreatDig,
    labels::TheXDecoyQuick,
    labels::TandemDecoyQuick,
    labels::FastSet,
    labels::QuickSet,
    labels::HighSetHitterLate,
    labels::Pancake,
    labels::MissedSet,
    labels::NoHit,
    labels::HeadShot,
    labels::ReflexDig,
};

// English grades that are recognised in any language, next to the translations that
// `IsTimingGrade` looks up. They are compared whole, so "EARLY" does not match a longer line that
// contains it.
constexpr std::array<std::string_view, 5> Grades{"PERFECT", "PERFECT TIMING", "EARLY", "LATE", "GOOD"};

} // namespace

std::string CueCopy::Display(std::string_view cue) {
    if (cue.empty()) return {};
    const auto copy = std::find_if(Copies.begin(), Copies.end(), [&](const Copy& c) { return c.Cue == cue; });
    // A cue without an entry is not hidden but handed to `Loc::Core`. To keep one off the screen
    // it needs an entry with an empty key.
    if (copy == Copies.end()) return Loc::Core(cue);
    return copy->Key.empty() ? std::string() : Loc::T(copy->Key);
}

bool CueCopy::IsTimingGrade(std::string_view display) {
    // `Display` gives empty words for a hidden cue, and those are no grade.
    if (display.empty()) return false;
    return std::find(Grades.begin(), Grades.end(), display) != Grades.end() || display == Loc::T("cue.perfect") ||
           display == Loc::T("cue.perfect-timing") || display == Loc::T("cue.early");
}

bool CueCopy::Known(std::string_view cue) {
    // Whatever follows a prefix is accepted, even an outcome that `Copies` does not list. The
    // prefixes end with the separator, so the bare net and tape cues are found through
    // `Vocabulary` instead.
    return cue.starts_with(NetPrefix) || cue.starts_with(TapePrefix) ||
           std::find(Vocabulary.begin(), Vocabulary.end(), cue) != Vocabulary.end();
}

} // namespace presentation
