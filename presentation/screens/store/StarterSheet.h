#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The starter pack.
class StarterSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
};

} // namespace presentation
