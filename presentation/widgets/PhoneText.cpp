/*
 * Settles which language the game speaks and makes `Loc` use it. `Apply` takes a developer's
 * override first, and otherwise lets `PhoneLanguages` weigh the player's choice against the
 * phone's tags. Those tags come from the platform, or from ICU's default locale when the platform
 * gives none. `Apply` calls `Initialise` itself, so `Loc` has its source of tables before a
 * language is asked for.
 */
#include "presentation/widgets/PhoneText.h"

#include <unicode/locid.h>

#include <utility>

#include "base/Text.h"
#include "engine/platform/Application.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Resources.h"
#include "presentation/services/DevOptions.h"
#include "presentation/text/Loc.h"

using engine::Log;

namespace presentation {
namespace {

std::optional<std::string> ReadTable(std::string_view locale) {
    const auto text = engine::Resources::Load<const std::string>("Text/" + std::string(locale));
    return text ? std::optional(*text) : std::nullopt;
}

void ReportMissing() {
    std::string keys;
    for (const std::string& key : Loc::Missing()) keys += (keys.empty() ? "" : ", ") + key;
    if (!Loc::Missing().empty()) Log::Warning("[Brimvale text] keys missing from en.txt: " + keys);
}

// A given option wins over the preview file, even when it is empty. An empty result means no
// override.
std::string Override() {
    if (const auto asked = DevOptions::Value("-brimvale-locale", "BRIMVALE_LOCALE")) return *asked;
    return std::string(base::Trim(DevOptions::PreviewFile("locale.txt").value_or("")));
}

// The platform may have no reader, and reading may throw. Both end as an empty string, which sends
// `PhonePreferred` to the process's locale instead of stopping the start.
std::string TagsOfThePhone() {
    try {
        const auto& read = engine::Platform::Current().ReadLanguageTags;
        return read ? read() : std::string();
    } catch (const std::exception& error) {
        Log::Warning(std::string("[Brimvale] The phone's languages could not be read: ") + error.what());
        return {};
    }
}

std::string TagOfTheProcess() {
    UErrorCode error = U_ZERO_ERROR;
    return icu::Locale::getDefault().toLanguageTag<std::string>(error);
}

} // namespace

void PhoneText::Initialise() {
    static bool initialised = false;
    if (std::exchange(initialised, true)) return;
    Loc::SetSource(ReadTable);
    Loc::Reset();
    engine::Application::Quitting().Add(ReportMissing).Forever();
}

std::string PhoneText::Apply(std::string_view chosen) {
    Initialise();
    std::string locale = Override();
    if (locale.empty()) locale = PhoneLanguages::Resolve(chosen, PhonePreferred());
    if (!Loc::Use(locale)) Log::Warning("[Brimvale] No text for locale '" + locale + "', using English.");
    if (!Loc::Problem().empty()) Log::Warning("[Brimvale] " + Loc::Problem());
    // Returns what `Loc` really uses, which can differ from the locale asked for.
    return Loc::Locale();
}

std::vector<std::string> PhoneText::PhonePreferred() {
    std::string tags = TagsOfThePhone();
    if (tags.empty()) tags = TagOfTheProcess();
    // Begins with one empty entry so that `back()` is valid from the first letter. "de-DE,en"
    // gives "de-DE" and "en"; no tags at all give a single empty entry. Spaces are kept.
    std::vector<std::string> preferred(1);
    for (const char letter : tags) {
        if (letter == ',')
            preferred.emplace_back();
        else
            preferred.back() += letter;
    }
    return preferred;
}

// Looks at the phone alone, without the override or the player's choice.
std::string PhoneText::PhoneLocale() { return PhoneLanguages::Pick(PhonePreferred()); }

} // namespace presentation
