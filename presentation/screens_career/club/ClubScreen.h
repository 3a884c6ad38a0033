#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The team with its cards, and the dressing room.
class ClubScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
    void Dress(Staging& staging) const override;
    /// How many cards could be raised now.
    static int UpgradesReady(const app::ProfileData& profile);
};

} // namespace presentation
