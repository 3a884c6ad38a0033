/*
 * Holds the fixed texts as compile-time string views, grouped by the moment at which they appear,
 * from the call at a rally's end to the chips of the choice row. `Joined` builds a longer text out
 * of several of them without any work at run time. Some constants have the same characters under
 * different names, such as `CallOut` and `Out`, so a comparison by content cannot tell which of
 * the two was used. The dashes, dots, tick and star take more than one byte each in UTF-8, which
 * matters wherever sizes are counted.
 */
#pragma once

#include <algorithm>
#include <array>
#include <string_view>

/// Every text that a match says about itself. They are fixed English, compared as they stand by those who react to
/// them, and translated only when shown.
namespace gameplay::labels {

/// Several of these texts as one, put together by the compiler.
template <const std::string_view&... Texts>
class Joined {
    // The lambda runs during compilation and leaves a static array, so `Text` can point into it
    // for the whole program. The texts are template arguments by reference, so each has to be a
    // constant with static storage, as those below are.
    static constexpr auto Characters = [] {
        // The sum of the sizes in bytes. `Net`, `Separator` and `StillLive` give 3 + 4 + 10 = 17,
        // as the dot takes two bytes in UTF-8. An empty list does not compile, because this fold
        // has no starting value.
        std::array<char, (Texts.size() + ...)> all{};
        // Each copy returns the place after its last character, where the next begins; the comma
        // fold keeps the order of the template arguments.
        auto end = all.begin();
        ((end = std::copy(Texts.begin(), Texts.end(), end)), ...);
        return all;
    }();

public:
    // The size is given explicitly because the array has no terminating zero, so `Text.data()`
    // alone must not be handed to code that expects a C string.
    static constexpr std::string_view Text{Characters.data(), Characters.size()};
};

// --- Calls at the end of a rally ---

inline constexpr std::string_view CallAce = "POINT — ACE";
inline constexpr std::string_view CallServeIntoNet = "SERVE INTO NET";
inline constexpr std::string_view CallServeOut = "SERVE OUT";
inline constexpr std::string_view CallServeAntenna = "SERVE — ANTENNA";
inline constexpr std::string_view CallSpike = "POINT — SPIKE";
inline constexpr std::string_view CallTip = "POINT — TIP";
// Equal to `Out` by content, so changing one of them alone separates texts that compare equal now.
inline constexpr std::string_view CallOut = "OUT";
inline constexpr std::string_view CallAttackIntoNet = "ATTACK INTO NET";
inline constexpr std::string_view CallAntenna = "ANTENNA";
inline constexpr std::string_view CallBlock = "POINT — BLOCK";
inline constexpr std::string_view CallTouchOut = "TOUCH OUT";
inline constexpr std::string_view CallOverpass = "POINT — OVERPASS";
inline constexpr std::string_view CallFreeBall = "POINT — FREE BALL";
inline constexpr std::string_view CallBallDown = "BALL DOWN";
// Same text as `NoHitsLeft` among the net cues, but not as `NoHitsRemaining`.
inline constexpr std::string_view CallNoHitsLeft = "NO HITS LEFT";

// --- Why a rally ended as it did ---

inline constexpr std::string_view Out = "OUT";
inline constexpr std::string_view BallDown = "BALL DOWN";
inline constexpr std::string_view ServeShanked = "SERVE SHANKED";
inline constexpr std::string_view ServeShankedOut = "SERVE SHANKED OUT";
inline constexpr std::string_view LastTouchBlock = "LAST TOUCH: BLOCK";
inline constexpr std::string_view SoftBlockNotCovered = "SOFT BLOCK NOT COVERED";
inline constexpr std::string_view NoHitsRemaining = "NO HITS REMAINING";
inline constexpr std::string_view OutsideTheAntenna = "OUTSIDE THE ANTENNA";
inline constexpr std::string_view OpenCourt = "OPEN COURT";
inline constexpr std::string_view ReceiverLate = "RECEIVER LATE";
inline constexpr std::string_view DefenderLate = "DEFENDER LATE";
inline constexpr std::string_view BlockArrivedLate = "BLOCK ARRIVED LATE";
inline constexpr std::string_view AttackIntoBlock = "ATTACK INTO BLOCK";
inline constexpr std::string_view NotCovered = "NOT COVERED";

// --- Why a reception failed; also evidence when the ball then falls ---

inline constexpr std::string_view OutOfReach = "OUT OF REACH";
inline constexpr std::string_view TooLateNoTap = "TOO LATE · NO TAP";
inline constexpr std::string_view TooEarlyRetryMissed = "TOO EARLY · RETRY MISSED";

// --- Live cues: reception ---

inline constexpr std::string_view MissedReceive = "MISSED RECEIVE";
inline constexpr std::string_view AutoSave = "AUTO SAVE";
inline constexpr std::string_view PerfectReceive = "PERFECT RECEIVE";
inline constexpr std::string_view ReceiveReady = "RECEIVE READY";
inline constexpr std::string_view ReceiveUpgraded = "RECEIVE UPGRADED";
inline constexpr std::string_view EarlyTapAgain = "EARLY · POOR PASS · TAP AGAIN";
inline constexpr std::string_view FirstBallSpikeReady = "FIRST BALL · SPIKE READY";
inline constexpr std::string_view NoSpikePassedIt = "NO SPIKE · PASSED IT";
inline constexpr std::string_view FreeBallOver = "FREE BALL OVER";
inline constexpr std::string_view LeftIt = "LEFT IT";
inline constexpr std::string_view GreatDig = "GREAT DIG";
inline constexpr std::string_view ReflexDig = "REFLEX DIG";
inline constexpr std::string_view Pancake = "PANCAKE";
inline constexpr std::string_view HeadShot = "HEAD SHOT";
inline constexpr std::string_view SavingThirdBall = "SAVING · THIRD BALL";

// --- Live cues: set ---

inline constexpr std::string_view PoorPassHighSetOnly = "POOR PASS · HIGH SET ONLY";
inline constexpr std::string_view HitterRecoveringFreeBall = "HITTER RECOVERING · FREE BALL";
inline constexpr std::string_view NoHitterReadyFreeBall = "NO HITTER READY · FREE BALL";
inline constexpr std::string_view SetterOutOfReachFreeBall = "SETTER OUT OF REACH · FREE BALL";
inline constexpr std::string_view SetterTipReady = "SETTER TIP READY";
inline constexpr std::string_view SetterTip = "SETTER TIP";
inline constexpr std::string_view TipCancelledChooseAgain = "TIP CANCELLED · CHOOSE AGAIN";
inline constexpr std::string_view QuickSet = "QUICK SET";
inline constexpr std::string_view FastSet = "FAST SET";
inline constexpr std::string_view HighSetHitterLate = "HIGH SET · HITTER LATE";
inline constexpr std::string_view TheXDecoyQuick = "THE X · DECOY QUICK";
inline constexpr std::string_view TandemDecoyQuick = "TANDEM · DECOY QUICK";
inline constexpr std::string_view MissedSet = "MISSED SET";

// --- Live cues: attack and block ---

inline constexpr std::string_view EarlyAttack = "EARLY ATTACK";
inline constexpr std::string_view PerfectAttack = "PERFECT ATTACK";
inline constexpr std::string_view SafeReturn = "SAFE RETURN";
inline constexpr std::string_view EmergencyReturn = "EMERGENCY RETURN";
inline constexpr std::string_view NoHit = "NO HIT";
// Also the beginning of `BlockTouch` and `BlockArrivedLate`, so a test for the prefix would take
// those for this one.
inline constexpr std::string_view Block = "BLOCK";
inline constexpr std::string_view BlockTouch = "BLOCK TOUCH";
inline constexpr std::string_view FreeBlockerReadsTheSet = "FREE BLOCKER READS THE SET";

// --- Live cues: a ball off the net. The surface alone, or the surface, the separator and what follows from it ---

inline constexpr std::string_view Net = "NET";
inline constexpr std::string_view Tape = "TAPE";
// The spaces belong to it, so the parts around it need none: "TAPE", this and "BALL DROPPING" read
// "TAPE · BALL DROPPING".
inline constexpr std::string_view Separator = " · ";
inline constexpr std::string_view ServeIntoNet = "SERVE INTO NET";
inline constexpr std::string_view NoHitsLeft = "NO HITS LEFT";
inline constexpr std::string_view BallDropping = "BALL DROPPING";
inline constexpr std::string_view StillLive = "STILL LIVE";

// --- Coaching after a rally that ended on the user's serve ---

inline constexpr std::string_view ServeTooSoft = "TOO SOFT · SWIPE LONGER";
inline constexpr std::string_view JumpServeIntoNet = "JUMP SERVE INTO THE NET · RISKY";
inline constexpr std::string_view ServeAimDeeper = "INTO THE NET · AIM DEEPER OR SWIPE SHORTER";
inline constexpr std::string_view JumpServeMissed = "JUMP SERVE MISSED · SWIPE SHORTER TO BE SAFE";
inline constexpr std::string_view ServeAimedAtLine = "AIMED AT THE LINE · AIM FURTHER INSIDE";
inline constexpr std::string_view ServeTooHard = "TOO HARD · A SHORTER SWIPE IS SAFER";
inline constexpr std::string_view JumpServeAce = "JUMP SERVE ACE";
inline constexpr std::string_view HardServeAce = "HARD SERVE ACE";
inline constexpr std::string_view PlacedAce = "PLACED ACE";

// --- Lane chips ---

inline constexpr std::string_view ChipLeft = "LEFT";
// The short form is for screen lanes; `ChipMiddle` names the team's own lane and is what
// `ReasonFor` matches a reason's prefix against.
inline constexpr std::string_view ChipMid = "MID";
inline constexpr std::string_view ChipMiddle = "MIDDLE";
inline constexpr std::string_view ChipRight = "RIGHT";
inline constexpr std::string_view ChipBackRow = "BACK ROW";
inline constexpr std::string_view ChipFreeBall = "FREE BALL";
inline constexpr std::string_view ChipNoHitter = "NO HITTER";
inline constexpr std::string_view ChipTheX = "THE X";
inline constexpr std::string_view ChipTandem = "TANDEM";
// `RouteOf` puts this behind a hitter's jersey, while `ChipTheX` is the lane name of the
// combination's own chip.
inline constexpr std::string_view ChipRouteX = "X";
// Ends in a space since `LaneChip::Label` puts the lane name right behind it.
inline constexpr std::string_view ChipCommitted = "✓ ";
// Begins with the separator, as it is appended straight to the jersey number: "#7 · FAST".
inline constexpr std::string_view ChipFast = " · FAST";
inline constexpr std::string_view ChipSingle = " · SINGLE";
inline constexpr std::string_view ChipStar = "★";

} // namespace gameplay::labels
