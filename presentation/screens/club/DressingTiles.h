#pragma once

#include <functional>
#include <optional>
#include <string>

#include "app/catalogues/ClubLooks.h"
#include "app/catalogues/KitDefinition.h"
#include "app/catalogues/ShoeDefinition.h"
#include "engine/core/Color.h"
#include "presentation/shell/MenuScreen.h"

namespace presentation {

/// The tiles of the dressing room. A tap wears what the club owns and tries on the rest; what is tried on can be
/// bought, or shows the way to it.
class DressingTiles final : public MenuScreen {
public:
    using MenuScreen::MenuScreen;

    /// Of the eye that marks what is only tried on.
    static constexpr engine::Color TryingInk{1.0f, 0.82f, 0.25f, 1.0f};

    void KitCard(Element& grid, const app::KitDefinition& kit);
    /// In the colours that it has with that kit.
    void ShoeCard(Element& grid, const app::ShoeDefinition& shoe, const app::KitDefinition& wearing);
    void LookCard(Element& grid, const app::LookDefinition& look);

    /// Comes with the starter pack only.
    static bool StarterPiece(const app::KitDefinition& kit);
    static bool StarterPiece(const app::ShoeDefinition& shoe);

    static Element& LookArt(Element& parent, const app::LookDefinition& look);
    static std::string LookName(const app::LookDefinition& look);

private:
    /// What sets kits, shoes and looks apart.
    struct Trade;
    /// A tile's piece, whatever it is.
    struct Piece {
        const Trade& Kind;
        std::string Id;
        std::string Name;
        bool IsOwned;
        bool IsWorn;
        bool IsTried;
        bool IsStarter = false;
        /// In gems; none when it is not sold by itself.
        std::optional<std::int32_t> Price = {};
        /// How to earn it.
        std::string Hint = {};

        std::string TileName() const;
    };

    static const Trade Kits, Shoes, Looks;

    /// `addArt` puts its picture in.
    Button& AddTile(Element& grid, const Piece& piece, const std::function<void(Element&)>& addArt);
    /// What the player can do with it.
    void AddLine(Element& tile, const Piece& piece);
    void TileBuy(Element& tile, const Piece& piece);
    void StarterLine(Element& tile, bool isTried);
    static Element& LockLine(Element& tile, std::string_view hint);
    void Touch(const Piece& piece);
    void OpenStarterFromFitting();
};

} // namespace presentation
