/*
 * Checks who scores a rally, for what reason and with which evidence text, once the ball meets the
 * floor, leaves outside the antenna or arrives as an event nobody knows. An Ending places the
 * athletes and replays a list of touches into a match that is already in play. The test then hands
 * over one event through Meet, which is handled at once without stepping the clock, and reads the
 * outcome from the rules. Touches must come before the event, since the last of them decides how a
 * landing is judged.
 */
#include <gtest/gtest.h>

#include "base/Errors.h"
#include "gameplay/simulation/Labels.h"
#include "tests/gameplay/simulation/RallyScene.h"

namespace gameplay {
namespace {

using Probe = MatchProbe<RallyScene>;
using enum TeamSide;
using enum RallyEndReason;

struct Touched {
    TeamSide Side;
    ContactKind Kind;
};

/// The rally of those touches, with all defenders in the middle of the back court.
struct Ending : RallyScene {
    // Touches are registered in list order, after the base has put the match in play. An empty
    // list leaves the rally open without a touch, for tests that must prepare the defence first.
    explicit Ending(std::initializer_list<Touched> touches, const MatchConfig& config = MatchConfig())
        : RallyScene(config) {
        // Both teams gather on one spot 7 m from the net, so landing points alone decide whether a
        // defender was close.
        for (const TeamSide side : BothSides)
            for (Athlete& athlete : Match.Team(side).ActiveAthletes()) athlete.SnapTo({0.0f, 0.0f, 7.0f * SignZ(side)});
        for (const auto& [side, kind] : touches) Touch(side, kind);
    }
    // Valid only after an event has ended the rally, because the last result is dereferenced
    // unchecked.
    const RallyResult& Result() const { return *Match.Rules().LastResult(); }
};

constexpr Vec3 Out{0.0f, 0.1f, 9.5f};
// About 5.8 m from the far defenders at (0, 7): 3 m to the side and 5 m in depth. FarDefended is
// just 1 m from them.
constexpr Vec3 FarOpen{3.0f, 0.1f, 2.0f};
constexpr Vec3 FarDefended{0.0f, 0.1f, 6.0f};
constexpr Vec3 NearCourt{3.0f, 0.1f, -2.0f};

// A ball that falls out counts against the side that touched it last, and one that falls in court
// counts against the side whose floor it hit. The touches then choose the reason and the evidence.
TEST(RallyEnd, TheFloorDecidesByWhereTheBallFellAndWhoTouchedItLast) {
    constexpr Touched Serve{Near, ContactKind::Serve};
    constexpr Touched Receive{Far, ContactKind::Receive};
    constexpr Touched Set{Far, ContactKind::Set};
    constexpr Touched Dig{Near, ContactKind::Dig};
    // The near side serves or attacks in each row. Example: after Serve and Receive the far side
    // touched last, so a ball at Out gives Near an Ace, while without the Receive the same landing
    // gives Far the point for ServeOut.
    const struct {
        std::initializer_list<Touched> Touches;
        Vec3 Landing;
        TeamSide Scorer;
        RallyEndReason Reason;
        std::string_view Evidence;
    } cases[] = {
        {{Serve}, Out, Far, ServeOut, "OUT"},
        {{Serve}, NearCourt, Far, ServeIntoNet, "BALL DOWN"},
        {{Serve}, FarOpen, Near, Ace, "OPEN COURT"},
        {{Serve}, FarDefended, Near, Ace, "RECEIVER LATE"},
        {{Serve, Receive}, Out, Near, Ace, "SERVE SHANKED OUT"},
        {{Serve, Receive}, FarOpen, Near, Ace, "SERVE SHANKED"},
        {{Serve, Receive}, NearCourt, Far, OverpassDropped, "NOT COVERED"},
        {{Serve, Receive, Set}, Out, Near, AttackOut, "OUT"},
        {{Serve, Receive, Set}, FarOpen, Near, BallDownOwnSide, "BALL DOWN"},
        {{{Near, ContactKind::Attack}}, FarOpen, Near, AttackKill, "OPEN COURT"},
        {{{Near, ContactKind::Tip}}, FarDefended, Near, TipKill, "DEFENDER LATE"},
        {{{Near, ContactKind::Attack}}, NearCourt, Far, AttackIntoNet, "BALL DOWN"},
        {{Dig, Dig, {Near, ContactKind::Attack}}, NearCourt, Far, NoHitsRemaining, "NO HITS REMAINING"},
        {{{Near, ContactKind::FreeBall}}, FarOpen, Near, FreeBallDropped, "NOT COVERED"},
        {{{Near, ContactKind::Attack}, {Far, ContactKind::Block}}, Out, Near, TouchOut, "LAST TOUCH: BLOCK"},
        {{{Near, ContactKind::Attack}, {Far, ContactKind::Block}}, NearCourt, Far, BlockPoint, "ATTACK INTO BLOCK"},
        {{{Near, ContactKind::Attack}, {Far, ContactKind::Block}},
         FarOpen,
         Near,
         BallDownOwnSide,
         "SOFT BLOCK NOT COVERED"},
    };
    for (const auto& row : cases) {
        // Each row needs its own match, since the touches and the result stay in it.
        Ending rally(row.Touches);
        rally.Meet(BallEventKind::Floor, row.Landing);
        const std::string what = std::string(row.Evidence) + " at " + row.Landing.ToString();
        EXPECT_EQ(rally.Result().Reason, row.Reason) << what;
        EXPECT_EQ(rally.Result().Scorer, row.Scorer) << what;
        EXPECT_EQ(rally.Result().Evidence, row.Evidence) << what;
        // 7 is the id that RallyScene::Event puts on its events, so the result must name the event
        // that ended the rally.
        EXPECT_EQ(rally.Result().TerminalEventId, 7);
    }
}

TEST(RallyEnd, AnAttackIntoTheNetCanBeCalledSoEvenWithoutHitsLeft) {
    MatchConfig config;
    // With default tuning the third near touch makes an attack into the net end as
    // NoHitsRemaining, as a row of the table above shows. This switch gives the attack its own
    // reason.
    config.Tuning.AttackIntoNetCalled = true;
    const auto reasonAfter = [&](ContactKind kind) {
        Ending rally({{Near, ContactKind::Dig}, {Near, ContactKind::Set}, {Near, kind}}, config);
        rally.Meet(BallEventKind::Floor, NearCourt);
        return rally.Result().Reason;
    };
    EXPECT_EQ(reasonAfter(ContactKind::Attack), AttackIntoNet);
    // The switch covers attacks only: a safe return as third touch still ends for lack of hits.
    EXPECT_EQ(reasonAfter(ContactKind::SafeReturn), NoHitsRemaining);
}

TEST(RallyEnd, OutsideTheAntennaIsAFault) {
    Ending serve({{Near, ContactKind::Serve}});
    // The ball crosses the net's plane at z = 0, but 4.8 m from the middle, beyond the 4.5 m half
    // width of the court.
    serve.Meet(BallEventKind::ExternalCrossing, {4.8f, 2.0f, 0.0f});
    EXPECT_EQ(serve.Result().Reason, ServeAntenna);
    Ending attack({{Near, ContactKind::Attack}});
    attack.Meet(BallEventKind::ExternalCrossing, {4.8f, 2.0f, 0.0f});
    EXPECT_EQ(attack.Result().Reason, AttackAntenna);
    EXPECT_EQ(attack.Result().Scorer, Far);
    EXPECT_EQ(attack.Result().Evidence, "OUTSIDE THE ANTENNA");
}

TEST(RallyEnd, TellsWhatTheDefendersDidWrong) {
    Ending untapped({{Far, ContactKind::Attack}});
    // The failure is stored with the id of the flight now in the air, so it has to follow the
    // attack it belongs to. It then replaces the evidence that the landing would give.
    Probe::FailReception(untapped.Match, Near, labels::TooLateNoTap);
    untapped.Meet(BallEventKind::Floor, NearCourt);
    EXPECT_EQ(untapped.Result().Evidence, "TOO LATE · NO TAP");

    Ending older({{Far, ContactKind::Attack}});
    Probe::FailReception(older.Match, Near, labels::TooLateNoTap);
    // A new touch starts a new segment. The failure still carries the earlier id and no longer
    // explains this landing.
    older.Touch(Far, ContactKind::Attack);
    older.Meet(BallEventKind::Floor, NearCourt);
    EXPECT_EQ(older.Result().Evidence, "OPEN COURT") << "that was another flight";

    for (const Vec3 landing : {FarOpen, FarDefended}) {
        // Starts without touches, because the blocker and the expected attack are set before the
        // ball is hit.
        Ending block({});
        TeamCoordinator& defence = block.Match.Team(Far).Coordinator();
        defence.PrimaryBlocker = block.At(Far, 3).Id();
        defence.KnownAttackX = 3.0f;
        block.Touch(Near, ContactKind::Attack);
        block.Meet(BallEventKind::Floor, landing);
        // The same late blocker is blamed only when the ball drops near the defenders. In the open
        // court the missing defence is the better explanation.
        EXPECT_EQ(block.Result().Evidence, landing == FarOpen ? "OPEN COURT" : "BLOCK ARRIVED LATE");
    }
}

TEST(RallyEnd, AGoodReceptionThatNobodySetsIsNoAce) {
    MatchConfig config = RallyScene::Played();
    config.Tuning.UserSetNeedsChoice = true;
    Ending rally({{Far, ContactKind::Serve}, {Near, ContactKind::Receive}}, config);
    const auto choice = Probe::Open(rally.Match, PromptKind::SetChoice, Near);
    const auto block = Probe::Open(rally.Match, PromptKind::BlockCommit, Far);
    // The set is resolved while its choice is still unanswered, which counts as a miss. Both
    // prompts close, the opponent's block commit included, and the near side gives up the ball.
    Probe::Set(rally.Match, rally.Contact(rally.At(Near, 2), ContactKind::Set, {0.0f, 2.4f, -1.0f}),
               rally.Event(BallEventKind::PlannedContactReached, {0.0f, 2.4f, -1.0f}));
    EXPECT_EQ(rally.Cues().back(), "MISSED SET");
    EXPECT_FALSE(Probe::IsOpen(rally.Match, *choice) || Probe::IsOpen(rally.Match, *block));
    EXPECT_TRUE(rally.Match.LeftTheBall(Near));

    rally.Meet(BallEventKind::Floor, NearCourt);
    // The reception was good, so the point is charged to the side that let the ball drop and not
    // credited to the serve as an ace.
    EXPECT_EQ(rally.Result().Reason, BallDownOwnSide);
    EXPECT_EQ(rally.Result().Evidence, "BALL DOWN");
}

TEST(RallyEnd, AWarmUpTellsWhereTheBallFell) {
    MatchConfig config;
    config.WarmUp = WarmUpFeed{};
    Ending rep({{Near, ContactKind::Serve}}, config);
    rep.Meet(BallEventKind::Floor, FarOpen);
    // A warm-up reports its outcome in a RepEndedEvent, with the landing point beside the reason.
    const auto ended = rep.Match.Events().OfType<RepEndedEvent>().back();
    EXPECT_EQ(ended->Reason, Ace);
    EXPECT_EQ(ended->Landing, FarOpen);
}

TEST(RallyEnd, UnknownThingsAreErrors) {
    Ending rally({{Near, ContactKind::Serve}});
    EXPECT_THROW(rally.Meet(static_cast<BallEventKind>(8), Out), base::InvalidOperationError);
    // Event fills in no body, so a body contact cannot be resolved and must throw as the unknown
    // kind does.
    EXPECT_THROW(rally.Meet(BallEventKind::BodyContact, Out), base::InvalidOperationError) << "no body";
}

} // namespace
} // namespace gameplay
