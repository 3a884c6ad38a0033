/*
 * Plays matches by simulated hand in windows of different shapes, with buttons and with swipes.
 * The parameterised test plays a match to its end and collects the kinds of input that were
 * accepted. The other one changes the window's shape while a choice is pending and expects the
 * rally to go on.
 */
#include <gmock/gmock.h>

#include <set>

#include "presentation/hud/lessons/LessonDisplay.h"
#include "tests/presentation/hud/PlayedMatch.h"

using namespace gameplay;

namespace presentation {
namespace {

struct Played {
    int Width, Height;
    std::int32_t Controls;
};

// Test names may hold only letters, digits and underscores, so the size is joined with an x, as in
// 390x844, and the style's name follows directly.
std::string NameOf(const testing::TestParamInfo<Played>& played) {
    const auto& [width, height, controls] = played.param;
    return std::to_string(width) + "x" + std::to_string(height) + std::string(ControlStyles::Name(controls));
}

/// A window, and one way of playing in it.
class InWindow : public PlayedMatch, public testing::WithParamInterface<Played> {
public:
    // Sets size and controls before the test body calls Start, and makes the automatic player's
    // habits match the controls under test.
    InWindow() {
        const auto& [width, height, controls] = GetParam();
        engine::Screen::Resize(width, height);
        UseControls(controls);
        Habits().Swipes = controls == ControlStyles::Swipes;
    }
};

constexpr std::int32_t Buttons = ControlStyles::Chips, Swipes = ControlStyles::Swipes;
INSTANTIATE_TEST_SUITE_P(Hud, InWindow,
                         testing::Values(Played{1920, 1061, Buttons}, Played{1920, 1061, Swipes},
                                         Played{1440, 810, Buttons}, Played{1440, 810, Swipes},
                                         Played{1280, 500, Buttons}, Played{1280, 500, Swipes},
                                         Played{390, 844, Buttons}, Played{390, 844, Swipes}),
                         NameOf);

TEST_P(InWindow, AWholeMatchIsPlayedByHand) {
    MatchConfig config = QuickMatch();
    config.Scoring = {"Short", 6, 1, 6};
    Start(config);
    std::set<PromptKind> answered;
    const base::Subscription listening =
        Runner->Hud()->Lessons()->InputAccepted.Add([&](const LessonInput& input) { answered.insert(input.Prompt); });
    EXPECT_TRUE(Until([&] { return State().MatchOver; }, 600.0));
    // The set drops repeats, and the matcher wants exactly these five kinds: one that was never
    // answered fails the test just as an unexpected one does.
    EXPECT_THAT(answered, testing::UnorderedElementsAre(PromptKind::Serve, PromptKind::Reception, PromptKind::SetChoice,
                                                        PromptKind::Attack, PromptKind::BlockCommit));
    EXPECT_THAT(Rejections(), testing::IsEmpty());
}

TEST_F(PlayedMatch, ARallyGoesOnByButtonsWhenTheWindowChangesItsShape) {
    UseControls(Buttons);
    Start();
    for (const auto& [width, height] : {std::pair{1920, 1061}, {390, 844}, {1280, 500}, {1000, 1000}}) {
        // Waits for open options before each resize, so the change falls between the offer and the
        // attack.
        ASSERT_TRUE(Until([&] { return State().Options != nullptr; }));
        engine::Screen::Resize(width, height);
        EXPECT_TRUE(NextTouch(ContactKind::Attack, 60)) << width;
    }
}

} // namespace
} // namespace presentation
