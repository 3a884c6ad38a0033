/*
 * Turns a symbol's name into a vector drawing. Draw sends shirts and shoes to their own functions,
 * because these need more colours than the ink, and looks up other names in a table of plain
 * functions. Those functions hold no state and paint through the pen in its box of 100 by 100.
 * Later shapes cover earlier ones, so the order of calls within a drawing is part of the picture.
 */
#include "presentation/widgets/ArtDrawings.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "presentation/widgets/ArtPen.h"

using engine::Color;

namespace presentation::ArtDrawings {
namespace {

// Details in Dark are painted over the ink and not cut out of it, so they stay this colour on
// whatever background the symbol lies.
constexpr Color Dark = ArtPen::Dark;
constexpr Color Light = ArtPen::Light;

float Radians(int degrees) { return static_cast<float>(degrees) * base::Pi / 180.0f; }

void Home(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink, {8, 45, 50, 9, 92, 45, 79, 45, 79, 89, 58, 89, 58, 63, 42, 63, 42, 89, 21, 89, 21, 45});
}

void Trophy(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink, {27, 15, 73, 15, 69, 49, 58, 64, 54, 66, 54, 78, 69, 82,
                   71, 91, 29, 91, 31, 82, 46, 78, 46, 66, 42, 64, 31, 49});
    pen.Line(ink, 6, {28, 21, 13, 21, 15, 42, 23, 49, 35, 51});
    pen.Line(ink, 6, {72, 21, 87, 21, 85, 42, 77, 49, 65, 51});
}

void Club(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink,
             {29, 16, 41, 11, 50, 21, 59, 11, 71, 16, 91, 37, 75, 51, 68, 43, 70, 89, 30, 89, 32, 43, 25, 51, 9, 37});
}

void Settings(const ArtPen& pen, const Color& ink) {
    // The eight teeth are discs 45 degrees apart, centred 32 from the middle. With a radius of 10
    // they reach out to 42, while the body of radius 33 covers their inner halves and joins them
    // into one shape.
    for (int tooth = 0; tooth < 8; ++tooth) {
        const float angle = Radians(tooth * 45);
        pen.Disc(ink, 50 + 32 * std::sin(angle), 50 + 32 * std::cos(angle), 10);
    }
    pen.Disc(ink, 50, 50, 33);
    pen.Disc(Dark, 50, 50, 17);
}

void Bag(const ArtPen& pen, const Color& ink) {
    pen.Line(ink, 7, {32, 38, 36, 17, 64, 17, 68, 38});
    pen.Fill(ink, {9, 38, 91, 38, 96, 80, 88, 90, 12, 90, 4, 80});
    // The dark band has to come after the bag's body, and the light clasp after the band, since
    // the clasp (46 to 64) crosses the whole band (50 to 58).
    pen.Fill(Dark, {9, 50, 91, 50, 92, 58, 8, 58});
    pen.Box(Light, 43, 46, 57, 64);
}

void Tactics(const ArtPen& pen, const Color& ink) {
    pen.Box(ink, 17, 12, 83, 92);
    pen.Box(Dark, 24, 22, 76, 85);
    pen.Box(ink, 38, 6, 62, 18);
    pen.Ring(ink, 36, 38, 7);
    pen.Ring(ink, 64, 68, 7);
    pen.Line(ink, 5, {57, 31, 71, 45});
    pen.Line(ink, 5, {71, 31, 57, 45});
    pen.Line(Light, 4, {42, 45, 58, 61});
}

void Cannon(const ArtPen& pen, const Color& ink) {
    // Three discs of falling size make a wheel: a rim 8 wide, a dark gap 9 wide and a hub of
    // radius 8. Drawn in another order, the large disc would hide the rest.
    pen.Disc(ink, 66, 62, 25);
    pen.Disc(Dark, 66, 62, 17);
    pen.Disc(ink, 66, 62, 8);
    pen.Line(ink, 8, {8, 12, 44, 42});
    pen.Line(ink, 6, {8, 34, 34, 54});
    pen.Line(ink, 6, {30, 8, 56, 32});
}

void Wall(const ArtPen& pen, const Color& ink) {
    pen.Line(Light, 5, {4, 84, 96, 84});
    // The two hands mirror each other about x = 50, so a point moved in one needs its partner at
    // 100 - x moved too. They touch at (50, 18), and the gap between them widens to 4 at the
    // bottom.
    pen.Fill(ink, {14, 78, 14, 34, 21, 34, 22, 16, 29, 16, 30, 34, 33, 12, 40, 12, 41, 34, 44, 18, 50, 18, 48, 78});
    pen.Fill(ink, {52, 78, 50, 18, 56, 18, 59, 34, 60, 12, 67, 12, 70, 34, 71, 16, 78, 16, 79, 34, 86, 34, 86, 78});
}

void JumpServe(const ArtPen& pen, const Color& ink) {
    pen.Line(Light, 5, {4, 88, 96, 88});
    pen.Line(ink, 7, {14, 84, 30, 56, 50, 36, 70, 24});
    pen.Disc(ink, 78, 22, 13);
    pen.Disc(Dark, 78, 22, 6);
}

void Dive(const ArtPen& pen, const Color& ink) {
    pen.Disc(ink, 80, 30, 11);
    pen.Line(Light, 5, {4, 88, 96, 88});
    pen.Fill(ink, {8, 70, 40, 54, 66, 58, 90, 72, 86, 80, 62, 72, 40, 70, 12, 80});
    pen.Line(ink, 7, {62, 60, 74, 44});
}

void Lock(const ArtPen& pen, const Color& ink) {
    // The shackle comes first and runs down to 45, so that the body, which starts at 41, hides its
    // ends.
    pen.Line(ink, 8, {29, 45, 29, 28, 35, 17, 65, 17, 71, 28, 71, 45});
    pen.Box(ink, 21, 41, 79, 89);
    pen.Disc(Dark, 50, 60, 6);
    pen.Line(Dark, 5, {50, 60, 50, 74});
}

void Cone(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink, {43, 11, 57, 11, 78, 81, 22, 81});
    // The corners of the stripe follow the slanted sides of the cone. At a height of 43 the left
    // side lies at about 33.4, hence the 34.
    pen.Fill(Light, {34, 43, 66, 43, 70, 56, 30, 56});
    pen.Fill(ink, {12, 83, 88, 83, 92, 91, 8, 91});
}

void Store(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink, {10, 14, 90, 14, 96, 42, 4, 42});
    pen.Fill(Dark, {28, 14, 46, 14, 44, 42, 24, 42});
    pen.Fill(Dark, {64, 14, 82, 14, 86, 42, 66, 42});
    pen.Box(ink, 13, 46, 87, 90);
    pen.Box(Dark, 40, 58, 60, 90);
}

void Back(const ArtPen& pen, const Color& ink) { pen.Line(ink, 12, {64, 14, 30, 50, 64, 86}); }

void Star(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink, {50, 8, 61, 37, 92, 38, 67, 58, 76, 88, 50, 70, 24, 88, 33, 58, 8, 38, 39, 37});
}

// The ink is ignored, so a caller's colour changes nothing here. A translucent fill of the full
// star's shape lies under a dark outline.
void EmptyStar(const ArtPen& pen, const Color&) {
    Star(pen, {0.72f, 0.8f, 0.94f, 0.35f});
    // Line leaves its path open, so the first point, 50, 8, is given again at the end to close the
    // outline. These are the points of Star and must change with them.
    pen.Line({0.05f, 0.12f, 0.3f}, 6,
             {50, 8, 61, 37, 92, 38, 67, 58, 76, 88, 50, 70, 24, 88, 33, 58, 8, 38, 39, 37, 50, 8});
}

// The last point repeats the first to close the open line. Being 8 wide, the stroke reaches 4 to
// either side of these points, so the frame spans 4 to 96 across and 2 to 98 down.
void Frame(const ArtPen& pen, const Color& ink) { pen.Line(ink, 8, {8, 6, 92, 6, 92, 94, 8, 94, 8, 6}); }

// Uses fixed colours and ignores the ink. The light page lies 5 inside the dark one on all four
// sides, which leaves an even border.
void Calendar(const ArtPen& pen, const Color&) {
    pen.Box(Dark, 8, 16, 92, 94);
    pen.Box(Light, 13, 21, 87, 89);
    pen.Box({0.93f, 0.27f, 0.22f}, 13, 21, 87, 40);
    pen.Line(Dark, 8, {32, 6, 32, 28});
    pen.Line(Dark, 8, {68, 6, 68, 28});
    for (const float y : {53.0f, 66.0f, 79.0f})
        for (const float x : {24.0f, 41.0f, 58.0f, 75.0f}) pen.Disc({0.16f, 0.42f, 0.86f}, x, y, 4.5f);
}

void ShareGlyph(const ArtPen& pen, const Color& ink) {
    pen.Line(ink, 8, {30, 50, 70, 26});
    pen.Line(ink, 8, {30, 50, 70, 74});
    // The discs cover the ends of the two lines, so these need no caps of their own.
    pen.Disc(ink, 30, 50, 13);
    pen.Disc(ink, 70, 26, 13);
    pen.Disc(ink, 70, 74, 13);
}

void Share(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink, {14, 44, 30, 44, 30, 80, 70, 80, 70, 44, 86, 44, 86, 94, 14, 94});
    pen.Line(ink, 9, {50, 64, 50, 12});
    pen.Line(ink, 9, {32, 28, 50, 10, 68, 28});
}

void Bell(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink, {50, 8, 74, 26, 78, 66, 90, 78, 10, 78, 22, 66, 26, 26});
    pen.Disc(ink, 50, 88, 8);
}

void Pencil(const ArtPen& pen, const Color& ink) { pen.Fill(ink, {70, 8, 92, 30, 36, 86, 12, 90, 16, 64}); }

void Cloud(const ArtPen& pen, const Color& ink) {
    pen.Disc(ink, 34, 58, 22);
    pen.Disc(ink, 58, 46, 28);
    pen.Disc(ink, 76, 62, 18);
    // The box fills the hollows between the discs. Its bottom at 80 is also the lowest point of
    // the left disc (58 + 22) and the right one (62 + 18), which gives the cloud a flat base.
    pen.Box(ink, 14, 62, 90, 80);
}

void Podium(const ArtPen& pen, const Color& ink) {
    pen.Box(ink, 36, 36, 64, 92);
    pen.Box(ink, 6, 56, 36, 92);
    pen.Box(ink, 64, 66, 94, 92);
}

void Privacy(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink, {15, 10, 85, 10, 84, 54, 70, 77, 50, 92, 30, 77, 16, 54});
    pen.Line(Dark, 10, {30, 50, 45, 64, 72, 34});
}

void Spark(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink, {50, 4, 60, 40, 96, 50, 60, 60, 50, 96, 40, 60, 4, 50, 40, 40});
}

void BurstRays(const ArtPen& pen, const Color& ink) {
    // Twelve rays stand 30 degrees apart and reach 46 from the middle, so from 4 to 96 in the box.
    // Each is a stroke of its own at half opacity, so they add up to a denser spot where they
    // meet.
    for (int ray = 0; ray < 12; ++ray) {
        const float angle = Radians(ray * 30);
        pen.Line(ink.WithAlpha(0.5f), 5, {50, 50, 50 + 46 * std::cos(angle), 50 + 46 * std::sin(angle)});
    }
}

void Coin(const ArtPen& pen, const Color& ink) {
    pen.Disc(ink, 50, 50, 42);
    pen.Ring({0.78f, 0.5f, 0.08f}, 50, 50, 30);
    pen.Disc({1, 0.92f, 0.55f}, 38, 36, 7);
}

void Gem(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink, {28, 20, 72, 20, 93, 43, 50, 90, 7, 43});
    pen.Fill({1, 1, 1, 0.22f}, {28, 20, 72, 20, 62, 43, 38, 43});
    pen.Line(Dark, 4, {7, 43, 93, 43});
    pen.Line(Dark, 4, {38, 43, 50, 90});
    pen.Line(Dark, 4, {62, 43, 50, 90});
}

void PlayTriangle(const ArtPen& pen, const Color& ink) { pen.Fill(ink, {32, 18, 84, 50, 32, 82}); }

void Eye(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink, {4, 50, 26, 26, 50, 18, 74, 26, 96, 50, 74, 74, 50, 82, 26, 74});
    pen.Disc(Dark, 50, 50, 21);
    pen.Disc(ink, 50, 50, 9);
}

void Play(const ArtPen& pen, const Color& ink) {
    pen.Disc(ink, 50, 50, 44);
    pen.Fill(Dark, {39, 29, 73, 50, 39, 71});
}

void Check(const ArtPen& pen, const Color& ink) {
    pen.Disc(ink, 50, 50, 44);
    pen.Line(Dark, 11, {27, 52, 44, 68, 74, 33});
}

void Crest(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink, {15, 10, 85, 10, 84, 54, 70, 77, 50, 92, 30, 77, 16, 54});
    // The smaller dark shield leaves a rim of ink, and the line inside it draws a 6 in one stroke.
    pen.Fill(Dark, {22, 17, 78, 17, 77, 52, 63, 73, 50, 83, 37, 73, 23, 52});
    pen.Line(ink, 6, {66, 29, 43, 29, 36, 43, 36, 61, 63, 61, 63, 46, 37, 46});
}

void Upgrade(const ArtPen& pen, const Color& ink) {
    pen.Disc(ink, 50, 50, 44);
    pen.Fill(Dark, {50, 20, 78, 50, 63, 50, 63, 80, 37, 80, 37, 50, 22, 50});
}

void Gift(const ArtPen& pen, const Color& ink) {
    pen.Box(ink, 10, 40, 90, 92);
    pen.Box(Dark, 43, 40, 57, 92);
    pen.Box(ink, 6, 26, 94, 42);
    // The lid covers the ribbon between 40 and 42, so the ribbon is painted again on top of it.
    pen.Box(Dark, 43, 26, 57, 42);
    pen.Ring(ink, 36, 16, 11);
    pen.Ring(ink, 64, 16, 11);
}

void Stopwatch(const ArtPen& pen, const Color& ink) {
    pen.Box(ink, 40, 4, 60, 16);
    pen.Disc(ink, 50, 56, 40);
    pen.Disc(Dark, 50, 56, 32);
    pen.Line(ink, 6, {50, 56, 50, 34});
    pen.Line(ink, 6, {50, 56, 68, 62});
}

void Record(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink, {6, 20, 47, 28, 47, 88, 6, 80});
    pen.Fill(ink, {94, 20, 53, 28, 53, 88, 94, 80});
    pen.Box(Dark, 47, 28, 53, 88);
    pen.Line(Light, 4, {14, 36, 40, 42});
    pen.Line(Light, 4, {14, 50, 40, 56});
    pen.Line(Light, 4, {60, 42, 86, 36});
}

void Globe(const ArtPen& pen, const Color& ink) {
    pen.Ring(ink, 50, 50, 40);
    pen.Line(ink, 3, {10, 50, 90, 50});
    // The meridians are bent lines of five points. They start and end at (50, 10) and (50, 90),
    // which lie on the ring of radius 40.
    pen.Line(ink, 3, {50, 10, 32, 30, 27, 50, 32, 70, 50, 90});
    pen.Line(ink, 3, {50, 10, 68, 30, 73, 50, 68, 70, 50, 90});
}

void Camera(const ArtPen& pen, const Color& ink) {
    pen.Box(ink, 6, 32, 60, 74);
    pen.Fill(ink, {62, 46, 94, 30, 94, 76, 62, 60});
    pen.Box(Light, 14, 40, 30, 56);
}

void Sound(const ArtPen& pen, const Color& ink) {
    pen.Fill(ink, {8, 40, 28, 40, 52, 18, 52, 88, 28, 66, 8, 66});
    pen.Line(ink, 6, {64, 36, 72, 53, 64, 70});
    pen.Line(ink, 6, {78, 26, 90, 53, 78, 80});
}

void Haptics(const ArtPen& pen, const Color& ink) {
    pen.Box(ink, 32, 10, 68, 90);
    pen.Box(Dark, 38, 20, 62, 80);
    pen.Line(ink, 6, {20, 36, 12, 50, 20, 64});
    pen.Line(ink, 6, {80, 36, 88, 50, 80, 64});
}

void Help(const ArtPen& pen, const Color& ink) {
    pen.Disc(ink, 50, 50, 44);
    pen.Line(Dark, 9, {34, 38, 44, 28, 58, 28, 66, 38, 62, 50, 50, 58, 50, 66});
    pen.Disc(Dark, 50, 80, 6);
}

// Here the ball itself is Light and the ink colours just its rim and seams. Draw falls back on
// this drawing, which is why it is absent from the table.
void Volleyball(const ArtPen& pen, const Color& ink) {
    pen.Disc(Light, 50, 50, 39);
    pen.Ring(ink, 50, 50, 38);
    pen.Line(ink, 7, {15, 38, 33, 32, 55, 39, 66, 56, 65, 78});
    pen.Line(ink, 7, {38, 14, 35, 31, 39, 56, 24, 75});
    pen.Line(ink, 7, {84, 31, 65, 39, 48, 64, 48, 88});
}

struct Drawing {
    std::string_view Symbol;
    void (*Draw)(const ArtPen& pen, const Color& ink);
};

// Names are matched exactly, upper and lower case included. Two names may share a function, as
// "Career" and "trophy" do. A new symbol needs just a function and a line here, as long as ink is
// the only colour it takes from outside.
constexpr Drawing Drawings[] = {
    {"Home", Home},
    {"Career", Trophy},
    {"trophy", Trophy},
    {"Club", Club},
    {"Settings", Settings},
    {"bag", Bag},
    {"tactics", Tactics},
    {"cannon", Cannon},
    {"wall", Wall},
    {"jumpserve", JumpServe},
    {"dive", Dive},
    {"lock", Lock},
    {"practice", Cone},
    {"Store", Store},
    {"back", Back},
    {"star", Star},
    {"star-empty", EmptyStar},
    {"frame", Frame},
    {"calendar", Calendar},
    {"share-glyph", ShareGlyph},
    {"share", Share},
    {"bell", Bell},
    {"pencil", Pencil},
    {"cloud", Cloud},
    {"podium", Podium},
    {"privacy", Privacy},
    {"spark", Spark},
    {"burst-rays", BurstRays},
    {"coin", Coin},
    {"gem", Gem},
    {"play-triangle", PlayTriangle},
    {"eye", Eye},
    {"play", Play},
    {"check", Check},
    {"crest", Crest},
    {"upgrade", Upgrade},
    {"gift", Gift},
    {"stopwatch", Stopwatch},
    {"record", Record},
    {"globe", Globe},
    {"camera", Camera},
    {"sound", Sound},
    {"haptics", Haptics},
    {"help", Help},
};

} // namespace

// The five names tested first are missing from the table, yet Draw can handle them: "ball" through
// the fallback, the others through Shirt and Shoe. For an unknown name this is false although Draw
// would still paint a ball, so ask here to tell the two apart. A name with its own branch in Draw
// must be added here as well.
bool Has(std::string_view symbol) {
    return symbol == "ball" || symbol == "kit" || symbol == "libero-kit" || symbol == "shoe" || symbol == "shoe-high" ||
           std::ranges::find(Drawings, symbol, &Drawing::Symbol) != std::end(Drawings);
}

void Draw(const ArtPen& pen, std::string_view symbol, const Color& ink, const KitInks& kit) {
    if (symbol == "kit" || symbol == "libero-kit") return Shirt(pen, ink, kit, symbol == "libero-kit");
    if (symbol == "shoe" || symbol == "shoe-high") return Shoe(pen, ink, kit, symbol == "shoe-high");
    // The search compares the Symbol of each entry. The end pointer means that nothing was found
    // and must not be read, so it selects Volleyball.
    const Drawing* found = std::ranges::find(Drawings, symbol, &Drawing::Symbol);
    (found != std::end(Drawings) ? found->Draw : Volleyball)(pen, ink);
}

} // namespace presentation::ArtDrawings
