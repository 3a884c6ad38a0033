#pragma once

#include "engine/menu/Scheduled.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The reel that draws a rival and starts the match by itself.
class QuickMatchSheet final : public MenuSheet {
public:
    using MenuSheet::MenuSheet;

    void Build(const std::string& id) override;
    /// Draws a rival and shows how; nothing while it is open.
    void OpenQuickMatch();
    /// `isNew` spins the reel.
    void ShowPreparedQuickMatch(bool isNew);
    void OnSheetClosed() override { StopQuickAnimation(); }
    /// Neither the reel nor the start that follows it goes on.
    void StopQuickAnimation();

private:
    /// What the reel moves and then fills in. Its elements live as long as the sheet's schedule.
    struct Reel {
        Element& Row;
        Label& Rival;
        Label& Trait;
        std::string RivalName;
        std::string TraitLine;
        /// The cell that it stops at.
        int Landing;

        void Place(float cell) const;
    };

    Element& AddScrim();
    Reel AddReel(Element& card, const std::string& drawn);
    void Spin(Element& scrim, const Reel& reel);
    void Land(Element& scrim, const Reel& reel);

    /// The next sheet that is shown spins its reel.
    bool _spins = false;
    engine::menu::Scheduled _turning;
    engine::menu::Scheduled _start;
};

} // namespace presentation
