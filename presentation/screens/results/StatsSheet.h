#pragma once

#include "app/profile/career/NextStepAdvisor.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The figures of the last match, with its goals and advice.
class StatsSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;

private:
    static void AddFigures(Element& list, const app::MatchResultData& result);
    static void AddGoals(Element& list, const app::ProfileData& profile);
    /// For a loss: what would help.
    void AddNextSteps(Element& list, const app::ProfileData& profile);
    void AddStepPanel(Element& list, const std::vector<app::NextStep>& steps);
    void TakeStep(app::NextStepKind kind);
};

} // namespace presentation
