/*
 * Measures in how many frames of a rally the score can be read, for several window shapes and
 * camera views, and checks that the point banner and a long club name keep out of the way. A frame
 * counts when the score lies wholly in the picture with nothing painted over it. Where the layout
 * has a place for the score it is looked for among the drawn pieces, otherwise the hall's board is
 * projected onto the screen. The camera view is shared by the whole program, so the fixture puts
 * it back.
 */
#include "engine/text/TextMesh.h"
#include "presentation/ball_and_cameras/cameras/LiveCameraDirector.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/hud/skin/HudSurface.h"
#include "tests/presentation/hud/PlayedMatch.h"
#include "tests/presentation/hud/ScreenReader.h"

using engine::Rect;
using StillView = presentation::LiveCameraDirector::StillView;

namespace presentation {
namespace {

// A share of 0.9 forgives 10 frames in 100, a share of 1 forgives none.
struct ScoreWindow {
    int Width, Height;
    /// Of a rally's frames, how many show the score: upright screens leave it to the hall's board, which the camera
    /// loses for moments.
    float Share;
};

void PrintTo(const ScoreWindow& window, std::ostream* out) { *out << window.Width << "x" << window.Height; }

class Score : public PlayedMatch, public testing::WithParamInterface<ScoreWindow> {
public:
    ~Score() override { LiveCameraDirector::View = StillView::Standard; }

    // A place without width means that the layout draws no score, and the hall's board has to
    // serve. Otherwise both sides' points must be readable.
    bool CanBeRead() const {
        const gameplay::MatchRules& rules = Match().Rules();
        const Rect place = HudSkin::ScreenLayout().Score;
        return place.Width > 0.0f ? Shows(place, rules.ScoreNear()) && Shows(place, rules.ScoreFar()) : BoardIsSeen();
    }

    ScreenReader Reader;

private:
    static bool IsInPicture(Rect area) {
        const engine::Vec2 screen = engine::Screen::Size();
        return area.X >= 0.0f && area.Y >= 0.0f && area.XMax() <= screen.X && area.YMax() <= screen.Y;
    }
    /// Nothing that is painted from that piece on lies there.
    bool IsFree(Rect area, std::size_t from) const {
        // An index equal to the number of pieces gives an empty range, so the topmost piece is
        // free.
        return std::none_of(Reader.Pieces.begin() + static_cast<std::ptrdiff_t>(from), Reader.Pieces.end(),
                            [&](const ScreenReader::Piece& above) {
                                return HudSurface::Overlap(above.HasBackground ? above.Area : above.Letters, area);
                            });
    }

    // The text must be the number alone: 7 is not found in 17. The first match at that place
    // decides, and the search for cover starts one piece later, as the digits would otherwise
    // cover themselves.
    bool Shows(Rect place, int points) const {
        for (std::size_t i = 0; i < Reader.Pieces.size(); ++i) {
            const auto& [area, hasBackground, text, letters, size, settled] = Reader.Pieces[i];
            if (text == std::to_string(points) && HudSurface::Overlap(area, place))
                return IsInPicture(letters) && IsFree(letters, i + 1);
        }
        return false;
    }

    bool BoardIsSeen() const {
        const CourtProjector projector;
        const auto pieces = Runner->Owner().FindContaining("Local score");
        return std::ranges::all_of(pieces, [&](const engine::Node* node) {
            // The search goes by part of the name, so other nodes turn up too and are passed over.
            if (node->Name != "Local score") return true;
            // The line is higher than its digits.
            const engine::Bounds line = node->Get<engine::TextMesh>()->Bounds();
            const engine::Vec3 half{line.Extents.X, 0.6f * line.Extents.Y, 0.0f};
            const auto low = projector.ToGui(line.Center - half), high = projector.ToGui(line.Center + half);
            // A corner without a place on the screen counts as not seen.
            if (!low || !high) return false;
            // Screen heights grow downwards, so the lower corner has the larger Y: 120 below and
            // 100 above give a height of 20.
            const Rect seen{low->X, high->Y, high->X - low->X, low->Y - high->Y};
            // Starts at the first piece, because the board stands in the hall and everything the
            // display paints lies over it.
            return IsInPicture(seen) && IsFree(seen, 0);
        });
    }
};

INSTANTIATE_TEST_SUITE_P(Hud, Score,
                         testing::Values(ScoreWindow{390, 844, 0.9f}, ScoreWindow{906, 1088, 0.9f},
                                         ScoreWindow{1440, 810, 1.0f}, ScoreWindow{1000, 1000, 1.0f}),
                         testing::PrintToStringParamName());

TEST_P(Score, CanBeReadInEveryRallyAndView) {
    engine::Screen::Resize(GetParam().Width, GetParam().Height);
    Start();
    for (const StillView view : {StillView::Mixed, StillView::Action, StillView::Standard}) {
        LiveCameraDirector::View = view;
        // Counted afresh for each view over its three rallies, so a good view cannot make up for a
        // poor one.
        int frames = 0, read = 0;
        for (int rally = 0; rally < 3; ++rally) {
            ASSERT_TRUE(Until([&] { return Match().Phase() == gameplay::MatchPhase::InPlay; }));
            // The counting is done inside the condition, which runs once per frame. The frame on
            // which the rally ends is counted as well.
            ASSERT_TRUE(Until([&] {
                ++frames;
                read += CanBeRead();
                return Match().Phase() != gameplay::MatchPhase::InPlay;
            }));
        }
        EXPECT_GE(static_cast<float>(read), GetParam().Share * static_cast<float>(frames))
            << "view " << static_cast<int>(view) << ": " << read << " of " << frames;
    }
}

TEST_F(PlayedMatch, ThePointsBannerGivesWayToTheNextServe) {
    const ScreenReader reader;
    Start();
    for (const bool swipes : {false, true}) {
        int frames = 0;
        ASSERT_TRUE(TakeOverWhen([&] {
            // Counts frames in a row and falls back to zero as soon as the banner or the chips are
            // missing; the eleventh ends the wait.
            frames = reader.Shows("YOUR POINT") && Hud().Serve.ChipsOffered() ? frames + 1 : 0;
            return frames > 10;
        }));
        // Pressing a chip must clear the banner at once, while a finger on the court must first
        // move, here by 150 upwards.
        Finger().Down(swipes ? Court : Chip(ChipKind::Serve, 1));
        Wait(0.05);
        EXPECT_EQ(reader.Shows("YOUR POINT"), swipes) << "a finger that only rests on the court serves nothing";
        if (swipes) Finger().Move(Court - engine::Vec2{0.0f, 150.0f});
        Wait(0.05);
        // Shows that the banner went because of the finger and not because its time was up.
        ASSERT_FALSE(State().Result.Label.empty()) << "it would still stand";
        EXPECT_FALSE(reader.Shows("YOUR POINT")) << swipes;
        Finger().Up();
        Wait(0.05);
        EXPECT_FALSE(reader.Shows("YOUR POINT")) << "nor does it come back";
        HandBack();
        // Waits for the serve to be played, so the second round finds a new point and not the old
        // banner.
        ASSERT_TRUE(Until([&] { return Match().Phase() == gameplay::MatchPhase::InPlay; }));
    }
}

TEST_F(PlayedMatch, TheLongestClubNameKeepsToItsHalfOfTheScore) {
    engine::Screen::Resize(844, 390);
    const ScreenReader reader;
    Start();
    Runner->ShowClubName("東京都立バレーボール倶楽部員");
    // Looks for the first two characters only, so the name is also found if its end is cut off.
    // `Find` below relies on this having succeeded.
    ASSERT_TRUE(Until([&] { return reader.Shows("東京"); }));
    const Rect board = HudSkin::ScreenLayout().Score, name = reader.Find("東京")->Letters;
    // The letters must lie between the board's left edge and its middle; the rest belongs to the
    // other club.
    EXPECT_GE(name.X, board.X);
    EXPECT_LE(name.XMax(), board.Center().X);
}

} // namespace
} // namespace presentation
