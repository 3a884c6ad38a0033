/*
 * Turns touches and skill moments into short patterns of beats and keeps the player's switch in
 * the game settings. The pattern functions only compute, so that they can be compared without
 * playing; the other Play functions choose a pattern and pass it to PlayBeats.
 */
#include "presentation/live_match/ContactHaptics.h"

#include <algorithm>

#include "base/Numbers.h"
#include "presentation/services/GameSettings.h"

namespace presentation {

using gameplay::ContactKind;

bool ContactHaptics::Enabled() { return GameSettings::Current().Haptics; }

void ContactHaptics::SetEnabled(bool enabled) {
    GameSettings::Change([enabled](app::PlayerPreferences& preferences) { preferences.Haptics = enabled; });
}

std::vector<ContactHaptics::Beat> ContactHaptics::PatternFor(ContactKind kind, float speed) {
    switch (kind) {
        case ContactKind::Receive:
        case ContactKind::Dig:
            return {{0.0f, 0.36f, 0.3f, 0.0f}};
        case ContactKind::Set:
        case ContactKind::EmergencySet:
            return {{0.0f, 0.22f, 0.12f, 0.045f}};
        case ContactKind::Attack:
            // Grows from 0.35 at 8 m/s to 0.8 at 24 and stays level beyond both; 16 m/s give
            // 0.575.
            return {{0.0f, 0.35f + 0.45f * base::Clamp01((speed - 8.0f) / 16.0f), 0.9f, 0.0f},
                    {0.018f, 0.18f, 0.2f, 0.035f}};
        case ContactKind::Tip:
            return {{0.0f, 0.18f, 0.2f, 0.0f}};
        case ContactKind::Block:
            return {{0.0f, 0.65f, 0.85f, 0.0f}, {0.055f, 0.28f, 0.4f, 0.0f}};
        // Kinds without a pattern of their own, such as Serve.
        default:
            return {{0.0f, 0.28f, 0.4f, 0.0f}};
    }
}

std::vector<ContactHaptics::Beat> ContactHaptics::SkillPattern(int tier) {
    std::vector<Beat> beats;
    // Tiers outside 1 to 3 count as the nearest of these, so that tier 0 still gives one beat.
    // Tier 3 beats at 0.07, 0.13 and 0.19 s, harder each time.
    for (int i = 0; i < std::clamp(tier, 1, 3); ++i) {
        const auto n = static_cast<float>(i);
        beats.push_back({0.07f + 0.06f * n, 0.45f + 0.2f * n, 0.95f, 0.03f});
    }
    return beats;
}

void ContactHaptics::PlayContact(ContactKind kind, float speed) { PlayBeats(PatternFor(kind, speed)); }
void ContactHaptics::PlaySkill(int tier) { PlayBeats(SkillPattern(tier)); }

void ContactHaptics::PlayWindowOpen() {
    static constexpr Beat Opening{0.0f, 0.18f, 0.35f, 0.02f};
    PlayBeats({&Opening, 1});
}

void ContactHaptics::PlayBeats(std::span<const Beat>) {}
void ContactHaptics::Stop() {}
void ContactHaptics::PushToDevice() {}

} // namespace presentation
