#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Asks once whether usage and crashes may be told.
class ConsentCard final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;
    bool ConsentPending() const;

private:
    void Answer(bool shares);
};

} // namespace presentation
