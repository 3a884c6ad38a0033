#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <set>
#include <string>

#include "app/profile/ProfileData.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The copies that bags have just brought, marked on the cards of the club until the player has been there.
class FreshCopies final : public MenuScreen {
public:
    explicit FreshCopies(ApplicationShell& shell);

    void OnRebuild() override;
    /// After an opening is saved; `before` is the profile without it.
    void NoteFreshCopies(const app::ProfileData& before);
    /// Adds "+3" to a card's tile, if there is anything new.
    void FreshCopiesTag(Element& card, const std::string& cardId);

private:
    std::map<std::string, std::int32_t, std::less<>> _copies;
    /// Cards whose mark has popped up before the player's eyes.
    std::set<std::string, std::less<>> _shown;
    app::AppDestination _place;
};

} // namespace presentation
