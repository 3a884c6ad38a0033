/*
 * Works out which part of the screen the scoreboard, a player or a small target covers, and where
 * words can stand without hiding them. World points go through a fresh CourtProjector, and a
 * failed projection comes back as no area. The cue line combines these: it starts from the
 * layout's slot, moves down past the hint caption and the scoreboard, and is then narrowed beside
 * the hint switch.
 */
#include "presentation/hud/court/ScreenAreas.h"

#include <algorithm>
#include <limits>

#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/athletes/figure/AthleteSkeleton.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/court/CourtProjector.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

using engine::Rect;
using engine::Vec2;
using engine::Vec3;

namespace {

/// Narrower where the switch for hints lies beside it.
Rect BesideSwitch(Rect slot, const CourtHudLayout& layout) {
    const Rect& hints = layout.HintSwitch;
    // The slot keeps its centre, so the room to the switch counts twice. With the centre at 400,
    // the switch at 560 and a unit of 20, that is 2 * (560 - 10 - 400) = 300.
    const float width = 2.0f * (hints.X - 0.5f * layout.Unit - slot.Center().X);
    // Unchanged if the two do not share any height, if the slot already fits, or if its centre
    // lies too far right for a width to remain.
    if (slot.Y >= hints.YMax() || slot.YMax() <= hints.Y || width >= slot.Width || width <= 0.0f) return slot;
    return {slot.Center().X - 0.5f * width, slot.Y, width, slot.Height};
}

} // namespace

std::optional<Rect> ScreenAreas::Scoreboard(const LiveMatch& runner) {
    const auto bounds = runner.ScoreboardBounds();
    if (!bounds) return std::nullopt;
    const CourtProjector projector;
    constexpr float Far = std::numeric_limits<float>::infinity();
    // Inverted infinite limits, so the first corner sets all four.
    Vec2 low{Far, Far}, high{-Far, -Far};
    for (int corner = 0; corner < 8; ++corner) {
        // Each bit of the number picks a side on one axis: corner 5, binary 101, is +X, -Y, +Z.
        const Vec3 side{corner & 1 ? 1.0f : -1.0f, corner & 2 ? 1.0f : -1.0f, corner & 4 ? 1.0f : -1.0f};
        const auto point = projector.ToGui(bounds->Center + engine::Scale(bounds->Extents, side));
        // One corner behind the camera makes the whole outline meaningless, so none is given.
        if (!point) return std::nullopt;
        low = {std::min(low.X, point->X), std::min(low.Y, point->Y)};
        high = {std::max(high.X, point->X), std::max(high.Y, point->Y)};
    }
    return Rect{low.X, low.Y, high.X - low.X, high.Y - low.Y};
}

Rect ScreenAreas::CueSlot(const HudState& state, const HudSkin& skin) {
    Rect slot = skin.Layout.CueSlot;
    slot.Y = std::max(slot.Y, state.Lessons->HintCaptionBottom(skin));
    // The backdrop is higher.
    const float gap = 0.3f * skin.Layout.Unit;
    // Tested after the move below the caption, since that may bring the slot down onto the board.
    // A board that starts lower than the slot and its gap leaves it in place.
    if (const auto board = Scoreboard(state.Runner); board && board->Y < slot.YMax() + gap)
        slot.Y = std::max(slot.Y, board->YMax() + gap);
    // Last, because whether the switch lies beside the slot depends on its final height.
    return BesideSwitch(slot, skin.Layout);
}

Rect ScreenAreas::CueArea(const HudState& state, const HudSkin& skin) {
    return CueSlot(state, skin).Grown(0.25f * skin.Layout.Unit);
}

float ScreenAreas::OpacityOverBall(const LiveMatch& runner, Rect words, const HudSkin& skin) {
    constexpr float OverBall = 0.5f;
    const auto drawn = runner.DrawnBall();
    const auto ball = drawn ? CourtProjector().ToGui(*drawn) : std::nullopt;
    if (!ball) return 1.0f;
    // The point of the words closest to the ball; it is the ball itself when that lies over them,
    // which makes the distance zero.
    const Vec2 nearest{base::Clamp(ball->X, words.X, words.XMax()), base::Clamp(ball->Y, words.Y, words.YMax())};
    const float apart = (*ball - nearest).Length() / skin.Layout.Unit;
    // Half opaque up to half a unit away, then rising smoothly over the next unit: at one unit,
    // 0.75.
    return base::Lerp(OverBall, 1.0f, engine::Smoothstep(apart - 0.5f));
}

std::optional<Rect> ScreenAreas::Body(const gameplay::MatchSimulation& match, const AthletePresenter& athlete,
                                      float scale) {
    const gameplay::Athlete& simulated = match.Team(athlete.Team()).Get(athlete.Id());
    // The height in the air is added to the place on the floor, so the area rises with a jump.
    const Vec3 soles{simulated.Position().X, simulated.AirHeight(), simulated.Position().Z};
    const AthleteSkeleton* skeleton = athlete.Skeleton();
    const engine::Node* head = athlete.Bone(engine::HumanBone::Head);
    // The best source at hand gives the top: the head bone, else the skeleton's head, else a
    // standing height of 1.9 metres. The two offsets differ because each starts from another
    // point.
    const Vec3 crown = head       ? head->Position() + engine::Up * 0.25f
                       : skeleton ? skeleton->Head().Position() + engine::Up * 0.12f
                                  : soles + engine::Up * 1.9f;
    const CourtProjector projector;
    const auto top = projector.ToGui(crown), feet = projector.ToGui(soles);
    if (!top || !feet) return std::nullopt;
    // The width does not shrink with distance, and the height has a minimum for players far off or
    // seen from above: at scale 2, 72 wide and at least 48 high.
    return Rect{top->X - 18.0f * scale, top->Y, 36.0f * scale, std::max(24.0f * scale, feet->Y - top->Y)};
}

std::optional<Rect> ScreenAreas::Square(Vec3 center, float pixels) {
    const auto point = CourtProjector().ToGui(center);
    if (!point) return std::nullopt;
    return Rect{point->X - 0.5f * pixels, point->Y - 0.5f * pixels, pixels, pixels};
}

} // namespace presentation
