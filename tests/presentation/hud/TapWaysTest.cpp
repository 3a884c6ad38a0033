#include "tests/presentation/hud/FingerWays.h"

using namespace gameplay;

namespace presentation {
namespace {

using namespace places;
using namespace strokes;
using namespace outcomes;

const Place Thumb = OnScreen(0.5f, 0.75f);

// On a phone 390 wide.
constexpr float Pixels = 1.0f / 390.0f;
constexpr engine::Vec2 Up{0.0f, 0.25f}, Left{-0.25f, 0.0f}, Right{0.25f, 0.0f};
constexpr engine::Vec2 FlickUp{0.0f, 25 * Pixels}, FlickLeft{-25 * Pixels, 0.0f};

const FingerWay Ways[]{
    // ---- Receptions
    {"TAP NOW TO PASS", "taps", PromptKind::Reception, 0.1, Tap(Thumb), Passes},
    {"swipe to send it over", "swipes", PromptKind::Reception, 0.1, SwipeBy(Thumb, Up), SendsOver},
    {"swipe to send it over", "flicks", PromptKind::Reception, 0.1, SwipeBy(Thumb, FlickUp), SendsOver},

    // ---- Sets
    {"TAP A HITTER", "taps the left one", PromptKind::SetChoice, 0.3, Tap(SetHitter(0)), SetsTo(0)},
    {"TAP A HITTER", "taps the middle one", PromptKind::SetChoice, 0.3, Tap(SetHitter(1)), SetsTo(1)},
    {"TAP A HITTER", "taps the right one", PromptKind::SetChoice, 0.3, Tap(SetHitter(2)), SetsTo(2)},
    {"SWIPE TO SET", "swipes flat to the left", PromptKind::SetChoice, 0.3, SwipeBy(While(SetHitter(0), Thumb), Left),
     SetsTo(0)},
    {"SWIPE TO SET", "swipes straight up", PromptKind::SetChoice, 0.3, SwipeBy(While(SetHitter(1), Thumb), Up),
     SetsTo(1)},
    {"SWIPE TO SET", "flicks to the left", PromptKind::SetChoice, 0.3, SwipeBy(While(SetHitter(0), Thumb), FlickLeft),
     SetsTo(0)},

    // ---- Attacks
    {"SWIPE TO SPIKE", "swipes up", PromptKind::Attack, 0.1, SwipeBy(Thumb, Up), Spikes},
    {"SWIPE TO SPIKE", "flicks up", PromptKind::Attack, 0.1, SwipeBy(Thumb, FlickUp), Spikes},

    // ---- Blocks
    {"TAP THEIR HITTER", "taps the left one", PromptKind::BlockCommit, 0.3, Tap(Threat(0)), Blocks(0)},
    {"SWIPE TO BLOCK", "swipes flat to the left", PromptKind::BlockCommit, 0.3, SwipeBy(While(Threat(0), Thumb), Left),
     Blocks(0)},
    {"SWIPE TO BLOCK", "flicks to the left", PromptKind::BlockCommit, 0.3, SwipeBy(While(Threat(0), Thumb), FlickLeft),
     Blocks(0)},
};

class TappingFinger : public ObeyingFinger {};
INSTANTIATE_TEST_SUITE_P(Hud, TappingFinger, UprightAndWide(), WindowName);

TEST_P(TappingFinger, GetsWhatTheLinePromises) { Obey(Ways); }

} // namespace
} // namespace presentation
