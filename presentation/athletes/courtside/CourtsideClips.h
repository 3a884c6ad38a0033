#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/models/Clip.h"

namespace presentation {

/// How the referee watches, and his hand signals.
struct CourtsideClips {
    static constexpr const char* Asset = "CourtsideClips";

    struct Entry {
        std::string Key;
        /// Read by a worker; without a clip until then, and when its file is missing or damaged.
        std::shared_ptr<engine::ResourceRequest> Clip;
    };
    std::vector<Entry> Entries;

    /// Null when there is none.
    static std::shared_ptr<const CourtsideClips> Load();

    /// Null when there is none, or not yet.
    std::shared_ptr<const engine::Clip> Find(std::string_view key) const;
    /// The signal for the team on the referee's left or right, or else the one that serves both.
    std::shared_ptr<const engine::Clip> Find(std::string_view key, bool left) const;
};

} // namespace presentation
