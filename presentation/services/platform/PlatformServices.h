#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/Replaceable.h"
#include "engine/scene/Routine.h"

namespace presentation {

/// What the device does for the game, and what it tells about itself while the game runs. A desktop does neither.
class PlatformServices : public base::Replaceable<PlatformServices> {
public:
    /// How hot the device is.
    enum Thermal : std::int32_t { Unknown = -1, Nominal, Fair, Serious, Critical };
    enum class Permission : std::int32_t { Unknown, NotAsked, Allowed, Denied };

    virtual ~PlatformServices() = default;

    virtual Thermal ThermalState() { return Unknown; }
    /// The player has asked the device to save power.
    virtual bool LowPowerMode() { return false; }
    /// There is no way into the internet at all.
    virtual bool IsOffline() { return false; }
    /// How much the player enlarges all texts of the device.
    virtual float TextScale() { return 1.0f; }

    /// Texts that are kept for the player outside the device.
    virtual bool CloudAvailable() { return false; }
    /// Answers at once, from what the device knows: the player waits for it. Empty when there is none. Raises while
    /// that cannot be told, as before the first exchange with the cloud.
    virtual std::string CloudGet(std::string_view /*key*/) { return {}; }
    /// While the device is offline, this must not replace later what another one has put there meanwhile.
    virtual void CloudPut(std::string_view /*key*/, std::string_view /*value*/) {}

    virtual Permission NotificationPermission() { return Permission::Unknown; }
    virtual void RequestNotifications() {}
    /// Replaces an earlier one of that id.
    virtual void Schedule(std::string_view /*id*/, std::string_view /*title*/, std::string_view /*body*/,
                          std::int64_t /*seconds*/) {}
    virtual void Cancel(std::string_view /*id*/) {}

    virtual bool ShareAvailable() { return false; }
    /// Puts what the player sees into a file for other apps, with `text` where they take one.
    virtual engine::Routine ShareScreen(std::string text);

    static PlatformServices& Machine() {
        static PlatformServices machine;
        return machine;
    }
};

} // namespace presentation
