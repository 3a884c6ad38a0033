#pragma once

#include "presentation/imported_athlete/ImportedBody.h"
#include "presentation/imported_athlete/SampleRequest.h"

namespace presentation {

/// One frame of a modelled body: what is asked for, and what each step finds out for those after it.
struct BodyFrame {
    const SampleRequest& Ask;
    ImportedBody& Body;

    // ---- Known from the start
    float Time = 0.0f;
    /// Since the last frame; 0 for the first one.
    float Dt = 0.0f;
    /// Metres that the body's place moved since then.
    float Travelled = 0.0f;
    /// The asked action, while it has not released the body; else null.
    const gameplay::AthleteAction* Protected = nullptr;
    /// Seconds into the asked action; 0 without one.
    float Elapsed = 0.0f;
    /// The run-in of an attack is scrubbed by hand.
    bool RunIn = false;

    // ---- Which clip is played, and how
    /// What is asked for in the end; while a phrase leads to it, the phrase.
    ImportedMotion Target = ImportedMotion::Ready;
    /// Never null once the clips are set.
    const MotionRecord* Playing = nullptr;
    /// Seconds on its clip.
    float Source = 0.0f;
    /// How much of the motion played is seen, 0 to 1, while it takes over from the last one.
    float FadeIn = 1.0f;
    /// A way up from the floor is still laid over the motion.
    bool Rising = false;
    /// The arms that were laid over the body.
    std::optional<SampleRequest::ArmTake> Arms{};
    /// Which feet are planted, on the clip that moves the legs; null while none may be.
    const BodySupport* Plants = nullptr;
    float PlantsAt = 0.0f;

    /// On the floor as far as clips go.
    bool Grounded() const { return Ask.Air <= 0.001f; }
    /// Not lifted at all.
    bool OnFloor() const { return Ask.Air <= 0.0f; }
    /// The hips are where the clip has them, and not over the body's place.
    bool Sways() const { return Ask.KeepStandingSway && !Ask.Action && Grounded(); }
    gameplay::AthleteActionKind Action() const {
        return Ask.Action ? Ask.Action->Kind() : gameplay::AthleteActionKind::None;
    }
    gameplay::AthleteActionKind ProtectedAction() const {
        return Protected ? Protected->Kind() : gameplay::AthleteActionKind::None;
    }
    /// Measured from the action's contact, as it is drawn; `ContactRelativeTime` counts before the action's own.
    float SinceContact() const {
        if (Ask.ContactRelativeTime) return *Ask.ContactRelativeTime;
        return Ask.Action && Ask.Action->Profile ? Elapsed - Ask.Action->Profile->Contact : 0.0f;
    }
    /// The arms show a tip, whatever the body does.
    bool ArmsTip() const { return Arms && Arms->Motion == ImportedMotion::Tip && Arms->Weight >= 0.5f; }

    /// From the body's own frame, in which `Ask.Targets` lie, to the world.
    engine::Vec3 ToWorld(engine::Vec3 target) const { return Body.Root.Parent()->ToWorld(Ask.Facing * target); }
};

} // namespace presentation
