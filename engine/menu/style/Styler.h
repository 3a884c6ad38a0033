#pragma once

#include <vector>

#include "engine/menu/Element.h"
#include "engine/menu/style/StyleSheet.h"

namespace engine::menu {

/// Gives the elements of a panel the styles that sheets and code ask for, and moves their transitions.
class Styler {
public:
    explicit Styler(Panel& panel);

    /// Of those that have asked for it.
    void RestyleTree();
    /// To this frame's time; false when all of them have ended.
    static bool MoveTransitions(Element& element);

private:
    struct Match {
        /// The lower is applied first.
        std::uint64_t Rank;
        const StyleSheet::Rule* Rule;
    };

    void Visit(Element& element, MarkFilter ancestors, bool isAsked);
    void FindMatches(const Element& element, const MarkFilter& ancestors);
    static bool Matches(const Selector& selector, const Element& element);
    Style Cascade(const Element& element) const;
    void Apply(Element& element, Style style);
    /// Keeps the value in `style` where it is, if it is to get there slowly.
    static void BeginTransition(Element& element, Moving what, Style& style);

    Panel& _panel;
    /// The built-in one, then those of the elements on the way down.
    std::vector<const StyleSheet*> _sheets;
    std::vector<Match> _matches;
};

} // namespace engine::menu
