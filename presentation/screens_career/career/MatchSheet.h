#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// A career match before it is played: rival, goals, what it pays.
class MatchSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
    void ShowFixture(const std::string& id);
    /// After the break between screens.
    void PlayFixture(const std::string& id);
};

} // namespace presentation
