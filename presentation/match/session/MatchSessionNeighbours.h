#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "app/profile/ProfileData.h"
#include "gameplay/core/MatchConfig.h"

/// Unbuilt: the warm-up, which a match's session asks for.
namespace presentation {

struct WarmUpMatch {
    app::MatchSessionData Session;
    gameplay::MatchConfig Config;
};
/// Makes a warm-up from a profile and a seed; nothing when there is none.
using WarmUpSource = std::function<std::optional<WarmUpMatch>(const app::ProfileData&, std::int64_t)>;

/// The hints that a match gives to newcomers.
class MatchSessionHints {
public:
    static std::span<const std::string> All() { return {}; }
    /// How often the profile has seen the hint.
    static std::int64_t Shown(const app::ProfileData& profile, std::string_view id) {
        return std::count(profile.SeenHints.begin(), profile.SeenHints.end(), id);
    }
};

} // namespace presentation
