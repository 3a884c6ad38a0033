#pragma once

#include <string>
#include <string_view>

#include "app/profile/ProfileData.h"
#include "presentation/shell/MenuScreen.h"

namespace app {
struct CareerFixture;
struct RewardPreview;
} // namespace app

namespace presentation {

/// A career match before it is played: rival, goals, what it pays. Also the way into a career match from anywhere.
class MatchSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
    void ShowFixture(const std::string& id);
    /// After the break between screens. A saved match comes first: then it leads home.
    void PlayFixture(const std::string& id);

private:
    void PlayFixtureNow(const std::string& id);
    static void AddRival(Element& sheet, const app::CareerFixture& fixture);
    static void AddGoals(Element& list, const app::CareerFixture& fixture, const app::RewardPreview& preview,
                         const app::ProfileData& profile);
    static void AddBags(Element& list, const app::RewardPreview& preview);
    void AddPlay(Element& sheet, const app::CareerFixture& fixture, const app::ProfileData& profile);

    std::string _fixture = "local-01";
};

} // namespace presentation
