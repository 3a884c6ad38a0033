/*
 * Decides for each frame which clip a modelled body plays, at which second and how clips blend,
 * and writes that into the slots of the body's mixer. `Step` goes in a fixed order: choose the
 * motion, note a change, find the time on its clip, then fill the body slots, the splice, the
 * legs' layer and the planted feet, each step using what earlier ones left in the frame. Weights,
 * times and rates outlive the frame, so a new fade starts from what was last shown. Body and legs
 * share one count of strides.
 */
#include "presentation/imported_athlete/ClipPlayback.h"

#include <algorithm>
#include <cmath>

#include "presentation/body/KillGesture.h"
#include "presentation/imported_athlete/MotionChoice.h"

namespace presentation {

using engine::Vec3;
using Action = gameplay::AthleteActionKind;
using enum ImportedMotion;

namespace {

constexpr float FastestIntoBlock = 0.07f;
/// The shortest fades out of a touch, out of one that was not played in the end, and around a scorer's gesture.
constexpr float LeaveTouch = 0.35f;
constexpr float LeaveUnplayed = 0.35f;
constexpr float IntoGesture = 0.35f;
constexpr float LeaveGesture = 0.45f;
/// Between two gaits of the legs.
constexpr float LegBlend = 0.15f;
/// By which the legs' layer changes in a second.
constexpr float LegRate = 8.0f;
/// Seconds between bodies that play one loop, so that they do not move as one.
constexpr float LoopSpread = 0.173f;
// Keeps the divisions by a stride finite for a clip that hardly travels.
constexpr float ShortestStride = 0.1f;
/// From a step along the net into the next one.
constexpr float BetweenSteps = 0.18f;
/// Lower than this share of its height, a body is getting up from the floor.
constexpr float DownShare = 0.6f;

bool IsTouch(ImportedMotion motion) {
    switch (motion) {
        case Serve:
        case JumpServe:
        case Spike:
        case Tip:
        case FakeJump:
        case SpikeForward:
        case Receive:
        case Set:
        case Block:
        case BlockReaction:
            return true;
        default:
            return false;
    }
}

// A segment that does not begin before its end counts as none, and the clip runs to its full
// length.
float EndOf(const MotionRecord& motion) {
    return motion.SegmentBegin < motion.SegmentEnd ? motion.SegmentEnd : motion.Clip->Length();
}

// Rounding down keeps negative times in range too: -0.25 on a length of 1 gives 0.75.
float Wrapped(float time, float length) { return time - std::floor(time / length) * length; }
float Fraction(float value) { return base::Clamp01(value - std::floor(value)); }

float StrideOf(const BodyFrame& frame, const MotionRecord& gait) {
    return std::max(frame.Body.Support(gait).StrideMeters * frame.Body.ReachScale, ShortestStride);
}

/// The body is back on the floor after the action's jump.
bool Landed(const BodyFrame& frame) {
    // A negative landing means that there is none. The asked action must exist, so callers look at
    // `Protected` first.
    const float landing = frame.Ask.Action->Profile->Landing;
    return landing >= 0.0f && frame.Elapsed >= landing;
}

// The limit is squared: a speed of 0.1.
bool Moves(Vec3 velocity) { return engine::LengthSquared(velocity) > 0.01f; }

} // namespace

// One entry for each motion of the library, so that one index serves the motions, these lists and
// the mixer's slots.
ClipPlayback::ClipPlayback(const ImportedAthleteLibrary& library)
    : _library(library), _former(library.Motions.size()), _rates(library.Motions.size()) {}

// With no current motion, the next one is shown in full at once, without a fade or a rise.
void ClipPlayback::Restart() {
    _phrases.Clear();
    _block.Clear();
    _blockStep.Leave();
    _current = -1;
    _echo = {};
    _strides = 0.0f;
    _legs = {};
    _rise.Index = -1;
    _rise.Until = _settleUntil = -std::numeric_limits<float>::infinity();
}

// Unlike `Restart`, this leaves the clip being played and its fade as they are.
void ClipPlayback::ForgetGait() {
    _phrases.Clear();
    _legs = {};
}

// Only an uncut rise from the floor counts. Once an action cuts it this gives 0 at once, though
// the splice still fades.
float ClipPlayback::FloorHold(float time) const {
    const bool rises = _rise.FromFloor && _rise.Index >= 0 && !_rise.CutAt && time >= _rise.Start && time < _rise.Until;
    return rises ? _rise.Plan.Weight(time - _rise.Start) : 0.0f;
}

ImportedMotion ClipPlayback::HeldTravelMotion(Vec3 velocity, bool chasing, float time) const {
    return MotionChoice::HoldTravel(MotionChoice::TravelMotion(velocity, chasing), _phrases.Requested(),
                                    time - _phrases.ChangedAt(), velocity, chasing);
}

void ClipPlayback::Step(BodyFrame& frame) {
    frame.Target = Wanted(frame);
    // A start ends with a foot on the floor, where the first stride begins.
    if (_phrases.Step(frame, frame.Target)) _strides = std::floor(_strides);
    frame.Target = _phrases.Playing().value_or(frame.Target);
    frame.Playing = _library.Find(frame.Target);
    // Taken from the record that was found, not from `Target`: what depends on the clip itself
    // asks `_motion`.
    _motion = frame.Playing->Kind;

    // Before `SourceTime`, which turns the counted strides into a place on the gait's clip.
    if (MotionChoice::IsLocomotion(frame.Target)) Stride(frame, *frame.Playing);
    Change(frame);
    frame.Source = SourceTime(frame);
    MixBody(frame);
    MixSplice(frame);
    // Kept for the next change, after which this clip runs on at its own pace while it fades.
    _rates[static_cast<std::size_t>(_current)] = RateNow(frame);
    MixLegs(frame);
    FindPlants(frame);
}

// ---- Which motion

ImportedMotion ClipPlayback::Wanted(const BodyFrame& frame) const {
    ImportedMotion motion = frame.Ask.Motion;
    if (frame.Protected) {
        const Action kind = frame.Protected->Kind();
        const ImportedMotion own = ImportedAthleteLibrary::ActionMotion(kind);
        const bool runsIn = frame.RunIn && (kind == Action::Spike || kind == Action::Tip);
        // A protected action imposes its own motion. The asked one stays if it is a variant of
        // that, or the run-in of a spike or tip.
        if (!runsIn && !ImportedAthleteLibrary::IsVariantOf(motion, own)) motion = own;
    }
    if (motion == Idle && !frame.Ask.PersonalIdle) {
        constexpr std::array Variants{Idle, IdleRelaxed, IdleRest};
        // The same body gets the same idle each time: appearance 7 gives 1, `IdleRelaxed`. If the
        // library lacks it, `Idle` stays.
        const ImportedMotion own = Variants[static_cast<std::size_t>(std::abs(frame.Body.Order.Appearance) % 3)];
        if (_library.FindExact(own)) motion = own;
    }
    motion = MotionChoice::KeepSprint(motion, _phrases.Requested(), frame.Ask.LocomotionVelocity);
    return motion == Sprint && !_library.FindExact(Sprint) ? Forward : motion;
}

void ClipPlayback::Stride(const BodyFrame& frame, const MotionRecord& gait) {
    // Counts the way really covered, so the feet keep up with the body: 0.6 metres at a stride of
    // 1.2 add half a stride.
    if (frame.Dt > 0.0f) _strides += frame.Travelled / StrideOf(frame, gait);
}

void ClipPlayback::Change(const BodyFrame& frame) {
    const int next = IndexOf(*frame.Playing);
    if (next == _current) {
        // The routine slows down as the legs' layer takes over: at a leg weight of 0.25, a frame
        // of 0.02 seconds adds 0.015.
        if (_motion == ServeIdleOther) _routine += frame.Dt * (1.0f - _legs.Weight);
        return;
    }
    const MotionRecord* former = _current >= 0 ? &MotionAt(_current) : nullptr;
    const auto& slots = frame.Body.Mixer.Body;
    // Freezes what is on show, moved on to the present frame: a slot at 1.00 with rate 1 and a
    // step of 0.02 is noted at 1.02. `MixBody` counts on from here.
    for (std::size_t i = 0; i < slots.size(); ++i)
        _former[i] = {slots[i].Weight, slots[i].Time + frame.Dt * _rates[i], _rates[i]};
    // Before `_changedAt` is overwritten, as it reads what is left of the running fade.
    _blendDuration = BlendInto(frame, former);
    // `_current` must still point to the former motion here, whose slot and index the rise takes
    // over.
    if (former && !former->Loop) BeginRise(frame, *former);
    if (_motion == ServeIdleOther && !(former && former->Kind == ServeIdle)) _routine = 0.0f;
    _blockStep.Leave();
    _fades = former != nullptr;
    _changedAt = frame.Time;
    _current = next;
    // The new motion may still be fading out from an earlier turn, and one slot cannot show two
    // places on a clip. The old place then moves to the splice as an echo; where it does not,
    // `MixBody` slides from the old time to the new.
    Former& seen = _former[static_cast<std::size_t>(next)];
    // A body that rises needs the splice for that.
    if (former && seen.Weight > 0.0f && !frame.Playing->Loop && _rise.Until <= frame.Time)
        _echo = {frame.Playing, std::exchange(seen, {}), frame.Time, _blendDuration};
}

float ClipPlayback::BlendInto(const BodyFrame& frame, const MotionRecord* former) const {
    const MotionRecord& next = *frame.Playing;
    float seconds = frame.RunIn && frame.Ask.RunInBlend ? *frame.Ask.RunInBlend : next.BlendDuration;
    // The calls of this only raise the time, so the longest demand wins whatever their order.
    const auto atLeast = [&](float least) { seconds = std::max(seconds, least); };
    // The one upper limit. It comes before the lower ones, so `LeaveSlowly` can still lengthen the
    // way into a block.
    if (frame.ProtectedAction() == Action::Block && next.Kind == Block) seconds = std::min(seconds, FastestIntoBlock);
    if (frame.Ask.LeaveSlowly) atLeast(LeaveUnplayed);
    if (former && !frame.Protected && IsTouch(former->Kind)) atLeast(LeaveTouch);
    // A motion in passing does not cut a slow fade short.
    if (former && !frame.Protected) atLeast(_changedAt + _blendDuration - frame.Time);
    // Between two standing motions the rest change takes its whole time, on the way back from a
    // mood half of it: 0.8 seconds become 0.4.
    if (former && !frame.Ask.Action && frame.Ask.KeepStandingSway && frame.Ask.RestChangeSeconds > 0.0f &&
        MotionChoice::IsStanding(next)) {
        if (MotionChoice::IsStanding(*former))
            atLeast(frame.Ask.RestChangeSeconds);
        else if (ImportedAthleteLibrary::IsMood(former->Kind))
            atLeast(frame.Ask.RestChangeSeconds * 0.5f);
    }
    if (former && !frame.Protected && KillGesture::IsTake(former->Kind)) atLeast(LeaveGesture);
    if (KillGesture::IsTake(next.Kind)) atLeast(IntoGesture);
    return seconds;
}

void ClipPlayback::BeginRise(const BodyFrame& frame, const MotionRecord& former) {
    const MotionRecord& next = *frame.Playing;
    // The mixer has not been filled for this frame yet, so this is the time last shown.
    const float source = frame.Body.Mixer.Body[static_cast<std::size_t>(_current)].Time;
    const auto begin = [&](bool fromFloor) {
        _rise.Index = _current;
        _rise.Start = frame.Time;
        _rise.Until = frame.Time + _rise.Plan.Duration();
        _rise.CutAt.reset();
        _rise.FromFloor = fromFloor;
    };
    if (frame.Ask.LeaveWithoutGetUp) {
        // Such a rise does not count as one from the floor, so `FloorHold` stays 0 during it.
        if (!former.TrimmedDive() && _rise.Plan.PlanBack(source, former.SegmentBegin)) begin(false);
        _settleUntil = frame.Time + _rise.Plan.Duration();
        return;
    }
    // No new rise under a protected action, during a running rise, or from one trimmed dive into
    // another.
    if (frame.Protected || _rise.Until > frame.Time || (former.TrimmedDive() && next.TrimmedDive())) return;
    // A trimmed dive is planned from its time and the blend alone, other motions also from the
    // course of their hip height up to the end.
    const bool rises = former.TrimmedDive() ? _rise.Plan.PlanDive(source, next.BlendDuration)
                                            : _rise.Plan.Plan(frame.Body.Support(former).HipHeight, source,
                                                              EndOf(former), next.BlendDuration);
    if (rises) begin(_rise.Plan.Lowest() < DownShare && former.Kind != Receive);
}

// ---- Where on its clip

float ClipPlayback::SourceTime(const BodyFrame& frame) {
    // The first case that fits wins, so the order matters: a protected block, for one, has to come
    // before the general case for protected actions.
    const SampleRequest& ask = frame.Ask;
    const MotionRecord& motion = *frame.Playing;
    const float length = motion.Clip->Length(), end = EndOf(motion);
    if (!ImportedAthleteLibrary::IsBlockStep(_motion)) _blockStep.Leave();

    // `RunIn` requires a `RunInSource`. The lower limit is 0 and not the segment's begin, because
    // the run-in lies before the segment.
    if (frame.RunIn) return base::Clamp(*ask.RunInSource, 0.0f, end);
    if (frame.ProtectedAction() == Action::Block) return _block.Source(frame, motion);
    if (!frame.Protected && _motion == Block && ask.BlockPreLead)
        return _block.PreSource(frame, motion, *ask.BlockPreLead);
    if (frame.Protected) return motion.SourceTime(frame.Elapsed);
    if (ImportedAthleteLibrary::IsBlockStep(_motion)) {
        // When one step along the net ends, the place it was left at fades out in the splice while
        // the same clip serves the next step.
        if (const auto left = _blockStep.EndStep(frame))
            _echo = {&motion,
                     {frame.Body.Mixer.Body[static_cast<std::size_t>(_current)].Weight, *left},
                     frame.Time,
                     BetweenSteps};
        return _blockStep.Source(frame, motion);
    }
    if (_motion == ServeIdleOther) return ask.ReducedMotion ? 0.0f : Wrapped(_routine, length);
    // Whole strides drop out: 3.25 strides on a clip of 0.8 seconds give 0.2.
    if (motion.Loop && MotionChoice::IsLocomotion(_motion)) return Fraction(_strides) * length;
    if (motion.Loop) {
        if (ask.ReducedMotion) return 0.0f;
        // These loops start at their beginning when the motion changes; the others below follow
        // the common clock.
        if (std::ranges::count(ask.WholeLoops, _motion) > 0) return Wrapped(frame.Time - _changedAt, length);
        // Appearance 9 gives place 2 and thus a lead of 0.346 seconds.
        const auto place = static_cast<float>(std::abs(frame.Body.Order.Appearance % 7));
        return Wrapped(frame.Time + LoopSpread * place, length);
    }
    if (_phrases.Playing() == _motion) return _phrases.Source(frame, motion);
    if (ask.ContactRelativeTime)
        return base::Clamp(motion.ContactTime + *ask.ContactRelativeTime, motion.SegmentBegin, end);
    const float progress = base::Clamp01(ask.ActionProgress);
    // These three spread the progress over their segment, the rest over the whole clip: a segment
    // from 0.4 to 1.4 at half progress gives 0.9.
    if (frame.Target == Dive || frame.Target == Recovery || frame.Target == Landing)
        return base::Lerp(motion.SegmentBegin, end, progress);
    return progress * length;
}

// Clip seconds per second, following the cases of `SourceTime`. A new case there needs its pace
// here, or the clip would change speed once it starts to fade out.
float ClipPlayback::RateNow(const BodyFrame& frame) const {
    const MotionRecord& motion = *frame.Playing;
    // A scrubbed clip has no pace of its own and stands still while it fades.
    if (frame.RunIn) return 0.0f;
    // 0.03 metres in 0.02 seconds at a stride of 1.2 on a clip of 0.9 seconds give 1.125.
    if (motion.Loop && MotionChoice::IsLocomotion(_motion))
        return frame.Dt > 0.0f ? frame.Travelled / StrideOf(frame, motion) * motion.Clip->Length() / frame.Dt : 0.0f;
    if (motion.Loop) return frame.Ask.ReducedMotion ? 0.0f : 1.0f;
    if (frame.ProtectedAction() == Action::Block) return _block.Rate();
    if (frame.Protected) return motion.PlaybackRate(frame.Elapsed);
    return ImportedAthleteLibrary::IsBlockStep(_motion) ? _blockStep.Rate() : 1.0f;
}

// ---- What the mixer is given

void ClipPlayback::MixBody(BodyFrame& frame) {
    const float since = frame.Time - _changedAt;
    // Without a former motion or a duration the new one counts in full, which also avoids dividing
    // by 0.
    frame.FadeIn = _fades && _blendDuration > 0.0f ? engine::Smoothstep(since / _blendDuration) : 1.0f;
    auto& slots = frame.Body.Mixer.Body;
    for (std::size_t i = 0; i < slots.size(); ++i) {
        // Former shares shrink together: 0.7 and 0.3 at a fade of 0.25 become 0.525 and 0.225, and
        // the new motion's 0.25 fills them up to 1.
        slots[i].Weight = (1.0f - frame.FadeIn) * _former[i].Weight;
        if (slots[i].Weight <= 0.0f || static_cast<int>(i) == _current) continue;
        const MotionRecord& motion = _library.Motions[i];
        const float time = _former[i].Time + since * _former[i].Rate;
        // The run-in of an attack lies before its segment.
        slots[i].Time = motion.Loop ? Wrapped(time, motion.Clip->Length()) : base::Clamp(time, 0.0f, EndOf(motion));
        _rates[i] = _former[i].Rate;
    }

    engine::PoseMixer::Slot& slot = slots[static_cast<std::size_t>(_current)];
    const Former& former = _former[static_cast<std::size_t>(_current)];
    slot.Time = frame.Source;
    if (former.Weight > 0.0f && frame.FadeIn < 1.0f) {
        const float length = frame.Playing->Clip->Length();
        float way = frame.Source - former.Time;
        // Takes the shorter way round a loop: from 0.9 to 0.1 on a length of 1 it is 0.2 forwards
        // and not 0.8 back.
        if (frame.Playing->Loop) way = Wrapped(way + length * 0.5f, length) - length * 0.5f;
        slot.Time = former.Time + frame.FadeIn * way;
        if (frame.Playing->Loop) slot.Time = Wrapped(slot.Time, length);
    }
    // Added, not set, as the slot may still hold a share from before the change.
    slot.Weight += frame.FadeIn;
}

void ClipPlayback::MixSplice(BodyFrame& frame) {
    // The single extra slot serves a rise first, then the cut inside an action, then an echo.
    // `_spliced` remembers whose clip it holds, for `RootOffset`.
    engine::PoseMixer::Slot& splice = frame.Body.Mixer.Splice;
    splice.Weight = 0.0f;
    _spliced = frame.Playing;
    if (_rise.Index >= 0 && _rise.Until > frame.Time && frame.Time >= _rise.Start) {
        // An action that comes during a rise notes the moment once; from then on the rise fades
        // over the blend of the motion now played.
        if (frame.Protected && !_rise.CutAt) _rise.CutAt = frame.Time;
        const MotionRecord& tail = MotionAt(_rise.Index);
        _spliced = &tail;
        const float age = frame.Time - _rise.Start;
        const float left =
            _rise.CutAt ? 1.0f - engine::Smoothstep((frame.Time - *_rise.CutAt) / frame.Playing->BlendDuration) : 1.0f;
        splice = {tail.Clip, std::min(_rise.Plan.SourceAt(age), EndOf(tail)), left * _rise.Plan.Weight(age)};
        // Ends a cut rise for good, which frees the splice for the other uses from the next frame
        // on.
        if (left <= 0.0f) _rise.Until = frame.Time;
        frame.Rising = _rise.Until > frame.Time;
        return;
    }
    const MotionRecord& motion = *frame.Playing;
    // A negative begin means that nothing is skipped. With a segment from 0.5 and a cut at 1.3,
    // the cut is reached after 0.8 seconds; at 0.85 the splice shows 1.35.
    if (frame.Protected && motion.EffectiveSkipBegin() >= 0.0f) {
        // The clip runs on past the cut, and fades while the body already goes on behind it.
        const float past = frame.Elapsed - (motion.EffectiveSkipBegin() - motion.SegmentBegin);
        if (past >= 0.0f && past < motion.EffectiveSkipBlend()) {
            splice = {motion.Clip, motion.EffectiveSkipBegin() + past,
                      1.0f - engine::Smoothstep(past / motion.EffectiveSkipBlend())};
            return;
        }
    }
    const float since = frame.Time - _echo.Since;
    if (!_echo.Motion || since >= _echo.Fade) return;
    _spliced = _echo.Motion;
    splice = {_spliced->Clip, std::min(_echo.Left.Time + since * _echo.Left.Rate, EndOf(*_spliced)),
              _echo.Left.Weight * (1.0f - engine::Smoothstep(since / _echo.Fade))};
}

// ---- The legs below an action

bool ClipPlayback::LegsRun(const BodyFrame& frame) const {
    if (!frame.Grounded() || !Moves(frame.Ask.LocomotionVelocity)) return false;
    if (frame.Target == ServeIdle || frame.Target == ServeIdleOther) return true;
    if (!frame.Protected) return false;
    const gameplay::AthleteActionProfile& profile = *frame.Protected->Profile;
    // A dive keeps its own legs throughout, a dig from its contact on.
    if (profile.Kind == Action::Dive || (profile.Kind == Action::Dig && frame.Elapsed >= profile.Contact)) return false;
    if (frame.RunIn) return Landed(frame);
    // A negative takeoff means no jump. With one, the legs run until takeoff and again after
    // landing, but not in between.
    return profile.Takeoff < 0.0f || frame.Elapsed < profile.Takeoff || Landed(frame);
}

void ClipPlayback::ChooseLegGait(const BodyFrame& frame) {
    // Gaits are told apart by direction as the body sees it, so the velocity is turned out of the
    // world first.
    const Vec3 velocity = frame.Ask.Facing.Inverse() * frame.Ask.LocomotionVelocity;
    // A body that stops keeps its last gait while the layer fades; `Walk` is only for one that has
    // had none.
    if (_legs.Motion && !Moves(velocity)) return;
    ImportedMotion gait = Walk;
    if (Moves(velocity))
        gait = MotionChoice::HoldTravel(MotionChoice::TravelMotion(velocity, false), _legs.Motion,
                                        frame.Time - _legs.ChangedAt, velocity, false);
    gait = MotionChoice::KeepSprint(gait, _legs.Motion, velocity);
    // While one gait fades into another, a third one waits.
    if (gait == _legs.Motion || _legs.Before >= 0) return;
    // A layer with no weight is not seen, so its gait can be swapped without a fade.
    _legs.Before = _legs.Motion && _legs.Weight > 0.0f ? IndexOf(*_library.Find(*_legs.Motion)) : -1;
    _legs.Motion = gait;
    _legs.ChangedAt = frame.Time;
}

// Both gaits of a fade read the same strides, so their steps stay in phase.
float ClipPlayback::LegTime(const MotionRecord& gait) const { return Fraction(_strides) * gait.Clip->Length(); }

void ClipPlayback::MixLegs(const BodyFrame& frame) {
    const bool run = LegsRun(frame);
    // At 8 per second the layer comes or goes in 0.125 seconds.
    _legs.Weight = engine::MoveTowards(_legs.Weight, run ? 1.0f : 0.0f, LegRate * frame.Dt);
    // Fades the layer out ahead of a jump: 0.05 seconds before takeoff at most 0.4 is left, and
    // from takeoff until landing nothing.
    if (frame.Protected && frame.Protected->Profile->Takeoff >= 0.0f && !Landed(frame))
        _legs.Weight =
            std::min(_legs.Weight, base::Clamp01((frame.Protected->Profile->Takeoff - frame.Elapsed) * LegRate));

    ChooseLegGait(frame);
    const MotionRecord& gait = *_library.Find(*_legs.Motion);
    if (run) Stride(frame, gait);
    // Two gaits can be served by one record. Both would write to the same slot, and the fading one
    // would overwrite the other.
    if (_legs.Before == IndexOf(gait)) _legs.Before = -1;
    _legs.FadeIn = _legs.Before >= 0 ? engine::Smoothstep((frame.Time - _legs.ChangedAt) / LegBlend) : 1.0f;
    if (_legs.FadeIn >= 1.0f) _legs.Before = -1;

    engine::PoseMixer& mixer = frame.Body.Mixer;
    for (engine::PoseMixer::Slot& slot : mixer.Legs) slot.Weight = 0.0f;
    const auto show = [&](const MotionRecord& motion, float weight) {
        engine::PoseMixer::Slot& slot = mixer.Legs[static_cast<std::size_t>(IndexOf(motion))];
        slot.Time = LegTime(motion);
        slot.Weight = weight;
    };
    show(gait, _legs.FadeIn);
    if (_legs.Before >= 0) show(MotionAt(_legs.Before), 1.0f - _legs.FadeIn);
    mixer.LegWeight = _legs.Weight;
}

// ---- Feet and height

void ClipPlayback::FindPlants(BodyFrame& frame) const {
    constexpr float LegsOnly = 0.95f;
    const bool faded = !_fades || frame.Time - _changedAt >= _blendDuration;
    const bool walks = (frame.RunIn && faded) || MotionChoice::IsLocomotion(frame.Target) || _phrases.Playing() ||
                       (!frame.Protected && ImportedAthleteLibrary::IsBlockStep(_motion));
    // Leaves `Plants` null: no foot is held in the air, during a rise, or under a motion that does
    // not walk.
    if (!frame.Grounded() || frame.Rising || !(walks || _legs.Weight > LegsOnly)) return;
    frame.Plants = &frame.Body.Support(*frame.Playing);
    frame.PlantsAt = frame.Source;
    if (_legs.Weight <= LegsOnly) return;
    // The feet follow the gait with the larger share of the fade.
    const bool former = _legs.Before >= 0 && _legs.FadeIn < 0.5f;
    const MotionRecord& gait = former ? MotionAt(_legs.Before) : *_library.Find(*_legs.Motion);
    frame.Plants = &frame.Body.Support(gait);
    frame.PlantsAt = LegTime(gait);
}

float ClipPlayback::RootOffset(const BodyFrame& frame) const {
    const ImportedBody& body = frame.Body;
    const engine::PoseMixer& mixer = body.Mixer;
    float offset = 0.0f, total = 0.0f;
    for (std::size_t i = 0; i < mixer.Body.size(); ++i)
        if (const float weight = mixer.Body[i].Weight; weight > 0.0f) {
            offset += weight * body.Support(_library.Motions[i]).RootOffset.At(mixer.Body[i].Time);
            total += weight;
        }
    // An echo has taken its share out of the slots, so the weights may add up to less than 1.
    if (total > 0.0f) offset /= total;
    if (mixer.Splice.Weight > 0.0f)
        offset = base::Lerp(offset, body.Support(*_spliced).RootOffset.At(mixer.Splice.Time),
                            base::Clamp01(mixer.Splice.Weight));
    offset *= body.ReachScale;
    if (_legs.Weight <= 0.0f) return offset;

    // The height at which a gait wants the hips above the ground, scaled to this body.
    const auto hips = [&](const MotionRecord& gait) {
        const BodySupport& support = body.Support(gait);
        const float time = LegTime(gait);
        return (support.RootOffset.At(time) + support.HipHeight.At(time)) * body.ReachScale;
    };
    float height = hips(*_library.Find(*_legs.Motion));
    if (_legs.Before >= 0) height = base::Lerp(hips(MotionAt(_legs.Before)), height, _legs.FadeIn);
    // What is missing from the present hips to the gait's height: 0.95 wanted and 0.90 found give
    // 0.05. It reads the hips as they stand, so the pose has to be in place before.
    return base::Lerp(offset, height - (body.Hips.Position().Y - body.Ground().Y), base::Clamp01(_legs.Weight));
}

} // namespace presentation
