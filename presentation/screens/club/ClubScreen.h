#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

enum class ClubShot : std::int32_t;

/// The team with its cards, and the dressing room: a panel of tabs over the team's live picture.
class ClubScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
    void Dress(Staging& staging) const override;
    /// How many cards could be raised now.
    static int UpgradesReady(const app::ProfileData& profile);

private:
    Element& AddStage();
    ClubShot Shot() const;
    /// The scene shows through it; with the screen's title.
    Element& AddSpace(Element& page);
    void AddTabs(Element& panel);
};

} // namespace presentation
