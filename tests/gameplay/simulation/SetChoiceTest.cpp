/*
 * Checks which set is really played after the user picks one, given the time until the set and the
 * hitter's way to his approach. Choosing prepares the reception, a planned set and an open choice
 * with a high and a fast option for the same left hitter. Choose sends the command and returns the
 * play that the coordinator kept, which may differ from the option picked.
 */
#include <gtest/gtest.h>

#include "tests/gameplay/simulation/UserRally.h"

namespace gameplay {
namespace {

using Probe = MatchProbe<UserRally>;
using enum TeamSide;
using enum PlayTemplateKind;

/// The near side will set in `seconds`, and its left hitter stands `depth` metres from the net.
struct Choosing : UserRally {
    Choosing(const MatchConfig& config, float seconds, float depth) : UserRally(config), Hitter(At(Near, 4)) {
        Touch(Far, ContactKind::Serve);
        Touch(Near, ContactKind::Receive);
        PlannedContact set = Contact(At(Near, 2), ContactKind::Set, {1.0f, 2.4f, -1.4f});
        // Replaces the default of half a second; with the hitter's depth it decides whether he is
        // late.
        set.SimTime = seconds;
        Match.Ball().PlannedContact = std::make_shared<const PlannedContact>(set);
        Hitter.SnapTo({-3.4f, 0.0f, -depth});
        Choice = Inside::Open(Match, PromptKind::SetChoice, Near, seconds);
        Choice->Options = {Option(1, HighLeft), Option(2, FastLeft)};
    }
    PlayOption Option(int id, PlayTemplateKind kind) {
        return {.OptionId = id, .Template = kind, .Hitter = Hitter.Id(), .Lane = Lane::Left};
    }
    // Returns a reference into the coordinator. The play is dereferenced unchecked, so the command
    // must have been accepted.
    const PlayOption& Choose(int option, SetTempo tempo = SetTempo::Auto) {
        Send(std::make_shared<const ChooseSetOptionCommand>(Near, Choice->Id, option, 0.0, tempo));
        return *Match.Near().Coordinator().ChosenPlay;
    }

    Athlete& Hitter;
    std::shared_ptr<Prompt> Choice;
};

MatchConfig FastSets() {
    MatchConfig config = RallyScene::Played();
    config.Tuning.FastBallRoutes = true;
    return config;
}

TEST(SetChoice, IsTheFastestThatTheHitterReaches) {
    const struct {
        const char* What;
        // Option 1, the high set, is picked in each row. With 0.5 s left and the hitter 3 m from
        // the net, Auto speeds it up to the fast one, while the tempo High keeps it. From 8.5 m
        // with 0.2 s left he cannot make the fast ball.
        float Seconds, Depth;
        SetTempo Tempo;
        PlayTemplateKind Played;
        std::string Cue;
    } cases[] = {{"in time", 0.5f, 3.0f, SetTempo::Auto, FastLeft, "FAST SET"},
                 {"in time, but wants it high", 0.5f, 3.0f, SetTempo::High, HighLeft, ""},
                 {"late", 0.2f, 8.5f, SetTempo::Auto, HighLeft, "HIGH SET · HITTER LATE"}};
    for (const auto& row : cases) {
        Choosing rally(FastSets(), row.Seconds, row.Depth);
        EXPECT_EQ(rally.Choose(1, row.Tempo).Template, row.Played) << row.What;
        EXPECT_EQ(rally.LastCue(), row.Cue) << row.What;
    }
}

TEST(SetChoice, AFastSetIsStretchedForALateHitter) {
    MatchConfig config = FastSets();
    Choosing tooLate(config, 0.1f, 5.5f);
    // Removes the high option, so there is no slower set to fall back on.
    tooLate.Choice->Options.erase(tooLate.Choice->Options.begin());
    EXPECT_FALSE(tooLate.Choose(2).Flight);

    // Lets a fast set hang up to 0.6 s longer. Without it, as above, the play gets no flight time
    // of its own.
    config.Tuning.FastSetStretch = 0.6f;
    Choosing rally(config, 0.1f, 5.5f);
    rally.Choice->Options.erase(rally.Choice->Options.begin());
    const PlayOption& set = rally.Choose(2);
    ASSERT_TRUE(set.Flight);
    // The hitter is late, so some stretch is needed, but never more than the tuning allows.
    EXPECT_GT(*set.Flight, config.Tuning.FastSetFlightTime);
    EXPECT_LE(*set.Flight, config.Tuning.FastSetFlightTime + 0.6f);
}

TEST(SetChoice, ACombinationFallsApartWhenItsHitterIsLate) {
    MatchConfig config = FastSets();
    config.Tuning.CombinationRoutes = true;
    for (const bool late : {false, true}) {
        Choosing rally(config, late ? 0.1f : 0.8f, late ? 8.5f : 3.0f);
        // Added after the high and fast options. The high one is what a late hitter gets instead
        // of the combination, and then no cue announces it.
        rally.Choice->Options.push_back(rally.Option(3, CrossX));
        rally.Choice->Options.back().TargetU = -1.0f;
        EXPECT_EQ(rally.Choose(3).Template, late ? HighLeft : CrossX);
        EXPECT_EQ(rally.LastCue(), late ? "" : "THE X · DECOY QUICK");
    }
}

} // namespace
} // namespace gameplay
