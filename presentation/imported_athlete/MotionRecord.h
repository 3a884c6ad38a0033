#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Curve.h"
#include "engine/models/Clip.h"
#include "presentation/body/ImportedMotion.h"

namespace presentation {

/// How a clip carries one body: metres of a figure that reaches 2.4 m, over the clip's time.
struct BodySupport {
    float StrideMeters = 1.2f;
    /// Lifts the body so that it meets the floor.
    engine::Curve RootOffset;
    engine::Curve HipHeight;
    /// 1 while the foot stands.
    engine::Curve LeftPlant;
    engine::Curve RightPlant;
    engine::Curve Run;
    engine::Vec3 TossReleaseHand;
    engine::Curve LateralTravel;
};

/// A clip with the marks that tie it to the match: seconds on the clip, -1 where it has no such moment.
struct MotionRecord {
    ImportedMotion Kind = ImportedMotion::Ready;
    std::shared_ptr<const engine::Clip> Clip;
    float ContactTime = 0.0f;
    /// The first and the last moment that is played.
    float SegmentBegin = 0.0f;
    float SegmentEnd = 0.0f;
    float FollowThroughEnd = 0.0f;
    float TakeoffTime = -1.0f;
    float LandingTime = -1.0f;
    float TossReleaseTime = -1.0f;
    /// Of the fade into this motion.
    float BlendDuration = 0.12f;
    /// A stretch that is left out, and the fade over the cut.
    float SkipBegin = -1.0f;
    float SkipEnd = -1.0f;
    float SkipBlend = 0.1f;
    BodySupport RegularSupport;
    BodySupport StrongSupport;
    BodySupport FemaleSupport;
    BodySupport FemaleStrongSupport;
    bool Loop = false;

    using ClipSource = std::function<std::shared_ptr<const engine::Clip>(const std::string& path)>;
    /// Raises `base::FormatError`. A clip that is missing stays null.
    static MotionRecord FromJson(std::string_view text, const ClipSource& clips = engine::Clip::Load);

    /// Whether there is a clip for a human figure, and all marks lie on it in their order.
    bool IsValid() const;

    float RemovedDuration() const { return SkipBegin >= 0.0f ? SkipEnd - SkipBegin : 0.0f; }
    /// Played as `DiveGetUp` says, not by its own marks.
    bool TrimmedDive() const;
    float PlaybackDuration() const;
    float EffectiveSkipBegin() const;
    float EffectiveSkipBlend() const;
    float PlaybackRate(float elapsed) const;
    /// The clip's time after so many seconds of playing.
    float SourceTime(float elapsed) const;
    /// A female body that was not measured takes the male one's.
    const BodySupport& SupportFor(bool strong, bool female) const;
};

/// As it stands in the code and in files.
std::string_view NameOf(ImportedMotion motion);

} // namespace presentation
