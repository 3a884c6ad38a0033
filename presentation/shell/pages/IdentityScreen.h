#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The club's name, crest and team.
class IdentityScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
    /// Begins with what the club has, and makes it the open page without building it. `offer` is the one time that the
    /// game asks by itself.
    void OpenIdentity(bool offer);
};

} // namespace presentation
