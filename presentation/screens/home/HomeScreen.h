#pragma once

#include <string>

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The club's team in its gym, and everything that a player does every day.
class HomeScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
    void OnTick() override;
    void OnFocusGained() override { RefreshRewardDay(); }

private:
    /// The day where the player is, and by the trusted time.
    struct Days {
        std::string Local, Trusted;

        bool operator==(const Days&) const = default;
    };

    void AddPrimary(Element& dock, const app::ProfileData& profile);
    Button& HomePrimary(Element& dock, std::string_view marks, std::string_view title, std::function<void()> action);
    void AddDailyBadge(Button& button, const app::ProfileData& profile) const;
    void AddModes(Element& dock, const app::ProfileData& profile);
    void AddTimingLevel(Element& content, const app::ProfileData& profile);
    /// What was built counts for one day only.
    void RefreshRewardDay();
    Days Today() const;

    Days _builtFor;
    float _nextDayCheck = 0.0f;
};

} // namespace presentation
