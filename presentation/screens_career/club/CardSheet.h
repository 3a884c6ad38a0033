#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// A card of tactics, training or a player, with its next level.
class CardSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
};

} // namespace presentation
