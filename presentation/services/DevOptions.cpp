/*
 * Looks up a run's options in the program's arguments and, where the caller names a variable, in
 * the environment. Arguments are compared as whole words, case included. The table of options
 * serves the help text alone; the lookups take their names from the callers.
 */
#include "presentation/services/DevOptions.h"

#include <algorithm>
#include <cstdlib>
#include <iomanip>
#include <sstream>

#include "engine/platform/Platform.h"

namespace presentation {
namespace {

// A null name gives nothing, since getenv must not be called with one. A variable that is set but
// empty still counts as a value.
std::optional<std::string> Environment(const char* name) {
    const char* value = name ? std::getenv(name) : nullptr;
    return value ? std::optional<std::string>(value) : std::nullopt;
}

constexpr struct {
    const char* Argument;
    const char* Environment;
    const char* Effect;
} Options[] = {
    {"-brimvale-locale CODE", "BRIMVALE_LOCALE", "the language, such as de"},
    {"-brimvale-venue NAME", "BRIMVALE_VENUE", "bowl plays in the arena"},
    {"-brimvale-mood NAME", "BRIMVALE_MOOD", "the gym's light: afternoon, golden, overcast"},
    {"-brimvale-picture NAME", "BRIMVALE_PICTURE", "lean draws fast without a graphics card, full spares nothing"},
    {"-brimvale-plain-picture", "BRIMVALE_PLAIN_PICTURE=1", "no picture effects"},
    {"-brimvale-shell-kit", "", "the modelled kit as a shell around the body"},
    {"-brimvale-basketball-kit", "", "without the modelled volleyball kit"},
};

} // namespace

bool DevOptions::Flag(std::string_view argument) {
    const auto& words = engine::Platform::Current().Arguments;
    return std::find(words.begin(), words.end(), argument) != words.end();
}

std::optional<std::string> DevOptions::Value(std::string_view argument, const char* environment) {
    const auto& words = engine::Platform::Current().Arguments;
    const auto found = std::find(words.begin(), words.end(), argument);
    // An argument that stands last has no word after it, so the environment decides. The next word
    // is taken as it is, even if it begins with a dash.
    if (found != words.end() && found + 1 != words.end()) return *(found + 1);
    return Environment(environment);
}

bool DevOptions::Switch(std::string_view argument, const char* environment) {
    // Only the exact text "1" switches on, not "true". A flag that is given wins over "0" in the
    // environment.
    return Flag(argument) || Environment(environment) == "1";
}

std::optional<std::string> DevOptions::PreviewFile(std::string_view) { return std::nullopt; }

std::string DevOptions::Help() {
    std::ostringstream lines;
    // A width holds for one output only, so each column sets its own. The longest entries have 24
    // characters and leave two spaces; one longer than 26 would push its line out of step.
    for (const auto& [argument, environment, effect] : Options)
        lines << "  " << std::left << std::setw(26) << argument << std::setw(26) << environment << effect << "\n";
    return lines.str();
}

} // namespace presentation
