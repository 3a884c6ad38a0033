/*
 * Builds the closing page of the career from one profile: the static helpers only fill the element
 * they are given, while AddWaysOn and FinaleLink need the instance because their buttons navigate.
 */
#pragma once

#include "app/profile/ProfileData.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The finale after the last trophy.
class CareerCompleteScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;

private:
    static void AddTitles(Element& heading, const app::ProfileData& profile);
    static void AddFigures(Element& details, const app::ProfileData& profile);
    static void AddOffer(Element& earned, const app::ProfileData& profile);
    void AddWaysOn(bool canStartAgain);
    void FinaleLink(Element& links, std::string_view marks, std::string_view text, app::AppDestination leads);
};

} // namespace presentation
