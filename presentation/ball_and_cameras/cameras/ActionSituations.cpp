// What the action camera wants to see next.

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "gameplay/tactics/PlayPlanner.h"
#include "gameplay/tactics/TeamCoordinator.h"
#include "presentation/ball_and_cameras/cameras/ActionCameraDirector.h"

namespace presentation {

using Tuning = ActionCameraTuning;
using base::Clamp;
using base::Clamp01;
using base::Lerp;
using engine::Vec3;
using gameplay::ContactKind;
using gameplay::PlannedContact;
using gameplay::TeamSide;

namespace {

// These stay below the values of `BeatOf`, which begin at 16 as long as none of its parts is
// negative.
enum Beat : int { OurServe = 1, TheirServe, BetweenPoints, Nothing, NothingAfterServe };

/// The same for as long as this contact is planned.
int BeatOf(const PlannedContact& contact, bool isOurs) {
    // A plan that changes between tip and attack keeps its beat, so the camera does not decide
    // anew.
    const ContactKind kind = contact.Kind == ContactKind::Tip ? ContactKind::Attack : contact.Kind;
    // The last bit tells the side, the kind moves in steps of 2, the athlete in steps of 32 and
    // the segment in steps of 31 athletes. Kind 3, athlete 5, segment 2 and ours give 6 + 16 + 160
    // + 1984 + 1 = 2167. Beats stay distinct while kinds are below 8 and athlete numbers below 31.
    return 2 * static_cast<int>(kind) + 16 + 32 * contact.Athlete.Value + 992 * contact.SegmentId + (isOurs ? 1 : 0);
}

bool IsReception(ContactKind kind) { return kind == ContactKind::Receive || kind == ContactKind::Dig; }
bool IsSet(ContactKind kind) { return kind == ContactKind::Set || kind == ContactKind::EmergencySet; }

/// Where a play ends, in metres to the right of the court's middle.
float HitAcross(const gameplay::PlayOption& play, const gameplay::GameplayTuning& tuning) {
    // A target of the play's own goes before the usual place of its lane.
    return play.TargetU ? *play.TargetU : gameplay::PlayPlanner::LaneU(play.Lane, tuning, play.IsQuick());
}

/// The picture of the hitter would not show the ball before it is set. Such a set flies long enough to follow it.
bool IsSetFar(const RallyView& rally, const gameplay::PlayOption& play) {
    constexpr float Far = 4.5f;
    // Needs a planned contact. A set from 1 m right of the middle to 4 m left of it crosses 5 m
    // and is far; one from the middle crosses 4 m and is not.
    return std::abs(rally.Turn(rally.Contact()->Point).X - HitAcross(play, rally.Match.Tuning())) > Far;
}

} // namespace

ActionCameraDirector::Plan ActionCameraDirector::Start(int beat) const {
    // Begins at the present depth, so that a decision which sets none does not move the camera in
    // or out.
    return {.Beat = beat, .Pose = {.Depth = _place.Pose.Depth}};
}

ActionCameraDirector::Decision ActionCameraDirector::Stay(int beat) {
    // The beat is recorded although no plan is handed out, so the same situation is not taken for
    // a new one later.
    _beat = beat;
    return std::nullopt;
}

void ActionCameraDirector::Remember(const RallyView& rally) {
    const PlannedContact* contact = rally.Contact();
    const bool isLoose = rally.InPlay() && !contact;
    // The hitter survives a loose ball, when there is no contact for a moment, but not the other
    // side's contact or a new reception of ours: by then the set he was called for is over.
    if (!rally.InPlay() || (contact && (!rally.IsOurs(*contact) || IsReception(contact->Kind)))) _spikeHitter.reset();
    if (_onOurAttack && !isLoose) _onOurAttack = _follow.Following();
    // Only an unbroken stretch without a contact counts towards the patience in
    // `BallWithoutContact`.
    if (!isLoose) _unplanned = 0.0f;
    // -1 means that the ball is not dead. Otherwise the moment of the first dead call is kept, not
    // renewed, so that the wait in `IsSettled` can run out.
    if (rally.InPlay() || rally.Serving())
        _deadFrom = -1.0f;
    else if (_deadFrom < 0.0f)
        _deadFrom = rally.Now();
}

/// The rally is over, and the next serve can be awaited.
bool ActionCameraDirector::IsSettled(const RallyView& rally) const {
    const bool weServe = rally.UserServes();
    // Before our own serve there is no wait. With the serve view on, our serve is not awaited here
    // at all, but taken up once the serving itself begins.
    return _deadFrom >= 0.0f && rally.Now() - _deadFrom >= (weServe ? 0.0f : Tuning::SettleAfter) &&
           rally.Match.Phase() == gameplay::MatchPhase::DeadBall && !rally.Match.Rules().IsMatchOver() &&
           !(weServe && ServeView) && !_follow.Following();
}

ActionCameraDirector::Decision ActionCameraDirector::Decide(const RallyView& rally, const SafePicture& picture,
                                                            bool snap) {
    // With `snap` every path below ends in a plan, since a cut needs a place to go to. Without it,
    // a path may answer with nothing, and the camera is left as it is.
    if (rally.LooseOffBlock() && !snap) return Stay(NoBeat);
    if (rally.Serving() || IsSettled(rally)) return BeforeServe(rally);
    if (!rally.InPlay()) {
        if (!snap) return Stay(BetweenPoints);
        return Plan{.Beat = BetweenPoints};
    }
    if (!rally.Contact()) return BallWithoutContact(rally, snap);
    const PlannedContact* contact = rally.ComingContact();
    // A contact may be planned and still not be a coming one; then there is no moment to lead up
    // to.
    if (!contact) return NothingToFrame(snap);
    return rally.IsOurs(*contact) ? OurContact(rally, *contact, picture, snap) : TheirContact(rally, *contact, snap);
}

ActionCameraDirector::Decision ActionCameraDirector::BeforeServe(const RallyView& rally) {
    const bool weServe = rally.UserServes();
    Plan plan{.Beat = weServe ? OurServe : TheirServe, .Pose = {.Depth = 1.0f}, .Lead = 1.5f};
    const TeamSide side = rally.Match.Rules().ServingTeam();
    const gameplay::TeamPoint spot = rally.Match.Team(side).Coordinator().ServeAnchor(1);
    Vec3 anchor = rally.Turn(gameplay::TeamSpace::ToWorld(side, spot.U, spot.V));
    if (weServe && ServeView) {
        plan.IsServe = true;
    } else if (weServe) {
        // Until the serving begins, the coordinator's anchor stands in for the server's own
        // target.
        if (rally.Serving()) anchor = rally.Turn(rally.Server(side).Target());
        // A pole of 3.2 m on the server's spot: its foot and its top must both be in the picture.
        _framing.Group.insert(_framing.Group.end(), {anchor.WithY(0.0f), anchor.WithY(3.2f)});
        plan.Pose.Look = Tuning::ServeLookDown;
        plan.Deepest = Tuning::ServeDeepest;
        plan.HasSubject = true;
    } else {
        auto& seen = _framing.Context;
        seen.insert(seen.end(), {anchor.WithY(0.0f), anchor.WithY(2.5f)});
        for (const gameplay::Athlete& athlete : rally.Match.Team(rally.User).ActiveAthletes()) {
            const Vec3 place = rally.Turn(athlete.Target());
            // Our half has negative Z. Whoever is less than 1 m behind the net is left out; the
            // others bring floor at both sides and a point at 1.9 m.
            if (place.Z >= -1.0f) continue;
            seen.insert(seen.end(), {{place.X - Tuning::Reach, 0.0f, place.Z},
                                     {place.X + Tuning::Reach, 0.0f, place.Z},
                                     place.WithY(1.9f)});
        }
        plan.Pose.Zoom = -Tuning::TheirWiden;
        plan.Deepest = Tuning::HedgeDepth;
        _framing.Around = 0.0f;
    }
    return plan;
}

ActionCameraDirector::Decision ActionCameraDirector::BallWithoutContact(const RallyView& rally, bool snap) {
    constexpr float Patience = 0.15f;
    const auto arrival = rally.TryArrival();
    // Goes on only for a ball that comes down on our half, at a point which `Chased` leaves
    // unchanged.
    if (!arrival || arrival->Point.Z >= 0.0f || arrival->Point != RallyView::Chased(arrival->Point))
        return NothingToFrame(snap);
    _unplanned += _dt;
    // Gaps shorter than 0.15 s are common enough to wait out: at 0.05 s a call, the first two
    // calls give no answer. The beat is not touched meanwhile.
    if (_unplanned < Patience && !snap) return std::nullopt;

    // The 8 keeps this apart from the contacts' beats, which leave 16 or more when divided by 32
    // (for kinds below 8).
    Plan plan = Start(32 * rally.Match.Ball().CurrentSegmentId() + 8);
    plan.Lead = arrival->Seconds;
    plan.HasSubject = true;
    // No athlete is known yet, so the landing point stands for him as well.
    _framing.AddSubject(arrival->Point, arrival->Point);
    if (_place.At == Home::Serve) {
        plan.Pose.Zoom = -Tuning::TheirWiden;
        plan.Pose.Depth = 1.0f;
    } else {
        plan.Keeps = true;
    }
    return plan;
}

ActionCameraDirector::Decision ActionCameraDirector::NothingToFrame(bool snap) {
    // The place behind the serve is no place to stay once the ball is in play, so this answers
    // with a plan even without `snap`.
    if (_place.At == Home::Serve)
        return Plan{.Beat = NothingAfterServe, .Pose = {.Depth = 1.0f, .Zoom = -Tuning::TheirWiden}};
    if (!snap) return Stay(Nothing);
    return Start(Nothing);
}

// ---- Our ball

ActionCameraDirector::Decision ActionCameraDirector::OurContact(const RallyView& rally, const PlannedContact& contact,
                                                                const SafePicture& picture, bool snap) {
    const Vec3 point = rally.Turn(contact.Point);
    Plan plan = Start(BeatOf(contact, true));
    plan.Lead = contact.SimTime - rally.Now();
    plan.HasSubject = true;
    _framing.AddSubject(point, rally.PlaceOf(contact));
    // Returns before the depth is chosen: a reception keeps the present one.
    if (IsReception(contact.Kind)) {
        plan.Keeps = true;
        return plan;
    }

    // `-point.Z` is the distance from the net. Which limit applies depends on where the camera is:
    // at depth 0 it is `DeepEnter`, at depth 1 `DeepStay`.
    plan.Pose.Depth = -point.Z > (_place.Pose.Depth < 0.75f ? Tuning::DeepEnter : Tuning::DeepStay) ? 1.0f : 0.0f;
    if (IsSet(contact.Kind)) return OurSet(rally, plan, picture, snap);

    _onOurAttack = true;
    if (_spikeHitter == contact.Athlete && _place.At != Home::Serve) {
        // The camera went there when the set was called.
        plan.Keeps = true;
        _framing.Around = 0.0f;
        return plan;
    }
    plan.IsOurAttack = true;
    // The search runs only for a new beat or a cut; a repeated beat goes out with the plain pose
    // from above. The set is already played, hence 0 seconds until it.
    if (plan.Beat != _beat || snap) Frame(plan, point, rally, 0.0f, plan.Lead, picture);
    return plan;
}

ActionCameraDirector::Decision ActionCameraDirector::OurSet(const RallyView& rally, Plan plan,
                                                            const SafePicture& picture, bool snap) {
    const gameplay::TeamState& team = rally.Match.Team(rally.User);
    const auto& play = team.Coordinator().ChosenPlay;
    // `IsCalled` has to come first: it keeps its record up to date with each call, and only its
    // yes makes it valid to read `*play`.
    if (!IsCalled(play, plan.Beat, rally.Now()) || IsSetFar(rally, *play)) {
        AddSetOptions(rally);
        // If both outer options are in the picture from here, moving would gain nothing.
        if (!snap && _place.At != Home::Serve && Holds(_framing.Group, 0.0f, picture) &&
            Holds(_framing.Context, 0.0f, picture))
            return Stay(plan.Beat);
        plan.Pose.Zoom = -Tuning::TheirWiden;
        plan.Pose.Depth = 1.0f;
        plan.ShowsOptions = true;
        _framing.Around = 0.0f;
        return plan;
    }

    const gameplay::GameplayTuning& tuning = rally.Match.Tuning();
    // Where the hitter is expected to meet the ball: 3 m up and 0.6 m on our side of the net.
    const Vec3 spot{HitAcross(*play, tuning), 3.0f, -0.6f};
    // `OurContact` has put the setter and his ball into `Group`. They are moved to the welcome
    // points, so that from here on only the hitter must be seen.
    std::swap(_framing.Setter, _framing.Group);
    _framing.AddSubject(spot, rally.Turn(team.Get(play->Hitter).Position()));
    // Another lane makes another beat and so a new framing. Beat 2167 with lane value 2 becomes
    // 15172. `IsCalled` was given the beat before this change and must go on getting that one.
    plan.Beat = 7 * plan.Beat + static_cast<int>(play->Lane) + 1;
    plan.IsOurAttack = true;
    if (plan.Beat != _beat || snap) Frame(plan, spot, rally, plan.Lead, plan.Lead + play->FlightTime(tuning), picture);
    // On a repeated beat this is still the answer of the last `Frame`. When not everything fitted,
    // the setter is asked for softly and may be dropped.
    if (!_fits) {
        _framing.Context.insert(_framing.Context.end(), _framing.Setter.begin(), _framing.Setter.end());
        _framing.Soft = true;
    }
    // Lets `OurContact` recognise the hitter later and keep the place taken here.
    _spikeHitter = play->Hitter;
    _onOurAttack = true;
    return plan;
}

/// The set has been chosen since the ball came up, and the choice has stood for a moment.
bool ActionCameraDirector::IsCalled(const std::optional<gameplay::PlayOption>& play, int beat, float now) {
    constexpr float Never = std::numeric_limits<float>::max();
    if (beat != _setBeat) {
        _setBeat = beat;
        _choice = play;
        // A choice that was there when the beat began may belong to an earlier ball. With this
        // start time the delay cannot run out until the choice changes: one that changes at 10.0 s
        // counts from 10.0 s plus `ChoiceDelay`.
        _choiceSince = Never;
    } else if (play != _choice) {
        _choice = play;
        _choiceSince = now;
    }
    return play && play->Template != gameplay::PlayTemplateKind::FreeBall && now - _choiceSince >= Tuning::ChoiceDelay;
}

void ActionCameraDirector::Frame(Plan& plan, Vec3 spot, const RallyView& rally, float untilSet, float untilHit,
                                 const SafePicture& picture) {
    const ActionFraming::Attack attack =
        _framing.OurAttack(spot, rally.Match.Tuning().LaneOutsideU, untilSet, untilHit, Stand(), picture);
    // Replaces the pose and the lead that the caller had set; the rest of the plan stays.
    plan.Pose = attack.Pose;
    plan.Lead = attack.Lead;
    _fits = attack.Fits;
}

/// Where both outer hitters may meet the ball and come from, and whoever is on his way already.
void ActionCameraDirector::AddSetOptions(const RallyView& rally) {
    auto& seen = _framing.Context;
    const float lane = rally.Match.Tuning().LaneOutsideU;
    for (const float side : {-1.0f, 1.0f}) {
        // With a lane 4 m out, the hit is awaited at 4 m and the run-up from 4.5 m, each as a
        // point on the floor and one above it.
        const float u = side * lane, start = side * (lane + 0.5f);
        seen.insert(seen.end(), {{u, 0.0f, -1.0f}, {u, 3.0f, -0.6f}, {start, 0.0f, -3.3f}, {start, 1.9f, -3.3f}});
    }
    for (const gameplay::Athlete& athlete : rally.Match.Team(rally.User).ActiveAthletes()) {
        const Vec3 place = rally.Turn(athlete.Position());
        if (athlete.Task() != gameplay::AthleteTask::Approach || std::abs(place.X) > 4.6f) continue;
        seen.insert(seen.end(), {place.WithY(0.0f), place.WithY(1.9f)});
    }
}

// ---- Their ball

ActionCameraDirector::Decision ActionCameraDirector::TheirContact(const RallyView& rally, const PlannedContact& contact,
                                                                  bool snap) {
    Plan plan = Start(BeatOf(contact, false));
    plan.Lead = contact.SimTime - rally.Now();
    plan.Pose.Zoom = -Tuning::TheirWiden;
    plan.Pose.Depth = 1.0f;
    if (IsReception(contact.Kind)) {
        // Their reception is no reason to move, except away from the serve.
        if (!snap && _place.At != Home::Serve) return Stay(plan.Beat);
        return plan;
    }

    const Vec3 point = rally.Turn(contact.Point);
    // What is neither reception nor set is treated as an attack to come. At half the lane's
    // distance the side is 0.5; beyond the lane it stays at 1.
    if (!IsSet(contact.Kind)) ExpectAttack(Clamp(point.X / rally.Match.Tuning().LaneOutsideU, -1.0f, 1.0f), plan);
    _framing.Context.push_back(point);
    for (const gameplay::Athlete& athlete : rally.Match.Team(rally.User).ActiveAthletes()) {
        const Vec3 place = rally.Turn(athlete.Target());
        // Only defenders more than 2.5 m behind the net count, by where they are heading.
        if (place.Z < -2.5f && std::abs(place.X) <= 9.0f) _framing.Context.push_back(place.WithY(0.0f));
    }
    return plan;
}

/// Turns towards an outer attack, and rises for one through the middle. `side` is -1 to 1.
void ActionCameraDirector::ExpectAttack(float side, Plan& plan) {
    const float wide = std::abs(side);
    const float time = Clamp(plan.Lead * Tuning::LeadShare, Tuning::MinMove, Tuning::MaxMove);
    // At the side, 1 or -1, the depth is the deep home's and there is no rise. In the middle, 0,
    // it is `TheirMiddleDepth` with the full rise.
    const float inward = Lerp(Tuning::TheirMiddleDepth, 1.0f, wide), up = (1.0f - wide) * Tuning::MiddleRise;
    // No more orbit than the time allows at a glide's highest speed: at a rate of 30 degrees a
    // second, one second is enough for 30 / 1.875 = 16. It is settled before `Reachable`, which
    // reckons with it.
    plan.Pose.Orbit = std::min(Tuning::TheirMaxOrbit, time * Tuning::OrbitRate / ActionMove::Peak) * side;
    const float share = ActionFraming::Reachable(Stand(), inward, up, plan.Pose.Orbit, time);
    // With an inward depth of 0.6 and half the share, the camera gets to 0.8.
    plan.Pose.Depth = 1.0f + (inward - 1.0f) * Clamp01(share);
    plan.Pose.Rise = up * share;
    plan.Pose.Look = plan.Pose.Rise * Tuning::SpikeLookDown;
    plan.Deepest = Tuning::HedgeDepth;
    _framing.Around = 0.0f;
}

} // namespace presentation
