#pragma once

#include <span>
#include <vector>

#include "gameplay/core/Contact.h"

namespace presentation {

/// Unbuilt: what a phone lets the hand feel of a touch. Until there is one to tell, the patterns go nowhere.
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
