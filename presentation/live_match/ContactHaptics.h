#pragma once

#include <span>
#include <vector>

#include "gameplay/core/Contact.h"

namespace presentation {

/// What a hand could feel of a touch, as patterns of beats. No device is bound to them, so that nothing vibrates.
namespace ContactHaptics {

struct Beat {
    /// Seconds from the pattern's start.
    float Time;
    // 0 to 1.
    float Intensity;
    float Sharpness;
    /// Seconds; 0 for a single knock.
    float Duration;

    bool operator==(const Beat&) const = default;
};

/// The player's switch.
bool Enabled();
void SetEnabled(bool enabled);

/// `speed` is that of the ball after the touch, m/s.
std::vector<Beat> PatternFor(gameplay::ContactKind kind, float speed);
std::vector<Beat> SkillPattern(int tier);

void PlayContact(gameplay::ContactKind kind, float speed);
void PlaySkill(int tier);
void PlayWindowOpen();
void PlayBeats(std::span<const Beat> beats);
void Stop();
void PushToDevice();

} // namespace ContactHaptics
} // namespace presentation
