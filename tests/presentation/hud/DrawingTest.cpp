/*
 * Checks what the HUD says and draws for a given state, without playing up to that state. The
 * fixture starts a match, holds it still and puts prompt events straight into the state; the tests
 * then ask the HUD's parts for their words or read the drawn pieces off the picture. Prompts stay
 * open until they are replaced or reset, so a test that opens several also checks which one wins.
 * Language and preferences are shared by the whole process and are put back at the end.
 */
#include <gmock/gmock.h>

#include "engine/render/Renderer.h"
#include "presentation/hud/HudFrame.h"
#include "presentation/hud/court/CourtMarkers.h"
#include "presentation/hud/panels/ActionPrompts.h"
#include "presentation/hud/panels/BottomText.h"
#include "presentation/hud/panels/PromptWords.h"
#include "tests/presentation/hud/PlayedMatch.h"
#include "tests/presentation/hud/ScreenReader.h"

using namespace gameplay;
using engine::Rect;
using testing::FieldsAre;

namespace presentation {
namespace {

/// A match that waits before its first serve, for states that are set by hand.
class Drawing : public PlayedMatch {
public:
    // The player rests, so no finger but the test's own answers a prompt. The runner is blocked
    // after Start, once the match stands before its first serve.
    Drawing() {
        Player.Rests = [] { return true; };
        MatchConfig config = QuickMatch();
        config.FirstServer = TeamSide::Far;
        Start(config);
        Runner->AdvanceBlocked = true;
    }
    // Runs even after a failed assertion, so neither a loaded language nor hidden hints leak into
    // the next test.
    ~Drawing() override {
        Loc::Reset();
        HideHints(false);
    }

    static void HideHints(bool hidden) {
        GameSettings::Change([=](app::PlayerPreferences& preferences) { preferences.HideHints = hidden; });
    }

    AthleteId Someone() const { return Match().UserTeam().Lineup().OccupantAtPosition(6); }
    // Prompts carry a moment on the match's simulated clock, not a duration.
    float In(float seconds) const { return Match().Clock().SimTime() + seconds; }
    // Replaces just the reception; open prompts of other kinds stay.
    void OpenReception(bool isDig, bool automatic, bool committed, bool canAttack = false) {
        State().Receive =
            std::make_shared<ReceivePromptEvent>(State().User, OpportunityId{7}, Someone(), In(3.0f), isDig, automatic,
                                                 committed, canAttack, engine::Vec3{0, 1, -5});
    }
    void OpenAttack(float seconds) {
        State().Attack =
            std::make_shared<AttackPromptEvent>(State().User, OpportunityId{7}, Someone(), In(seconds), 0, 0);
    }
    void OpenOptions(std::vector<PlayOption> options) {
        State().Options = std::make_shared<PlayOptionsChangedEvent>(State().User, OpportunityId{7}, std::move(options),
                                                                    std::vector<std::string>{}, In(1.0f));
    }
    void OpenThreats(float seconds) {
        // These lanes are the opponents' own. Seen across the net they are mirrored, so 101 in
        // Lane::Left is drawn as RIGHT and 102 stays MID.
        const std::vector<ThreatOption> threats{{AthleteId{101}, Lane::Left}, {AthleteId{102}, Lane::Middle}};
        State().Threats =
            std::make_shared<DefenseOptionsChangedEvent>(State().User, OpportunityId{7}, threats, In(seconds));
    }
    // Hands a resolved contact straight to the feedback, so kind and quality can be chosen freely
    // while the match stands still.
    void Touch(ContactKind kind, float quality) {
        ContactRecord record;
        record.Team = State().User;
        record.Participants = {Someone()};
        record.Kind = kind;
        record.Quality = quality;
        Feedback().Show(ContactResolvedEvent(record));
    }
    ContactFeedback& Feedback() const { return Runner->Hud()->Frame().Feedback(); }

    HudSkin Skin;
    ScreenReader Reader;
};

TEST_F(Drawing, ThePillSaysWhatToDoInEachControlStyle) {
    const PlayOption high{.Template = PlayTemplateKind::HighLeft}, free{.Template = PlayTemplateKind::FreeBall};
    // A row holds a state and its prompt in either control style; empty words mean that no pill is
    // due, as when the reception is automatic or already committed. The two attack rows differ
    // just in time: 3 seconds ahead the pill says to wait, 0.1 seconds ahead it names the gesture.
    const struct {
        std::function<void()> Open;
        std::string_view Swipes, Chips;
    } cases[]{
        {[] {}, "", ""},
        {[&] { State().Serve = std::make_shared<ServePromptEvent>(State().User, OpportunityId{7}, In(5.0f)); },
         "SWIPE UP TO SERVE", "HOLD A BUTTON, LET GO TO SERVE"},
        // The ring is green from the start, so the pill must not say "WAIT".
        {[&] { OpenReception(false, false, false); }, "TAP NOW TO RECEIVE", "TAP NOW TO RECEIVE"},
        {[&] { OpenReception(true, false, false, true); }, "SWIPE TO SPIKE · TAP TO PASS", "TAP NOW TO PASS"},
        {[&] { OpenReception(false, true, false); }, "", ""},
        {[&] { OpenReception(false, false, true); }, "", ""},
        {[&] { OpenAttack(3.0f); }, "WAIT", "WAIT"},
        {[&] { OpenAttack(0.1f); }, "SWIPE TO SPIKE · TAP TO TIP", "HOLD A BUTTON, LET GO TO SPIKE"},
        {[&] {
             OpenOptions({high, free});
         },
         "SET · TAP A HITTER OR SWIPE", "SET · PICK A HITTER"},
        {[&] { OpenOptions({free}); }, "SEND OVER · SWIPE UP", "SEND OVER · TAP"},
        {[&] { OpenThreats(1.0f); }, "SWIPE TO BLOCK", "BLOCK · PICK THEIR HITTER"},
    };
    for (const auto& [open, swipes, chips] : cases) {
        // Without the reset, the prompt of the row before would stay open and could win over the
        // new one.
        State().ResetPrompts();
        open();
        UseControls(ControlStyles::Both);
        EXPECT_EQ(ActionPrompts::Prompt(Hud(), Skin.Texts), swipes);
        UseControls(ControlStyles::Chips);
        EXPECT_EQ(ActionPrompts::Prompt(Hud(), Skin.Texts), chips);
    }
}

TEST_F(Drawing, ASwipeAlongAnArrowOfThePillPlaysItsShot) {
    // Pairs a hitter's position with the sideways direction that leads into the court: 1 from
    // position 5, -1 from position 1, and 0 from the middle, where neither side is inwards.
    for (const auto& [position, inwards] : {std::pair{5, 1}, {6, 0}, {1, -1}}) {
        const AthleteId hitter = Match().UserTeam().Lineup().OccupantAtPosition(position);
        State().Attack = std::make_shared<AttackPromptEvent>(State().User, OpportunityId{7}, hitter, In(0.1f), 0, 0);
        State().Drag.reset();
        EXPECT_EQ(ActionPrompts::SpikesInwards(State()), inwards);
        for (const auto& [shot, heading] : ActionPill::SpikeArrows(inwards)) {
            // A new drag for each arrow, pulled 100 units along its heading, has to read as the
            // shot written at that arrow. The arrows drawn and the swipes understood thus cannot
            // drift apart.
            State().Drag.emplace().MoveTo(heading * 100.0f);
            EXPECT_EQ(ActionPrompts::DragReadout(State(), Skin.Texts), shot) << "from position " << position;
        }
    }
}

TEST_F(Drawing, TheBottomTextListsLanesFromTheLeftOfTheScreen) {
    const auto text = [&] { return BottomText::Of(State(), Skin.Texts); };
    EXPECT_EQ(text().Line, Match().Config().OpponentProfile.VisibleTendency);
    // The tendency from the opponent's profile is a first hint; after three of their serves the
    // line is empty.
    State().OpponentServesSeen = 3;
    EXPECT_THAT(text(), FieldsAre("Next point", ""));

    // The time is rounded to one decimal, so 1.26 reads 1.3. With 12 seconds left, the title below
    // carries no number.
    OpenThreats(1.26f);
    State().Marks.CommittedThreat = AthleteId{101};
    EXPECT_THAT(text(), FieldsAre("Choose whom to block · 1.3", "MID   ✓ RIGHT"));
    OpenThreats(12.0f);
    EXPECT_EQ(text().Title, "Choose whom to block");
    // The options come in with the middle first and have to be listed from the left. They are the
    // user's own lanes and are not mirrored. The threats are still open here, so options win over
    // them, and the reception below wins over both.
    OpenOptions({{.Template = PlayTemplateKind::CentralQuick, .Lane = Lane::Middle}, {.Lane = Lane::Left}});
    EXPECT_EQ(text().Line, "LEFT   MID · FAST");
    OpenReception(false, false, true);
    EXPECT_THAT(text(), FieldsAre("Got it", Match().UserTeam().Roster().Get(Someone()).Name + " passes"));
}

TEST_F(Drawing, TheHintForABlockPointsToNoLaneWithoutAHitter) {
    UseControls(ControlStyles::Swipes);
    OpenThreats(5.0f);
    ASSERT_TRUE(Until([&] { return Reader.Shows("LEFT, UP OR RIGHT"); }, 1.0));
    // Compares whole pieces of text, so the "LEFT" inside the hint's sentence does not count as
    // the name of a lane.
    const auto names = [&](std::string_view lane) {
        return std::ranges::count(Reader.Pieces, lane, &ScreenReader::Piece::Text) > 0;
    };
    // The two threats stand in the opponents' left and middle lanes, which are RIGHT and MID on
    // the screen; LEFT has no hitter to point to.
    EXPECT_TRUE(names("MID") && names("RIGHT"));
    EXPECT_FALSE(names("LEFT"));
}

TEST_F(Drawing, PromptsSplitIntoGestureAndActionInEveryLanguage) {
    // The fields are the gesture, the action, and whether the action comes first. "SET / TIP ·
    // PICK ONE" ends with its gesture and gives true; "HIGH · FAR" has no gesture, so the whole
    // text is the action.
    const auto split = [&](std::string_view prompt) { return PromptWords::Split(Skin.Texts, prompt); };
    EXPECT_THAT(split("JUMP TO WIN"), FieldsAre("JUMP TO", "WIN", false));
    EXPECT_THAT(split("SET / TIP · PICK ONE"), FieldsAre("PICK ONE", "SET / TIP", true));
    EXPECT_THAT(split("HIGH · FAR"), FieldsAre("", "HIGH · FAR", false));

    // The key of a hint is made from the English prompt itself, so changing the words of an action
    // without renaming its hint fails here.
    for (const auto& [key, prompt] : Loc::Table("en"))
        EXPECT_TRUE(!key.starts_with("hud.action.") || Loc::Has("hint.prompt." + PromptWords::LowerSlug(prompt)))
            << key;

    // A pair of underscores marks the gesture in a translation, and its place in the sentence
    // decides the order. The single one in WAR_TEN marks nothing and is dropped.
    Loc::Load("de",
              "hint.prompt.swipe-up-to-serve = _WISCHEN_ AUFSCHLAG\nhint.prompt.swipe-to-block = BLOCK _WISCHEN_\n"
              "hint.prompt.wait = WAR_TEN\n");
    Loc::Use("de");
    // The skin holds the texts, so it has to be refreshed after the language changes.
    Skin.Refresh();
    EXPECT_THAT(split("SWIPE UP TO SERVE"), FieldsAre("WISCHEN", "AUFSCHLAG", false));
    EXPECT_THAT(split("SWIPE TO BLOCK"), FieldsAre("WISCHEN", "BLOCK", true));
    EXPECT_THAT(split("WAIT"), FieldsAre("", "WARTEN", false));
    EXPECT_EQ(PromptWords::Line(Skin.Texts, "SWIPE TO BLOCK"), "BLOCK WISCHEN");
}

TEST_F(Drawing, NoPillWithoutWordsAndNeitherPillNorRingWithoutHints) {
    // Counts the pieces with a background that are centred on the court, leaving out the hint
    // switch, which lies there too. The wait gives a pill time to appear or go.
    const auto pills = [&] {
        Wait(0.3);
        return std::ranges::count_if(Reader.Pieces, [&](const auto& piece) {
            return piece.HasBackground && Skin.Layout.Court.Contains(piece.Area.Center()) &&
                   !Skin.Layout.HintSwitch.Contains(piece.Area.Center());
        });
    };
    EXPECT_EQ(pills(), 0);
    OpenReception(false, false, false);
    EXPECT_EQ(pills(), 1);
    EXPECT_EQ(Runner->Markers()->Active(), 2) << "the receiver and the place of the contact";
    HideHints(true);
    EXPECT_EQ(pills(), 0);
    EXPECT_EQ(Runner->Markers()->Active(), 0);
}

TEST_F(Drawing, ASilentCountdownNeverSaysPaused) {
    // The fixture holds the match still, but the pause has to be carried out before there is
    // anything to resume.
    Runner->AdvanceBlocked = false;
    State().Send(std::make_shared<PauseMatchCommand>(State().User, State().Stamp().Seconds));
    ASSERT_TRUE(Until([&] { return Reader.Shows("PAUSED"); }, 1.0));
    State().ShowResumeCountdown(0.5f);
    // One frame replaces the picture that still says PAUSED. The wait after it covers the
    // countdown of 0.5 seconds and the moments after its end, and has to run out without seeing
    // the word.
    Frame();
    EXPECT_FALSE(Until([&] { return Reader.Shows("PAUSED"); }, 1.0));
    EXPECT_FALSE(State().Paused());
}

TEST_F(Drawing, AMatchShowsFewGradesAndAWarmUpAll) {
    const struct {
        ContactKind Kind;
        float Quality;
        std::string_view Tap, InMatch, InWarmUp;
    } cases[]{
        // Nobody knows yet where it lands.
        {ContactKind::Serve, 0.9f, "", "", ""},
        {ContactKind::Dig, 0.3f, "PERFECT", "POOR PASS", "PERFECT DIG"},
        {ContactKind::Dig, 0.5f, "LATE", "LATE DIG", "LATE DIG"},
        {ContactKind::Receive, 0.5f, "GOOD", "", "GOOD"},
        {ContactKind::Receive, 0.9f, "", "", "PERFECT PASS"},
        {ContactKind::Set, 0.4f, "", "", "OK"},
    };
    for (const auto& [kind, quality, tap, inMatch, inWarmUp] : cases) {
        State().TrainingFeedback = false;
        // An empty grade leaves the marks as they are, so these rows count on the touch before
        // having used up its grade. A grade that is set beats the quality in a warm-up: a dig of
        // 0.3 tapped perfectly reads PERFECT DIG there, yet POOR PASS in a match.
        if (!tap.empty()) State().Marks.ReceiveTapGrade = tap;
        Touch(kind, quality);
        EXPECT_EQ(Feedback().Display(Skin.Texts), inMatch);
        // The same touch is read twice; the choice between match and warm-up is made on reading,
        // not when the contact arrives.
        State().TrainingFeedback = true;
        EXPECT_EQ(Feedback().Display(Skin.Texts), inWarmUp);
    }
    Wait(ContactFeedback::HoldSeconds);
    EXPECT_EQ(Feedback().Text(), "");

    // The mark has to be used up by the touch although it yields no words, or it would wait for a
    // later attack.
    State().Marks.ReleasedAttackLead = 0.1f;
    Touch(ContactKind::Attack, 1.0f);
    EXPECT_EQ(Feedback().Text(), "") << "the timing of an attack is free on the phone";
    EXPECT_FALSE(State().Marks.ReleasedAttackLead);
}

TEST_F(Drawing, ALabelOnTheCourtGivesWayOrIsLeftOut) {
    CourtLabels labels;
    const Rect area{100, 300, 90, 20};
    // This label begins at 325, just 5 below the end of the wanted area, which is too close. The
    // new one therefore moves up by 26, from a centre of 310 to 284, and with both places taken
    // the next has no room.
    labels.Add({100, 325, 90, 20}, "#4");
    EXPECT_TRUE(labels.Place(area, "LINE", Skin.Styles.Label));
    EXPECT_FLOAT_EQ(labels.All().back().Box.Center().Y, 310 - 26);
    EXPECT_FALSE(labels.Place(area, "CROSS", Skin.Styles.Label)) << "no room";
    EXPECT_FALSE(labels.Place(area.Moved({0, -100}), "LINE", Skin.Styles.Label)) << "the same words stand near";
    EXPECT_TRUE(labels.Place(area.Moved({0, -100}), "CROSS", Skin.Styles.Label));
}

TEST_F(Drawing, ANewThemeLeavesNothingOfTheOldOne) {
    // A weak pointer watches the texture without keeping it alive. Refreshing at the same screen
    // size must keep it; after the resize a new theme is built, and anything still holding the old
    // one would show here.
    const std::weak_ptr<engine::Texture> chip = Skin.Styles.ChipDim.Normal.Background;
    Skin.Refresh();
    EXPECT_FALSE(chip.expired());
    engine::Screen::Resize(780, 1340);
    Frame();
    Skin.Refresh();
    EXPECT_TRUE(chip.expired());
    EXPECT_EQ(Skin.Styles.HelperAction.Text.Size, 38.0f);
}

TEST_F(Drawing, RingsReuseTheirQuads) {
    CourtMarkers& markers = *Runner->Markers();
    const auto draw = [&](int count) {
        markers.Begin();
        for (int i = 0; i < count; ++i)
            markers.Ring({.Center = {1, 5, 2}, .Radius = 1, .Width = 0.05f, .Color = {}, .BandOuter = 1.2f});
        markers.End();
    };
    draw(10);
    // The second drawing needs three quads out of the ten that exist; the other seven are switched
    // off, not destroyed.
    draw(3);
    const auto quads = markers.Owner().GetAllBelow<engine::MeshRenderer>();
    ASSERT_EQ(quads.size(), 10u);
    EXPECT_EQ(std::ranges::count(quads, false, &engine::MeshRenderer::ForcedOff), 3);
    // The ring's centre is given at a height of 5, but the quad lies just above the floor: the
    // height is ignored.
    EXPECT_NEAR(quads.back()->Owner().Position().Y, 0.032f, 1e-6f);
    // The radius of 1 is stored as a share of 1.4, which is more than the band's outer 1.2, so the
    // band fits on the quad.
    EXPECT_NEAR(std::get<engine::Vec4>(*quads.front()->Overrides.Find("_Ring")).X, 1.0f / 1.4f, 1e-5f);
}

} // namespace
} // namespace presentation
