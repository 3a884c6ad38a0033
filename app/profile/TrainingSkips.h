#pragma once

#include <cstdint>

namespace app {

struct ProfileData;

/// The tutorial is offered until it has been skipped three times.
class TrainingSkips {
public:
    static constexpr std::int32_t Limit = 3;

    /// True when this skip was the last.
    static bool Record(ProfileData& profile);
};

} // namespace app
