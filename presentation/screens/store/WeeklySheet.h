#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The week's look.
class WeeklySheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
};

} // namespace presentation
