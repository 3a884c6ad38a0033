/*
 * Decides which short phrase leads from one wanted motion to the next, and where on its clip that
 * phrase is. Step compares the new target with the last one, picks a phrase on a change and drops
 * it once it is over. Source then gives the clip time: starts follow the metres covered, the other
 * phrases follow the clock. Step must come before Source in a frame, since Source adds the frame's
 * way to the distance that Step has yet to read.
 */
#include "presentation/imported_athlete/motion/GaitPhrases.h"

#include "presentation/imported_athlete/MotionChoice.h"

namespace presentation {

using enum ImportedMotion;
using MotionChoice::IsRest;

namespace {

bool IsForwardGait(ImportedMotion motion) { return motion == Walk || motion == Sprint; }
float LengthOf(const MotionRecord& phrase) { return phrase.SegmentEnd - phrase.SegmentBegin; }

/// Seconds into a start over the metres that it covers.
const engine::Curve& StartCurve(ImportedMotion phrase) {
    // The first number of a key is metres, the second seconds, so the curve's Time is a distance
    // here.
    static const engine::Curve sprint{{{0.0f, 0.0f},
                                       {0.067f, 0.067f},
                                       {0.157f, 0.133f},
                                       {0.267f, 0.2f},
                                       {0.377f, 0.267f},
                                       {0.517f, 0.333f},
                                       {0.693f, 0.4f},
                                       {0.894f, 0.467f},
                                       {1.075f, 0.533f},
                                       {1.306f, 0.6f},
                                       {1.558f, 0.667f},
                                       {1.836f, 0.733f},
                                       {1.966f, 0.8f},
                                       {2.263f, 0.867f},
                                       {2.413f, 0.9f}}};
    static const engine::Curve walk{{{0.0f, 0.0f},     {0.001f, 0.067f}, {0.003f, 0.133f}, {0.008f, 0.2f},
                                     {0.03f, 0.267f},  {0.055f, 0.333f}, {0.096f, 0.4f},   {0.151f, 0.467f},
                                     {0.197f, 0.533f}, {0.248f, 0.6f},   {0.314f, 0.667f}, {0.385f, 0.733f},
                                     {0.469f, 0.8f},   {0.571f, 0.867f}, {0.68f, 0.933f},  {0.79f, 1.0f},
                                     {0.885f, 1.067f}, {1.022f, 1.133f}, {1.154f, 1.2f},   {1.22f, 1.233f}}};
    return phrase == SprintStart ? sprint : walk;
}

} // namespace

std::optional<float> GaitPhrases::StartSource(ImportedMotion phrase, float metres) {
    const engine::Curve& curve = StartCurve(phrase);
    // For a sprint, 1.306 metres give 0.6 seconds; from the last key at 2.413 metres on, the start
    // is over.
    return metres < curve.Keys.back().Time ? std::optional(curve.At(metres)) : std::nullopt;
}

bool GaitPhrases::Step(const BodyFrame& frame, ImportedMotion target) {
    // A sprinter who has hardly started may still turn out to walk.
    const bool keepsStart = _phrase == SprintStart && _requested && IsForwardGait(*_requested) && IsForwardGait(target);
    if (_requested != target && !keepsStart) {
        // PhraseTo reads the motion that was wanted before, so `_requested` may only be replaced
        // after this.
        _phrase = PhraseTo(target, frame.Ask);
        _changedAt = frame.Time;
        _startDistance = _startSource = 0.0f;
    }
    _requested = target;

    // A body that is to settle breaks off its stopping steps at once.
    if (frame.Ask.Settle && (_phrase == WalkStop || _phrase == SprintStop)) _phrase.reset();
    if (!_phrase || IsDue(frame)) return false;
    const bool started = IsStart(*_phrase);
    _phrase.reset();
    return started;
}

std::optional<ImportedMotion> GaitPhrases::PhraseTo(ImportedMotion target, const SampleRequest& ask) const {
    // Nothing was wanted before: only a sprint gets a start, and any other motion begins directly.
    if (!_requested) return target == Sprint ? std::optional(SprintStart) : std::nullopt;
    const ImportedMotion from = *_requested;
    if (IsRest(from)) {
        if (target == Sprint) return SprintStart;
        if (target == Walk) return ask.RunAhead ? SprintStart : WalkStart;
        if (target == BlockPosture) return BlockPostureIn;
    }
    // Going from one moving motion to another needs no phrase, and neither does a stop while the
    // body pivots.
    if (!IsRest(target) || ask.Pivoting) return std::nullopt;
    if (from == BlockPosture) return BlockPostureOut;
    // Asked after the blocker's posture, whose way out is therefore played even when the body is
    // to settle.
    if (ask.Settle) return std::nullopt;
    return from == Walk ? std::optional(WalkStop) : from == Sprint ? std::optional(SprintStop) : std::nullopt;
}

bool GaitPhrases::IsDue(const BodyFrame& frame) const {
    const MotionRecord* phrase = frame.Body.Library->FindExact(*_phrase);
    // A phrase without a clip in the library is dropped in the same step that chose it.
    if (!phrase) return false;
    const float since = frame.Time - _changedAt, length = LengthOf(*phrase);
    // A start also ends after twice its clip's length, so a body that hardly moves does not stay
    // in it. What counts is whether StartSource answers at all: its 0 seconds at 0 metres still
    // mean that the start goes on.
    return IsStart(*_phrase) ? since < 2.0f * length && StartSource(*_phrase, StartedBy(frame)) : since < length;
}

float GaitPhrases::StartedBy(const BodyFrame& frame) const {
    // The curves were measured on a figure of scale 1: at a scale of 1.2, 1.2 metres count as 1. A
    // frame without time adds no way.
    return (_startDistance + (frame.Dt > 0.0f ? frame.Travelled : 0.0f)) / frame.Body.ReachScale;
}

float GaitPhrases::Source(const BodyFrame& frame, const MotionRecord& phrase) {
    if (!IsStart(phrase.Kind))
        return phrase.SegmentBegin + base::Clamp(frame.Time - _changedAt, 0.0f, LengthOf(phrase));
    // The maximum keeps the clip from running back, and holds it in place once the curve has no
    // more answer.
    _startSource = std::max(_startSource, StartSource(phrase.Kind, StartedBy(frame)).value_or(0.0f));
    if (frame.Dt > 0.0f) _startDistance += frame.Travelled;
    return phrase.SegmentBegin + _startSource;
}

} // namespace presentation
