/*
 * Decides whether an athlete on the floor can play a ball in time, starts the action for it and
 * later tells whether the touch may happen. CanPrepareContact asks without changing anything;
 * TryStartGroundContact starts the action and, for a dive, fixes its path through BeginDive. From
 * then on the stance stored in the action is the reference: IsPreparing and CanFinishContact
 * measure new requests against it, and CanContactGroundBall compares it with where the body is.
 */
#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "gameplay/core/GameplayClock.h"
#include "gameplay/physics/Athlete.h"

namespace gameplay {
namespace {

/// Metres behind a diver's place at which his dive may still end.
constexpr float DiveBackward = 0.3f;

bool TakesReflex(AthleteActionKind kind) {
    return kind == AthleteActionKind::Receive || kind == AthleteActionKind::Dig;
}

AthleteActionKind ActionFor(const PlannedContact& contact) {
    return contact.RequiresDive ? AthleteActionKind::Dive
                                : AthleteActionProfiles::GroundContact(contact.Kind, contact.Point.Y);
}

} // namespace

float Athlete::DiveDuration() { return DiveProfile().Contact; }
// With the Dive row this is 1.45 - 0.383, about 1.07 s from the contact until the athlete is free
// again, not until the animation ends.
float Athlete::DiveRecovery() { return DiveProfile().GameplayRelease - DiveDuration(); }

// A given direction wins over everything else. Otherwise a running action keeps the direction it
// already has, so that asking again does not turn the athlete; only then do the set facing, the
// way of the dive and the net count. The length test keeps a dive on the spot from getting a
// direction of zero length.
ContactStance Athlete::CreateContactStance(Vec3 point, AthleteActionKind kind, const StanceVariant& variant,
                                           std::optional<Vec3> forward) const {
    const Vec3 way = (point - _position).Horizontal();
    if (!forward) {
        if (_action.IsProtected() && _action.ContactStance)
            forward = _action.ContactStance->ContactForward();
        else if (kind == AthleteActionKind::Set && SetFacingDegrees > 0.0f)
            forward = SetFacing();
        else if (kind == AthleteActionKind::Dive && way.HorizontalLength() > 0.001f)
            forward = way;
        else
            forward = NetForward();
    }
    return {kind, Attributes().StandingReach, point, *forward, variant};
}

// At 0 degrees the result points along Z, against the sign of the athlete's own side; at 90
// degrees it lies wholly along X. The factor turns degrees into radians.
Vec3 Athlete::SetFacing() const {
    const float angle = SetFacingDegrees * 0.017453292f;
    return {SignZ(_side) * std::sin(angle), 0.0f, -SignZ(_side) * std::cos(angle)};
}

// Infinity makes a stance at an unsuitable height fail any comparison with the time available.
float Athlete::TimeToContactStance(const ContactStance& stance) const {
    return stance.CompatibleHeight() ? TimeToReach(stance.RootTarget(), ReachTo(stance))
                                     : std::numeric_limits<float>::infinity();
}

// A dive covers its extension only forwards. If the target lies behind the place from which the
// athlete will start, which is the predicted one while he still recovers, he has to run the whole
// way and the reach is 0.
float Athlete::ReachTo(const ContactStance& stance) const {
    if (stance.Kind() != AthleteActionKind::Dive) return stance.HorizontalTolerance();
    const Vec3 origin = GroundActionDelay() > 0.0f ? AfterRecovery(true).Position : _position;
    const bool ahead = Vec3::Dot(stance.RootTarget() - origin, stance.ContactForward()) >= 0.0f;
    return ahead ? DiveExtension : 0.0f;
}

bool Athlete::CanPrepareContact(Vec3 point, float availableTime, AthleteActionKind kind,
                                const ContactPreparation& preparation) const {
    const ContactStance stance = CreateContactStance(point, kind, preparation.Variant, preparation.Forward);
    const Vec3 root = MovementBounds().ClampAthletePosition(_side, stance.RootTarget());
    if (!stance.CompatibleHeight() || !stance.Contains(root, point)) return false;
    // An action already under way is judged by the time it has left, because the checks below
    // assume a fresh start with a full lead.
    if (IsPreparing(kind, preparation)) return CanFinishContact(point, availableTime);

    float lead = AthleteActionProfiles::Get(kind).Contact;
    if (preparation.ReflexLead > 0.0f && TakesReflex(kind)) lead = std::min(lead, preparation.ReflexLead);
    const float delay = GroundActionDelay();
    if (lead + delay > availableTime + GameplayClock::TimeSlack) return false;
    const auto inTime = [&](float travel) {
        // Running and winding up overlap except in a dive, which starts only after the run. With
        // 0.5 s of travel, a reaction of 0.2 s and no other delay, a Receive needs max(0.7, 0.383)
        // = 0.7 s, but a Dive needs 0.5 + max(0.2, 0.383) = 0.883 s.
        const float needed = kind == AthleteActionKind::Dive
                                 ? travel + std::max(preparation.ReactionDelay, lead)
                                 : std::max(travel + preparation.ReactionDelay, lead + delay);
        return availableTime + GameplayClock::TimeSlack >= needed;
    };
    // Most athletes are too far from most balls; that needs no look ahead.
    return inTime(LeastTimeToReach(stance.RootTarget(), ReachTo(stance))) && inTime(TimeToContactStance(stance));
}

// Lunge and pancake must match exactly. The platform matters only when it is asked for, and then
// the stand must match too; a request without it accepts a running stance of either sort.
bool Athlete::IsPreparing(AthleteActionKind kind, const ContactPreparation& preparation) const {
    if (!_action.IsProtected() || _action.ContactRegistered || _action.SegmentId != preparation.SegmentId ||
        _action.Kind() != kind || !_action.ContactStance)
        return false;
    const StanceVariant& running = _action.ContactStance->Variant();
    const StanceVariant& asked = preparation.Variant;
    return running.Lunge == asked.Lunge && running.Pancake == asked.Pancake &&
           (!asked.Platform || (running.Platform && running.Stand == asked.Stand));
}

// Dereferences the stored stance, so it may be called only after IsPreparing has said yes. A dive
// can no longer change its way, hence it is judged by its fixed end and not by travel.
bool Athlete::CanFinishContact(Vec3 point, float availableTime) const {
    const ContactStance& stance = *_action.ContactStance;
    const float left = SecondsToContact();
    if (Vec3::Distance(stance.Point(), point) > 0.001f || left < -ContactTimingTolerance ||
        std::abs(left - availableTime) > ContactTimingTolerance)
        return false;
    if (stance.Kind() == AthleteActionKind::Dive) return stance.Contains(_dive.To, point);
    return PredictTravel(stance.RootTarget(), stance.HorizontalTolerance(), RunSpeed(), false) <=
           std::max(0.0f, availableTime);
}

bool Athlete::TryStartGroundContact(const PlannedContact& contact, float lateLead) {
    if (Away || !IsAvailableForNewAction()) return false;
    const ContactStance stance =
        contact.Stance ? *contact.Stance : CreateContactStance(contact.Point, ActionFor(contact));
    const Vec3 root = MovementBounds().ClampAthletePosition(_side, stance.RootTarget());
    if (!stance.CompatibleHeight() || !stance.Contains(root, contact.Point)) return false;
    const bool dives = stance.Kind() == AthleteActionKind::Dive;
    if (dives && (Vec3::HorizontalDistance(root, _position) > DiveExtension + 0.0001f ||
                  Vec3::Dot(root - _position, stance.ContactForward()) < -DiveBackward))
        return false;

    SetTarget(stance.RootTarget(), _task);
    if (!TryStartAction(stance.Kind(), contact.SegmentId)) return false;
    if (lateLead <= 0.0f) lateLead = contact.ReflexLead;
    // A late start enters the action part-way: a Receive with a lead of 0.25 s begins at 0.383 -
    // 0.25 = 0.133 s. A lead longer than the whole preparation begins at 0.
    if (lateLead > 0.0f && TakesReflex(stance.Kind()))
        _action.Elapsed = std::max(0.0f, _action.Profile->Contact - lateLead);
    _action.ContactStance = stance;
    if (dives) BeginDive(root);
    return true;
}

bool Athlete::TryStartShortDive(const PlannedContact& contact, float windUp) {
    if (!TryStartGroundContact(contact)) return false;
    if (_action.Kind() != AthleteActionKind::Dive) return true;
    // At least a tenth of the time to the contact is kept, so the division below never nears zero.
    // A wind-up of 0.1 s skips 0.283 s of 0.383 s, which is a share of 0.739; for a dive from 0 to
    // 1 m the start then moves back to -2.83 m. BeginDive has zeroed the air timer, so both clocks
    // are moved only after it.
    const float skipped = std::min(0.9f * _action.Profile->Contact, _action.Profile->Contact - windUp);
    if (skipped <= 0.0f) return true;
    _action.Elapsed = _air.Timer = skipped;
    // The way begins further back, so that it leads through the place where the athlete is.
    const float done = skipped / DiveDuration();
    _dive.From = (_position - _dive.To * done) / (1.0f - done);
    return true;
}

void Athlete::StartDive(Vec3 toward, std::int32_t segmentId) {
    if (!TryStartAction(AthleteActionKind::Dive, segmentId)) return;
    _action.ContactStance = CreateContactStance(toward, AthleteActionKind::Dive);
    BeginDive(DiveEnd(*_action.ContactStance));
}

// Works out a dive without starting it. Unlike CreateContactStance it ignores the direction of a
// running action.
ContactStance Athlete::DiveStance(Vec3 toward, Vec3& end) const {
    const Vec3 way = (toward - _position).Horizontal();
    const Vec3 forward = way.HorizontalLength() > 0.001f ? way : NetForward();
    const ContactStance stance(AthleteActionKind::Dive, Attributes().StandingReach, toward, forward);
    end = DiveEnd(stance);
    return stance;
}

Vec3 Athlete::DiveEnd(const ContactStance& stance) const {
    const Vec3 way = stance.RootTarget() - _position;
    const float distance = way.HorizontalLength();
    Vec3 end = stance.RootTarget();
    if (Vec3::Dot(way, stance.ContactForward()) < 0.0f)
        end = _position;
    else if (distance > DiveExtension)
        end = _position + way / distance;
    return MovementBounds().ClampAthletePosition(_side, end);
}

void Athlete::BeginDive(Vec3 rootDestination) {
    _activity = AthleteActivity::Diving;
    _air.Timer = 0.0f;
    _velocity = Vec3::Zero;
    _dive = {_position, rootDestination};
}

bool Athlete::CanContactGroundBall(std::int32_t segmentId, bool requiresDive) const {
    return !IsAirborne() && _action.IsProtected() && _action.SegmentId == segmentId && !_action.ContactRegistered &&
           IsContactDue() && (!requiresDive || _action.Kind() == AthleteActionKind::Dive);
}

bool Athlete::CanContactGroundBall(std::int32_t segmentId, bool requiresDive, Vec3 ball) const {
    return CanContactGroundBall(segmentId, requiresDive) && _action.ContactStance &&
           _action.ContactStance->Contains(_position, ball);
}

bool Athlete::KnockDown(std::int32_t segmentId, bool overTheAction) {
    if (IsAirborne() || _activity == AthleteActivity::Diving || Away) return false;
    if (overTheAction)
        ReplaceAction(AthleteActionKind::KnockedDown, segmentId);
    else if (!TryStartAction(AthleteActionKind::KnockedDown, segmentId))
        return false;
    _activity = AthleteActivity::Recovering;
    // Play waits only for the gameplay release, at 2.0 s in the KnockedDown row, while the
    // animation runs to 2.9 s.
    _recoveryRemaining = _action.GameplayRemaining();
    _velocity = Vec3::Zero;
    _target = _position;
    return true;
}

} // namespace gameplay
