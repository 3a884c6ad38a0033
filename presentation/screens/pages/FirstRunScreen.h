#pragma once

#include "app/profile/FirstRun.h"
#include "app/profile/matches/TimingLevels.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The three cards before a new player sees anything else.
class FirstRunScreen final : public MenuPage {
public:
    using MenuPage::MenuPage;

    void Build(Element& content) override;

private:
    enum class Step : std::uint8_t { Privacy, Difficulty, Controls };

    void BuildPrivacy();
    void BuildDifficulty();
    void BuildControls();
    void Show(Step step);
    void AcceptPrivacy();
    void Finish();

    // Picks are saved together, by the last card.
    Step _step = Step::Privacy;
    app::TimingLevel _level = app::FirstRun::RecommendedLevel;
    std::int32_t _controls = app::FirstRun::RecommendedControls;
};

} // namespace presentation
