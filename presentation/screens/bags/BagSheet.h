#pragma once

#include "app/profile/ProfileData.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// A bag in the rack: its lock, its clock, the ways to hurry it.
class BagSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;

private:
    /// The lock or the running clock, and the key that starts it.
    void AddUnlock(Element& sheet, Element& info, const app::BagData& bag);
    void AddHurry(Element& sheet, const app::BagData& bag);
    void AddFinish(Element& row, const app::BagData& bag, bool isBesideVideo);
    void AddPractice(Element& sheet, Element& contents, const std::string& id);
};

} // namespace presentation
