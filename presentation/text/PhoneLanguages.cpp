/*
 * Chooses one of the offered languages for a player. Resolve keeps an explicit choice if it is
 * offered; otherwise Pick goes through the preferred tags in order and lets Match compare each
 * with the offer. Part and ChineseScript take the tags apart for that, in lower case, so spelling
 * such as "PT_br" does not matter.
 */
#include "presentation/text/PhoneLanguages.h"

#include <algorithm>

#include "base/Text.h"

namespace presentation {

namespace {

constexpr std::pair<std::string_view, std::string_view> NativeNames[] = {
    {"en", "English"},       {"es", "Español"},          {"pt-BR", "Português (Brasil)"},
    {"fr", "Français"},      {"de", "Deutsch"},          {"it", "Italiano"},
    {"nl", "Nederlands"},    {"pl", "Polski"},           {"tr", "Türkçe"},
    {"ru", "Русский"},       {"id", "Bahasa Indonesia"}, {"vi", "Tiếng Việt"},
    {"th", "ไทย"},           {"ja", "日本語"},           {"ko", "한국어"},
    {"zh-Hans", "简体中文"}, {"zh-Hant", "繁體中文"},    {"pseudo", "[Ƥšéûđö]"},
};

/// Empty when no offered tag passes the test.
template <typename Test>
std::string FirstOffered(std::span<const std::string_view> offered, Test test) {
    const auto found = std::find_if(offered.begin(), offered.end(), test);
    return found == offered.end() ? std::string{} : std::string(*found);
}

std::string Match(const std::string& tag, std::span<const std::string_view> offered) {
    const auto isTag = [&](std::string_view offer) { return base::Lower(offer) == base::Lower(tag); };
    // The full tag is tried first, so "pt-BR" is not lost to a plain "pt" that stands earlier in
    // the offer. After that the language alone decides: "es-MX" finds "es".
    if (std::string same = FirstOffered(offered, isTag); !same.empty()) return same;

    std::string language = PhoneLanguages::Part(tag, 0);
    // The older code for Indonesian.
    if (language == "in") language = "id";
    if (language == "zh") {
        // Chinese is matched by script, so "zh-TW" looks for "zh-Hant". If that is not offered,
        // the result is empty and the next wish is tried, instead of showing the other script.
        const std::string chinese = base::Lower("zh-" + std::string(PhoneLanguages::ChineseScript(tag)));
        return FirstOffered(offered, [&](std::string_view offer) { return base::Lower(offer) == chinese; });
    }
    return FirstOffered(offered, [&](std::string_view offer) { return PhoneLanguages::Part(offer, 0) == language; });
}

} // namespace

std::string PhoneLanguages::NativeName(std::string_view locale) {
    for (const auto& [tag, name] : NativeNames)
        if (tag == locale) return std::string(name);
    return std::string(locale);
}

std::string PhoneLanguages::Resolve(std::string_view chosen, const std::vector<std::string>& preferred,
                                    std::span<const std::string_view> offered) {
    const bool isOffered = std::find(offered.begin(), offered.end(), chosen) != offered.end();
    return isOffered && !chosen.empty() ? std::string(chosen) : Pick(preferred, offered);
}

std::string PhoneLanguages::Pick(const std::vector<std::string>& preferred, std::span<const std::string_view> offered) {
    for (const std::string& wish : preferred) {
        std::string tag(base::Trim(wish));
        if (tag.empty()) continue;
        std::replace(tag.begin(), tag.end(), '_', '-');
        if (std::string match = Match(tag, offered); !match.empty()) return match;
    }
    // Returned without a look at the offer, even when that is empty.
    return "en";
}

// Counts from 0: part 2 of "zh-Hant-TW" is "tw". An index beyond the last part gives an empty
// text.
std::string PhoneLanguages::Part(std::string_view tag, std::size_t index) {
    for (; index > 0; --index) {
        const std::size_t hyphen = tag.find('-');
        if (hyphen == tag.npos) return {};
        tag.remove_prefix(hyphen + 1);
    }
    return base::Lower(tag.substr(0, tag.find('-')));
}

std::string_view PhoneLanguages::ChineseScript(std::string_view tag) {
    std::string_view script;
    for (std::size_t i = 1; i <= static_cast<std::size_t>(std::count(tag.begin(), tag.end(), '-')); ++i) {
        const std::string part = Part(tag, i);
        if (part == "hant") return "Hant";
        if (part == "hans") return "Hans";
        // A region is only remembered, because a script named later in the tag outranks it.
        // "zh-HK" gives "Hant", "zh-Hans-HK" gives "Hans", and a bare "zh" ends as "Hans".
        if (part == "tw" || part == "hk" || part == "mo") script = "Hant";
    }
    return script.empty() ? "Hans" : script;
}

} // namespace presentation
