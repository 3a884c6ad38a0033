/*
 * Caches finished texts by a key that spells out the request. The simple lookups go through
 * `Kept`, which has `Spell` write the key into the shared `_key`; `Joined` builds its own.
 */
#include "presentation/hud/skin/HudTexts.h"

#include <type_traits>

namespace presentation {

std::string_view HudTexts::T(std::string_view key) const {
    return Kept({"T", key}, [&] { return Loc::T(key); });
}

std::string_view HudTexts::InEnglish(std::string_view key) const {
    return Kept({"English", key}, [&] { return Loc::InEnglish(key); });
}

std::string_view HudTexts::Core(std::string_view english) const {
    return Kept({"Core", english}, [&] { return Loc::Core(english); });
}

std::string_view HudTexts::Joined(std::initializer_list<std::string_view> pieces) const {
    // The plus stands for the rule. Pieces need no separator, since the same row of letters gives
    // the same text.
    _key.assign(1, '+');
    for (const std::string_view piece : pieces) _key += piece;
    auto known = _texts.find(_key);
    if (known == _texts.end()) known = _texts.emplace(_key, _key.substr(1)).first;
    return known->second;
}

const std::string& HudTexts::Spell(std::initializer_list<TextArgument> from) const {
    const auto add = [&]<typename Value>(const Value& value) {
        if constexpr (std::is_same_v<Value, std::string_view>)
            _key += value;
        else
            _key.append(reinterpret_cast<const char*>(&value), sizeof value);
    };
    _key.clear();
    for (const TextArgument& part : from) {
        std::visit(add, part.Value());
        // Keeps {"ab", "c"} apart from {"a", "bc"}.
        _key += '\0';
    }
    return _key;
}

} // namespace presentation
