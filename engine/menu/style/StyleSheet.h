#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/menu/style/Selector.h"
#include "engine/menu/style/Style.h"

namespace engine::menu {

/// Rules in a part of CSS. The heavier selector wins, and of equal ones the later. The properties are listed in
/// StyleProperties.cpp; `font-family: Name` is the font "Fonts/Name", `url("UiArt/star.png")` the picture "UiArt/star".
class StyleSheet {
public:
    struct Rule {
        menu::Selector Selector;
        std::vector<Declaration> Declarations;
    };
    /// What could not be read, and was left out.
    struct Mistake {
        int Line = 0;
        std::string Text;
    };

    explicit StyleSheet(std::string_view text);
    /// The file `path`.css among the resources, read once; its mistakes are logged. Null when missing.
    static std::shared_ptr<const StyleSheet> Load(std::string_view path);

    const std::vector<Mistake>& Mistakes() const { return _mistakes; }
    /// In the order of the text, one for each selector.
    const std::vector<Rule>& Rules() const { return _rules; }
    /// The numbers of the rules that are worth trying on an element with this mark. Each rule has one mark.
    std::span<const std::size_t> RulesFor(Mark mark) const;

private:
    class Reader;

    std::vector<Rule> _rules;
    std::unordered_map<Mark, std::vector<std::size_t>> _rulesByMark;
    std::vector<Mistake> _mistakes;
};

} // namespace engine::menu
