#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The seven days of gifts, one for each day that the player comes back.
class DailyGiftSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
    /// Home may show the gift by itself now.
    void OfferDailyGift();

    void OnTick() override;
    void OnPaused(bool paused) override;

    /// What the week's last gift pays on top, if it was claimed today.
    static std::int32_t WeekGemsToday(const app::ProfileData& profile);

private:
    /// After so long away, the gift shows by itself once more.
    static constexpr std::int64_t ReturnSeconds = 30;

    void AddHead(Element& sheet, const app::ProfileData& profile);
    static void AddWeek(Element& sheet, const app::ProfileData& profile);
    void AddClaims(Element& sheet, const app::ProfileData& profile);
    void Claim(bool doubles);
    void ShowCollected(bool isDoubled);

    bool _isDue = false;
    /// The day on which it last opened by itself.
    std::string _shownDay;
    /// In 100 ns intervals; 0 while the player is here.
    std::int64_t _leftAt = 0;
};

} // namespace presentation
