#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace app {

struct ProfileData;

/// A notification to show when a bag is ready.
struct BagReminder {
    std::string Id;
    /// From now.
    std::int32_t Seconds;
    std::string Title;
    std::string Body;

    bool operator==(const BagReminder&) const = default;
};

class BagReminders {
public:
    static constexpr std::string_view Prefix = "brimvale.bag.";
    static constexpr std::int32_t MinimumSeconds = 30;

    static std::vector<BagReminder> Plan(const ProfileData& profile, std::int64_t nowUtcTicks);
    static bool AnyStarted(const ProfileData& profile);
};

} // namespace app
