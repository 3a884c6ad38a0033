/*
 * Turns one finger on the court into a command, a remembered swipe or a spoken cue. A press is
 * matched with what the rally asks for at that moment, and the chosen kind is stored in
 * `_state.Drag` together with the opportunity and flight it belongs to. Lifting the finger ends
 * that drag, checks that its opportunity is still the current one, and hands a copy to the release
 * method of its kind. Those methods first separate taps from swipes, then pass the result to the
 * serve, spike or choice controls. While the finger is down, the per-frame methods refresh what it
 * can point at and commit a reception before the ball arrives.
 */
#include "presentation/hud/input/GestureReader.h"

#include <algorithm>

#include "base/Numbers.h"
#include "engine/platform/Screen.h"
#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/LaneChoiceChips.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/TeamCoordinator.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/ball_and_cameras/cameras/PortraitCameraRig.h"
#include "presentation/hud/court/CourtProjector.h"
#include "presentation/hud/court/ScreenAreas.h"
#include "presentation/hud/skin/HudSkin.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

using engine::Vec2;
using engine::Vec3;
using gameplay::ContactKind;
using gameplay::FixedList;
using gameplay::Lane;

namespace {

constexpr float ReceiptSeconds = 0.3f;
constexpr float WaitCueSeconds = 1.0f;
/// From what a player sees to his finger on the glass.
constexpr float ReactionSeconds = 0.4f;
constexpr float DoubleTapSeconds = 0.4f;
/// Match seconds before the contact.
constexpr float LastTapMoment = 0.05f;
constexpr float TapBodyHeight = 1.95f;
constexpr float CartHeight = 0.9f;
/// Degrees. Turned further with the camera, a spike along the prompt's arrow would go another way.
constexpr float MostTurned = 15.0f;
/// Of a body. A tap that high is meant for the court behind the head.
constexpr float HeadShare = 0.2f;
constexpr std::size_t TeamSize = 6;

/// Also one that rolls on the glass, if it is quick.
bool IsTap(const Gesture& gesture) {
    // The classifier gets the present and the greatest length, so a finger that went far and came
    // back differs from one that hardly moved.
    return gameplay::AttackGesture::Classify(gesture.Length(), gesture.Furthest, HudState::Now() - gesture.Began,
                                             true) == gameplay::AttackGestureKind::Tip;
}

/// A tap that was meant for the prompt that appeared then.
bool IsLaneTap(const Gesture& gesture, RealMoment shown) {
    const Vec2 way = gesture.Way();
    // Besides a plain tap, whatever `SetTap` still accepts as one will do. The press must have
    // begun `SetTapGuardSeconds` after the prompt appeared, or the finger was already on its way
    // for something else.
    return (IsTap(gesture) || SetTap::IsTap(way.X, way.Y)) && gesture.Began >= shown + ChoiceChips::SetTapGuardSeconds;
}

// None for a tap, or for a direction that fits no lane. The direction alone gives a first lane;
// `PointedLane` then settles it with the sights in `gesture.Lanes`. A primed set is read by the
// same rule as a set.
std::optional<int> SwipedLane(const Gesture& gesture) {
    if (IsTap(gesture)) return std::nullopt;
    const Vec2 way = gesture.Way();
    const auto tryLane = gesture.Is(GestureKind::BlockLane) ? gameplay::CourtDrag::TryLane : SetTap::TryLane;
    Lane arrow{};
    if (!tryLane(way.X, way.Y, arrow)) return std::nullopt;
    return GestureRules::PointedLane(way, static_cast<int>(arrow), gesture.Lanes);
}

/// Why a finger in a rally does nothing, as the key of a cue; empty where nobody knows what it was meant for.
std::string_view WhyNothing(const HudState& state) {
    const gameplay::BallSimulation& ball = state.Match.Ball();
    const gameplay::TeamSide user = state.User;
    const auto isStrike = [](ContactKind kind) { return kind == ContactKind::Attack || kind == ContactKind::Tip; };
    const auto& planned = ball.PlannedContact;
    const auto& flight = ball.Plan();
    const bool isTheirs = flight && flight->InitiatingTeam() != user;
    // Their block outranks the checks below: the ball has just come back, and that explains why
    // nothing can be done yet.
    if (isTheirs && flight->ShotKind() == ContactKind::Block) return "hud.evidence.blocked";
    // Too late for a block, or too early for the dig.
    const bool theyStrike =
        planned ? planned->Team != user && isStrike(planned->Kind) : isTheirs && isStrike(flight->ShotKind());
    // A finger that lands within 0.4 s of the last request was probably meant for it, so it gets
    // no cue.
    const bool wasAsked = HudState::Now() < state.LastAsked + ReactionSeconds;
    return theyStrike || wasAsked ? "" : "hud.cue.not-yet";
}

} // namespace

// ---- A finger goes down

void GestureReader::BeginPointer(const Press& press) {
    const auto& receive = _state.Receive;
    if (!receive && !HudState::SwipesAllowed()) return;
    _state.ReceiptUntil = HudState::Now() + ReceiptSeconds;

    // An open reception keeps the finger for itself, with two exceptions: a first ball that may
    // become an attack, and a set that can be swiped ahead, unless another tap on the reception is
    // still welcome.
    const bool tapsAgain = _state.MayTapAgain();
    if (!receive || _state.FirstBallChoice() || (_state.CanPrimeSet() && !tapsAgain))
        return KindToBegin() ? BeginGesture(press) : AnswerNothing();
    // An automatic reception takes no finger, and a committed one only a repeated tap.
    if (!receive->Automatic && (!receive->Committed || tapsAgain)) Start(GestureKind::Reception, press);
}

std::optional<GestureKind> GestureReader::KindToBegin() const {
    // The order is the priority. Prompts that are open come before what can only be prepared, so a
    // set whose options are there becomes `SetLane` and never `PrimedSet`.
    if (_state.FirstBallChoice()) return GestureKind::FirstBall;
    if (_state.Attack || _state.Serve) return GestureKind::Aim;
    if (_state.Options) return GestureKind::SetLane;
    if (_state.Threats) return GestureKind::BlockLane;
    if (_state.CanPrimeSet()) return GestureKind::PrimedSet;
    return _state.CanPrimeServe() ? std::optional(GestureKind::PendingServe) : std::nullopt;
}

void GestureReader::BeginGesture(const Press& press) {
    const std::optional<GestureKind> kind = KindToBegin();
    // An attack takes one answer; a second finger after it starts nothing.
    if (!kind || (kind == GestureKind::Aim && _state.AttackAnswered())) return;
    Start(*kind, press);

    if (kind == GestureKind::PrimedSet) {
        // `ReleasePrimedSet` compares rally and segment with these, so that a swipe does not carry
        // over to another ball.
        _state.Primed.Rally = _state.Match.Rules().RallyId();
        _state.Primed.Segment = _state.PlannedSegment();
        _state.Primed.FromReception = _state.Receive != nullptr;
    } else if (kind == GestureKind::PendingServe || _state.Serve) {
        // `Start` has to run first, since the picture is written into the drag that it stored.
        _serve.CapturePicture(*_state.Drag);
        _serve.CallTheWhistle();
    }
}

void GestureReader::Start(GestureKind kind, const Press& press) {
    const PortraitCameraRig* rig = _state.Runner.CameraRig();
    // A fresh gesture replaces whatever was there, with all fields at their defaults.
    // `FollowLanes` below relies on the empty sights to fill them at once.
    Gesture& gesture = _state.Drag.emplace();
    gesture.Kind = kind;
    gesture.Down = press;
    gesture.At = press.Point;
    gesture.Began = HudState::Now();
    gesture.OnHitter = _state.TipPrompt.Contains(press.Point) || IsOnHitter(press.Point);
    gesture.Opportunity = _state.CurrentAimOpportunity();
    gesture.Segment = _state.PlannedSegment();
    // A camera turned by 22 degrees is stored as 15, one turned by -22 as -15, and without a rig
    // the yaw is 0.
    gesture.Yaw = rig ? base::Clamp(rig->SwipeYaw(), -MostTurned, MostTurned) : 0.0f;
    if (kind == GestureKind::SetLane) gesture.TappedLane = TappedHitterLane(press.Point);
    // `TappedThreatLane` dereferences `_state.Threats`. That holds because `KindToBegin` gives
    // `BlockLane` only while there are threats.
    if (kind == GestureKind::BlockLane) gesture.TappedLane = TappedThreatLane(press.Point);
    // Comes last, as the sights are measured from the press stored above.
    FollowLanes();
}

void GestureReader::FollowLanes() {
    // A primed set is left out: its options are not there yet, and `PlayPrimedSet` takes the
    // sights later.
    if (!_state.Dragging(GestureKind::SetLane) && !_state.Dragging(GestureKind::BlockLane)) return;
    Gesture& gesture = *_state.Drag;
    using namespace gameplay::AttackGesture;
    const bool lies = gesture.Furthest < DragThreshold && HudState::Now() > gesture.Began + TapMaxSeconds;
    // Sights are taken at the start and then stand still, so hitters who run on do not shift the
    // lanes under a moving finger. Only one that has lain longer than a tap without reaching
    // `DragThreshold` gets new ones on each call. `Furthest` never shrinks, so the first real move
    // freezes them for good. Sights that are still empty are tried again.
    if (!lies && gesture.Lanes != GestureRules::LaneSights{}) return;
    gesture.Lanes = SightsFrom(gesture);
}

void GestureReader::AnswerNothing() {
    const gameplay::MatchSimulation& match = _state.Match;
    if (match.Phase() != gameplay::MatchPhase::InPlay) return;
    const RealMoment now = HudState::Now();

    const auto& planned = match.Ball().PlannedContact;
    // The own team is about to play the ball, but its prompt is not open yet. Attacks and
    // first-ball choices are no plain receptions and do not count.
    const bool ballComes = planned && !_state.Receive && planned->Team == _state.User &&
                           planned->Kind != ContactKind::Attack && !planned->IsFirstBallChoice;
    // The early tap is kept for 0.35 s instead of being lost, and needs no cue.
    if (ballComes && !match.ReceptionRingHeld(_state.User)) {
        _state.BufferedReceiveUntil = now + ReceiveTapBufferSeconds;
        return;
    }
    const auto why = WhyNothing(_state);
    // Impatient tapping would otherwise repeat the cue with each press; after one, this method
    // stays silent for a second.
    if (why.empty() || now < _waitCueUntil || _state.Cue.Held(now)) return;
    _state.Say(why);
    _waitCueUntil = now + WaitCueSeconds;
}

// ---- It is lifted

void GestureReader::ReleaseGesture() {
    // `value()` throws without a drag, so callers must have one. Copy, swipe and comparison are
    // all made before `CancelGesture`, because they read the gesture in progress.
    const Gesture gesture = _state.Drag.value();
    const Swipe swipe(_state);
    const bool current = gesture.Opportunity == _state.CurrentAimOpportunity();
    _state.CancelGesture();

    // These two kinds begin before their prompt, so the opportunity may rightly have changed
    // since. They leave before the comparison that would call them too late.
    if (gesture.Is(GestureKind::PrimedSet)) return ReleasePrimedSet(gesture);
    if (gesture.Is(GestureKind::PendingServe)) return ReleaseServe(swipe);
    // The gesture began with nothing to answer, so it ends without a cue.
    if (gesture.Opportunity.IsNone()) return;
    if (!current) return _state.Say("hud.cue.too-late");
    switch (gesture.Kind) {
        case GestureKind::Reception:
            return ReleaseReception(gesture, swipe);
        case GestureKind::FirstBall:
            return ReleaseFirstBall(gesture, swipe);
        case GestureKind::SetLane:
            return ReleaseSet(gesture);
        case GestureKind::BlockLane:
            return ReleaseBlock(gesture);
        default:
            // Only `Aim` gets here. It serves both prompts, and an open attack decides which one
            // is meant.
            return _state.Attack ? ReleaseAttack(gesture, swipe) : ReleaseServe(swipe);
    }
}

void GestureReader::ReleaseReception(const Gesture& gesture, const Swipe& swipe) {
    // A drag too short to commit still receives, as a tap. Both answers carry the stamp of the
    // press, so the time spent dragging does not make them later.
    if (IsTap(gesture) || !swipe.Drag.CanCommit) return _choices.SendReceiveTap(gesture.Down.Stamp);
    _state.Answer(std::make_shared<gameplay::SendFreeBallCommand>(_state.User, gesture.Opportunity, swipe.Aim.U,
                                                                  swipe.Aim.V, gesture.Down.Stamp.Seconds),
                  {gameplay::PromptKind::Reception, LessonInputSource::Drag});
}

void GestureReader::CommitHeldReceptionTap() {
    if (!_state.Dragging(GestureKind::Reception) || !_state.Receive) return;
    const float contact = _state.Receive->ContactSimTime;
    // With 0.04 match seconds left it is due. The second test catches a long frame that would step
    // from above 0.05 right past the contact.
    const bool due = _state.SecondsTo(contact) <= LastTapMoment || _state.LastFrameBefore(contact);
    // A drag that could already send a free ball is left to the finger; anything less is released
    // here as a tap.
    if (!due || (!IsTap(*_state.Drag) && Swipe(_state).Drag.CanCommit)) return;
    ReleaseGesture();
}

void GestureReader::ReleaseFirstBall(const Gesture& gesture, const Swipe& swipe) {
    if (IsTap(gesture) || !swipe.Drag.CanCommit) return _choices.SendReceiveTap(gesture.Down.Stamp);
    // The attack is stamped at the lift, unlike the tap above, which keeps the time of the press.
    _spike.FirstBallRelease({gameplay::ShotKind::Spike, swipe.Drag.Direction, swipe.Aim, swipe.Power}, _state.Stamp(),
                            LessonInputSource::Drag);
}

void GestureReader::ReleasePrimedSet(const Gesture& gesture) {
    HudState::PrimedSet& primed = _state.Primed;
    const auto segment = _state.PlannedSegment();
    // `SwipedLane` only proves here that the swipe names some lane. The lane itself is dropped,
    // because the hitters' sights are still missing. A contact that has gone or changed, or
    // another rally, discards the swipe silently.
    if (!SwipedLane(gesture) || !segment || segment != primed.Segment || primed.Rally != _state.Match.Rules().RallyId())
        return;
    // The options may have come while the finger was down; then nothing has to wait.
    if (_state.Options) return PlayPrimedSet(gesture);
    primed.Swipe = gesture;
    primed.Until = HudState::Now() + SetSelectionBufferSeconds;
}

void GestureReader::PlayPrimedSet(Gesture swipe) {
    // Needs open options, since `SeenInLane` would otherwise look at the threats. The copy
    // measures the hitters from the old press, so the lane fits where they are now.
    swipe.Lanes = SightsFrom(swipe);
    if (const auto lane = SwipedLane(swipe)) _choices.SelectSetLane(*lane, LessonInputSource::BufferedSwipe);
}

void GestureReader::ReleaseSet(const Gesture& gesture) {
    // A swipe is tried first and needs no guard time; only a tap can be mistaken for one meant for
    // an earlier prompt.
    if (const auto lane = SwipedLane(gesture))
        _choices.SelectSetLane(*lane, LessonInputSource::Swipe);
    else if (IsLaneTap(gesture, _state.OptionsShown))
        TapSet(gesture);
    else
        _state.Say("hud.cue.swipe-lanes-set");
}

void GestureReader::TapSet(const Gesture& gesture) {
    // `TapAttack` ignores a press that begins within 0.4 s of this, so a double tap on a hitter
    // does not also tip.
    _setTapped = HudState::Now();
    if (const auto tip = Swipe::TryTipTarget(_state.User, gesture.Down.Point);
        tip && !gesture.OnHitter && IsTap(gesture) && _choices.SetterTipOffered())
        return _choices.SendSetterTip(*tip, _state.Stamp(), LessonInputSource::Tap);
    if (gesture.TappedLane) return _choices.TapSetChip(*gesture.TappedLane, LessonInputSource::Tap);
    // A tap on nobody in particular still sets, to the lane closest to the ball.
    if (const auto lane = ClosestSetLane()) _choices.SelectSetLane(*lane, LessonInputSource::Tap);
}

void GestureReader::ReleaseBlock(const Gesture& gesture) {
    // Unlike a set, a block has no fallback lane: a tap that met no rival only brings the cue.
    if (const auto lane = SwipedLane(gesture)) return _choices.BlockLane(*lane, LessonInputSource::Swipe);
    if (gesture.TappedLane && IsLaneTap(gesture, _state.ThreatsShown))
        return _choices.BlockLane(*gesture.TappedLane, LessonInputSource::Tap);
    _state.Say("hud.cue.swipe-lanes-block");
}

void GestureReader::ReleaseServe(const Swipe& swipe) {
    if (swipe.Drag.CanCommit)
        _serve.ReleaseSwipe(swipe.Aim, swipe.Power);
    else
        _state.Say("hud.cue.swipe-further-serve");
}

void GestureReader::ReleaseAttack(const Gesture& gesture, const Swipe& swipe) {
    if (IsTap(gesture))
        TapAttack(gesture);
    else if (swipe.Drag.CanCommit)
        _spike.AttackRelease({gameplay::ShotKind::Spike, swipe.Drag.Direction, swipe.Aim, swipe.Power}, _state.Stamp());
    else
        _state.Say("hud.cue.swipe-further-spike");
}

/// A tap on the hitter, or on the line that asks for it, tips straight over the block, whatever floor lies behind. On
/// their court the ball drops there, and far back on the own one it goes over safely. Any other tap tips straight, too.
void GestureReader::TapAttack(const Gesture& gesture) {
    // The second half of the double tap that called the hitter.
    if (gesture.Began < _setTapped + DoubleTapSeconds) return;
    const Vec2 point = gesture.Down.Point;
    const auto floor = CourtProjector().TryCourtTarget(_state.User, point);
    const AttackTapZone zone = floor ? AttackTap::Zone(floor->U, floor->V) : AttackTapZone::None;
    // A tap on the floor of the tip zone chooses the spot itself, clamped to where a tip may go.
    if (zone == AttackTapZone::Tip && !gesture.OnHitter)
        return _spike.Tip(SpikeChipSpots::ClampTip(*floor), _state.Stamp());
    // `OnHitter` was judged when the finger came down, `IsNearHitter` looks at where he is now;
    // either is enough. Without floor under the finger the tap counts as a plain tip, too.
    if (zone == AttackTapZone::None || gesture.OnHitter || IsNearHitter(point))
        return _spike.TapTip(SpikeChipSpots::SideOf(_state.HitterU()) + 1);
    // What remains is a tap on the court outside the tip zone and away from the hitter: the ball
    // goes over safely, and an armed tip must not follow it.
    _state.ArmedTip.reset();
    _state.Send(
        std::make_shared<gameplay::SafeAttackCommand>(_state.User, gesture.Opportunity, _state.Stamp().Seconds));
    _state.Say("cue.safe-return");
}

// ---- Whom a tap meant

std::optional<PlayerTap::BodyOnScreen> GestureReader::BodyOf(gameplay::AthleteId athlete) const {
    const CourtProjector projector;
    const Vec3 at = _state.Match.UserTeam().Get(athlete).Position();
    // The feet stay on the floor while the head rises with a jump. At a height of 0.6 the body
    // reaches from 0 to 2.55, so a tap beneath a jumping hitter still meets him.
    const auto feet = projector.ToGui(at.WithY(0.0f));
    const auto head = projector.ToGui(at.WithY(std::max(at.Y, 0.0f) + TapBodyHeight));
    // If either end cannot be projected there is no body to tap.
    return feet && head ? std::optional(PlayerTap::BodyOnScreen{*feet, *head}) : std::nullopt;
}

bool GestureReader::IsOnBody(gameplay::AthleteId athlete, Vec2 gui) const {
    const float scale = HudSkin::ScreenLayout().UiScale;
    return std::ranges::any_of(_state.Runner.Athletes(), [&](const AthletePresenter* drawn) {
        if (drawn->Team() != _state.User || drawn->Id() != athlete) return false;
        const auto body = ScreenAreas::Body(_state.Match, *drawn, scale);
        // Y grows downwards: for a body at 100 with a height of 200, only a finger below 140
        // counts.
        return body && body->Contains(gui) && gui.Y > body->Y + HeadShare * body->Height;
    });
}

bool GestureReader::IsOnHitter(Vec2 gui) const {
    if (_state.Attack) return IsOnBody(_state.Attack->Hitter, gui);
    // Without an open attack the candidates are those who can be set; closed chips and the free
    // ball name no hitter.
    return std::ranges::any_of(_choices.SetChips(), [&](const LabelledChip& chip) {
        return chip.Available && !chip.FreeBall && IsOnBody(chip.Athlete, gui);
    });
}

bool GestureReader::IsNearHitter(Vec2 gui) const {
    const auto body = BodyOf(_state.Attack->Hitter);
    // Requires `_state.Attack`. The list holds one body, so index 0 is the only hit.
    return body && PlayerTap::Body(gui, {&*body, 1}, engine::Screen::Size().Y) == 0;
}

std::optional<int> GestureReader::TappedHitterLane(Vec2 gui) const {
    // Both lists grow together, so the index of a body is also that of its lane. Whoever is
    // skipped must be missing from both.
    FixedList<PlayerTap::BodyOnScreen, TeamSize> bodies;
    FixedList<int, TeamSize> lanes;
    for (const LabelledChip& chip : _choices.SetChips()) {
        if (!chip.Available || chip.FreeBall) continue;
        const auto body = BodyOf(chip.Athlete);
        if (!body) continue;
        bodies.push_back(*body);
        lanes.push_back(chip.ScreenLane);
    }
    const int tapped = PlayerTap::Body(gui, bodies, engine::Screen::Size().Y);
    return tapped >= 0 ? std::optional(lanes[static_cast<std::size_t>(tapped)]) : std::nullopt;
}

std::optional<int> GestureReader::TappedThreatLane(Vec2 gui) const {
    const CourtProjector projector;
    const gameplay::TeamState& rivals = _state.Match.Team(Opponent(_state.User));
    FixedList<float, TeamSize> across;
    FixedList<int, TeamSize> lanes;
    for (const gameplay::ThreatOption& threat : _state.Threats->Threats) {
        // Only the distance across the screen decides, so the feet suffice and their height does
        // not matter.
        const auto feet = projector.ToGui(rivals.Get(threat.Attacker).Position().WithY(0.0f));
        if (!feet) continue;
        across.push_back(feet->X);
        // The lane is converted for the rivals' side, since the result is a lane of the screen.
        lanes.push_back(gameplay::LaneChoiceChips::ScreenLaneIndex(Opponent(_state.User), threat.Lane));
    }
    const int tapped = PlayerTap::Across(gui.X, across);
    return tapped >= 0 ? std::optional(lanes[static_cast<std::size_t>(tapped)]) : std::nullopt;
}

std::optional<Vec2> GestureReader::SeenInLane(int lane) const {
    const gameplay::MatchSimulation& match = _state.Match;
    const auto waist = [&](gameplay::TeamSide side, gameplay::AthleteId athlete) {
        // Half of `TapBodyHeight` above the athlete's position, so the sight rises with a jump.
        return CourtProjector().ToGui(match.Team(side).Get(athlete).Position() +
                                      Vec3{0.0f, 0.5f * TapBodyHeight, 0.0f});
    };
    // Open options win. Without them `_state.Threats` must be there, as it is dereferenced below.
    if (_state.Options) {
        const auto* set = GestureRules::SetInLane(_state.Options->Options, _state.User, lane);
        if (!set) return std::nullopt;
        // When the feed sets to carts, the finger points at the cart and not at the hitter.
        if (match.Feed() && match.Feed()->SetsToCarts)
            return CourtProjector().ToGui(match.CartSpot(_state.User, set->Lane, CartHeight));
        return waist(_state.User, set->Hitter);
    }
    const auto* threat = GestureRules::ThreatInLane(_state.Threats->Threats, _state.User, lane);
    return threat ? waist(Opponent(_state.User), threat->Attacker) : std::nullopt;
}

GestureRules::LaneSights GestureReader::SightsFrom(const Gesture& gesture) const {
    GestureRules::LaneSights sights;
    // `lane++` runs for each sight, seen or not, which keeps index and lane together. A lane with
    // nobody in view keeps its default.
    for (int lane = 0; auto& sight : sights)
        if (const auto seen = SeenInLane(lane++)) sight = gesture.WayTo(*seen);
    return sights;
}

std::optional<int> GestureReader::ClosestSetLane() const {
    const gameplay::MatchSimulation& match = _state.Match;
    const auto& planned = match.Ball().PlannedContact;
    const bool ballIsPlanned = planned && planned->Team == _state.User;
    const auto setter = match.UserTeam().Coordinator().Setter;
    if (!ballIsPlanned && !setter) return std::nullopt;
    // The planned contact is where the set will be played. Until one is planned for the user's
    // team, the setter's present place stands in for it; with neither there is no answer.
    const Vec3 setFrom = ballIsPlanned ? planned->Point : match.UserTeam().Get(*setter).Position();
    const int lane = SetTap::ClosestLane(_state.User, _state.Options->Options,
                                         gameplay::TeamSpace::ToLocal(_state.User, setFrom).U, match.Tuning());
    return lane >= 0 ? std::optional(lane) : std::nullopt;
}

} // namespace presentation
