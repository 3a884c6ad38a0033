#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string_view>

#include "app/economy/CardCatalog.h"
#include "app/economy/PlayerCards.h"
#include "engine/menu/Button.h"
#include "presentation/widgets/AppVisuals.h"

namespace presentation {

class ApplicationShell;

/// What screens are built of, besides `AppVisuals` and `AppArt`. Each piece is added to `parent`.
///
/// `marks` are a name and classes at once: "#claim-gift.dg-claim". A name with a dot or colon in it needs `SetName`.
class ShellBlocks {
public:
    using Element = engine::menu::Element;
    using Action = std::function<void()>;

    explicit ShellBlocks(ApplicationShell& shell) : _shell(shell) {}

    // --- Buttons. Each clicks aloud, and is the one that a sheet gives the focus back to.

    engine::menu::Button& Button(Element& parent, std::string_view marks, std::string_view text, Action action);
    /// The golden one.
    engine::menu::Button& Primary(Element& parent, std::string_view marks, std::string_view text, Action action);
    /// Without a key, as words that can be pressed.
    engine::menu::Button& TextLink(Element& parent, std::string_view marks, std::string_view text, Action action);
    engine::menu::Button& Quiet(Element& parent, std::string_view marks, std::string_view text, Action action);
    engine::menu::Button& RoundIcon(Element& parent, std::string_view marks, std::string_view art, Action action,
                                    const engine::Color& ink = engine::Color::White);
    /// The one way on: golden, with a painted face. A title that ends in "→" or "↻" gets that mark as a picture.
    engine::menu::Button& NavigationPrimary(Element& parent, std::string_view marks, std::string_view title,
                                            Action action);
    void NavigationPrimaryLabel(Element& button, std::string_view title);

    // --- Pieces

    /// An empty `art` is left out.
    Element& Chip(Element& parent, std::string_view text, std::string_view art,
                  const engine::Color& ink = AppVisuals::Gold);
    /// A bar at the screen's foot for what the player does next.
    Element& ActionDock();
    /// Grows from the size `from` and fades in, `delay` milliseconds after it is shown. Not with reduced motion.
    void Pop(Element& element, double delay, float from);

    // --- Sheets

    /// The frame of a sheet, which everything in it is added to. `close` replaces `ApplicationShell::CloseSheet`.
    Element& Sheet(std::string_view name, std::string_view title, Action close = {});
    /// Pages sideways: `step` hears 1 for the next one and -1 for the one before. `follow` moves with the finger.
    void SheetSwipe(Element& sheet, Element& follow, std::function<void(int)> step);

    // --- Pictures

    /// The face of an athlete of the club's team, from 0; `bust` shows more of the body.
    void FaceBackground(Element& element, int athlete, bool bust = false);
    /// For `AppArt`.
    static std::string_view CardSymbol(const app::CardDefinition& card);
    static std::string_view StatSymbol(app::PlayerStat stat);

    // --- The team behind the menus

    /// A finger that is drawn across this area turns the team.
    void TurnsTeam(Element& area);
    /// Where the club's picture stands: `open` in the club, else in the store.
    void TeamStage(Element& area, bool open);
    /// Puts the whole team into this band; `grounded` with its feet on the lower edge.
    void FitTeam(Element& band, bool grounded);

    /// "Audio/" + `name`, once.
    void PlaySound(std::string_view name, float volume);

private:
    ApplicationShell& _shell;
};

} // namespace presentation
