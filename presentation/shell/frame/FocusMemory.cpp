#include "presentation/shell/frame/FocusMemory.h"

#include <algorithm>

namespace presentation {
namespace {

/// Most pages have one, but whoever has gone back does not want to go farther.
constexpr std::string_view WayBack = "/header-back/";

/// A control may have moved to another part of its screen; or it is gone, and what it lay in is still there.
engine::menu::Element* FindUsable(engine::menu::Element& screen, std::string_view path) {
    const std::vector<engine::menu::Element*> elements = screen.FindAll();
    for (; !path.empty(); path.remove_prefix(std::min(path.find('/', 1), path.size()))) {
        const auto isMeant = [path](const engine::menu::Element* element) {
            const bool isThere =
                element->Name().empty() ? element->Path() == path : path.starts_with("/" + element->Name() + "/");
            return isThere && element->IsFocusable() && element->IsEnabledInTree();
        };
        if (const auto found = std::ranges::find_if(elements, isMeant); found != elements.end()) return *found;
    }
    return nullptr;
}

} // namespace

void FocusMemory::Remember(const engine::menu::Panel& panel, const std::string& place) {
    if (!panel.ShowsFocus()) return _way.clear();
    auto step = std::ranges::find(_way, place, &Step::Place);
    if (step == _way.end()) step = _way.insert(step, {place, {}});
    _way.erase(step + 1, _way.end());
    if (panel.Focused()) step->Control = panel.Focused()->Path();
}

void FocusMemory::Restore(Element& screen, const std::string& place) const {
    if (_way.empty()) return;
    const std::string& pressed = _way.back().Control;
    const auto earlier = std::ranges::find(_way, place, &Step::Place);
    Element* control = pressed.starts_with(WayBack) ? nullptr : FindUsable(screen, pressed);
    if (!control && earlier != _way.end()) control = FindUsable(screen, earlier->Control);
    if (!control) return;
    control->ScrollIntoView();
    control->Focus();
}

} // namespace presentation
