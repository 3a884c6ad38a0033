/*
 * Draws the aids over the court that fit the current moment: the way to a reception, the verdict
 * on a beaten block, attack lanes, serve seams and the line of a swipe. Draw picks them by which
 * parts of the HUD state are set, and court places are projected to the screen first, so a point
 * that cannot be projected is left out. Labels share one CourtLabels, where earlier claims win, so
 * the order of drawing is also their priority. Drawing the lanes also writes TipMoment back into
 * the shared state.
 */
#include "presentation/hud/court/CourtOverlays.h"

#include <algorithm>
#include <array>
#include <limits>

#include "engine/platform/Screen.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/AttackLaneCoverage.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/FixedList.h"
#include "gameplay/tactics/TeamCoordinator.h"
#include "presentation/ball_and_cameras/cameras/PortraitCameraRig.h"
#include "presentation/hud/HudControls.h"
#include "presentation/hud/court/ContactFeedback.h"
#include "presentation/hud/court/CourtLabels.h"
#include "presentation/hud/court/CourtProjector.h"
#include "presentation/hud/court/CourtReading.h"
#include "presentation/hud/input/Swipe.h"
#include "presentation/hud/panels/ActionPrompts.h"
#include "presentation/hud/skin/HudPaint.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/live_match/LiveMatch.h"
#include "presentation/services/GameSettings.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Rect;
using engine::Vec2;
using engine::Vec3;
using gameplay::AttackDirection;
using gameplay::AttackLaneCoverage;
using gameplay::CourtDrag;
using gameplay::TeamSpace::OpponentCourtToWorld;

// Marks an open tip, and the seams while the serve is aimed into one.
constexpr Color Open{0.35f, 1.0f, 0.45f, 0.95f};
constexpr Color Covered{1.0f, 0.65f, 0.25f, 0.85f};
constexpr Color PlainLane{1.0f, 1.0f, 1.0f, 0.6f};
constexpr Color PlainSeam{1.0f, 1.0f, 1.0f, 0.5f};

/// The swipes, right and forward, that find all lanes of a hitter.
constexpr std::array<Vec2, 5> LaneSwipes{{{0.0f, 0.2f}, {0.2f, 0.2f}, {-0.2f, 0.2f}, {0.2f, -0.02f}, {-0.2f, -0.02f}}};
using Lanes = gameplay::FixedList<CourtDrag, LaneSwipes.size()>;

/// Four dashes: the first eighth of the way and every second one after it.
void Dashes(Vec2 from, Vec2 to, float width, Color color) {
    // On a way 80 long, the dashes cover 0 to 10, 20 to 30, 40 to 50 and 60 to 70, so the last
    // stretch before the end stays empty.
    for (const float start : {0.0f, 0.25f, 0.5f, 0.75f})
        HudPaint::Line(Vec2::Lerp(from, to, start), Vec2::Lerp(from, to, start + 0.125f), width, color);
}

// Needs a spot outside the inset area, since one inside would equal its anchor and the division
// would be by zero. In an area 400 wide, a spot at X 500 level with the middle is anchored at 388,
// and the arrow runs from 376 to 388.
void EdgeArrow(Rect safe, Vec2 spot, Color color) {
    const Rect inner = safe.Grown(-12.0f);
    const Vec2 anchor{std::max(inner.X, std::min(spot.X, inner.XMax())),
                      std::max(inner.Y, std::min(spot.Y, inner.YMax()))};
    const Vec2 outwards = (spot - anchor) / Vec2::Distance(spot, anchor);
    HudPaint::Arrow(anchor - outwards * 12.0f, anchor, 3.0f, {7.0f, 5.0f}, color);
}

// A committed or automatic reception no longer depends on timing, so both are settled before the
// phase is asked for. Phases other than late and perfect are yellow.
Color ReceptionColour(const HudState& state) {
    if (state.Receive->Committed) return {0.0f, 1.0f, 1.0f};
    if (state.Receive->Automatic) return Color::White;
    const PassRingPhase phase = CourtReading::PassPhase(state, state.SecondsTo(state.Receive->ContactSimTime));
    if (phase == PassRingPhase::Late) return {1.0f, 0.33f, 0.28f};
    return phase == PassRingPhase::Perfect ? Color{0.0f, 1.0f, 0.0f} : Color::Hex(0xFFEB04);
}

void DrawReceptionSpot(const HudState& state, const HudSkin& skin, Vec3 contact) {
    const CourtProjector projector;
    // Drops the height of the place, so a contact point in the air is marked on the floor beneath
    // it.
    const auto onFloor = [&](Vec3 place) { return projector.ToGui({place.X, 0.035f, place.Z}); };
    const auto spot = onFloor(contact);
    if (!spot) return;
    const Color color = ReceptionColour(state);
    // Outside the safe area the arrow replaces both the mark and the dashes.
    if (const PortraitCameraRig* rig = state.Runner.CameraRig(); rig && !rig->Context().SafePixels.Contains(*spot))
        return EdgeArrow(rig->Context().SafePixels, *spot, color);
    // The flat mark is needed only when there are no floor markers; the dashes to the receiver's
    // feet are drawn in both cases.
    if (!state.Runner.Markers())
        state.Lessons->DrawTargetMark(*spot, std::max(0.55f * skin.Layout.Unit, 6.0f), 2.0f, color);
    if (const auto feet = onFloor(state.Match.UserTeam().Get(state.Receive->Receiver).Position()))
        Dashes(*spot, *feet, 2.0f, color);
}

/// Nobody has touched the attack, and it is over the net.
bool BlockIsBeaten(const gameplay::MatchSimulation& match, gameplay::TeamSide user) {
    const Vec3 ball = match.Ball().PositionAt(match.Clock().SimTime());
    return match.Ledger().LastTouchTeam() != user && gameplay::CourtGeometry::SideOfZ(ball.Z) == user;
}

// An unknown formation gives an empty key, which the caller takes as nothing to show.
std::string_view VerdictKey(std::string_view formation) {
    if (formation == "SINGLE") return "feedback.single-block";
    if (formation == "DOUBLE") return "feedback.double-block";
    return formation == "GAP" ? "feedback.block-gap" : "";
}

// Several swipes can end in the same lane, so equal results are kept once. The list has room for
// all five swipes, should none of them coincide.
Lanes AllLanes(float hitterU) {
    Lanes lanes;
    for (const Vec2 way : LaneSwipes) {
        const CourtDrag lane = SpikeChipSpots::Swipe(CourtDrag::EvaluateAttack(way.X, way.Y, hitterU), hitterU);
        const auto same = [&](const CourtDrag& other) {
            return other.U == lane.U && other.V == lane.V && other.Direction == lane.Direction;
        };
        if (std::ranges::none_of(lanes, same)) lanes.push_back(lane);
    }
    return lanes;
}

// Needs an attack in the state, as it reads the hitter from it.
bool IsCovered(const HudState& state, CourtAim spot) {
    return AttackLaneCoverage::Covers(state.Match, state.User, state.Attack->Hitter, spot.U, spot.V);
}

bool IsTipMoment(const HudState& state, const Lanes& lanes) {
    // Starts at the greatest distance so that the first short lane replaces it by the minimum.
    AttackLaneCoverage coverage{.NearestShortDefenderMetres = std::numeric_limits<float>::max()};
    for (const CourtDrag& lane : lanes) {
        if (lane.Direction == AttackDirection::Short)
            coverage.NearestShortDefenderMetres =
                std::min(coverage.NearestShortDefenderMetres,
                         AttackLaneCoverage::NearestGroundedDefender(state.Match, state.User, lane.U, lane.V));
        else if (IsCovered(state, {lane.U, lane.V}))
            (lane.Direction == AttackDirection::Line ? coverage.LineCovered : coverage.CrossCovered) = true;
    }
    // One covered lane is enough to set the flag of its direction, and nothing clears it again.
    // Lanes that are neither short nor line count as cross.
    return coverage.TipMomentOpen();
}

/// Calls a place on the other court as its button is called.
void LabelSpot(const HudState& state, const HudSkin& skin, CourtLabels& labels, CourtAim spot) {
    const auto at = CourtProjector().ToGui(OpponentCourtToWorld(state.User, spot.U, spot.V, 0.03f));
    if (!at) return;
    const float unit = skin.Layout.Unit;
    // Five units wide and starting 2.5 to the left, so the name is centred on the spot.
    const Rect area{at->X - 2.5f * unit, at->Y, 5.0f * unit, unit};
    const std::string_view name = skin.Texts.T(ActionPrompts::DirectionKey(spot));
    // The tip is tested before the cover, so this spot reads as open during a tip moment even if
    // it is covered.
    if (SpikeChipSpots::NameAt(spot) == "SHARP" && state.TipMoment)
        labels.Place(area, skin.Texts.T("hud.lane.short-open"), skin.Styles.Label, Open);
    else if (IsCovered(state, spot))
        labels.Place(area, skin.Texts.F("hud.lane.blocked", name), skin.Styles.Label, Covered);
    else
        labels.Place(area, name, skin.Styles.Label, PlainLane);
}

/// Above the pill that reads the swipe out; the top of the screen belongs to the scoreboard.
void DrawSofterSpike(const HudSkin& skin) {
    const CourtHudLayout& layout = skin.Layout;
    // Measured up from the pill's lower edge: 44 scaled pixels, then 1.7 units. The text takes 1.5
    // of those, which leaves a gap of 0.2 units.
    const float top = layout.ActionPillHigh.YMax() - 44.0f * layout.UiScale - 1.7f * layout.Unit;
    HudPaint::Shadowed({layout.Area.X, top, layout.Area.Width, 1.5f * layout.Unit}, skin.Texts.T("hud.softer-spike"),
                       skin.Styles.Label);
}

} // namespace

// The guide and the verdict claim their room before the grade, which then avoids them; lane names
// come after and yield to all three.
void CourtOverlays::Draw(ContactFeedback& feedback) {
    const HudState& state = _controls.State;
    if (state.Receive) DrawReceptionGuide();
    DrawBlockVerdict();
    feedback.Draw(_skin, _labels);
    if (state.Attack) DrawAttackLanes();
    if (state.Serve) DrawServeSeams();
    // A swipe gets its line only if something would answer it: an aim, a set that can be primed,
    // or one being dragged.
    const bool answers =
        !state.CurrentAimOpportunity().IsNone() || state.CanPrimeSet() || state.Dragging(GestureKind::PrimedSet);
    if (state.Drag && answers && !state.WaitsForRelease && !state.Dragging(GestureKind::Reception)) DrawCourtAim();
}

void CourtOverlays::LabelOver(gameplay::AthleteId athlete, float height, std::string_view text,
                              const engine::GuiStyle& style) {
    const Vec3 feet = _controls.State.Match.UserTeam().Get(athlete).Position();
    const auto chest = CourtProjector().ToGui({feet.X, 1.4f, feet.Z});
    if (!chest) return;
    const float unit = _skin.Layout.Unit, screenWidth = engine::Screen::Size().X;
    // Half the width kept clear of the screen's sides. With a unit of 40 and a screen 1000 wide it
    // is 52.5, so a chest at X 980 puts the label's middle at 947.5. The 44 is a lower limit for
    // small screens.
    const float half = 0.5f * std::max(std::min(3.0f * unit, 0.105f * screenWidth), 44.0f);
    const float middle = std::max(half, std::min(chest->X, screenWidth - half));
    _labels.Place({middle - 3.0f * unit, chest->Y - half - 2.0f * unit, 6.0f * unit, height * unit}, text, style);
}

void CourtOverlays::DrawReceptionGuide() {
    const HudState& state = _controls.State;
    if (state.FirstBallChoice() && state.Lessons->HintVisible())
        LabelOver(state.Receive->Receiver, 1.5f, _skin.Texts.T("hud.attackable"), _skin.Styles.Label);
    if (state.Receive->ContactPoint) DrawReceptionSpot(state, _skin, *state.Receive->ContactPoint);
}

void CourtOverlays::DrawBlockVerdict() {
    const HudState& state = _controls.State;
    const gameplay::TeamCoordinator& team = state.Match.UserTeam().Coordinator();
    // Each report renews the hold, so the verdict lasts 0.45 seconds beyond the last one.
    // Formation is only a view, so the coordinator's text has to live that long.
    if (const std::string_view formation = team.BlockFormationFeedback(); !formation.empty() && team.PrimaryBlocker)
        _verdict = {formation, team.FreeBlocker.value_or(*team.PrimaryBlocker), HudState::Now() + BlockVerdictHold};
    if (!_verdict || HudState::Now() > _verdict->Until || !state.TrainingFeedback) return;
    // A block that holds needs no explanation.
    if (!BlockIsBeaten(state.Match, state.User)) return;
    if (const std::string_view key = VerdictKey(_verdict->Formation); !key.empty())
        LabelOver(_verdict->Blocker, 1.0f, _skin.Texts.T(key), _skin.Styles.Feedback);
}

void CourtOverlays::DrawAttackLanes() {
    HudState& state = _controls.State;
    const CourtDrag dragged = state.Drag ? Swipe(state).Drag : CourtDrag{};
    // Judged only until the swipe can commit, then frozen, so the label does not change under a
    // finished aim. It stands before the returns below because the state needs it even when no
    // names are drawn.
    if (!dragged.CanCommit) state.TipMoment = IsTipMoment(state, AllLanes(state.HitterU()));
    // A drill goes on asking for one of the spots when its hints are over.
    const bool areNamed = state.Lessons->HintVisible() || state.TrainingFeedback;
    if (!areNamed || GameSettings::Current().HideSwipeHints) return;
    // A swipe that can commit narrows the three names down to the one it aims at.
    if (dragged.CanCommit) return LabelSpot(state, _skin, _labels, {dragged.U, dragged.V});
    const int side = SpikeChipSpots::SideOf(state.HitterU());
    for (const int direction : {-1, 0, 1}) LabelSpot(state, _skin, _labels, SpikeChipSpots::Of(side, direction).Aim);
}

void CourtOverlays::DrawServeSeams() const {
    const HudState& state = _controls.State;
    // Chosen once for all seams: aiming into any of them lights up every one.
    const Color color = state.Drag && CourtReading::AimInSeam(state, Swipe(state)) ? Open : PlainSeam;
    const CourtProjector projector;
    for (const float u : CourtReading::Seams(state)) {
        const auto front = projector.ToGui(OpponentCourtToWorld(state.User, u, 4.5f, 0.03f));
        const auto back = projector.ToGui(OpponentCourtToWorld(state.User, u, 8.5f, 0.03f));
        // A seam with only one end on the screen's projection is left out.
        if (front && back) Dashes(*front, *back, 2.5f, color);
    }
}

void CourtOverlays::DrawCourtAim() const {
    const HudState& state = _controls.State;
    const Swipe swipe(state);
    const bool strikes = state.Serve || state.SpikeHitter();
    // Strikes take their colour from the swipe's route, while other gestures stay white.
    if (!swipe.ThroughPicture)
        HudPaint::Line(state.Drag->Down.Point, state.Drag->At, 6.0f, strikes ? swipe.RouteColour() : Color::White);

    // The GUI runs for other events than repaint too, and the spike preview is wanted only when
    // something is painted. The cheap tests come first so that it is not asked for in vain.
    const bool paints = engine::Gui::Event().Kind == engine::GuiEventKind::Repaint;
    if (!paints || state.Drag->NamesLane() || !state.SpikeHitter() || !swipe.Drag.CanCommit) return;
    if (const auto& preview = _controls.Spike.SpikePreview(swipe.Aim, swipe.Power); preview && preview->Softened)
        DrawSofterSpike(_skin);
}

} // namespace presentation
