/*
 * Saves how far the named lists of a screen are scrolled and sets the same offsets on a screen
 * built anew.
 */
#include "presentation/shell/frame/ScrollMemory.h"

#include "engine/menu/ScrollView.h"

namespace presentation {
namespace {

using engine::menu::ScrollView;

// Place "club" and list "roster" give "club:roster".
std::string KeyOf(const ScrollView& list, std::string_view place) {
    return std::string(place).append(":").append(list.Name());
}

} // namespace

void ScrollMemory::Remember(Element& screen, std::string_view place, bool sheetStays) {
    for (ScrollView* list : screen.FindAll<ScrollView>()) {
        // Nameless lists of one place would all share a single key.
        if (list->Name().empty()) continue;
        if (list->FindAbove(".sheet") && !sheetStays)
            _offsets.erase(KeyOf(*list, place));
        else
            _offsets[KeyOf(*list, place)] = list->Offset();
    }
}

void ScrollMemory::Restore(Element& screen, std::string_view place) const {
    // Lists that are unknown or were left at 0 stay as they were built.
    for (ScrollView* list : screen.FindAll<ScrollView>())
        if (const auto known = _offsets.find(KeyOf(*list, place)); known != _offsets.end() && known->second > 0.0f)
            list->SetOffset(known->second);
}

} // namespace presentation
