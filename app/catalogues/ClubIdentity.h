#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace app {

struct ProfileData;

/// The parts of a club's crest, and the rules for its name.
class ClubIdentity {
public:
    /// In UTF-16 units.
    static constexpr std::size_t MaxNameLength = 14;
    /// As a share of the crest's size.
    static constexpr float EmblemSize = 0.56f;

    static constexpr std::array<std::string_view, 6> Shields = {"shield-1", "shield-2", "shield-3",
                                                                "shield-4", "shield-5", "shield-6"};
    static constexpr std::array<std::string_view, 16> Emblems = {
        "emblem-wave",    "emblem-eagle",   "emblem-star",     "emblem-bolt", "emblem-anchor", "emblem-flame",
        "emblem-crown",   "emblem-ball",    "emblem-wolf",     "emblem-lion", "emblem-bear",   "emblem-fox",
        "emblem-phoenix", "emblem-trident", "emblem-mountain", "emblem-sun"};

    /// Colours are 0xRRGGBB.
    struct Palette {
        std::string_view Id;
        std::int32_t Shield;
        std::int32_t Emblem;
    };
    static constexpr std::array<Palette, 6> Palettes = {{{"blue-gold", 0x2A72E0, 0xFFC430},
                                                         {"green-white", 0x1E9A5A, 0xFFFFFF},
                                                         {"red-white", 0xD8392B, 0xFFFFFF},
                                                         {"purple-gold", 0x7A3FD0, 0xFFC430},
                                                         {"black-white", 0x22262E, 0xFFFFFF},
                                                         {"teal-orange", 0x17A89A, 0xFF8A2A}}};

    /// How far down the crest its emblem sits, 0 to 1.
    static float EmblemCentreY(std::string_view shield);
    /// The first palette when none has that id.
    static const Palette& FindPalette(std::string_view id);
    static bool HasCrest(const ProfileData& profile);
    /// A name as typed, trimmed and cut to what fits.
    static std::string CleanName(std::string_view name);
    /// In capital letters: the game's own names are English, any other follows the player's language.
    static std::string UpperName(std::string_view name);
    /// Raises `InvalidOperationError` when the crest has parts that do not exist.
    static void Validate(const ProfileData& profile);
};

} // namespace app
