#pragma once

#include <cstdint>
#include <string>

#include "app/catalogues/KitDefinition.h"
#include "app/catalogues/ShoeDefinition.h"
#include "engine/menu/ScrollView.h"
#include "presentation/shell/Fitting.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The club's kits, shoes, courts and balls: to wear, to try on, to buy. The team above shows at once what is tried on.
class DressingRoom final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    void OnRebuild() override;

    // --- For the club's screen. `space` is the part of it where the team shows.

    void ClubDressing(Element& panel, Element& space, bool shoes);
    void ClubCourt(Element& panel, Element& space);
    /// Opens the club's dressing room with nothing tried on.
    void OpenTab(Fitting::Tab tab);
    bool LooksAtBall() const { return _looksAtBall; }

    // --- For its tiles, known by their names

    /// Nothing is tried on any more.
    void TakeOff();
    /// What was bought is worn, not tried on. The week's look stays on while a part of it is missing.
    void NoteBought(const std::string& tile);
    void NoteTouched(const std::string& tile) { _focus = tile; }
    /// Ends the try-on of the week's look.
    void NoteLookTouched(const std::string& tile, bool isBall);

    // --- For the store

    /// To all kits, with the set's first one tried on unless the club has it.
    void OpenFitting(app::KitSet set);
    /// To the courts, with all of this week's look tried on.
    void OpenWeeklyTry();

private:
    using ScrollView = engine::menu::ScrollView;

    /// Which pieces are shown.
    enum class Chip : std::uint8_t { Mine, All, Earned };

    void DressingChips(Element& panel, bool shoes);
    void FillKits(Element& grid);
    void FillShoes(Element& grid);
    /// However small the screen is, and with so much room left below.
    static void KeepOneRow(ScrollView& list, Element& grid, float extra);
    /// To the tile that was touched last, once it is laid out.
    void ScrollToFocus(ScrollView& list);
    void EndWeeklyTry();
    void PreviewLabel(Element& space) const;
    void WeeklyTryBar(Element& panel);
    /// With what is to be seen there already chosen.
    void EnterClub();

    Chip _kits = Chip::Mine;
    Chip _shoes = Chip::Mine;
    /// The name of the tile to scroll to.
    std::string _focus;
    bool _looksAtBall = false;
    /// The bar of the week's look is gone; without its room the tiles would jump.
    bool _keepsBarRoom = false;
    /// Whose look is tried on.
    std::int32_t _triedWeek = 0;
};

} // namespace presentation
