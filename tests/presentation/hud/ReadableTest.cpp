// Plays matches on several screens and checks every frame's rectangles by rule. With BRIMVALE_PICTURES=folder it leaves
// a picture of each scene there.

#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <map>
#include <set>

#include "presentation/hud/court/CourtMarkers.h"
#include "presentation/hud/court/ScreenAreas.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/hud/skin/HudSurface.h"
#include "tests/presentation/hud/PlayedMatch.h"
#include "tests/presentation/hud/ScreenReader.h"

using engine::Rect;
using presentation::HudSurface::Overlap;

namespace presentation {
namespace {

using Piece = ScreenReader::Piece;

// The insets stay zero unless given. The name also goes into the test's name and the picture's
// file name, so it has to be unique and made of letters and digits.
struct Device {
    const char* Name;
    int Width, Height;
    float Notch = 0.0f, HomeBar = 0.0f;
};

// GoogleTest finds this by the type's namespace, and `PrintToStringParamName` takes the test's
// name from it.
void PrintTo(const Device& device, std::ostream* out) { *out << device.Name; }

// Leaves one unit of tolerance on each side: an inner edge at 101 still fits an outer edge at 100.
bool Within(Rect inner, Rect outer) {
    outer = outer.Grown(1.0f);
    return inner.X >= outer.X && inner.Y >= outer.Y && inner.XMax() <= outer.XMax() && inner.YMax() <= outer.YMax();
}

// A piece without a background hides only what its letters cover, though its area may be much
// larger.
Rect Covered(const Piece& piece) { return piece.HasBackground ? piece.Area : piece.Letters; }

/// What stands on one surface may lie in layers; a shadow has the words of its label.
bool Collide(const std::vector<Piece>& pieces, const Piece& below, const Piece& above) {
    // Decided before surfaces are considered, so two different texts that overlap collide even on
    // a common ground.
    if (!below.Text.empty() && !above.Text.empty() && Overlap(below.Letters, above.Letters))
        return below.Text != above.Text;
    // Compares addresses to get the painting order, so `below` has to be an element of `pieces`
    // and not a copy. It may be the ground itself, as a button is for its own label.
    const bool carried = std::ranges::any_of(pieces, [&](const Piece& ground) {
        return &ground <= &below && ground.HasBackground && Within(Covered(below), ground.Area) &&
               Within(Covered(above), ground.Area);
    });
    return Overlap(Covered(below), Covered(above)) && !carried;
}

// `Watch` drives the match frame by frame. Each frame is checked first and then searched for the
// scenes still awaited, so the rules also hold for all the play between the scenes.
class Readable : public PlayedMatch, public testing::WithParamInterface<Device> {
public:
    Readable() {
        engine::Screen::Resize(GetParam().Width, GetParam().Height);
        engine::Screen::SetInsets(0.0f, GetParam().HomeBar, 0.0f, GetParam().Notch);
        Habits().Reaction = 0.3f;
    }
    // Faults are reported here, when the test has run, so one bad frame does not end the watch.
    // The insets belong to the engine and would carry over into the next test.
    ~Readable() override {
        for (const std::string& fault : _faults) ADD_FAILURE() << fault;
        engine::Screen::SetInsets(0.0f, 0.0f, 0.0f, 0.0f);
    }

    using Scenes = std::map<std::string, std::function<bool()>>;

    // The words are captured by value because the function is called long after this one has
    // returned.
    std::function<bool()> Words(std::string words) const {
        return [this, words] { return Reader.Shows(words); };
    }

    /// Plays on until each of them has been on the screen.
    void Watch(Scenes scenes) {
        // Scenes may come in any order, several in one frame. A scene is dropped at its first
        // sight, so it is photographed once; the watch ends when none is left.
        const auto seenAll = [&] {
            CheckFrame();
            std::erase_if(scenes, [&](const auto& scene) { return scene.second() && Photograph(scene.first); });
            return scenes.empty();
        };
        (void)Until(seenAll, 600.0);
        // What remains here did not appear within the 600 seconds.
        for (const auto& [name, shows] : scenes) ADD_FAILURE() << "never seen: " << name;
    }

    ScreenReader Reader;

private:
    // Returns true even when no folder is set, because `Watch` drops the scene on this result.
    bool Photograph(const std::string& scene) {
        if (const char* folder = std::getenv("BRIMVALE_PICTURES"))
            std::ofstream(std::string(folder) + "/" + GetParam().Name + "-" + scene + ".png", std::ios::binary)
                << Window.Frame().EncodePng();
        return true;
    }

    // The text and the fault together are the key of a set: the same label too small on a thousand
    // frames is reported once.
    void Expect(bool holds, const Piece& piece, const std::string& fault) {
        if (!holds) _faults.insert((piece.Text.empty() ? "a surface" : piece.Text) + fault);
    }

    // Pieces come in painting order, and each pair is compared once, the later one as the upper.
    // Those not yet settled are left out on either side.
    void CheckFrame() {
        const auto& pieces = Reader.Pieces;
        for (auto piece = pieces.begin(); piece != pieces.end(); ++piece) {
            if (!piece->Settled) continue;
            if (!piece->Text.empty()) CheckWords(*piece);
            // Pause button, tag and switches keep their places, wherever the camera looks.
            const CourtHudLayout layout = HudSkin::ScreenLayout();
            const bool isFixed =
                Within(Covered(*piece), layout.Top) || Within(Covered(*piece), layout.HintSwitch.Grown(1.0f));
            // A paused match and the fixed pieces are excused from this check alone; their words
            // and overlaps are still examined.
            if (!State().Paused() && !isFixed) CheckClearance(*piece);
            for (auto above = piece + 1; above != pieces.end(); ++above)
                Expect(!above->Settled || !Collide(pieces, *piece, *above), *piece, " lies under " + above->Text);
        }
    }

    void CheckWords(const Piece& words) {
        const CourtHudLayout layout = HudSkin::ScreenLayout();
        Expect(words.Text.find("⟦") == std::string::npos, words, " is no text");
        Expect(words.FontSize >= 9.0f * layout.UiScale, words, " is too small");
        Expect(Within(words.Letters, layout.Area), words, " leaves the safe area");
        // `Within` gives back one unit, so on a background the letters must stay at least one unit
        // inside. Without one they may stick out by a tenth of the font size and that unit: 3
        // units at size 20.
        Expect(Within(words.Letters, words.Area.Grown(words.HasBackground ? -2.0f : 0.1f * words.FontSize)), words,
               " is cut");
    }

    // Shrinking the piece by one unit lets it touch the scoreboard's edge. The ball counts only
    // during play, and only when it has a place on the screen.
    void CheckClearance(const Piece& piece) {
        const auto board = ScreenAreas::Scoreboard(*Runner);
        Expect(!board || !Overlap(Covered(piece).Grown(-1.0f), *board), piece, " covers the scoreboard");
        if (Match().Phase() != gameplay::MatchPhase::InPlay) return;
        const auto ball = CourtProjector().ToGui(Match().Ball().PositionAt(Match().Clock().SimTime()));
        Expect(!ball || !Covered(piece).Contains(*ball), piece, " covers the ball");
    }

    std::set<std::string> _faults;
};

// Five tests on seven screens make 35 runs.
INSTANTIATE_TEST_SUITE_P(Hud, Readable,
                         testing::Values(Device{"Phone", 390, 844}, Device{"Small", 360, 640},
                                         Device{"Notch", 540, 1200, 80.0f, 46.0f}, Device{"Tablet", 768, 1024},
                                         Device{"Desk", 1920, 1061}, Device{"Low", 1280, 500},
                                         Device{"Square", 1000, 1000}),
                         testing::PrintToStringParamName());

TEST_P(Readable, WithChips) {
    gameplay::MatchConfig config = QuickMatch();
    config.FirstServer = gameplay::TeamSide::Far;
    Start(config);
    Watch({
        {"habit", Words(Match().Config().OpponentProfile.VisibleTendency)},
        {"serve", Words("SWIPE UP TO")},
        {"serve-held", [&] { return Hud().Serve.HoldPower() > 0.83f; }},
        {"receive", Words("TAP NOW TO")},
        {"grade", Words("PERFECT PASS")},
        {"set", [&] { return Reader.Shows("TAP A HITTER") && Reader.Shows("FAST"); }},
        {"wait", [&] { return State().Attack && Reader.Shows("WAIT"); }},
        {"spike-held", [&] { return Hud().Spike.HoldPower() > 0.85f; }},
        {"block", Words("TO BLOCK")},
        {"our-point", Words("YOUR POINT")},
        {"their-point", Words("THEIR POINT")},
        {"cue", Words("FAST SET")},
    });
    // The tip hint needs an attack that is left alone, so the player's habits change for a second
    // watch in the same match.
    Habits().Reaction = 0.0f;
    Habits().Attacks = PlayerHabits::Attack::Never;
    Watch({{"spike", Words("TAP THEIR COURT TO TIP")}});
}

TEST_P(Readable, WithSwipes) {
    UseControls(ControlStyles::Swipes);
    Habits().Swipes = true;
    Habits().SwingLead = 0.1f;
    Start();
    ASSERT_TRUE(TakeOverWhen([&] { return State().Serve != nullptr; }));
    Wait(2.0);
    const engine::Vec2 screen = engine::Screen::Size();
    // Given in shares of the screen, as the devices differ: on 390 by 844 the stroke goes from
    // (195, 675) to (253.5, 422). The late release keeps the drag alive beyond the half second
    // that the scene below asks for.
    Finger().Down({0.5f * screen.X, 0.8f * screen.Y});
    Finger().Move({0.65f * screen.X, 0.5f * screen.Y}, 0.1);
    Finger().Up(0.6);
    Watch({{"serve-swipe", [&] {
                return State().Drag && State().Drag->Length() > 0.3f && HudState::Now() > State().Drag->Began + 0.5;
            }}});
    // Without this the player would go on resting and neither of the next scenes would be played.
    HandBack();
    Watch({
        {"set-swipe", Words("TAP A HITTER")},
        {"spike-swipe",
         [&] { return State().Drag && State().Attack && Reader.Shows("CROSS") && !Reader.Shows("LINE"); }},
    });
}

// Both scenes depend on unusual turns of play, so the tuning is changed before the start to bring
// them within the watch's time.
TEST_P(Readable, WithRareChoices) {
    gameplay::MatchConfig config = QuickMatch();
    config.Tuning.Combinations = true;
    config.Tuning.CombinationRoutes = false;
    config.Tuning.CombinationPassThreshold = 0.5f;
    config.Tuning.OverpassQualityThreshold = 0.95f;
    config.Tuning.SetterSpotV = 0.3f;
    config.Tuning.UserServeShankFliesOff = false;
    Start(config);
    Watch({
        {"combination", [&] { return Reader.Shows("TAP A HITTER") && Hud().Choices.CombinationChip(); }},
        {"first-ball", Words("TAP TO PASS")},
    });
}

TEST_P(Readable, ToTheEnd) {
    gameplay::MatchConfig config = QuickMatch();
    // `QuickMatch` is set up not to end, so the finish needs a short scoring of its own.
    config.Scoring = {"Short", 3, 1, 3};
    Start(config);
    Watch({{"match-point", [&] { return State().Receive && Reader.Shows("MATCH POINT"); }},
           {"replay", [&] { return Reader.Shows("TAP TO SKIP") && Reader.Shows("MATCH POINT"); }},
           {"finish", [&] { return State().MatchOver && (Reader.Shows("VICTORY") || Reader.Shows("DEFEAT")); }}});
    // The watch plays no further frame after its last scene, so words and confetti are read from
    // the same moment. A defeat must leave none.
    EXPECT_EQ(Runner->Markers()->ConfettiAlive(), Reader.Shows("VICTORY") ? CourtMarkers::ConfettiCount : 0);
}

TEST_P(Readable, OutsideTheApplication) {
    // The player rests for the whole test; each touch below is made by the test itself.
    Player.Rests = [] { return true; };
    // Left without `Configure`, unlike in `Start`, so the runner opens with the choice of a rival.
    Runner = engine::Node::Create("Match").Add<MatchRunner>();
    Wait(0.1);
    Watch({{"opponents", Words("CHOOSE YOUR RIVAL")}});
    Runner->PlaySelectedOpponent();
    Wait(3.0);
    Finger().Tap(HudSkin::ScreenLayout().Pause.Center());
    Watch({{"paused", Words("PAUSED")}});
    // The second tap on the same place resumes the match. Then nobody plays, until the display
    // asks whether to go on.
    Finger().Tap(HudSkin::ScreenLayout().Pause.Center());
    Watch({{"idle", Words("CONTINUE")}});
    // Called on each frame by `Watch`, so this condition also keeps the match going. Asking for an
    // idle finger prevents a new tap on every frame that shows the button.
    const auto goOn = [&] {
        if (Reader.Shows("CONTINUE") && Finger().Idle()) Finger().Tap(Reader.Find("CONTINUE")->Area.Center());
        return Reader.Shows("REMATCH");
    };
    Watch({{"streak", Words("IN A ROW")}, {"over", goOn}});
}

} // namespace
} // namespace presentation
