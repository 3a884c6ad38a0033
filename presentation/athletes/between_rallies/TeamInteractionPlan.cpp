/*
 * Runs a team's time between two rallies: reactions, the walk into a circle, a shared gesture, the
 * libero's exchange and the way home. The constructor chooses who gathers, and a rotation or the
 * next server can still take members out. `Advance` moves everybody on, with time stamps that mark
 * the stage each member has reached; `Sample` only turns that state into a frame. `_winners`
 * points into `_members`, so `_members` must not grow once the group is chosen.
 */
#include "presentation/athletes/between_rallies/TeamInteractionPlan.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "gameplay/tactics/TeamCoordinator.h"
#include "presentation/athletes/between_rallies/WalkHome.h"
#include "presentation/athletes/motion/AthleteFacing.h"

using engine::Vec3;
using gameplay::LiberoTransitionKind;

namespace presentation {
namespace {

using Motion = TeamInteractionMotion;

/// Time for a cheer and the way to it, whatever the match allows.
constexpr float LeastBudget = 2.066667f;
constexpr float GatherMargin = 0.2f;
constexpr float Margin = 0.3f;
/// In a wave each begins that much after the one before him; the group waits for half of it.
constexpr float WaveStagger = 0.12f;
constexpr float WaveAllowance = 0.06f;
/// Between two cheers.
constexpr float Breath = 0.5f;

// Metres from the sideline's middle, across and into the own half.
constexpr float IncomingMeeting = 5.05f;
constexpr float OutgoingMeeting = 4.35f;
constexpr float MeetingDepth = 2.2f;
// X lies midway between the two meeting places: (5.05 + 4.35) / 2 = 4.7.
constexpr Vec3 HandSlap{4.7f, 1.85f, MeetingDepth};

constexpr float HopHeight = 0.24f;

// The group's gestures. In the others, each cheers for himself.
constexpr std::int32_t Huddle = 0;
constexpr std::int32_t Wave = 1;
constexpr std::int32_t HighFives = 2;
constexpr std::int32_t JumpCheer = 3;
constexpr std::int32_t DoubleHighFives = 4;

bool IsFree(const gameplay::Athlete& athlete) {
    return athlete.IsAvailableForNewAction() && !athlete.Action().IsProtected();
}

/// Until he is free and has walked to a place.
float SecondsTo(const gameplay::Athlete& athlete, Vec3 from, Vec3 to) {
    return athlete.Action().Remaining() + Motion::TravelSeconds(Vec3::Distance(from, to));
}

} // namespace

// ---- Who does what

Motion::Plan::Plan(const gameplay::TeamState& team, bool won, std::int32_t style, float budget,
                   std::optional<KillGesture> beat)
    : _team(team),
      _side(gameplay::SignZ(team.Side())),
      _style(style),
      _budget(std::max(budget, LeastBudget)),
      _beat(won ? beat : std::nullopt),
      _center{0.0f, 0.0f, _side * 4.5f},
      _gatherDeadline(std::max(0.0f, _budget + PreServeSlack - CheerDuration - GatherMargin)) {
    // The deadline leaves room for a whole cheer. With a budget of 3.4 s it is 3.4 + 1.8 - 1.67 -
    // 0.2, about 3.33 s after the start.
    const gameplay::TeamCoordinator& coordinator = team.Coordinator();
    for (const gameplay::Athlete& athlete : team.Athletes()) {
        Member member;
        member.Athlete = &athlete;
        member.ActiveAtPoint = team.Lineup().IsActive(athlete.Id());
        // If the match is already exchanging the libero, both athletes start out finished, and the
        // plan never draws them.
        member.Finished =
            coordinator.LiberoExchangePending() && (coordinator.LiberoExchangeIncoming() == athlete.Id() ||
                                                    coordinator.LiberoExchangeOutgoing() == athlete.Id());
        // `_beat` is empty for the team that lost the point, so only a winner still on court can
        // have a solo.
        member.Solo = _beat && _beat->Scorer == athlete.Id() && member.ActiveAtPoint && !member.Finished;
        member.Position = athlete.Position();
        _members.push_back(member);
    }
    // Takes pointers to the members, so it has to wait until all of them are in the vector.
    if (won) Gather();
    _requiredDuration = DurationNeeded();
}

void Motion::Plan::Gather() {
    for (Member& member : _members)
        if (member.ActiveAtPoint && !member.Finished) _winners.push_back(&member);
    if (_winners.empty()) return;

    Vec3 middle;
    for (const Member* member : _winners) middle += member->Position;
    middle = middle / static_cast<float>(_winners.size());
    // Multiplying by `_side` before and after the clamp lets one range serve both halves: for side
    // -1, a mean Z of -0.5 becomes 0.5, then 1.6, then -1.6.
    _center = {base::Clamp(middle.X, -3.5f, 3.5f), 0.0f, _side * base::Clamp(_side * middle.Z, 1.6f, 7.5f)};

    // Needs the centre first. Whoever cannot be there by the deadline is left out now, so the
    // circle is not laid out for him.
    std::erase_if(_winners, [&](const Member* member) {
        return member->Solo || SecondsTo(*member->Athlete, member->Position, _center) > _gatherDeadline;
    });
    // Slots follow the bearing from the centre, so those who stand side by side become neighbours.
    // Negative bearings are moved up, -90 to 270, and the id settles ties.
    std::ranges::sort(_winners, {}, [&](const Member* member) {
        const float bearing = AthleteFacing::YawOf(member->Position - _center);
        return std::tuple(bearing < 0.0f ? bearing + 360.0f : bearing, member->Athlete->Id().Value);
    });
    for (std::size_t i = 0; i < _winners.size(); ++i) _winners[i]->Slot = static_cast<std::int32_t>(i);
}

// Adds the longest wait to the longer of solo and group, even if they belong to different
// athletes. With 0.5 s of waiting, no solo and no group, it is 0.5 + 0.6 + 0.3 = 1.4 s. The budget
// caps the sum.
float Motion::Plan::DurationNeeded() const {
    float busy = 0.0f, solo = 0.0f, way = 0.0f;
    for (const Member& member : _members) {
        busy = std::max(busy, member.Athlete->Action().Remaining());
        solo = std::max(solo, SoloSeconds(member));
        if (member.Slot >= 0) way = std::max(way, TravelSeconds(Vec3::Distance(member.Position, _center)));
    }
    const float group = _winners.empty() ? NeutralReactionDuration : way + GroupDuration();
    return std::min(_budget, busy + std::max(solo, group) + Margin);
}

// Null for an athlete who is not in the team.
Motion::Member* Motion::Plan::Find(gameplay::AthleteId athlete) {
    const auto found = std::ranges::find(_members, athlete, [](const Member& member) { return member.Athlete->Id(); });
    return found == _members.end() ? nullptr : &*found;
}

void Motion::Plan::Rotation(const std::shared_ptr<const gameplay::RotationChangedEvent>& event) {
    const gameplay::LiberoTransition& libero = event->Libero;
    // The same event arrives once for each athlete, so a known one is ignored.
    if (_cheersOn || event == _rotation || event->Team != _team.Side() || libero.Kind == LiberoTransitionKind::None)
        return;
    _rotation = event;
    // When the libero enters, he is the one coming in; otherwise the regular player returns for
    // him.
    const gameplay::AthleteId incoming =
        libero.Kind == LiberoTransitionKind::LiberoEntered ? _team.Lineup().LiberoId() : libero.Regular;
    std::vector<Member*> pair;
    for (Member& member : _members) {
        const gameplay::AthleteId id = member.Athlete->Id();
        if (id == _team.Lineup().LiberoId() || id == libero.Regular) {
            member.Swap = true;
            member.Incoming = id == incoming;
        }
        if (member.Swap) pair.push_back(&member);
    }
    if (pair.size() != 2) return;

    // In this case the match itself walks the two, so the plan finishes them and leaves them
    // alone.
    const bool walkedByTheMatch = _team.Coordinator().SerializedLiberoExchangeEnabled();
    float way = 0.0f;
    for (const Member* member : pair)
        way = std::max(way, SecondsTo(*member->Athlete, member->Position, Meeting(*member)));
    // The slower of the two decides. A way of 1.2 s needs 1.2 + 0.6 + 1.2 + 0.3 = 3.3 s and fits
    // into 3.4 s; 1.4 s does not. Without room for it, the two keep their parts in the group.
    _exchangeFits = !walkedByTheMatch && way + NeutralReactionDuration + ExchangeDuration + Margin <= _budget;
    for (Member* member : pair) {
        if (walkedByTheMatch) member->Finished = true;
        if (walkedByTheMatch || _exchangeFits) LeaveGroup(*member);
    }
}

// Without solo and slot, the server only has the short neutral reaction before `Act` sends him
// home.
void Motion::Plan::ExcludeServer(gameplay::AthleteId server) {
    Member* const member = Find(server);
    if (!member || _cheersOn) return;
    member->Solo = false;
    LeaveGroup(*member);
}

void Motion::Plan::LeaveGroup(Member& member) {
    member.Slot = -1;
    std::erase(_winners, &member);
    // The slots must stay without gaps, as they index `_winners` and divide the circle. When six
    // become five, the step grows from 60 to 72 degrees and the spots move.
    for (std::size_t i = 0; i < _winners.size(); ++i) _winners[i]->Slot = static_cast<std::int32_t>(i);
}

// ---- How long, and where

float Motion::Plan::GroupDuration() const {
    if (_style != Wave || _winners.empty()) return CheerDuration;
    // Six winners in a wave get 1.67 + 5 * 0.06, about 1.97 s. The last of them begins at 0.6 s,
    // so his cheer is cut short by 0.3 s.
    return CheerDuration + WaveAllowance * static_cast<float>(_winners.size() - 1);
}

float Motion::Plan::SoloSeconds(const Member& member) const { return member.Solo && _beat ? _beat->Seconds() : 0.0f; }

float Motion::Plan::ReactionSeconds(const Member& member) const {
    // A solo lasts as long as its beat. Without a slot there is a short neutral reaction, and with
    // one the walk begins at once.
    if (member.Solo) return SoloSeconds(member);
    return member.Slot < 0 ? NeutralReactionDuration : 0.0f;
}

Vec3 Motion::Plan::Spot(const Member& member) const {
    // At least 1, so an empty group does not divide by zero. The half step puts slot 0 of four at
    // 45 degrees.
    const float step = 360.0f / static_cast<float>(std::max<std::size_t>(_winners.size(), 1));
    const float angle = engine::Radians(step * (static_cast<float>(member.Slot) + 0.5f));
    return _center + Vec3{std::sin(angle), 0.0f, std::cos(angle)} * (_style == Huddle ? 0.66f : 0.9f);
}

Vec3 Motion::Plan::Meeting(const Member& member) const {
    return {member.Incoming ? IncomingMeeting : OutgoingMeeting, 0.0f, _side * MeetingDepth};
}

// ---- Moving on

void Motion::Plan::Advance(float time) {
    // Each athlete's sample comes here with the same time; only the first call moves the team.
    if (time == _lastTime) return;
    // The first call, and a clock that went back, give a step of 0.
    const float dt = std::max(0.0f, time - _lastTime.value_or(time));
    _lastTime = time;
    if (!_start) _start = time;
    // The last limit, in case the match does not close the plan: 5.2 s for a budget of 3.4 s. An
    // endless cheer is exempt.
    if (!_cheersOn && time - *_start >= _budget + PreServeSlack) Close(time);

    // All members act first, so the gesture and the exchange see who has arrived in this very
    // step. The walk home comes last and so includes those who were just sent off.
    for (Member& member : _members) Act(member, time);
    if (!_closing) {
        HoldGesture(time);
        ExchangePlaces(time);
    }
    for (Member& member : _members)
        if (member.ReturnAt && !member.Finished) StepHome(member, dt);
}

void Motion::Plan::Act(Member& member, float time) {
    if (!member.ActiveAtPoint) {
        // Someone on the bench has no reaction. This mark tells `Close` that he has to be sent
        // home instead of just finished.
        if (member.Swap && member.Athlete->IsAvailableForNewAction()) member.WaitingLatched = true;
        return;
    }
    if (member.Finished || _closing) return;
    if (!member.ReactionAt) {
        // While an action still holds him, his part does not begin; it starts in the first step in
        // which he is free.
        if (!IsFree(*member.Athlete)) return;
        member.ReactionAt = time;
        member.From = member.Position;
        if (member.Solo) member.SoloFacing = TowardCamera(member.Position, _side);
    }
    if (time < *member.ReactionAt + ReactionSeconds(member)) return;
    if (member.Slot < 0) {
        // Whoever waits for the exchange stays where he is; all others without a slot go home.
        if (!(member.Swap && _exchangeFits)) Return(member, time);
        return;
    }
    if (!member.GatherAt) {
        member.GatherAt = time;
        member.From = member.Position;
    }
    if (member.Arrived || member.Dropped) return;
    bool moving = false;
    member.Position = Travel(member.From, Spot(member), time - *member.GatherAt, moving);
    member.Arrived = !moving;
}

void Motion::Plan::Return(Member& member, float time) {
    // The first call counts, so a repeated one does not restart the way.
    if (member.ReturnAt) return;
    member.ReturnAt = time;
    member.From = member.Position;
}

void Motion::Plan::HoldGesture(float time) {
    if (!_winners.empty() && !_gestureAt) {
        // Latecomers are dropped and sent home, otherwise the group would wait for them without
        // end.
        if (time - *_start >= _gatherDeadline)
            for (Member* member : _winners)
                if (!member->Arrived && !member->Dropped) {
                    member->Dropped = true;
                    Return(*member, time);
                }
        if (std::ranges::all_of(_winners, [](const Member* member) { return member->Arrived || member->Dropped; }))
            _gestureAt = time;
    }
    if (_cheersOn || !_gestureAt || _departAt || time < *_gestureAt + GroupDuration()) return;
    // Marks the end of the gesture, so `SampleGesture` is no longer asked while the group breaks
    // up.
    _departAt = time;
    for (Member* member : _winners)
        if (!(member->Swap && _exchangeFits)) Return(*member, time);
}

bool Motion::Plan::ReadyToSwap(const Member& member, float time) const {
    if (!member.Swap) return true;
    // On court the neutral reaction has to be over; from the bench it is enough to be available.
    const bool reacted =
        !member.ActiveAtPoint || (member.ReactionAt && time >= *member.ReactionAt + NeutralReactionDuration);
    return reacted && member.Athlete->IsAvailableForNewAction();
}

void Motion::Plan::ExchangePlaces(float time) {
    if (!_exchangeFits) return;
    if (!std::ranges::all_of(_members, [&](const Member& member) { return ReadyToSwap(member, time); })) return;
    bool arrived = true;
    for (Member& member : _members) {
        if (!member.Swap) continue;
        // Both were ready in the same step, so both start walking at the same time.
        if (!member.SwapAt) {
            member.SwapAt = time;
            member.From = member.Position;
        }
        if (!member.SwapArrived) {
            bool moving = false;
            member.Position = Travel(member.From, Meeting(member), time - *member.SwapAt, moving);
            member.SwapArrived = !moving;
        }
        arrived = arrived && member.SwapArrived;
    }
    // The hand slap is timed from the arrival of the later one.
    if (arrived && !_exchangeAt) _exchangeAt = time;
    if (!_exchangeAt || time < *_exchangeAt + ExchangeDuration) return;
    for (Member& member : _members)
        if (member.Swap) Return(member, time);
}

void Motion::Plan::StepHome(Member& member, float dt) {
    const WalkHome::Pace pace = WalkHome::HomePace(_team);
    const Vec3 way = member.Home() - member.Position;
    const float left = way.Length();
    // The highest speed that can still be braked to zero at home. If `Braking` were 2, 0.25 m
    // would allow sqrt(2 * 2 * 0.25) = 1 m/s.
    const float speed = std::min(pace.Speed, std::sqrt(2.0f * pace.Braking * left));
    // The velocity changes only by a limited amount, so he speeds up and turns gradually instead
    // of at once.
    member.ReturnVelocity =
        engine::MoveTowards(member.ReturnVelocity, way.Normalized() * speed, pace.Acceleration * dt);
    const Vec3 step = member.ReturnVelocity * dt;
    // A step that would pass home ends exactly there. The dot product keeps a long step in the
    // wrong direction from counting as an arrival.
    member.Finished = left < 0.001f || (step.Length() >= left && Vec3::Dot(way, step) >= 0.0f);
    if (member.Finished)
        member.Position = member.Home();
    else
        member.Position += step;
}

void Motion::Plan::Close(float time) {
    if (_closing) return;
    _closing = true;
    for (Member& member : _members) {
        if (member.Finished) continue;
        // Those who have begun walk home. The others were not moved by the plan and can be
        // finished on the spot.
        if (member.ReactionAt || member.WaitingLatched)
            Return(member, time);
        else
            member.Finished = true;
    }
}

// ---- How it looks

bool Motion::Plan::Applies(const Member& member) const {
    // While an action holds him, the match draws him, even in the middle of the plan.
    if (member.Finished || !(member.ActiveAtPoint || member.Swap) || !IsFree(*member.Athlete)) return false;
    // On court he must have begun his reaction; from the bench he is drawn for the exchange or on
    // his way back.
    return member.ActiveAtPoint ? member.ReactionAt.has_value() : member.ReturnAt || _exchangeFits;
}

bool Motion::Plan::Sample(const Member& member, float time, Frame& frame) const {
    frame = {};
    if (!Applies(member)) return false;
    frame.Position = member.Position;
    frame.Facing = Facing(_center - member.Position);
    frame.Style = _style;
    frame.Waiting = true;
    // The latest stage is asked first, since the marks of earlier ones stay set: someone returning
    // may still have `SwapAt` and `ReactionAt`.
    if (member.ReturnAt) {
        frame.Waiting = false;
        frame.Moving = true;
        // The last centimetre has no direction of its own.
        const Vec3 way = member.Home() - member.Position;
        frame.Facing = Facing(way.Length() > 0.01f ? way : member.ReturnVelocity);
        return true;
    }
    if (member.SwapAt) {
        SampleExchange(member, time, frame);
        return true;
    }
    if (member.ReactionAt && time < *member.ReactionAt + ReactionSeconds(member)) {
        frame.Reaction = true;
        if (!member.Solo) return true;
        frame.Solo = true;
        frame.Waiting = false;
        frame.NativeMotion = _beat->Take;
        frame.Facing = member.SoloFacing;
        frame.SoloLeft = *member.ReactionAt + SoloSeconds(member) - time;
        // The clip starts at `From`, not at 0. With `From` 0.5 and `Length` 3, one second in gives
        // 1.5 and a progress of 0.5.
        frame.NativeElapsed = _beat->From + (time - *member.ReactionAt);
        frame.Progress = _beat->Length > 0.0f ? frame.NativeElapsed / _beat->Length : 0.0f;
        return true;
    }
    // After the reaction, only someone waiting for the exchange is still drawn without a slot.
    if (member.Slot < 0) return member.Swap && _exchangeFits;

    frame.Waiting = member.Arrived;
    frame.Moving = !member.Arrived;
    if (!member.Arrived)
        frame.Facing = Facing(Spot(member) - member.From);
    else if (_gestureAt && !_departAt)
        SampleGesture(member, time - *_gestureAt, frame);
    return true;
}

void Motion::Plan::SampleExchange(const Member& member, float time, Frame& frame) const {
    frame.Waiting = member.SwapArrived;
    frame.Moving = !member.SwapArrived;
    // The incoming one stands farther out along X, so the two look at each other.
    const Vec3 towardsPartner = member.Incoming ? -engine::Right : engine::Right;
    frame.Facing = Facing(member.SwapArrived ? towardsPartner : Meeting(member) - member.From);
    // The hands have no target before both have arrived, nor after the slap.
    if (!_exchangeAt || time >= *_exchangeAt + ExchangeDuration) return;
    frame.RightHand = {HandSlap.X, HandSlap.Y, HandSlap.Z * _side};
    frame.Progress = base::Clamp01((time - *_exchangeAt) / ExchangeDuration);
    frame.ContactWeight = Contact(frame.Progress);
}

void Motion::Plan::SampleGesture(const Member& member, float since, Frame& frame) const {
    // An endless cheer repeats every 1.67 + 0.5 s, except in a wave, which lasts longer. At 3 s it
    // is 0.83 s into the second round, a progress of 0.5.
    if (_cheersOn) since = std::fmod(since, GroupDuration() + Breath);
    // In the breath between two cheers he just stands there, with a contact weight of 0.
    if (since > GroupDuration()) return;
    frame.Progress = base::Clamp01(since / CheerDuration);
    frame.ContactWeight = Contact(frame.Progress);
    switch (_style) {
        case Huddle:
            return JoinShoulders(member, frame);
        case HighFives:
        case DoubleHighFives:
            return MeetHands(member, frame);
        default:
            return SampleCheer(member, since, frame);
    }
}

void Motion::Plan::SampleCheer(const Member& member, float since, Frame& frame) const {
    const float delay = _style == Wave ? WaveStagger * static_cast<float>(member.Slot) : 0.0f;
    // Takes back the weight set by the caller, as no hand reaches for anyone here.
    frame.ContactWeight = 0.0f;
    // In a wave, slot 3 stands idle for 0.36 s before his clip starts.
    frame.Waiting = since < delay;
    frame.NativeMotion = frame.Waiting ? ImportedMotion::SocialIdle : ImportedMotion::Celebrate;
    frame.NativeElapsed = base::Clamp(since - delay, 0.0f, CheerDuration);
    frame.Progress = frame.NativeElapsed / CheerDuration;
    // The hop fills about the first half of the cheer, with its top of 0.24 m at progress 0.23.
    // The shift of 0.02 has him 0.03 m up at the very start.
    if (_style == JumpCheer)
        frame.Jump = HopHeight * std::max(0.0f, std::sin(2.0f * base::Pi * (frame.Progress + 0.02f)));
}

void Motion::Plan::JoinShoulders(const Member& member, Frame& frame) const {
    const auto shoulder = [&](std::size_t slot, gameplay::AthleteId& partner) {
        const Member& mate = *_winners[slot % _winners.size()];
        partner = mate.Athlete->Id();
        // Aims at the mate's spot, not at his moving body. A reach of 2.4 m puts the shoulder at
        // about 1.49 m.
        return Spot(mate) + engine::Up * (0.62f * mate.Athlete->Attributes().StandingReach);
    };
    const auto slot = static_cast<std::size_t>(member.Slot);
    frame.LeftHand = shoulder(slot + 1, frame.LeftPartner);
    // The slot before his own; adding the size first keeps the unsigned index from running below
    // 0.
    frame.RightHand = shoulder(slot + _winners.size() - 1, frame.RightPartner);
    frame.BothHands = true;
}

void Motion::Plan::MeetHands(const Member& member, Frame& frame) const {
    // Flipping the lowest bit pairs 0 with 1 and 2 with 3. Among five, slot 4 would need slot 5,
    // so he keeps his hands down.
    const auto partner = static_cast<std::size_t>(member.Slot ^ 1);
    if (partner >= _winners.size()) {
        frame.ContactWeight = 0.0f;
        return;
    }
    const Member& mate = *_winners[partner];
    const float reach = member.Athlete->Attributes().StandingReach + mate.Athlete->Attributes().StandingReach;
    // Both partners work out the same point, midway between their spots. Reaches of 2.4 and 2.5 m
    // put it at 4.9 * 0.31 + 0.35, about 1.87 m.
    const Vec3 meeting = (Spot(member) + Spot(mate)) * 0.5f + engine::Up * (reach * 0.31f + 0.35f);
    frame.Facing = Facing(Spot(mate) - Spot(member));
    frame.RightHand = meeting;
    if (_style != DoubleHighFives) return;
    // The two face each other, so one's right is the other's left: each right hand meets the
    // partner's left, 0.19 m from the middle.
    const Vec3 aside = frame.Facing * engine::Right * 0.19f;
    frame.LeftHand = meeting - aside;
    frame.RightHand = meeting + aside;
    frame.BothHands = true;
}

} // namespace presentation
