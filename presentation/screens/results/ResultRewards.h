#pragma once

#include <string>
#include <string_view>

#include "app/profile/ProfileData.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// What the last match earned, on the results screen: gold, gems and bags, why a bag did not come, and the video that
/// doubles it.
class ResultRewards final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    void Build(Element& content);
    void OfferDouble(Element& dock);

private:
    /// A kind of reward on the panel.
    struct Tile {
        std::string Art;
        int Amount;
        std::string Name;
        std::string Note;
    };

    void AddGold(Button& tiles, const app::MatchResultData& result, int gold, bool isAlone);
    static Label& AddTile(Element& tiles, const Tile& tile);
    static void AddStatus(Element& panel, const app::ProfileData& profile);
    void CountUp(Label& label, int total);

    /// The match whose gold has been counted up before the player's eyes.
    std::string _countedFor;
};

} // namespace presentation
