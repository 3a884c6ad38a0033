/*
 * Plays matches with a simulated thumb and checks which set, attack or block comes of each swipe
 * or button press. The table pairs a place, a stroke and an outcome, all of them functions of the
 * running match, and one parameterised test hands it to Obey for each window shape. The two tests
 * after it steer the match themselves: TakeOverWhen stops at the wanted moment, the finger acts,
 * the result is read from the state, and HandBack lets the match play on to the next round.
 */
#include <cmath>

#include "tests/presentation/hud/FingerWays.h"

using namespace gameplay;

namespace presentation {
namespace {

using namespace places;
using namespace strokes;
using namespace outcomes;

const Place Thumb = OnScreen(0.5f, 0.75f), Middle = OnScreen(0.5f, 0.6f);

// Strokes count Y upwards in units of a phone's width, so 0.25 is 97.5 pixels on a phone 390 wide.
// Screen positions in pixels count Y downwards, which is why the last test subtracts to move up.
constexpr engine::Vec2 Up{0.0f, 0.25f}, Left{-0.25f, 0.0f}, Right{0.25f, 0.0f};
/// Ten degrees beside straight up.
constexpr engine::Vec2 UpLeftish{-0.043f, 0.246f}, UpRightish{0.043f, 0.246f};
/// On a phone 390 wide, 20 pixels beyond the edge of a button that is pressed near it.
constexpr engine::Vec2 OffTheEdge{0.0f, 30.0f / 390.0f};
// A slip of 30 pixels that ends 20 beyond the edge has to begin 10 inside it, so this and
// OffTheEdge belong together.
constexpr float NearTheEdge = 0.1f;

/// `whom`, where `from` sees him far enough beside straight up for a swipe to point at him. From 45 degrees on, its
/// direction names him by itself.
Place Aside(const Place& from, const Place& whom, float most) {
    // Captures by copy, because the returned place is called long after the arguments of Aside are
    // gone. The absolute values fold left and right together: 0 degrees is straight up and 90 is
    // flat, so a way of {100, -100} gives 45. Both bounds are exclusive, and a missing start or
    // end gives no place at all.
    return [=](const Asked& asked) -> std::optional<engine::Vec2> {
        const auto start = from(asked), end = whom(asked);
        if (!start || !end) return std::nullopt;
        const engine::Vec2 way = *end - *start;
        const float beside = engine::Degrees(std::atan2(std::abs(way.X), std::abs(way.Y)));
        return beside > 27.0f && beside < most ? end : std::nullopt;
    };
}
// Takes the target first and the start second, the other way round than SwipeTowards.
Stroke SwipeAt(const Place& whom, const Place& from, float most = 90.0f) {
    return SwipeTowards(from, Aside(from, whom, most), 0.25f);
}
// Works on its own copy of the stroke. The rows that swipe at a hitter after lying there pass 44
// degrees as the limit, so that the direction alone doesn't name him and the pointing itself is
// tested.
Stroke LieThenSwipe(Stroke stroke) {
    stroke.Lies = true;
    return stroke;
}
Stroke SlipOff(ChipKind kind, int column) { return SlipAndBack(Button(kind, column, NearTheEdge), OffTheEdge); }
Place SetButton(int lane) { return Button(ChipKind::Set, lane); }
/// Of the screen, left of the left button.
const Place Edge = [](const Asked& asked) {
    // Sits one pixel from the left border at the height of the left button, and is nowhere while
    // that button has no place.
    const auto button = SetButton(0)(asked);
    return button ? std::optional(engine::Vec2{1.0f, button->Y}) : std::nullopt;
};
Place BlockButton(int lane) { return Button(ChipKind::Block, lane); }
Place SpikeButton(int column) { return Button(ChipKind::Spike, column); }

/// There, and neither into the net nor out.
bool SpikesTo(CourtAim spot, Asked& asked) {
    // Waits up to a second for the simulation to commit an aim for the hitter, then compares that
    // aim with the wanted spot. Reading the committed aim shows where the ball was meant to go,
    // apart from how the attack ends.
    PlayedMatch& game = asked.Game;
    std::optional<MatchSimulation::AttackAim> aim;
    const auto swings = [&] {
        aim = game.Match().CommittedAttackAim(game.State().User, asked.Attack->Hitter);
        return aim.has_value();
    };
    // The order matters: aim holds a value only once Until has succeeded, and Spikes comes last
    // because it is asked only about an attack with the right aim and power. Each coordinate may
    // be off by less than 0.3.
    return game.Until(swings, 1) && std::abs(aim->U - spot.U) < 0.3f && std::abs(aim->V - spot.V) < 0.3f &&
           !game.State().SpikeBar().Misses(aim->Power) && Spikes(asked);
}
int HitterSide(const Asked& asked) { return SpikeChipSpots::SideOf(asked.Game.State().HitterU()); }
/// Where the prompt's upward arrow says.
bool SpikesAhead(Asked& asked) {
    // The hitter's own side serves as both arguments, so the expected spot moves with him and
    // doesn't depend on where the swipe began.
    const int side = HitterSide(asked);
    return SpikesTo(SpikeChipSpots::Of(side, side).Aim, asked);
}
// Looks up the side when the outcome is checked. The table is built before any match exists, so
// nothing about the hitter can be worked out here.
std::function<bool(Asked&)> SpikesAsButton(int column) {
    return [=](Asked& asked) { return SpikesTo(SpikeChipSpots::Chip(HitterSide(asked), column).Aim, asked); };
}

// Each row gives the promised line, what the finger does, the prompt it answers, when it acts, the
// stroke and the expected outcome. Thumb, Middle and Edge are initialised in order of definition
// and copied into the rows, so they must stay above the table. Where a start is wrapped in While,
// the lane there has to match the lane in the outcome. Rows that begin on a button and swipe
// expect the lane of the direction: from button 0 straight up gives lane 1.
const FingerWay Ways[]{
    // ---- Sets
    {"Swipe to a hitter", "swipes at the left one from below", PromptKind::SetChoice, 0.3, SwipeAt(SetHitter(0), Thumb),
     SetsTo(0)},
    {"Swipe to a hitter", "swipes at the right one from below", PromptKind::SetChoice, 0.3,
     SwipeAt(SetHitter(2), Thumb), SetsTo(2)},
    {"Swipe to a hitter", "swipes at the left one from the middle", PromptKind::SetChoice, 0.3,
     SwipeAt(SetHitter(0), Middle), SetsTo(0)},
    {"Swipe to a hitter", "swipes at the right one from the middle", PromptKind::SetChoice, 0.3,
     SwipeAt(SetHitter(2), Middle), SetsTo(2)},
    {"SWIPE TO SET", "swipes up, a little to the left", PromptKind::SetChoice, 0.3,
     SwipeBy(While(SetHitter(1), Thumb), UpLeftish), SetsTo(1)},
    {"SWIPE TO SET", "swipes up, a little to the right", PromptKind::SetChoice, 0.3,
     SwipeBy(While(SetHitter(1), Middle), UpRightish), SetsTo(1)},
    {"SWIPE TO SET", "begins on a button and swipes up", PromptKind::SetChoice, 0.3,
     SwipeBy(While(SetHitter(1), SetButton(0)), Up), SetsTo(1)},
    {"SWIPE TO SET", "begins on a button and swipes left", PromptKind::SetChoice, 0.3,
     SwipeBy(While(SetHitter(0), SetButton(1)), Left), SetsTo(0)},
    {"SWIPE TO SET", "begins on the left button and swipes to the screen's edge", PromptKind::SetChoice, 0.3,
     SwipeTowards(While(SetHitter(0), SetButton(0)), Edge, 0.0f), SetsTo(0)},
    {"SWIPE TO SET", "begins on TIP and swipes up", PromptKind::SetChoice, 0.3,
     SwipeBy(While(SetHitter(1), Button(ChipKind::SetterTip, 2)), Up), SetsTo(1)},
    {"Swipe to a hitter", "lies there before and swipes at the left one", PromptKind::SetChoice, 0.3,
     LieThenSwipe(SwipeAt(SetHitter(0), Thumb, 44.0f)), SetsTo(0)},
    {"Swipe to a hitter", "lies there before and swipes at the right one", PromptKind::SetChoice, 0.3,
     LieThenSwipe(SwipeAt(SetHitter(2), Thumb, 44.0f)), SetsTo(2)},
    {"The left button", "slips off it and comes back", PromptKind::SetChoice, 0.3, SlipOff(ChipKind::Set, 0),
     SetsTo(0)},
    {"The left button", "presses it while the other thumb rests on the court", PromptKind::SetChoice, 0.3,
     WhileAnotherRests(Tap(SetButton(0))), SetsTo(0)},
    {"The left button", "presses it while the thumb that received stays down", PromptKind::SetChoice, 0.3,
     WhileAnotherStaysFrom(PromptKind::Reception, Tap(SetButton(0))), SetsTo(0)},
    {"The right button", "is lifted a little beside it", PromptKind::SetChoice, 0.3,
     Roll(Button(ChipKind::Set, 2, NearTheEdge), {0.0f, 18.0f / 390.0f}), SetsTo(2)},

    // ---- Attacks
    {"SWIPE TO SPIKE", "swipes up", PromptKind::Attack, 0.1, SwipeBy(Thumb, Up), SpikesAhead},
    {"SWIPE TO SPIKE", "begins on the left button and swipes up", PromptKind::Attack, 0.1, SwipeBy(SpikeButton(0), Up),
     SpikesAhead},
    {"SWIPE TO SPIKE", "begins on the right button and swipes up", PromptKind::Attack, 0.1, SwipeBy(SpikeButton(2), Up),
     SpikesAhead},

    {"SWIPE TO SPIKE", "begins on TIP and swipes up", PromptKind::Attack, 0.1, SwipeBy(Button(ChipKind::Tip, 1), Up),
     SpikesAhead},
    {"TIP", "presses this button for 0.4 s", PromptKind::Attack, 0.0, PressFor(Button(ChipKind::Tip, 1), 0.4), Tips},
    {"TIP", "presses this button in the last frame before the contact", PromptKind::Attack, FingerWay::AtTheLast,
     PressFor(Button(ChipKind::Tip, 1), 0.2), Tips},
    {"The middle button", "slips off it and comes back", PromptKind::Attack, 0.1, SlipOff(ChipKind::Spike, 1),
     SpikesAsButton(1)},

    // ---- Blocks
    {"SWIPE TO BLOCK", "swipes at the left hitter", PromptKind::BlockCommit, 0.3, SwipeAt(Threat(0), Middle),
     Blocks(0)},
    {"SWIPE TO BLOCK", "swipes at the right hitter", PromptKind::BlockCommit, 0.3, SwipeAt(Threat(2), Middle),
     Blocks(2)},
    {"SWIPE TO BLOCK", "swipes up, a little to the left", PromptKind::BlockCommit, 0.3,
     SwipeBy(While(Threat(1), Middle), UpLeftish), Blocks(1)},
    {"SWIPE TO BLOCK", "begins on a button and swipes up", PromptKind::BlockCommit, 0.3,
     SwipeBy(While(Threat(1), BlockButton(1)), Up), Blocks(1)},
    {"SWIPE TO BLOCK", "begins on a button and swipes right", PromptKind::BlockCommit, 0.3,
     SwipeBy(While(Threat(2), BlockButton(2)), Right), Blocks(2)},
    {"SWIPE TO BLOCK", "lies there before, slips a little and is lifted", PromptKind::BlockCommit, 0.3,
     LieThenSwipe(Roll(Thumb, {0.07f, 0.0f})), ChoosesNoBlock},
    {"The right button", "slips off it and comes back", PromptKind::BlockCommit, 0.3, SlipOff(ChipKind::Block, 2),
     Blocks(2)},
    {"The right button", "presses it while the other thumb rests on the court", PromptKind::BlockCommit, 0.3,
     WhileAnotherRests(Tap(BlockButton(2))), Blocks(2)},
    {"The right button", "presses it while the thumb that received stays down", PromptKind::BlockCommit, 0.3,
     WhileAnotherStaysFrom(PromptKind::Reception, Tap(BlockButton(2))), Blocks(2)},
    {"The right button", "presses it while the thumb that spiked stays down", PromptKind::BlockCommit, 0.3,
     WhileAnotherStaysFrom(PromptKind::Attack, Tap(BlockButton(2))), Blocks(2)},
};

class SwipingFinger : public ObeyingFinger {};
INSTANTIATE_TEST_SUITE_P(Hud, SwipingFinger, UprightAndWide(), WindowName);

// One test per window runs the whole table, so a failure is reported for the window and not as a
// test of its own for the row.
TEST_P(SwipingFinger, GetsWhatTheLinePromises) { Obey(Ways); }

TEST_F(PlayedMatch, ASwipeAtAHitterJustBeforeTheSetIsAskedForGetsHim) {
    Window.App.PushClock(1.0 / 30.0);
    const ScreenReader screen;
    Start();
    int offered = 0, got = 0;
    while (offered < 10) {
        std::optional<engine::Vec2> from, to;
        AthleteId whom;
        ASSERT_TRUE(TakeOverWhen([&] {
            // Receive is tested first because the contact time is read through it. The last 0.3
            // seconds before the reception are wanted, when the set isn't asked for yet.
            if (!State().Receive || !State().CanPrimeSet() || State().SecondsTo(State().Receive->ContactSimTime) > 0.3f)
                return false;
            whom = Match().UserTeam().Lineup().OccupantAtPosition(2);
            const Place him = [&](const Asked& asked) {
                return BoneOf(asked, State().User, whom, engine::HumanBone::Hips);
            };
            const Asked asked(*this, screen);
            // The limits leave him between 27 and 44 degrees beside straight up, where a swipe has
            // to point at him to get him.
            from = Thumb(asked), to = Aside(Thumb, him, 44.0f)(asked);
            return to.has_value();
        }));
        // Keeps the direction and sets the length to a quarter of the gesture unit: 97.5 pixels if
        // the unit is 390. The length can't be zero, since Aside turns down equal points, whose
        // angle comes out as 0.
        const engine::Vec2 way = *to - *from;
        Finger().Swipe(*from, *from + way * (0.25f * Gesture::Scale() / way.Length()));
        const auto options = Next<PlayOptionsChangedEvent>(nullptr, 1);
        const bool attacks = options && Until([&] { return State().Attack != nullptr; }, 2);
        // A round counts only if he is among the options, as the swipe came before they were
        // known. The loop therefore runs until ten rounds have counted, and attacks guards the
        // access to Attack.
        if (options && std::ranges::count(options->Options, whom, &PlayOption::Hitter) > 0) {
            ++offered;
            got += attacks && State().Attack->Hitter == whom;
        }
        HandBack();
    }
    // One miss in ten is tolerated.
    EXPECT_GE(got, 9) << "of " << offered;
}

TEST_F(PlayedMatch, AFingerThatWaitsOnAButtonForGreenMaySlipThereAndThenSwipe) {
    const ScreenReader screen;
    Start();
    for (int column = 0; column < 3; ++column) {
        Habits().SetLane = column;
        ASSERT_TRUE(TakeOverWhen([&] { return State().Attack && !State().AttackWindowOpen(State().MatchNow()); }));
        Frame();
        const engine::Vec2 button = Chip(ChipKind::Spike, column);
        Finger().Down(button);
        // Moves 45 pixels up, which is 10 beyond the edge, and stays there until the attack window
        // opens. The hold has to survive both the slip and the wait.
        Finger().Move(button - engine::Vec2{0.0f, 45.0f}, 0.05);
        ASSERT_TRUE(Until([&] { return State().AttackWindowOpen(State().MatchNow()); }, 3));
        EXPECT_TRUE(State().SpikeHold) << "10 pixels beyond its edge";
        Asked asked(*this, screen);
        // Goes on from 45 to 150 pixels above the button before lifting, so the same touch now
        // ends as a swipe and is judged by SpikesAhead instead of by the button's column.
        Finger().Move(button - engine::Vec2{0.0f, 150.0f}, 0.05);
        Finger().Up();
        EXPECT_TRUE(SpikesAhead(asked)) << column;
        HandBack();
    }
}

} // namespace
} // namespace presentation
