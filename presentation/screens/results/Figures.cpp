/*
 * Small builders that lay out numbers with their labels, and formatters for the values in them.
 * Each builder makes one row in the given parent and fills it in reading order, so the order of
 * calls is the order on screen.
 */
#include "presentation/screens/results/Figures.h"

#include "base/Numbers.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/AppVisuals.h"

namespace presentation::Figures {

// The symbol also decides the look: only a stat with one gets the tile class. The value comes
// before the label, the reverse of RecordRow.
void Stat(Element& parent, std::string_view label, std::string_view value, std::string_view symbol) {
    Element& stat = AppVisuals::Row(parent, "stat");
    if (!symbol.empty()) stat.AddClass("stat-tile").Add<AppArt>({}, symbol, AppVisuals::Gold);
    AppVisuals::Text(stat, value, true);
    AppVisuals::Text(stat, label, false).AddClass("small");
}

void RecordRow(Element& parent, std::string_view label, std::string_view value) {
    Element& row = AppVisuals::Row(parent, "record-row");
    AppVisuals::Text(row, label, false);
    AppVisuals::Text(row, value, true);
}

// Returns the row so that a caller can add more to it after the tail.
Element& PanelHead(Element& panel, std::string_view symbol, std::string_view title, std::string_view tail) {
    Element& head = AppVisuals::Row(panel, "panel-head");
    if (!symbol.empty()) head.Add<AppArt>({}, symbol, AppVisuals::Gold);
    AppVisuals::Text(head, title, true).AddClass("panel-title");
    if (!tail.empty()) AppVisuals::Text(head, tail, true).AddClass("panel-tail");
    return head;
}

std::string OutOf(int part, int whole) { return Loc::Amount(part) + " / " + Loc::Amount(whole); }

// Rounds before the cast, which alone would cut the fraction off and show 12.7 as 12.
std::string Seconds(float seconds) {
    return Loc::F("progress.seconds", static_cast<int>(base::RoundHalfEven(seconds)));
}

} // namespace presentation::Figures
