/*
 * Plays the run-up of an attack so that the clip's steps fit the ground the athlete covers and its
 * jump and hit fall on the times of the match. Before the action, Step picks an entry into the
 * clip with Begin and moves it on by distance with Follow. Once a spike or tip starts, TakeOver
 * hands the run-in over, and FollowAction drives the clip by the action's clock. Both ways leave
 * their result in _source, which Show writes to the request. TippingArms separately lays the arms
 * of a tip over another clip.
 */
#include "presentation/athletes/modelled/AttackRunIn.h"

#include <algorithm>
#include <cmath>

#include "presentation/athletes/modelled/RunInPlant.h"

using gameplay::AthleteActivity;
using Action = gameplay::AthleteActionKind;

namespace presentation {
namespace {

constexpr float FrameSeconds = 1.0f / 60.0f;

// Metres a second from which on a run-in begins, and that with a long way ahead.
constexpr float LeastSpeed = 1.0f;
constexpr float FromStandSpeed = 0.05f;
constexpr float FromStandDistance = 1.0f;
/// The clip is entered where it runs at this share of the athlete's speed.
constexpr float EntryPace = 0.6f;
constexpr int PaceFrames = 6;
// Metres by which the way may exceed what is left of the clip at its entry.
constexpr float EntrySlack = 0.02f;

/// A way so much longer than the clip's no longer fits it.
constexpr float Outgrown = 1.6f;
// Metres on top of the share, so that short ways are not dropped over small differences.
constexpr float OutgrownSlack = 0.3f;
/// Seconds of the clip for each second, at most.
constexpr float FastestRun = 3.0f;
/// By which share the clip is faster than on average when the action begins, and slower at the jump.
constexpr float Hurry = 0.3f;
constexpr float IntoRunIn = 0.15f;
constexpr float LeastAir = 0.05f;

// Seconds from the contact in which the arms of a tip come and go.
constexpr float TipComesFrom = -0.25f;
constexpr float TipComesIn = 0.17f;
constexpr float TipGoesFrom = 0.2f;
constexpr float TipGoesIn = 0.25f;
// Weight per second, raised shortly before the contact if that is too slow.
constexpr float TipRate = 8.0f;
constexpr float TipCatchUp = 0.05f;

float Remaining(const SyncFrame& frame) { return Vec3::HorizontalDistance(frame.Root, frame.Athlete.Target()); }

bool IsAttack(Action kind) { return kind == Action::Spike || kind == Action::Tip; }

/// Seconds into the action at which the ball is struck, as the match has it.
float ContactOf(const SyncFrame& frame) {
    const gameplay::AthleteActionProfile& profile = *frame.Action().Profile;
    // The planned time of the profile gives way to the real contact, or to the athlete's own
    // planned one. With ActionTime 0.6 and the ball struck 0.1 s ago the result is 0.5.
    float until = profile.Contact - frame.ActionTime;
    if (frame.ContactInAction())
        until = -frame.SinceContact;
    else if (frame.Own)
        until = frame.UntilOwnContact();
    // Kept clear of take-off and landing, so that FollowAction has some time to spread the clip
    // over on both sides of the contact.
    return base::Clamp(frame.ActionTime + until, profile.Takeoff + LeastAir, profile.Landing - LeastAir);
}

} // namespace

// ---- The clip's way

bool AttackRunIn::Way::Measure(const ImportedBody& body, ImportedMotion clip) {
    const MotionRecord* take = body.Library->FindExact(clip);
    if (!take || take->TakeoffTime < 0.0f) return false;
    const engine::Curve& run = body.Support(*take).Run;
    if (run.Keys.size() < 2) return false;
    const int frames = std::max(1, static_cast<int>(std::ceil(take->TakeoffTime / FrameSeconds)));
    // Emptied only after the checks, so a failed call leaves the former table as it was.
    _metres.clear();
    float most = -std::numeric_limits<float>::infinity();
    for (int i = 0; i <= frames; ++i) {
        // The running maximum makes the table never decrease, which the searches below rely on.
        // The time is capped at the take-off: at 0.51 s there are 31 steps, and the last falls on
        // 0.51 itself.
        most = std::max(most, run.At(std::min(take->TakeoffTime, static_cast<float>(i) * FrameSeconds)));
        _metres.push_back(most * body.ReachScale);
    }
    return true;
}

int AttackRunIn::Way::FrameBefore(float remaining, int from) const {
    // Searches from the end for the latest frame with enough way left. With 4 m in the whole clip
    // and 1.5 m remaining, that is the last one at 2.5 m or less.
    for (int i = Last(); i > from; --i)
        if (Whole() - At(i) >= remaining) return i;
    return from;
}

std::optional<int> AttackRunIn::Way::Entry(float speed, float remaining) const {
    int entry = 0;
    for (int i = 0; i + PaceFrames <= Last(); ++i)
        if ((At(i + PaceFrames) - At(i)) / (PaceFrames * FrameSeconds) >= EntryPace * speed) {
            entry = i + PaceFrames / 2;
            break;
        }
    // Still too far away for the clip; Begin fails and is tried again in later frames.
    if (remaining > Whole() - At(entry) + EntrySlack) return std::nullopt;
    return FrameBefore(remaining, entry);
}

float AttackRunIn::Way::SourceAt(float run, int from) const {
    int frame = from;
    while (frame < Last() && At(frame) < run) ++frame;
    if (frame == from || At(frame) < run) return static_cast<float>(frame) * FrameSeconds;
    // Between two frames the time is interpolated: 1.05 m between 1.0 m at frame 11 and 1.2 m at
    // frame 12 is frame 11.25, or 0.1875 s.
    return (static_cast<float>(frame - 1) + base::Share(run, At(frame - 1), At(frame))) * FrameSeconds;
}

// ---- Running in

void AttackRunIn::Step(const SyncFrame& frame, const ImportedBody& body, SampleRequest& request) {
    if (frame.ClockWentBack) {
        _running = false;
        _start.Clear();
    }
    const bool committed = frame.InAction;
    // Leaving play ends a run-in, but an action that is already drawn with the clip is played on.
    if (!frame.InPlay() && !(committed && Draws(frame.Action()))) {
        _running = false;
        return;
    }
    if (!committed) {
        const bool runs = !frame.Athlete.IsAirborne() && frame.Athlete.Activity() == AthleteActivity::Moving;
        const std::optional<ImportedMotion> clip = runs ? RunInClip(frame) : std::nullopt;
        // Begin is asked only while nothing runs. A run-in under way keeps the clip it began with.
        if (!clip || !(_running || Begin(frame, body, *clip))) {
            _running = _running && clip;
            return;
        }
        const std::optional<float> source = Follow(frame);
        _running = source.has_value();
        if (!source) return;
        _source = *source;
        Show(request);
    } else if (!IsAttack(frame.Action().Kind())) {
        _running = false;
    } else if (Draws(frame.Action()) || TakeOver(frame, body)) {
        FollowAction(frame, body);
        Show(request);
    }
}

void AttackRunIn::Show(SampleRequest& request) const {
    request.Motion = _clip;
    request.RunInSource = _source;
    request.RunInBlend = IntoRunIn;
}

void AttackRunIn::BeginAt(const SyncFrame& frame, int entry) {
    _entry = entry;
    _run = _way.At(entry);
    _source = static_cast<float>(entry) * FrameSeconds;
    _last = frame.Root;
}

bool AttackRunIn::Begin(const SyncFrame& frame, const ImportedBody& body, ImportedMotion clip) {
    const float speed = frame.Athlete.Velocity().HorizontalLength(), remaining = Remaining(frame);
    // Slow athletes may begin only if they already move a little and have at least 1 m to go.
    if (speed < LeastSpeed && (speed < FromStandSpeed || remaining < FromStandDistance)) return false;
    if (!_way.Measure(body, clip)) return false;
    const std::optional<int> entry = _way.Entry(speed, remaining);
    if (!entry) return false;
    _clip = clip;
    BeginAt(frame, *entry);
    return true;
}

std::optional<float> AttackRunIn::Follow(const SyncFrame& frame) {
    // The way is counted from the last position, so the step just made is part of it and gets its
    // share of the clip.
    const float moved = Vec3::HorizontalDistance(_last, frame.Root), path = moved + Remaining(frame);
    _last = frame.Root;
    const float left = std::max(0.0f, _way.Whole() - _run);
    // With 2 m of clip left, a way of more than 3.5 m ends the run-in. Near the end of the clip
    // this is not tested, as the limit would be tiny.
    if (left > 0.05f && path > Outgrown * left + OutgrownSlack) return std::nullopt;
    // Stretches the clip over the real way: with 2 m left in the clip, 2.5 m to go and 0.1 m
    // moved, it advances by 0.08 m.
    _run = std::min(_run + moved * (path > 0.001f ? left / path : 1.0f), _way.Whole());
    // The clip does not run backwards, and moves on by at most three times the frame's time.
    return base::Clamp(_way.SourceAt(_run, _entry), _source, _source + FastestRun * std::max(frame.Dt, FrameSeconds));
}

// ---- In the action

/// Only a run-in that is under way goes on into the action, with the clip that the action wants.
bool AttackRunIn::TakeOver(const SyncFrame& frame, const ImportedBody& body) {
    const gameplay::AthleteAction& action = frame.Action();
    const float untilTakeOff = action.Profile->Takeoff - frame.ActionTime;
    const ImportedMotion wanted = frame.Athlete.DecoyJump ? ImportedMotion::FakeJump : ImportedMotion::SpikeForward;
    // The exchange clears _running whatever the outcome, since from here on the action's clock
    // leads.
    if (!std::exchange(_running, false) || untilTakeOff <= 0.0f) return false;
    if (_clip != wanted) {
        if (!_way.Measure(body, wanted)) return false;
        _clip = wanted;
        // The new clip is entered by the way still to come until the jump: 5 m a second for 0.3 s
        // asks for the frame with 1.5 m left.
        BeginAt(frame, _way.FrameBefore(frame.Athlete.Velocity().HorizontalLength() * untilTakeOff, 0));
    }
    // FollowAction spreads the rest of the run from this pair of times up to the take-off.
    _start.Of(action) = {frame.ActionTime, _source};
    _last = frame.Root;
    return true;
}

void AttackRunIn::FollowAction(const SyncFrame& frame, const ImportedBody& body) {
    // Can be dereferenced because _clip is set only after Measure has found that clip in the
    // library.
    const MotionRecord& take = *body.Library->FindExact(_clip);
    const gameplay::AthleteActionProfile& profile = *frame.Action().Profile;
    const Start start = _start.Of(frame.Action());
    const ClipFlight flight = _flight.Of(take, body.Support(take), ClipFlight::Running);
    const float now = frame.ActionTime, contact = ContactOf(frame);
    if (now <= profile.Takeoff) {
        // The last strides hurry, so that the arms do not snap up at the jump.
        const float gone = base::Share(now, start.Elapsed, profile.Takeoff), left = 1.0f - gone;
        // Half way to the jump the clip is at 0.575 of its rest, not 0.5. The curve starts at 1.3
        // times the average pace and ends at 0.7, and the maximum keeps it from stepping back.
        _source = std::max(_source, base::Lerp(start.Source, flight.Leave, gone + Hurry * gone * left));
    } else if (now <= contact) {
        // Take-off, contact and landing of the clip are pinned to those of the action, with even
        // speed between them.
        _source = base::Lerp(flight.Leave, take.ContactTime, base::Share(now, profile.Takeoff, contact));
    } else if (now <= profile.Landing) {
        _source = base::Lerp(take.ContactTime, flight.Land, base::Share(now, contact, profile.Landing));
    } else {
        // After landing the clip runs in real time and stops on its last frame.
        _source = std::min(take.SegmentEnd, flight.Land + now - profile.Landing);
    }
}

// ---- A tip

std::optional<SampleRequest::ArmTake> TippingArms::Step(const SyncFrame& frame, const ImportedAthleteLibrary& library,
                                                        ImportedMotion playing, float sinceContact) {
    // Not needed where the playing clip is the tip itself.
    const bool tips = frame.InAction && !frame.Social && frame.AttackFinish == Action::Tip &&
                      !frame.Athlete.DecoyJump && playing != ImportedMotion::Tip;
    const MotionRecord* tip = tips ? library.FindExact(ImportedMotion::Tip) : nullptr;
    float& weight = _weight.Of(frame.Action());
    if (!tip) {
        weight = 0.0f;
        return std::nullopt;
    }
    // Full from 0.08 s before the contact until 0.2 s after it, and gone at 0.45 s.
    const float wanted = engine::Smoothstep((sinceContact - TipComesFrom) / TipComesIn) *
                         (1.0f - engine::Smoothstep((sinceContact - TipGoesFrom) / TipGoesIn));
    float rate = TipRate;
    // Makes up for a tip chosen late: with nothing yet of a full weight and 0.1 s to go, the rate
    // is 10 instead of 8. TipCatchUp bounds the divisor, so the rate stays finite as the contact
    // comes near.
    if (sinceContact < 0.0f) rate = std::max(rate, (wanted - weight) / std::max(TipCatchUp, -sinceContact));
    weight = engine::MoveTowards(weight, wanted, rate * std::max(frame.Dt, FrameSeconds));
    // Shifted so that the contact of the clip falls on the contact of the match.
    return SampleRequest::ArmTake{ImportedMotion::Tip, tip->ContactTime + sinceContact, weight};
}

} // namespace presentation
