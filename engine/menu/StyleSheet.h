#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/menu/Selector.h"
#include "engine/menu/Style.h"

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
    /// Appends the rules whose selector ends in this mark, unsorted; the later rule has the higher address.
    void CollectRules(Mark mark, std::vector<const Rule*>& rules) const;

private:
    std::vector<Rule> _rules;
    std::unordered_map<Mark, std::vector<std::size_t>> _rulesByMark;
    std::vector<Mistake> _mistakes;
};

} // namespace engine::menu
