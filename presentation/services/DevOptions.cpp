#include "presentation/services/DevOptions.h"

#include <algorithm>
#include <cstdlib>

#include "engine/platform/Platform.h"

namespace presentation {
namespace {

std::optional<std::string> Environment(const char* name) {
    const char* value = name ? std::getenv(name) : nullptr;
    return value ? std::optional<std::string>(value) : std::nullopt;
}

} // namespace

bool DevOptions::Flag(std::string_view argument) {
    const auto& words = engine::Platform::Current().Arguments;
    return std::find(words.begin(), words.end(), argument) != words.end();
}

std::optional<std::string> DevOptions::Value(std::string_view argument, const char* environment) {
    const auto& words = engine::Platform::Current().Arguments;
    const auto found = std::find(words.begin(), words.end(), argument);
    if (found != words.end() && found + 1 != words.end()) return *(found + 1);
    return Environment(environment);
}

bool DevOptions::Switch(std::string_view argument, const char* environment) {
    return Flag(argument) || Environment(environment) == "1";
}

std::optional<std::string> DevOptions::PreviewFile(std::string_view) { return std::nullopt; }

} // namespace presentation
