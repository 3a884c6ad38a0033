#pragma once

#include <functional>
#include <string_view>

#include "presentation/shell/MenuScreen.h"
#include "presentation/shell/services/ClubCloud.h"

namespace presentation {

/// Asks with which of two clubs the player goes on, before either is opened.
class TwoClubsCard final : public MenuPage {
public:
    using MenuPage::MenuPage;
    using Answer = std::function<void(ClubCloud::Place)>;

    void Ask(const ClubCloud::TwoClubs& clubs, Answer answer);
    /// Until the answer, which is given once.
    bool IsAsking() const { return _answer != nullptr; }
    void Build(Element& content) override;

private:
    void AddClub(Element& list, const app::ProfileData& club, ClubCloud::Place place);

    ClubCloud::TwoClubs _clubs;
    /// The player has answered, but the cloud has another copy by now.
    bool _hasChanged = false;
    Answer _answer;
};

} // namespace presentation
