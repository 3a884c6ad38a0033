#pragma once

#include <cstdint>

namespace app {

struct CardDefinition;
struct ProfileData;

/// Equips a tester's profile, once, with all it takes to try everything.
class PreviewGrant {
public:
    static constexpr std::int32_t Gold = 120000;
    static constexpr std::int32_t Gems = 10000;

    enum class Step : std::int32_t { None = 0, Grant = 1, Repair = 2 };

    static Step NextStep(bool granted, bool repaired);
    static void Apply(ProfileData& profile);
    /// Takes back copies that no card can use, and fills bags that hold no cards.
    static void Repair(ProfileData& profile);
    static std::int32_t CopiesToTheCap(const ProfileData& profile, const CardDefinition& card, std::int32_t level);
};

} // namespace app
