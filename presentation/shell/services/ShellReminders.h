#pragma once

namespace app {
struct ProfileData;
}

namespace presentation {

/// Brings the player back when something waits: a bag that has opened, or the next day's gift.
class ShellReminders {
public:
    /// When the app goes to the background.
    static void Schedule(const app::ProfileData& profile);
};

} // namespace presentation
