#pragma once

#include "presentation/athletes/motion/GetUpTiming.h"
#include "presentation/imported_athlete/BodyFrame.h"
#include "presentation/imported_athlete/motion/BlockClock.h"
#include "presentation/imported_athlete/motion/GaitPhrases.h"

namespace presentation {

/// Decides which clip shows what is asked for, and sets every time and weight of the body's mixer by hand.
class ClipPlayback {
public:
    explicit ClipPlayback(const ImportedBody& body);

    /// Fills the second half of the frame.
    void Step(BodyFrame& frame);
    /// How much higher the hips are put than the clips have them, so that the body neither floats nor sinks.
    float RootOffset(const BodyFrame& frame) const;

    /// The motion that is played.
    ImportedMotion Motion() const { return _motion; }
    /// How strongly a body that rises from the floor is still held down, 0 to 1.
    float FloorHold(float time) const;
    /// The travel motion for a velocity in the body's own frame, which does not change at every small turn.
    ImportedMotion HeldTravelMotion(engine::Vec3 localVelocity, bool chasing, float time) const;
    const BlockClock& Block() const { return _block; }

    /// The clock went back: the next motion begins without a fade.
    void Restart();
    /// The body was hidden or shown.
    void ForgetGait();

private:
    /// A slot of the mixer as a fade found it.
    struct Slot {
        float Weight = 0.0f;
        float Time = 0.0f;
        /// Seconds of the clip for each second.
        float Rate = 0.0f;
    };
    /// The way up from the floor, which is laid over what follows.
    struct RiseTail {
        FloorRise Plan;
        int Index = -1;
        float Start = 0.0f;
        /// Of a protected action that cuts it; infinite before.
        float CutAt = 0.0f;
        float Until = 0.0f;
        bool FromFloor = false;
    };

    const MotionRecord& MotionAt(int index) const { return _library.Motions[static_cast<std::size_t>(index)]; }

    // The steps, in this order.
    ImportedMotion Resolve(const BodyFrame& frame) const;
    void Travel(const BodyFrame& frame, ImportedMotion gait);
    void Change(const BodyFrame& frame, int index);
    float BlendInto(const BodyFrame& frame, const MotionRecord& next) const;
    void BeginRise(const BodyFrame& frame, const MotionRecord& next);
    float SourceTime(const BodyFrame& frame);
    void MixBody(BodyFrame& frame);
    void MixSplice(BodyFrame& frame);
    float Rate(const BodyFrame& frame) const;
    void MixLegs(const BodyFrame& frame);
    void FindPlants(BodyFrame& frame) const;

    const ImportedAthleteLibrary& _library;
    GaitPhrases _phrases;
    BlockClock _block;
    BlockStepClock _blockStep;

    ImportedMotion _motion = ImportedMotion::Ready;
    /// The slot of that motion; -1 before the first one.
    int _current = -1;
    float _changedAt = 0.0f;
    float _blendDuration = 0.12f;
    /// The last change came from another motion.
    bool _fades = false;
    std::vector<Slot> _start;
    std::vector<float> _rates;
    /// Strides so far; all gaits share them.
    float _strides = 0.0f;
    /// Seconds of a server's routine.
    float _routineClock = 0.0f;
    RiseTail _rise;
    float _settleUntil = 0.0f;

    /// The gait of the legs under another motion.
    struct LegGait {
        std::optional<ImportedMotion> Motion;
        float ChangedAt = 0.0f;
        /// The gait that fades out; -1 for none.
        int From = -1;
        float FromAt = 0.0f;
        float Weight = 0.0f;
        float FadeIn = 1.0f;
    };
    LegGait _legs;
};

} // namespace presentation
