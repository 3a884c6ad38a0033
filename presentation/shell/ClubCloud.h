#pragma once

#include <string>

namespace presentation {

/// A copy of the save outside the device, for whoever gets a new one.
class ClubCloud {
public:
    /// Only where no save of any kind is. A copy that is not whole is left alone.
    static void Restore(const std::string& folder);
    static void BackUp(const std::string& folder);
};

} // namespace presentation
