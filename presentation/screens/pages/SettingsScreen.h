#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// All that a player can set, in a paused match too.
class SettingsScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;

private:
    void AddGameplay(Element& content);
    void AddSound(Element& content);
    void AddCamera(Element& content);
    void AddHelp(Element& content);
};

} // namespace presentation
