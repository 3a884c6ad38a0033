/*
 * Checks that taps, small rolls, long presses, swipes and flicks do what the prompts promise, from
 * reception to block. The table names a place, a stroke and an outcome per row, and Obey plays it
 * in each window shape. Several rows share a start and differ only in how far the finger travels,
 * which pins down where a tap ends and a swipe begins.
 */
#include "tests/presentation/hud/FingerWays.h"

using namespace gameplay;
using engine::HumanBone;

namespace presentation {
namespace {

using namespace places;
using namespace strokes;
using namespace outcomes;

// Has to be defined before the table, as do the hitter's places below, because the rows copy these
// objects while they are being initialised.
const Place Thumb = OnScreen(0.5f, 0.75f);
const Place Feet = Hitter(HumanBone::LeftFoot), Waist = Hitter(HumanBone::Hips), Chest = Hitter(HumanBone::Chest);

// On a phone 390 wide.
constexpr float Pixels = 1.0f / 390.0f;
// Rolls that must still count as taps. The slanting one moves 11 pixels each way, and the root of
// 11² + 11² is about 15.6, hence 16.
constexpr engine::Vec2 Up10{0.0f, 10 * Pixels}, Aslant16{11 * Pixels, 11 * Pixels}, Right16{16 * Pixels, 0.0f};
constexpr engine::Vec2 Up{0.0f, 0.25f}, Left{-0.25f, 0.0f}, Right{0.25f, 0.0f};
// The shortest strokes here that must count as swipes. With the rolls they fence in the border: 16
// pixels, or 0.041 of the width, is still a tap, and 25 pixels, or 0.064, is a swipe. A change of
// the threshold has to stay between them.
constexpr engine::Vec2 FlickUp{0.0f, 25 * Pixels}, FlickLeft{-25 * Pixels, 0.0f};

// The same stroke means different things under different prompts: a tap passes at a reception,
// chooses a hitter at a set and tips at an attack. The place matters too, since a tap on the own
// court during an attack returns the ball safely instead of tipping. The second number of OnCourt
// is the distance behind the net in metres, as the row texts show. The fourth column is the moment
// of acting, and rows that differ only there, such as 0.0 and 0.2 for the waist, check that the
// tap works both early and later in the prompt.
const FingerWay Ways[]{
    // ---- Receptions
    {"TAP NOW TO PASS", "taps", PromptKind::Reception, 0.1, Tap(Thumb), Passes},
    {"TAP NOW TO PASS", "rolls by 10 pixels", PromptKind::Reception, 0.1, Roll(Thumb, Up10), Passes},
    {"TAP NOW TO PASS", "rolls by 16 pixels", PromptKind::Reception, 0.1, Roll(Thumb, Aslant16), Passes},
    {"swipe to send it over", "swipes", PromptKind::Reception, 0.1, SwipeBy(Thumb, Up), SendsOver},
    {"swipe to send it over", "flicks", PromptKind::Reception, 0.1, SwipeBy(Thumb, FlickUp), SendsOver},

    // ---- Sets
    {"TAP A HITTER", "taps the left one", PromptKind::SetChoice, 0.3, Tap(SetHitter(0)), SetsTo(0)},
    {"TAP A HITTER", "taps the middle one", PromptKind::SetChoice, 0.3, Tap(SetHitter(1)), SetsTo(1)},
    {"TAP A HITTER", "taps the right one", PromptKind::SetChoice, 0.3, Tap(SetHitter(2)), SetsTo(2)},
    {"TAP A HITTER", "presses the left one, who runs on", PromptKind::SetChoice, 0.3, PressFor(SetHitter(0), 0.3),
     SetsTo(0)},
    {"TAP A HITTER", "rolls by 16 pixels on the left one", PromptKind::SetChoice, 0.3, Roll(SetHitter(0), Right16),
     SetsTo(0)},
    {"TAP THEIR COURT", "taps its middle", PromptKind::SetChoice, 0.3, Tap(OnCourtForSetter(0.0f, 4.5f)), SetterTips},
    {"TAP THEIR COURT", "taps its right half", PromptKind::SetChoice, 0.3, Tap(OnCourtForSetter(3.0f, 4.5f)),
     SetterTips},
    {"SWIPE TO SET", "swipes flat to the left", PromptKind::SetChoice, 0.3, SwipeBy(While(SetHitter(0), Thumb), Left),
     SetsTo(0)},
    {"SWIPE TO SET", "swipes straight up", PromptKind::SetChoice, 0.3, SwipeBy(While(SetHitter(1), Thumb), Up),
     SetsTo(1)},
    {"SWIPE TO SET", "swipes flat to the right", PromptKind::SetChoice, 0.3, SwipeBy(While(SetHitter(2), Thumb), Right),
     SetsTo(2)},
    {"SWIPE TO SET", "flicks to the left", PromptKind::SetChoice, 0.3, SwipeBy(While(SetHitter(0), Thumb), FlickLeft),
     SetsTo(0)},

    // ---- Attacks
    {"To tip, tap your hitter", "taps the hitter's feet", PromptKind::Attack, 0.0, Tap(Feet), Tips},
    {"To tip, tap your hitter", "taps his waist", PromptKind::Attack, 0.0, Tap(Waist), Tips},
    {"To tip, tap your hitter", "taps his waist a little later", PromptKind::Attack, 0.2, Tap(Waist), Tips},
    {"To tip, tap your hitter", "taps his chest", PromptKind::Attack, 0.0, Tap(Chest), Tips},
    {"To tip, tap your hitter", "taps his chest a little later", PromptKind::Attack, 0.2, Tap(Chest), Tips},
    {"To tip, tap your hitter", "rolls by 10 pixels on his feet", PromptKind::Attack, 0.1, Roll(Feet, Up10), Tips},
    {"To tip, tap your hitter", "rolls by 16 pixels on his chest", PromptKind::Attack, 0.1, Roll(Chest, Aslant16),
     Tips},
    {"To tip, tap your hitter", "presses for 0.4 s", PromptKind::Attack, 0.0, PressFor(Waist, 0.4), Tips},
    {"TAP THEIR COURT TO TIP", "taps these words", PromptKind::Attack, 0.1, Tap(Words("TAP THEIR COURT TO TIP")), Tips},
    {"A tap on their court puts it there", "taps 0.8 m behind the net", PromptKind::Attack, 0.1,
     Tap(OnCourt(2.0f, 0.8f)), Tips},
    {"A tap on their court puts it there", "taps 1.2 m behind the net", PromptKind::Attack, 0.1,
     Tap(OnCourt(-2.0f, 1.2f)), Tips},
    {"A tap on their court puts it there", "taps 2 m behind the net", PromptKind::Attack, 0.1, Tap(OnCourt(0.0f, 2.0f)),
     Tips},
    {"A tap on the own court returns the ball", "taps far back", PromptKind::Attack, 0.1, Tap(OnScreen(0.1f, 0.78f)),
     ReturnsSafely},
    {"SWIPE TO SPIKE", "swipes up", PromptKind::Attack, 0.1, SwipeBy(Thumb, Up), Spikes},
    {"SWIPE TO SPIKE", "flicks up", PromptKind::Attack, 0.1, SwipeBy(Thumb, FlickUp), Spikes},

    // ---- Blocks
    {"TAP THEIR HITTER", "taps the left one", PromptKind::BlockCommit, 0.3, Tap(Threat(0)), Blocks(0)},
    {"TAP THEIR HITTER", "rolls by 16 pixels on the right one", PromptKind::BlockCommit, 0.3, Roll(Threat(2), Right16),
     Blocks(2)},
    {"SWIPE TO BLOCK", "swipes flat to the left", PromptKind::BlockCommit, 0.3, SwipeBy(While(Threat(0), Thumb), Left),
     Blocks(0)},
    {"SWIPE TO BLOCK", "flicks to the left", PromptKind::BlockCommit, 0.3, SwipeBy(While(Threat(0), Thumb), FlickLeft),
     Blocks(0)},
};

// A class of its own gives these tests their own suite name, though the prefix Hud is shared with
// other suites.
class TappingFinger : public ObeyingFinger {};
INSTANTIATE_TEST_SUITE_P(Hud, TappingFinger, UprightAndWide(), WindowName);

TEST_P(TappingFinger, GetsWhatTheLinePromises) { Obey(Ways); }

} // namespace
} // namespace presentation
