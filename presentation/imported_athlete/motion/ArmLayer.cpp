/*
 * Puts a tip's clip into the mixer's arm slot at the time and weight that were asked for, and
 * reports in the frame what was set.
 */
#include "presentation/imported_athlete/motion/ArmLayer.h"

namespace presentation {

void ArmLayer::Step(BodyFrame& frame) const {
    engine::PoseMixer::Slot& arms = frame.Body.Mixer.Arms;
    // Cleared first, so that each early return below leaves no arms from the frame before.
    arms.Weight = 0.0f;
    if (!frame.Protected || !frame.Ask.Arms) return;
    const SampleRequest::ArmTake& asked = *frame.Ask.Arms;
    const MotionRecord* take =
        asked.Motion == ImportedMotion::Tip ? frame.Body.Library->FindExact(ImportedMotion::Tip) : nullptr;
    if (!take || asked.Weight <= 0.0f || std::isnan(asked.Source)) return;
    arms = {take->Clip, base::Clamp(asked.Source, 0.0f, take->Clip->Length()), base::Clamp01(asked.Weight)};
    frame.Arms = {asked.Motion, arms.Time, arms.Weight};
}

} // namespace presentation
