#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// A set of kits that is on offer this week. The id is the set's name.
class SetOfWeekSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
};

} // namespace presentation
