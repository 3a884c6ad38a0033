#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Asks before a saved match is thrown away.
class DiscardSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
};

} // namespace presentation
