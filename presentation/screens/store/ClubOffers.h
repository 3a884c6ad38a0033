#pragma once

#include "app/profile/ProfileData.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Offers that open by themselves on the home screen, each once. Keeps the look of the week in the profile, too.
class ClubOffers final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    void OnRebuild() override { _isPinDue = true; }
    void OnTick() override;

private:
    /// Once chosen, it stays for the week whatever the player buys.
    void PinTheWeek();
    /// Home is shown and wants nothing else of the player.
    bool IsHomeIdle(const app::ProfileData& profile) const;
    /// False when there is none that was not shown before.
    bool ShowTrophyOffer(const app::ProfileData& profile);
    void ShowStarter(const app::ProfileData& profile);

    bool _isPinDue = false;
};

} // namespace presentation
