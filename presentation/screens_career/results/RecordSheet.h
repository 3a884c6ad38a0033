#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// All that the club has won, found and learned.
class RecordSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
};

} // namespace presentation
