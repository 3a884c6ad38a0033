#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The card over a paused match or warm-up.
class PauseScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;

private:
    void AddScore(Element& body) const;
    /// The warm-up's exercise in place of a score.
    void AddDrill(Element& body) const;
    void AddSwitches(Element& body);
    void AddPages(Element& body);
    bool CanSkipTraining() const;
};

} // namespace presentation
