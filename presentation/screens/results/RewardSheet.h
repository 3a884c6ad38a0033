#pragma once

#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// Where the gold of the last match came from.
class RewardSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;

private:
    static void AddGold(Element& sheet, const app::ProfileData& profile);
    static void AddBags(Element& sheet, const app::ProfileData& profile);
};

} // namespace presentation
