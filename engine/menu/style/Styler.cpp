/*
 * Walks down the tree of a panel and gives a new style to each element that has asked for one, or
 * that lies below one that asked for its descendants. For such an element it gathers the matching
 * rules of all sheets in force there, lays their declarations over a default style from the lowest
 * rank to the highest, and compares the result with what is shown to start transitions. `_sheets`
 * works as a stack that follows the walk, and `_matches` is filled for one element and read before
 * the next. Motions begun here are later carried on by `MoveTransitions`.
 */
#include "engine/menu/style/Styler.h"

#include <algorithm>
#include <utility>

#include "engine/core/Time.h"
#include "engine/menu/Panel.h"
#include "engine/menu/style/Transition.h"

namespace engine::menu {

namespace {

/// Gives way to every other sheet, whatever the weights.
constexpr std::string_view BuiltInRules = R"(
    button { align-items: center; justify-content: center; text-align: center; }
    .scroll-content { flex-grow: 1; }
    slider { flex-direction: row; align-items: center; min-height: 44px; }
    .slider-track { flex-grow: 1; height: 8px; margin: 0 14px; border-radius: 4px; background-color: #00000066; }
    .slider-fill { height: 100%; border-radius: 4px; background-color: #ffffff99; }
    .slider-handle { position: absolute; top: -7px; width: 22px; height: 22px; border-radius: 11px;
                     background-color: #fff; translate: -50% 0; }
    field { min-height: 44px; justify-content: center; white-space: nowrap; overflow: hidden; }
    .field-caret { position: absolute; width: 2px; }
)";

const StyleSheet& BuiltInSheet() {
    static const StyleSheet sheet(BuiltInRules);
    return sheet;
}

void Assign(Style& style, const std::vector<Declaration>& declarations) {
    for (const Declaration& declaration : declarations)
        std::visit([&](const auto& assignment) { style.*assignment.Member = assignment.Value; }, declaration);
}

} // namespace

// The built-in sheet must stay at place 0, by which `FindMatches` knows it.
Styler::Styler(Panel& panel) : _panel(panel), _sheets{&BuiltInSheet()} {}

void Styler::RestyleTree() { Visit(_panel.Root(), {}, false); }

// `ancestors` is a copy for each call, so the marks of one child do not reach its siblings.
void Styler::Visit(Element& element, MarkFilter ancestors, bool isAsked) {
    for (const auto& sheet : element._sheets) _sheets.push_back(sheet.get());
    // The exchange stands first so that the flag is cleared even when `isAsked` is already true.
    if (std::exchange(element._needsStyle, false) || isAsked) {
        FindMatches(element, ancestors);
        Apply(element, Cascade(element));
    }
    // Read only after the element has had its own turn, as this request concerns just those below
    // it.
    isAsked = std::exchange(element._descendantsNeedStyle, false) || isAsked;
    for (const Mark mark : element._marks) ancestors.Add(mark);
    for (const auto& child : element._children) Visit(*child, ancestors, isAsked);
    // Takes off what was pushed above, so the element's own list must not change during the walk.
    _sheets.resize(_sheets.size() - element._sheets.size());
}

void Styler::FindMatches(const Element& element, const MarkFilter& ancestors) {
    _matches.clear();
    for (std::uint64_t sheet = 0; sheet < _sheets.size(); ++sheet)
        for (const Mark mark : element._marks)
            for (const std::size_t number : _sheets[sheet]->RulesFor(mark)) {
                const StyleSheet::Rule& rule = _sheets[sheet]->Rules()[number];
                // The filter is a quick first test that can only rule out. `Matches` decides.
                if (!ancestors.MayHoldAll(rule.Selector.Ancestors) || !Matches(rule.Selector, element)) continue;
                const std::uint64_t weight = sheet == 0 ? 0 : rule.Selector.Weight;
                // Weight counts first, then the depth of the sheet, then the place in it: weight
                // 2, sheet 1 and rule 5 give 2 * 2^32 + 2^24 + 5. This holds for up to 256 sheets
                // in force and 2^24 rules in each; beyond that the parts would run into each
                // other.
                _matches.push_back({weight << 32 | sheet << 24 | number, &rule});
            }
    std::ranges::sort(_matches, {}, &Match::Rank);
}

// The first step is for the element, the others for ancestors further and further up, with gaps
// allowed. Taking the nearest fitting ancestor leaves the most of them for the remaining steps, so
// there is no need to go back and try another.
bool Styler::Matches(const Selector& selector, const Element& element) {
    if (!element.HasAll(selector.Steps.front())) return false;
    auto step = selector.Steps.begin() + 1;
    for (const Element* above = element._parent; above && step != selector.Steps.end(); above = above->_parent)
        if (above->HasAll(*step)) ++step;
    return step == selector.Steps.end();
}

// Starts from a default style, so a property that no rule sets any more falls back. What is
// declared on the element comes last and beats every sheet.
Style Styler::Cascade(const Element& element) const {
    Style style;
    for (const Match& match : _matches) Assign(style, match.Rule->Declarations);
    Assign(style, element._declared);
    return style;
}

void Styler::Apply(Element& element, Style style) {
    if (element._firstStyled == 0) element._firstStyled = _panel._step;
    // In the step of its first styling an element takes its values at once, as there is nothing
    // shown yet to move from.
    if (element._firstStyled != _panel._step) {
        for (std::size_t what = 0; what < style.Transitions.size(); ++what)
            BeginTransition(element, static_cast<Moving>(what), style);
        auto& inMotion = _panel._inMotion;
        if (!element._motions.empty() && std::ranges::find(inMotion, Hold(element)) == inMotion.end())
            inMotion.push_back(Hold(element));
    }
    // Transitions must have been begun by now, since they read the shown values from `_style`.
    // After the swap `style` holds the old one.
    std::swap(element._style, style);
    element._layout.Restyle(style, element._style);
    element.OnRestyled(style);
}

void Styler::BeginTransition(Element& element, Moving what, Style& style) {
    auto& motions = element._motions;
    const Vec4 shown = NumbersOf(element._style, what), wanted = NumbersOf(style, what);
    const auto running = std::ranges::find(motions, what, &Element::Motion::What);
    // A motion already on its way to the same goal keeps its clock. With a new goal it is replaced
    // by one from the value shown now: opacity caught at 0.4 on its way to 1 turns back from 0.4,
    // without a jump.
    if (running == motions.end() || running->To != wanted) {
        if (running != motions.end()) motions.erase(running);
        const Transition& timing = style.Transitions[static_cast<std::size_t>(what)];
        if (timing.Seconds <= 0.0f || shown == wanted) return;
        motions.push_back({what, timing, shown, wanted, Time::NowExact()});
    }
    SetNumbers(style, what, shown);
}

bool Styler::MoveTransitions(Element& element) {
    const auto progress = [](const Element::Motion& motion) {
        // Below 0 during the delay, where `Eased` holds the start. With a delay of 0.5 and a
        // length of 2 seconds, 1.5 seconds after the start give 0.5. The length is above 0, as
        // `BeginTransition` starts no other motion.
        return (static_cast<float>(Time::NowExact() - motion.Start) - motion.Timing.Delay) / motion.Timing.Seconds;
    };
    for (const Element::Motion& motion : element._motions)
        SetNumbers(element._style, motion.What,
                   Between(motion.What, motion.From, motion.To, Eased(motion.Timing.Curve, progress(motion))));
    std::erase_if(element._motions, [&](const Element::Motion& motion) { return progress(motion) >= 1.0f; });
    return !element._motions.empty();
}

} // namespace engine::menu
