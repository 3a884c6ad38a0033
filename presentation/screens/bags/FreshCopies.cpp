/*
 * Keeps count of the card copies gained from openings and tags the cards with them. Each noted
 * opening adds to the counts by comparing the current profile with the one before, and leaving the
 * club clears them.
 */
#include "presentation/screens/bags/FreshCopies.h"

#include "app/economy/CardCatalog.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

namespace {

constexpr double PopDelay = 120.0;
constexpr float PopFrom = 0.4f;

/// With the copy that became the first level.
std::int32_t CopiesOf(const app::CardStackData& stack) { return stack.Copies + (stack.Level > 0 ? 1 : 0); }

} // namespace

FreshCopies::FreshCopies(ApplicationShell& shell) : MenuScreen(shell), _place(shell.Session().Destination()) {}

void FreshCopies::OnRebuild() {
    const app::AppDestination place = Shell.Session().Destination();
    // The exchange stores the new place on every rebuild; only the step from the club to elsewhere
    // gets past this line.
    if (std::exchange(_place, place) != app::AppDestination::Club || place == app::AppDestination::Club) return;
    _copies.clear();
    _shown.clear();
}

void FreshCopies::NoteFreshCopies(const app::ProfileData& before) {
    for (const app::CardStackData& stack : Shell.Profile()->Cards) {
        const app::CardStackData* held = app::CardCatalog::FindStack(before, stack.CardId);
        // A new card at level 1 with 2 copies counts as 2 + 1 = 3. A card without a gain gets no
        // entry.
        const std::int32_t gained = CopiesOf(stack) - (held ? CopiesOf(*held) : 0);
        if (gained > 0) _copies[stack.CardId] += gained;
    }
}

void FreshCopies::FreshCopiesTag(Element& card, const std::string& cardId) {
    const auto fresh = _copies.find(cardId);
    if (fresh == _copies.end()) return;
    Label& tag = AppVisuals::Text(card, "+" + Loc::Amount(fresh->second), true);
    tag.AddClass("player-card-fresh").SetName("fresh-" + cardId);
    if (_shown.contains(cardId)) return;
    Ui.Pop(tag, PopDelay, PopFrom);
    // Noted by a timer on the tag, not while building, so later rebuilds show the tag without the
    // pop.
    tag.After(0.0, [this, cardId] { _shown.insert(cardId); });
}

} // namespace presentation
