#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "base/Replaceable.h"

namespace presentation {

/// What time a server on the internet has. The machine's own asks by https only, and believes only a server whose
/// certificate and name are right.
class ServerDate : public base::Replaceable<ServerDate> {
public:
    /// UTC in the ticks of base/Clock.h; nothing when the server cannot be heard or believed.
    using Answer = std::function<void(std::optional<std::int64_t> utcTicks)>;

    virtual ~ServerDate() = default;

    /// Never waits. `answer` is called on another thread.
    virtual void Ask(const std::string& url, Answer answer) = 0;

    static ServerDate& Machine();
};

} // namespace presentation
