#pragma once

#include <optional>

#include "app/profile/ProfileData.h"
#include "presentation/shell/MenuScreen.h"

namespace app {
struct CareerFixture;
}

namespace presentation {

/// The ladder of the three leagues, one at a time: its progress, what comes next, all its matches, and the way to the
/// other leagues.
class CareerScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
    /// The league of the next fixture is shown again, wherever the player had looked.
    void ShowNextLeague() { _chosenLeague.reset(); }

private:
    int LeagueInView(const app::ProfileData& profile) const;
    void AddHead(Element& list, const app::ProfileData& profile, int league);
    void AddWhatComesNext(Element& list, const app::ProfileData& profile, int league);
    void AddFixtures(Element& list, const app::ProfileData& profile, int league);
    void CareerFixtureRow(Element& list, const app::ProfileData& profile, const app::CareerFixture& fixture);
    void CareerLeagueRow(Element& list, const app::ProfileData& profile, int league);

    /// Where the player looks; none follows the next fixture.
    std::optional<int> _chosenLeague;
};

} // namespace presentation
