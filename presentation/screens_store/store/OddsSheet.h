#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// What a bag can hold, and how likely. The id is its type, with a context behind a ":" if there is one.
class OddsSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
};

} // namespace presentation
