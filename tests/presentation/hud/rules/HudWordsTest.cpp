/*
 * Plays matches and hand-made rallies through the code that words the match display, and compares
 * the resulting texts and banner places. Contacts go into a PointStory first; when a rally ends,
 * the story turns label and evidence into text, HudBanners shapes that into a title and a line,
 * and the story is then forgotten. Live cues take a separate path through CueCopy and CueLine,
 * which work from the moments passed to them. Loc is shared between tests, so the fixture resets
 * it on both sides of each one.
 */
#include <gmock/gmock.h>

#include <set>

#include "gameplay/core/MatchEvent.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/rules/CueCopy.h"
#include "presentation/hud/rules/CueLine.h"
#include "presentation/hud/rules/HudBanners.h"
#include "presentation/hud/rules/PointStory.h"
#include "presentation/text/Loc.h"
#include "tests/presentation/athletes/TestMatch.h"

using namespace gameplay;
using testing::IsEmpty;

namespace presentation {

namespace {

// The cue tests pass this moment plus an offset as the current time, so their expectations do not
// depend on a running clock.
constexpr RealMoment Now{100.0};

// One test switches the language with Loc::Use and another reads the lists of missing words, so
// each test needs a Loc that carries nothing over from its neighbour.
struct HudWords : testing::Test {
    HudWords() { Loc::Reset(); }
    ~HudWords() override { Loc::Reset(); }
};

/// Puts every cue and every banner of a match into words.
struct Reader final : IMatchEventSink {
    explicit Reader(const MatchSimulation& match) : Story(match), User(match.Config().UserTeam) {}

    // Contacts gather in the story until a RallyEndedEvent arrives and uses them. Events of other
    // types pass through without effect.
    void Publish(const MatchEventPtr& event) override {
        if (const auto* cue = dynamic_cast<const LiveCueEvent*>(event.get())) {
            // The returned text is dropped on purpose: the call makes the wording happen, and the
            // test looks at Loc::Missing once the matches are over.
            CueCopy::Display(cue->Cue);
            Cues.insert(cue->Cue);
        } else if (const auto* contact = dynamic_cast<const ContactResolvedEvent*>(event.get())) {
            Story.Touched(contact->Record);
        } else if (const auto* ended = dynamic_cast<const RallyEndedEvent*>(event.get())) {
            const auto words = HudBanners::ForResult(Story.Label(ended->Label, ended->Result),
                                                     Story.Evidence(ended->Result), ended->Result.Scorer == User);
            Lines.insert(words.Line);
            // Must come after Label and Evidence, which read the contacts of the rally. Without it
            // a touch of this rally could be credited in the next one.
            Story.Forget();
        }
    }

    PointStory Story;
    TeamSide User;
    std::set<std::string> Cues;
    std::set<std::string> Lines;
};

struct PointStories : HudWords {
    MatchSimulation Match{TestMatch()};
    PointStory Story{Match};
    const TeamSide User = Match.Config().UserTeam;
    const TeamSide Rival = Opponent(User);

    // The index counts in roster order, not by position on the court.
    AthleteId Player(TeamSide side, std::size_t i) const { return Match.Team(side).Roster().Athletes()[i].Id; }
    // Sets just the team, the kind and the participants. The other fields of the record keep their
    // defaults, so the expectations in these tests rest on who touched the ball and how.
    void Touch(TeamSide side, ContactKind kind, std::vector<AthleteId> who) {
        ContactRecord contact;
        contact.Team = side;
        contact.Kind = kind;
        contact.Participants = std::move(who);
        Story.Touched(contact);
    }
    // The side is the one that gets the point, not the one that acted last. A ServeOut won by the
    // user is therefore a serve the rival put out.
    static RallyResult Won(TeamSide side, RallyEndReason reason, std::string evidence = "") {
        RallyResult result;
        result.Scorer = side;
        result.Reason = reason;
        result.Evidence = std::move(evidence);
        return result;
    }
};

} // namespace

TEST_F(HudWords, AllThatMatchesSayHasItsWords) {
    std::set<std::string> cues, lines;
    // Each seed gives a match of its own, and the sets collect what the six have said between
    // them.
    for (std::uint64_t seed = 1; seed <= 6; ++seed) {
        MatchSimulation match(TestMatch(seed));
        Reader reader(match);
        // Declared after the reader, so it is destroyed before the reader at the end of each turn
        // of the loop.
        const auto listening = match.Events().AddListener(reader);
        // The cap is 36,000 steps of 1/60 second, ten minutes of simulated time, so a match that
        // does not finish cannot hang the test.
        for (int frame = 0; frame < 60 * 60 * 10 && !match.Rules().IsMatchOver(); ++frame) match.Advance(1.0f / 60.0f);
        cues.merge(reader.Cues);
        lines.merge(reader.Lines);
    }
    // Without these two lower bounds a match that says nothing would pass the checks for missing
    // words below.
    EXPECT_GT(cues.size(), 10u);
    EXPECT_GT(lines.size(), 10u);
    EXPECT_THAT(Loc::MissingCore(), IsEmpty());
    EXPECT_THAT(Loc::Missing(), IsEmpty());
}

// A cue that is kept off the screen gives an empty text, while one without an entry comes back
// unchanged. Known tells the two apart: "SOMETHING NEW" is displayed as it stands and still counts
// as unknown.
TEST_F(HudWords, SomeCuesAreNeverShown) {
    for (const char* cue : {"", "AUTO SAVE", "PANCAKE", "NET"}) EXPECT_EQ(CueCopy::Display(cue), "") << cue;
    EXPECT_EQ(CueCopy::Display("SOMETHING NEW"), "SOMETHING NEW");
    // What follows "NET · " does not matter for being known.
    EXPECT_TRUE(CueCopy::Known("NET · ANYTHING") && CueCopy::Known("REFLEX DIG"));
    EXPECT_FALSE(CueCopy::Known("") || CueCopy::Known("SOMETHING NEW"));
}

// The flag given to Hear and to Words says whether this is a warm-up. Praise heard outside one
// leaves the line empty, and praise heard inside one is shown just as long as Words is asked with
// true.
TEST_F(HudWords, GradesAndPraiseAreForWarmUps) {
    for (const char* cue : {"GREAT DIG", "PERFECT ATTACK", "PERFECT RECEIVE", "FREE BLOCKER READS THE SET"}) {
        CueLine line;
        line.Hear(cue, false, Now);
        EXPECT_EQ(line.Words(Now, false), "") << cue;
        line.Hear(cue, true, Now);
        EXPECT_NE(line.Words(Now, true), "") << cue;
        EXPECT_EQ(line.Words(Now, false), "") << cue;
    }
}

TEST_F(HudWords, AnImportantCueHasTheLineForItself) {
    CueLine line;
    line.Hear("SETTER TIP READY", false, Now);
    line.Hear("MISSED SET", false, Now + 0.1);
    line.Hear("FAST SET", false, Now + 0.8);
    EXPECT_EQ(line.Words(Now + 0.8, false), "NO SET");
    line.Hear("OUT OF REACH", false, Now + 0.8);
    EXPECT_EQ(line.Words(Now + 0.8, false), "OUT OF REACH") << "until the next important one";
    line.Hear("FAST SET", false, Now + 1.7);
    EXPECT_EQ(line.Words(Now + 1.7, false), "FAST SET");
    EXPECT_EQ(line.Words(Now + 3.0, false), "");
}

TEST_F(HudWords, OfTheOtherTeamOnlyAFreeBallMatters) {
    CueLine line;
    line.HearRival("MISSED RECEIVE", Now);
    EXPECT_EQ(line.Words(Now, false), "");
    for (const char* cue : {"NO HITTER READY · FREE BALL", "FREE BALL OVER", "SAFE RETURN", "EMERGENCY RETURN"})
        EXPECT_TRUE(CueLine::TheirFreeBall(cue)) << cue;
    line.HearRival("SAFE RETURN", Now);
    EXPECT_NE(line.Words(Now, false), "");
    // The hold ends somewhere between 1.1 and 1.3 seconds after the cue was heard.
    EXPECT_TRUE(line.Held(Now + 1.1));
    EXPECT_FALSE(line.Held(Now + 1.3));
}

TEST_F(PointStories, CreditWhoeverMadeThePoint) {
    // The surname is the last word in capitals, with accented letters raised as well. A name of
    // one word is used whole.
    EXPECT_EQ(PointStory::Surname("Ana de la Peña"), "PEÑA");
    EXPECT_EQ(PointStory::Surname("Öz"), "ÖZ");

    // The three touches use different athletes, so each credit below shows which kind of contact
    // the reason of the point led to: the ace to the server, the block to both blockers, the
    // touch-out to the attacker.
    Touch(User, ContactKind::Serve, {Player(User, 0)});
    Touch(User, ContactKind::Block, {Player(User, 1), Player(User, 2)});
    Touch(User, ContactKind::Attack, {Player(User, 3)});
    const auto credit = [&](std::size_t i) { return Story.Credit(User, Player(User, i)); };
    EXPECT_THAT(credit(0), testing::StartsWith("#"));
    EXPECT_EQ(Story.PointCredit(Won(User, RallyEndReason::Ace)), credit(0));
    EXPECT_EQ(Story.PointCredit(Won(User, RallyEndReason::BlockPoint)), credit(1) + " & " + credit(2));
    EXPECT_EQ(Story.PointCredit(Won(User, RallyEndReason::TouchOut)), credit(3));
    EXPECT_EQ(Story.PointCredit(Won(User, RallyEndReason::TipKill)), "") << "no tip was seen";
    EXPECT_EQ(Story.PointCredit(Won(User, RallyEndReason::ServeOut)), "") << "a gift";
    // The only serve on record belongs to the user's team, so an ace of the rival finds nobody to
    // credit.
    EXPECT_EQ(Story.PointCredit(Won(Rival, RallyEndReason::Ace)), "");

    // The evidence "OPEN COURT" is handed in but does not appear in the line: a credit in the
    // label takes its place.
    const auto words =
        HudBanners::ForResult(Story.Label("POINT — SPIKE", Won(User, RallyEndReason::AttackKill)), "OPEN COURT", true);
    EXPECT_EQ(words.Title, "YOUR POINT");
    EXPECT_EQ(words.Line, "SPIKE · " + credit(3));
}

TEST_F(PointStories, SayHowTheBlockReadTheAttack) {
    const AthleteId left = Player(Rival, 1), middle = Player(Rival, 3), setter = Player(Rival, 0);
    const auto kill = Won(Rival, RallyEndReason::AttackKill, "OPEN COURT");
    Touch(Rival, ContactKind::Attack, {left});
    EXPECT_EQ(Story.Evidence(kill), "OPEN COURT") << "no block was chosen";

    // Two attackers threaten and the block commits to the middle one. The last attack was from the
    // left, so the read is wrong and the lane it left open is named from the user's side of the
    // net.
    Story.Threatened({{.Attacker = left, .Lane = Lane::Left}, {.Attacker = middle, .Lane = Lane::Middle}});
    Story.Committed(middle);
    EXPECT_EQ(Story.Evidence(kill), "WRONG READ · RIGHT WAS OPEN · OPEN COURT") << "their left is the user's right";
    // The setter was not among the threats, so there is no open lane to name and the verdict
    // stands alone.
    Touch(Rival, ContactKind::Tip, {setter});
    EXPECT_EQ(Story.BlockReadEvidence(kill), "WRONG READ");
    Touch(Rival, ContactKind::Attack, {middle});
    EXPECT_EQ(Story.BlockReadEvidence(kill), "RIGHT READ · BEATEN");
    EXPECT_EQ(Story.BlockReadEvidence(Won(User, RallyEndReason::BlockPoint)), "YOUR READ · BLOCK");
    EXPECT_EQ(Story.BlockReadEvidence(Won(User, RallyEndReason::AttackOut)), "");
    EXPECT_EQ(Story.Evidence(Won(Rival, RallyEndReason::BlockPoint)), "RIGHT READ · BEATEN · BLOCKED · BALL RETURNED");

    // A dig by itself keeps the verdict on the block, since the ball may still be lost from it. A
    // set, an emergency set or an attack by the user's team shows that the rally went on, and the
    // verdict is dropped.
    for (const ContactKind next : {ContactKind::Set, ContactKind::EmergencySet, ContactKind::Attack}) {
        Touch(User, ContactKind::Dig, {Player(User, 3)});
        const auto dropped = Won(Rival, RallyEndReason::BallDownOwnSide, "BALL DOWN");
        EXPECT_EQ(Story.Evidence(dropped), "RIGHT READ · BEATEN · BALL DOWN") << "the dig went astray";
        Touch(User, next, {Player(User, 3)});
        EXPECT_EQ(Story.Evidence(dropped), "BALL DOWN") << "that attack was dug";
        // Commits and attacks again, so that the next turn of the loop starts from "RIGHT READ ·
        // BEATEN" once more.
        Story.Committed(middle);
        Touch(Rival, ContactKind::Attack, {middle});
    }
    Story.Forget();
    EXPECT_EQ(Story.Evidence(kill), "OPEN COURT");
}

TEST_F(HudWords, AFreeBallIsNamedByWhereItFell) {
    // Both expectations are looked up through Loc, so the test compares which entry is chosen and
    // not a fixed wording.
    Loc::Use("ja");
    const auto line = [](bool userScored) {
        return HudBanners::ForResult(labels::CallFreeBall, labels::BallDown, userScored).Line;
    };
    EXPECT_EQ(line(true), Loc::Core(labels::ChipFreeBall)) << "as on the button that sent it";
    EXPECT_EQ(line(false), Loc::T("hud.cue.free-ball-fell"));
    EXPECT_NE(line(true), line(false));
}

TEST_F(HudWords, ABannerWithoutACreditGivesTheShortestReason) {
    EXPECT_EQ(HudBanners::ForResult("OUT", "RIGHT READ · BEATEN", false).Line, "OUT · BEATEN");
    // Evidence that repeats the call adds nothing to the line, and neither does a missed jump
    // serve or the advice to aim deeper. Too hard and too soft do add a reason: "SERVE OUT"
    // becomes "SERVE OUT · TOO HARD".
    const struct {
        std::string_view Call, Evidence, Line;
    } calls[]{
        {labels::CallOut, labels::Out, "OUT"},
        {labels::CallServeOut, labels::Out, "SERVE OUT"},
        {labels::CallServeOut, labels::ServeTooHard, "SERVE OUT · TOO HARD"},
        {labels::CallServeOut, labels::JumpServeMissed, "SERVE OUT"},
        {labels::CallServeIntoNet, labels::BallDown, "SERVE INTO NET"},
        {labels::CallServeIntoNet, labels::ServeAimDeeper, "SERVE INTO NET"},
        {labels::CallServeIntoNet, labels::ServeTooSoft, "SERVE INTO NET · TOO SOFT"},
        {labels::CallAntenna, labels::OutsideTheAntenna, "ANTENNA"},
        {labels::CallNoHitsLeft, labels::NoHitsRemaining, "NO HITS LEFT"},
    };
    for (const auto& [call, evidence, line] : calls)
        EXPECT_EQ(HudBanners::ForResult(call, evidence, false).Line, line) << "nothing twice";
    EXPECT_EQ(HudBanners::ForResult("OUT", "", false).Line, "OUT");
    EXPECT_EQ(HudBanners::EvidenceWords("LEFT WAS OPEN"), "LEFT WAS OPEN");
}

TEST(HudBanners, StandBetweenTheMiddleOfTheCourtAndTheBottomBand) {
    for (const auto size : {engine::Vec2{390, 844}, {360, 640}, {412, 1000}, {820, 1180}, {844, 390}}) {
        const CourtHudLayout layout({0, 0, size.X, size.Y}, size.Y);
        // The end line may be absent, far above the screen or far below it. The banner has to stay
        // inside the court area in each case.
        for (const std::optional<float> endLine : {std::optional<float>(), {-500.0f}, {5000.0f}}) {
            for (const auto& place :
                 {HudBanners::ForResult(layout, true, endLine), HudBanners::ForFinish(layout, endLine)}) {
                EXPECT_GE(place.Body.Y, layout.Court.Y + 0.5f * layout.Court.Height);
                EXPECT_GE(place.Body.X, layout.Court.X);
                EXPECT_LE(place.Body.XMax(), layout.Court.XMax());
                EXPECT_GT(place.Title.Width, 0.0f);
                EXPECT_LE(place.Title.YMax(), place.Body.YMax());
                EXPECT_LE(place.Line.YMax(), place.Body.YMax());
                // In landscape the banner may reach into the bottom band, so the limit is checked
                // for the upright sizes.
                EXPECT_TRUE(layout.Landscape || place.Body.YMax() <= layout.Bottom.Y);
            }
        }
    }
    // The scale starts at 1.25 and has settled at 1 after a second. With true as the second
    // argument it is 1 from the start.
    EXPECT_FLOAT_EQ(HudBanners::ResultScale(0.0, false), 1.25f);
    EXPECT_FLOAT_EQ(HudBanners::FinishScale(0.11, false), 1.175f);
    EXPECT_EQ(HudBanners::ResultScale(0.0, true), 1.0f);
    EXPECT_EQ(HudBanners::ResultScale(1.0, false), 1.0f);
}

} // namespace presentation
