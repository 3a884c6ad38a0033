#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "app/profile/ProfileData.h"
#include "base/Event.h"

namespace presentation {

/// The player's preferences, for whoever needs them. They live in the profile; without one, defaults in memory.
class GameSettings {
public:
    using Edit = std::function<void(app::PlayerPreferences&)>;
    using Source = std::function<std::shared_ptr<const app::PlayerPreferences>()>;
    /// Puts the change into the profile; false when it was refused.
    using Save = std::function<bool(const Edit&)>;
    using Binding = std::int64_t;

    /// As of the last refresh. Ask again each time.
    static const app::PlayerPreferences& Current();
    /// False when the change was refused; all is as before then.
    static bool Change(const Edit& change);
    /// After every refresh, and after a change without a profile.
    static base::Event<>& Changed();

    static Binding Bind(Source source, Save save);
    static bool Bound();
    static void Refresh();
    /// Does nothing once somebody else has bound his own.
    static void Unbind(Binding binding);
    /// Forgets the binding and all handlers.
    static void ResetStatics();

    /// Takes over, once, the switches that older versions kept in the device's preferences. False when that was done
    /// before.
    static bool ImportLegacy(app::PlayerPreferences& preferences);
    static void ForgetLegacy();
};

} // namespace presentation
