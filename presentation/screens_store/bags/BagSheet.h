#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// A bag in the rack: its lock, its clock, the ways to hurry it.
class BagSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
};

} // namespace presentation
