#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Helps when the wallet cannot pay. The id says for what, as "kit:harbor".
class ShortSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
};

} // namespace presentation
