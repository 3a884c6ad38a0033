#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>
#include <optional>

#include "gameplay/physics/AirContactFrame.h"
#include "gameplay/physics/AthleteActionProfile.h"
#include "gameplay/physics/ContactStance.h"

namespace gameplay {

enum class AthleteActionPhase : std::int32_t {
    None = 0,
    Preparation = 1,
    Contact = 2,
    FollowThrough = 3,
    Recovery = 4,
    Complete = 5,
};

/// What an athlete is doing, on a timeline that starts at 0 s. An athlete at rest holds the empty action.
struct AthleteAction {
    std::optional<gameplay::ContactStance> ContactStance;
    std::optional<gameplay::AirContactFrame> AirContactFrame;
    /// Counts an athlete's actions from 1; 0 for the empty one.
    std::int64_t Identity = 0;
    /// The flight for which the action is meant; -1 for none.
    std::int32_t SegmentId = -1;
    /// Null for the empty action.
    const AthleteActionProfile* Profile = nullptr;
    float Elapsed = 0.0f;
    bool ContactRegistered = false;
    /// Keeps an attack's animation going after its finish was switched.
    float ReleaseNotBefore = 0.0f;

    AthleteActionKind Kind() const { return Profile ? Profile->Kind : AthleteActionKind::None; }
    float Release() const { return Profile ? std::max(Profile->Release, ReleaseNotBefore) : 0.0f; }
    /// Seconds of animation left.
    float Remaining() const { return std::max(0.0f, Release() - Elapsed); }
    /// Seconds until the athlete is free for another play.
    float GameplayRemaining() const { return Profile ? std::max(0.0f, Profile->GameplayRelease - Elapsed) : 0.0f; }
    bool IsProtected() const { return Remaining() > 0.0f; }
    bool IsGameplayCommitted() const { return GameplayRemaining() > 0.0f; }
    /// Negative before the contact; not a number for the empty action.
    float RelativeContactTime() const {
        return Profile ? Elapsed - Profile->Contact : std::numeric_limits<float>::quiet_NaN();
    }
    AthleteActionPhase Phase() const;
};

} // namespace gameplay
