#pragma once

#include <string_view>

#include "presentation/shell/MenuScreen.h"

namespace app {
struct CardDefinition;
}

namespace presentation {

/// What the club's first tab lists: how good the team is, and all its cards.
class ClubTeam final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    void ClubSections(Element& list);

private:
    void TeamSummary(Element& parent);
    /// With how many of these cards could be raised now.
    void SectionHead(Element& list, std::string_view title, bool ofPlayers);
    void AddPlayers(Element& list);
};

} // namespace presentation
