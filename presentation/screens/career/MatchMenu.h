#pragma once

#include <functional>
#include <string_view>

#include "engine/menu/Element.h"

namespace presentation {

class ApplicationShell;

/// The plain sheet that covers a paused match.
class MatchMenu {
public:
    using Element = engine::menu::Element;

    /// Returns the list that its content goes into.
    static Element& Sheet(ApplicationShell& shell, std::string_view name, std::string_view title,
                          std::function<void()> close);
    /// A line with a symbol.
    static Element& Fact(Element& parent, std::string_view text, std::string_view symbol);
    /// Plays on, unless a save that failed holds the match.
    static void Resume(ApplicationShell& shell);
};

} // namespace presentation
