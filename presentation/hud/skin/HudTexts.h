#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <unordered_map>

#include "presentation/text/Loc.h"

namespace presentation {

/// `Loc` for what is drawn in every frame: each text is made once, and asking again allocates nothing. What it returns
/// is good until the next `Clear`.
class HudTexts {
public:
    void Clear() { _texts.clear(); }
    bool Crowded() const { return _texts.size() > 2048; }

    std::string_view T(std::string_view key) const;
    std::string_view InEnglish(std::string_view key) const;
    std::string_view Core(std::string_view english) const;
    template <typename... Args>
    std::string_view F(std::string_view key, const Args&... args) const {
        return Kept({"F", key, args...}, [&] { return Loc::F(key, args...); });
    }
    /// The pieces in a row.
    std::string_view Joined(std::initializer_list<std::string_view> pieces) const;

    /// What `make` gives, which must depend on nothing but the language and `from`. The first of `from` names the rule.
    template <typename Make>
    std::string_view Kept(std::initializer_list<TextArgument> from, const Make& make) const {
        if (const auto known = _texts.find(Spell(from)); known != _texts.end()) return known->second;
        // `make` may ask for other texts.
        std::string key = _key;
        std::string text = make();
        return _texts.emplace(std::move(key), std::move(text)).first->second;
    }

private:
    const std::string& Spell(std::initializer_list<TextArgument> from) const;

    mutable std::string _key;
    mutable std::unordered_map<std::string, std::string> _texts;
};

} // namespace presentation
