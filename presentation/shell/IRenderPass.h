#pragma once

#include <exception>
#include <functional>

#include "app/profile/ProfileTypes.h"
#include "presentation/shell/services/ClubCloud.h"

namespace presentation {

/// Decides what the menus show, and builds it. It knows every screen; the shell, which all of them use, knows only
/// this.
class IRenderPass {
public:
    virtual ~IRenderPass() = default;

    /// Makes all screens, so that each has its time every frame.
    virtual void MakeScreens() = 0;
    /// Calls from within a pass, or from within `Together`, lead to a single pass afterwards.
    virtual void Render() = 0;
    virtual void Together(const std::function<void()>& work) = 0;
    /// The game could not be started at all.
    virtual void ShowBrokenStart(const std::exception& error) = 0;
    /// Before any club is open; `answer` hears once with which of the two the player goes on.
    virtual void AskForClub(const ClubCloud::TwoClubs& clubs, std::function<void(ClubCloud::Place)> answer) = 0;
    /// The screen shows what would be lost with it: something that the player enters, or a reward.
    virtual bool HoldsPlayer() const = 0;
    /// What stands on the screen now.
    virtual app::AppDestination Destination() const = 0;
};

} // namespace presentation
