#pragma once

#include <cstdint>
#include <functional>
#include <optional>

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

} // namespace presentation
