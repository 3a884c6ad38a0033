#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "app/profile/ProfileData.h"

namespace presentation {

/// A day and a time for free videos that the player cannot hurry by setting the device's clock. It follows a server's
/// time once one was heard; before that, the device may be a day ahead of the last such time that the profile keeps.
///
/// Times are in the ticks of base/Clock.h, in UTC.
class TileClock {
public:
    struct Reading {
        /// "yyyy-MM-dd" where the player is.
        std::string LocalDay;
        std::int64_t UtcTicks = 0;

        bool operator==(const Reading&) const = default;
    };

    /// What a reading depends on.
    struct Sources {
        /// The last server time that the profile keeps; 0 when there was none.
        std::int64_t Trusted = 0;
        /// Now, by a server that was heard since the program started.
        std::optional<std::int64_t> Server = {};
        /// Now, by the device.
        std::int64_t Device = 0;
        /// What the player's clock is ahead of UTC.
        std::int64_t Offset = 0;
    };

    /// A server has told the time just now.
    void ServerSaid(std::int64_t utcTicks);
    bool Online() const { return _server.has_value(); }
    std::optional<std::int64_t> ServerNow() const;

    /// Nothing while the device's clock cannot be believed.
    std::optional<Reading> Now(const app::ProfileData& profile) const;
    static std::optional<Reading> Read(const Sources& sources);
    static std::string DayOf(std::int64_t utcTicks, std::int64_t offset);

    /// Far enough from what the profile keeps.
    static bool WorthSaving(const app::ProfileData& profile, std::int64_t serverTicks);
    /// Never goes back.
    static void Remember(app::ProfileData& profile, std::int64_t serverTicks);

private:
    struct Heard {
        std::int64_t UtcTicks;
        /// In seconds since the program started.
        double At;
    };

    std::optional<Heard> _server;
};

} // namespace presentation
