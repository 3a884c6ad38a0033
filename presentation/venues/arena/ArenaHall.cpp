/*
 * Builds the hall from tables of boxes: BuildShell makes floors, walls, roof, lamps, bleachers and
 * the boards at the far end, BuildSideBoards the low boards around the free zone. A row gives a
 * name, a middle, a size and a material, and may add a bounce, a number of copies and the step
 * between them. Everything goes below the root node, and the paints belong to that node's
 * PresentationResources. The names of the boxes matter beyond this class, because ArenaModelling
 * looks boxes up by name to put models in their place.
 */
#include "presentation/venues/arena/ArenaHall.h"

#include "presentation/device/PresentationResources.h"
#include "presentation/venues/court/BoxRow.h"

namespace presentation {

using engine::Vec3;
using MaterialPtr = CourtMaterials::MaterialPtr;
using Surface = CourtMaterials::Surface;

// A glow of zero leaves the property as MakeMaterial set it. The root's resources own the
// material, so callers can pass it to several rows.
MaterialPtr ArenaHall::Painted(const engine::Color& color, float glow) {
    auto material = PresentationResources::For(_root).Own(CourtMaterials::MakeMaterial(color));
    if (glow > 0.0f) material->Set("_Glow", glow);
    return material;
}

// Renaming a box here without changing the tables in MobileArenaModels.cpp leaves the box standing
// inside the model that should replace it.
void ArenaHall::BuildShell(const Paint& paint) {
    const engine::Color panelBlue{0.21f, 0.3f, 0.44f};
    const auto wall = CourtMaterials::Textured(Painted({0.4f, 0.48f, 0.6f}), Surface::Blocks, 2.4f, 0.5f, 0.25f);
    const auto panel = CourtMaterials::Textured(Painted(panelBlue), Surface::Panels, 2.2f, 0.3f, 0.25f);
    const auto padding = CourtMaterials::Textured(Painted(panelBlue), Surface::Panels, 1.0f, 0.6f, 0.3f);
    const auto apron = CourtMaterials::Textured(Painted({0.4f, 0.54f, 0.7f}), Surface::Vinyl, 2.5f, 0.4f, 0.0f);
    const auto steel = CourtMaterials::Textured(Painted({0.33f, 0.39f, 0.48f}), Surface::Ribs, 1.6f, 0.5f, 0.0f);
    const auto board = Painted(panelBlue);
    const auto glass = Painted({0.76f, 0.84f, 0.9f}, 0.4f);
    const auto lamp = Painted({1.0f, 0.98f, 0.92f}, 1.0f);
    const auto strip = Painted({0.3f, 0.48f, 0.68f}, 0.3f);
    const auto gold = Painted({0.66f, 0.48f, 0.21f});
    const auto backdrop = Painted({0.06f, 0.13f, 0.3f}, 0.4f);
    const auto backdropLight = Painted({0.45f, 0.6f, 0.78f}, 0.5f);
    // Binds by position, so the order must stay that of the fields in Paint; swapping two of them
    // there would swap colours here without an error.
    const auto& [blue, coral, dark, cream] = paint;

    constexpr float Ground = BoxRow::Ground;
    // An empty optional for rows that have no bounce but still need to give a count and a step
    // after it.
    constexpr auto Through = std::nullopt;
    // Steps between copies: nine windows from x = -14 at 3.5 end at x = 14, five lamps from x =
    // -11 at 5.5 end at x = 11, and the second bleacher tier sits 0.38 higher and 1.2 further
    // back.
    const Vec3 alongX{5.5f, 0.0f, 0.0f}, window{3.5f, 0.0f, 0.0f}, nextTier{0.0f, 0.38f, 1.2f};

    // Floors, walls and roof.
    BoxRow::Build(
        _root,
        {
            {"Gym apron", {0.0f, -0.12f, 2.75f}, {34.0f, 0.1f, 39.5f}, apron, Ground},
            {"Near end floor", {0.0f, -0.13f, -25.5f}, {44.0f, 0.1f, 17.0f}, apron, Ground},
            {"Far gym wall", {0.0f, 9.0f, 20.0f}, {33.0f, 18.0f, 0.3f}, wall, 0.6f},
            {"Near gym wall", {0.0f, 8.0f, -33.5f}, {44.0f, 16.0f, 0.3f}, wall, 0.6f},
            {"Hall side ball stop",
             {-17.2f, 9.0f, -6.75f},
             {0.4f, 18.0f, 54.5f},
             nullptr,
             0.5f,
             2,
             {34.4f, 0.0f, 0.0f}},
            {"Upper wall light strip", {0.0f, 8.2f, 19.8f}, {33.0f, 0.35f, 0.08f}, strip},
            {"Upper wall band", {0.0f, 10.4f, 19.8f}, {33.0f, 2.2f, 0.08f}, panel},
            {"Near wall band", {0.0f, 12.2f, -33.3f}, {44.0f, 2.4f, 0.08f}, panel},
            {"Wall padding", {0.0f, 1.0f, 19.75f}, {33.0f, 2.0f, 0.2f}, padding, 0.3f},
            {"Architecture column", {-7.2f, 3.5f, 19.65f}, {0.3f, 7.0f, 0.4f}, panel, 0.6f, 2, {14.4f, 0.0f, 0.0f}},
            {"Upper architectural beam", {0.0f, 6.3f, 19.5f}, {33.0f, 0.25f, 0.35f}, panel},
            {"High window", {-14.0f, 5.1f, 19.8f}, {2.9f, 1.5f, 0.08f}, glass, Through, 9, window},
            {"Window mullion", {-14.0f, 5.1f, 19.72f}, {0.06f, 1.5f, 0.09f}, cream, Through, 9, window},
            {"Arena roof", {0.0f, 14.7f, 13.25f}, {33.0f, 0.2f, 14.5f}, steel},
            {"Arena ceiling", {0.0f, 18.0f, 0.0f}, {34.0f, 0.3f, 50.0f}, steel},
        });

    // Lamps hang from two trusses.
    for (const float z : {7.0f, 14.0f})
        BoxRow::Build(_root, {
                                 {"Lamp truss", {0.0f, 13.25f, z}, {30.0f, 0.35f, 0.45f}, steel},
                                 {"Lamp truss chord", {0.0f, 13.85f, z}, {30.0f, 0.12f, 0.2f}, steel},
                                 {"Arena lamp", {-11.0f, 12.95f, z}, {1.5f, 0.14f, 0.75f}, lamp, Through, 5, alongX},
                                 {"Lamp hanger", {-11.0f, 13.55f, z}, {0.08f, 0.6f, 0.08f}, steel, Through, 5, alongX},
                             });

    // The sign mirrors the bleachers in x and also picks the seat colour: blue at x = -12.7, coral
    // at x = 12.7.
    for (const float side : {-1.0f, 1.0f})
        BoxRow::Build(
            _root, {
                       {"Bleacher base", {12.7f * side, 0.25f, 15.3f}, {5.5f, 0.35f, 0.85f}, dark, 0.5f, 2, nextTier},
                       {"Bleacher seats",
                        {12.7f * side, 0.47f, 15.3f},
                        {5.5f, 0.09f, 0.65f},
                        side < 0.0f ? blue : coral,
                        0.5f,
                        2,
                        nextTier},
                   });

    // The identity board behind the far end, and the scoreboard above it.
    BoxRow::Build(
        _root, {
                   {"Far identity backdrop", {0.0f, 1.3f, 17.4f}, {17.4f, 2.6f, 0.16f}, backdrop, 0.45f},
                   {"Far identity crown", {0.0f, 2.63f, 17.28f}, {17.6f, 0.09f, 0.16f}, gold},
                   {"Far identity base", {0.0f, 0.12f, 17.22f}, {17.6f, 0.17f, 0.2f}, gold, 0.45f},
                   {"Far identity light", {0.0f, 2.46f, 17.3f}, {17.2f, 0.05f, 0.03f}, backdropLight},
                   {"Identity panel seam", {-3.6f, 1.3f, 17.29f}, {0.06f, 2.5f, 0.03f}, gold, Through, 2, {7.2f, 0, 0}},
                   {"Scoreboard panel", {0.0f, 7.9f, 19.62f}, {11.0f, 2.6f, 0.06f}, board},
                   {"Scoreboard crown", {0.0f, 9.24f, 19.56f}, {11.2f, 0.12f, 0.14f}, gold},
                   {"Scoreboard base", {0.0f, 6.56f, 19.56f}, {11.2f, 0.12f, 0.14f}, gold},
                   {"Scoreboard divider", {0.0f, 8.32f, 19.54f}, {10.0f, 0.04f, 0.04f}, gold},
               });
    _boards.BuildArena(gold);
}

// The distances are positive on both sides, so the left boards stand at negative x. No board is
// built at -end, the near side.
void ArenaHall::BuildSideBoards(float left, float right, float end, const Paint& paint) {
    // Works on a copy, since the court uses the original paints too and must not take on the
    // colour and glow of the boards.
    const auto lit = [&](const MaterialPtr& of, const engine::Color& color) {
        auto material = PresentationResources::For(_root).Own(of->Copy());
        material->SetColor(color);
        material->Set("_Glow", 0.3f);
        material->Set("_GroundShade", 0.0f);
        return material;
    };
    const auto near = lit(paint.Blue, {0.14f, 0.28f, 0.5f});
    const auto far = lit(paint.Coral, {0.62f, 0.3f, 0.25f});
    const auto cap = Painted({0.95f, 0.97f, 1.0f}, 0.8f);
    // These are the very materials that the boxes below wear, so a later change to them shows on
    // the boards.
    _boards.SetSideBoards(near, far);

    constexpr float Bounce = 0.45f;
    // The boards stand 0.2 outside the free zone. With end = 10 the near half is centred at z = -5
    // and reaches from -10 to 0, the far half from 0 to 10, and one cap of length 20 covers both.
    for (const float x : {-left - 0.2f, right + 0.2f})
        BoxRow::Build(_root, {
                                 {"Side board near", {x, 0.4f, -end / 2.0f}, {0.12f, 0.8f, end}, near, Bounce},
                                 {"Side board far", {x, 0.4f, end / 2.0f}, {0.12f, 0.8f, end}, far, Bounce},
                                 {"Side board cap", {x, 0.82f, 0.0f}, {0.14f, 0.04f, 2.0f * end}, cap, Bounce},
                             });
    // The zone need not be symmetric: left = 8 and right = 10 give a middle of 1 and a width of
    // 18. The end board is 0.52 wider, because a side board's outer face lies 0.2 + 0.06 outside
    // the zone on either side; the thicker cap needs 0.2 + 0.07 and so 0.54.
    const float middle = (right - left) / 2.0f, width = left + right;
    BoxRow::Build(_root, {
                             {"End board", {middle, 0.4f, end + 0.2f}, {width + 0.52f, 0.8f, 0.12f}, far, Bounce},
                             {"End board cap", {middle, 0.82f, end + 0.2f}, {width + 0.54f, 0.04f, 0.14f}, cap, Bounce},
                         });
}

} // namespace presentation
