#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The figures of the last match, with its goals and advice.
class StatsSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
};

} // namespace presentation
