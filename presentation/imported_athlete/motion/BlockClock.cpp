#include "presentation/imported_athlete/motion/BlockClock.h"

#include <cmath>
#include <utility>

namespace presentation {

using gameplay::AthleteActionProfile;

namespace {

/// Seconds of the clip before the take-off that are played at most, and how fast.
constexpr float LoadSeconds = 0.15f;
constexpr float LoadRate = 2.5f;
/// A late block is drawn to take off so much later.
constexpr float ReactionLag = 0.03f;
/// What was drawn so long before the action began is still to be seen, and joins the action's clock in this time.
constexpr float PreMemory = 0.1f;
constexpr float PreCatchUp = 0.12f;

/// Seconds of the clip for each second of a step along the net.
constexpr float StepCadence = 1.6f;
/// A step whose progress falls by more is another one.
constexpr float NewStep = 0.3f;

/// The clip's time at which so much of its way along the net is behind it.
float TimeAtTravel(const engine::Curve& travel, float begin, float end, float progress) {
    const float from = travel.At(begin), all = travel.At(end) - from;
    for (float time = begin; time < end; time += 1.0f / 120.0f)
        if ((travel.At(time) - from) / all >= progress) return time;
    return end;
}

} // namespace

float BlockClock::Source(const BodyFrame& frame, const MotionRecord& motion) {
    const gameplay::AthleteAction& action = *frame.Protected;
    if (action.Identity != _action) {
        _action = action.Identity;
        _start = frame.Elapsed;
        _offset = 0.0f;
        if (motion.Kind == ImportedMotion::Block && _preSource && frame.Time - _preAt < PreMemory) {
            _start -= motion.TakeoffTime - motion.SegmentBegin;
            _offset = frame.Time - _preAt + *_preSource - Read(motion, *action.Profile, frame.Elapsed).Source;
            _offsetFrom = frame.Elapsed;
        }
        _preSource.reset();
    }
    _rate = Read(motion, *action.Profile, frame.Elapsed).Rate;
    return *SourceAt(motion, action, frame.Elapsed);
}

float BlockClock::PreSource(const BodyFrame& frame, const MotionRecord& motion, float lead) {
    const AthleteActionProfile& block = gameplay::AthleteActionProfiles::Get(gameplay::AthleteActionKind::Block);
    const float untilTakeoff = block.Takeoff - (block.Contact - block.GameplayContactLead - std::max(0.0f, lead));
    _preSource = std::max(motion.SegmentBegin, motion.TakeoffTime - untilTakeoff);
    _preAt = frame.Time;
    return *_preSource;
}

std::optional<float> BlockClock::SourceAt(const MotionRecord& motion, const gameplay::AthleteAction& action,
                                          float elapsed) const {
    if (action.Identity != _action || !action.Profile) return std::nullopt;
    const float left = 1.0f - engine::Smoothstep((elapsed - _offsetFrom) / PreCatchUp);
    return Read(motion, *action.Profile, elapsed).Source + _offset * left;
}

/// Piece by piece: up to the take-off, to the contact, to the landing, and on to the end.
BlockClock::Reading BlockClock::Read(const MotionRecord& m, const AthleteActionProfile& p, float elapsed) const {
    if (m.TakeoffTime < 0.0f || m.LandingTime < 0.0f || p.Takeoff < 0.0f || p.Landing < 0.0f)
        return {m.SourceTime(elapsed), 1.0f};
    const float start = std::min(_start, p.Takeoff), window = p.Takeoff - start;
    const float lag = m.Kind == ImportedMotion::BlockReaction ? ReactionLag : 0.0f;
    const float load =
        std::min(std::max(window, std::min((window + lag) * LoadRate, LoadSeconds)), m.TakeoffTime - m.SegmentBegin);
    const float takeoff = std::min(p.Takeoff + lag, std::max(p.Takeoff, start + load / LoadRate));

    if (elapsed < takeoff) {
        const float span = takeoff - start;
        const float done = span > 1e-4f ? base::Clamp01((elapsed - start) / span) : 1.0f;
        return {base::Clamp(m.TakeoffTime - load * (1.0f - done), m.SegmentBegin, m.SegmentEnd),
                span > 1e-4f ? load / span : 1.0f};
    }
    const auto between = [&](float from, float to, float at, float until) {
        const float rate = (to - from) / std::max(until - at, 0.01f);
        return Reading{base::Clamp(from + (elapsed - at) * rate, m.SegmentBegin, m.SegmentEnd), rate};
    };
    if (elapsed < p.Contact) return between(m.TakeoffTime, m.ContactTime, takeoff, p.Contact);
    if (elapsed < p.Landing) return between(m.ContactTime, m.LandingTime, p.Contact, p.Landing);
    return between(m.LandingTime, m.SegmentEnd, p.Landing, p.Release);
}

std::optional<float> BlockStepClock::EndStep(const BodyFrame& frame) {
    const float progress = frame.Ask.ActionProgress;
    const float before = std::exchange(_progress, std::isnan(progress) ? 0.0f : base::Clamp01(progress));
    return _progress < before - NewStep ? std::exchange(_source, std::nullopt) : std::nullopt;
}

float BlockStepClock::Source(const BodyFrame& frame, const MotionRecord& motion) {
    const float begin = motion.SegmentBegin, end = motion.SegmentEnd;
    const engine::Curve& travel = frame.Body.Support(motion).LateralTravel;
    float source = base::Lerp(begin, end, _progress);
    if (std::abs(travel.At(end) - travel.At(begin)) > 0.05f) source = TimeAtTravel(travel, begin, end, _progress);
    _rate = 1.0f;
    if (_source) {
        source = base::Clamp(source, *_source, *_source + frame.Dt * StepCadence);
        if (frame.Dt > 0.0f) _rate = (source - *_source) / frame.Dt;
    }
    _source = source;
    return source;
}

} // namespace presentation
