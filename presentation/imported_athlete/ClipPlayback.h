#pragma once

#include "presentation/body/GetUpTiming.h"
#include "presentation/imported_athlete/BodyFrame.h"
#include "presentation/imported_athlete/motion/BlockClock.h"
#include "presentation/imported_athlete/motion/GaitPhrases.h"

namespace presentation {

/// Decides which clip shows what is asked for, and sets every time and weight of the body's mixer by hand.
class ClipPlayback {
public:
    explicit ClipPlayback(const ImportedAthleteLibrary& library);

    /// Fills the second half of the frame.
    void Step(BodyFrame& frame);
    /// By how much the posed body must be raised so that it neither floats nor sinks; without its jump.
    float RootOffset(const BodyFrame& frame) const;

    /// The motion that is played.
    ImportedMotion Motion() const { return _motion; }
    /// The feet have not settled yet after a motion that was left without its end.
    bool Settles(float time) const { return _settleUntil > time; }
    /// How strongly a body that rises from the floor is still held down, 0 to 1.
    float FloorHold(float time) const;
    /// The travel motion for a velocity in the body's own frame; it does not change at every small turn.
    ImportedMotion HeldTravelMotion(engine::Vec3 velocity, bool chasing, float time) const;
    const BlockClock& BlockTiming() const { return _block; }

    /// The clock went back: the next motion begins without a fade.
    void Restart();
    /// The body was hidden or shown.
    void ForgetGait();

private:
    /// A slot of the mixer as the last change found it.
    struct Former {
        float Weight = 0.0f;
        float Time = 0.0f;
        /// Seconds of the clip for each second.
        float Rate = 0.0f;
    };
    /// What is still seen of a clip that has begun anew: it goes on beside itself, and fades.
    struct Echo {
        const MotionRecord* Motion = nullptr;
        Former Left;
        float Since = 0.0f;
        float Fade = 0.0f;
    };
    /// The way up from the floor, laid over the motions that follow.
    struct RiseTail {
        FloorRise Plan;
        int Index = -1;
        float Start = 0.0f;
        float Until = -std::numeric_limits<float>::infinity();
        /// When another action took over.
        std::optional<float> CutAt;
        bool FromFloor = false;
    };
    /// The gait of the legs below another motion.
    struct LegGait {
        std::optional<ImportedMotion> Motion;
        float ChangedAt = 0.0f;
        /// How far it is seen, while the gait before it fades.
        float FadeIn = 1.0f;
        int Before = -1;
        /// How much of the legs' layer is seen over the body.
        float Weight = 0.0f;
    };

    const MotionRecord& MotionAt(int index) const { return _library.Motions[static_cast<std::size_t>(index)]; }
    int IndexOf(const MotionRecord& motion) const { return static_cast<int>(&motion - _library.Motions.data()); }

    // The steps, in this order.
    ImportedMotion Wanted(const BodyFrame& frame) const;
    void Stride(const BodyFrame& frame, const MotionRecord& gait);
    void Change(const BodyFrame& frame);
    float SourceTime(const BodyFrame& frame);
    void MixBody(BodyFrame& frame);
    void MixSplice(BodyFrame& frame);
    float RateNow(const BodyFrame& frame) const;
    void MixLegs(const BodyFrame& frame);
    void FindPlants(BodyFrame& frame) const;

    float BlendInto(const BodyFrame& frame, const MotionRecord* former) const;
    void BeginRise(const BodyFrame& frame, const MotionRecord& former);
    /// Whether the legs run below the action, and whether they do so in their own gait.
    bool LegsRun(const BodyFrame& frame) const;
    void ChooseLegGait(const BodyFrame& frame);
    float LegTime(const MotionRecord& gait) const;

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
    // One for each motion.
    std::vector<Former> _former;
    std::vector<float> _rates;
    Echo _echo;
    /// What the mixer's splice shows.
    const MotionRecord* _spliced = nullptr;

    /// All gaits share them, so that a change of gait keeps the step.
    float _strides = 0.0f;
    /// Seconds into a server's routine.
    float _routine = 0.0f;
    LegGait _legs;
    RiseTail _rise;
    float _settleUntil = -std::numeric_limits<float>::infinity();
};

} // namespace presentation
