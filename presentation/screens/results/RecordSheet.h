#pragma once

#include "app/profile/ProfileData.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// All that the club has won, found and learned.
class RecordSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;

private:
    static void AddClub(Element& list, const app::ProfileData& profile);
    static void AddRecords(Element& list, const app::LifetimeStatsData& all);
};

} // namespace presentation
