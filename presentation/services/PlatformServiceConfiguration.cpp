/*
 * Reads the service configuration as JSON from a resource and builds the addresses for rating and
 * feedback from its fields. If the resource is missing or unreadable the defaults stand, and their
 * empty hosts and mail address make both builders return an empty string.
 */
#include "presentation/services/PlatformServiceConfiguration.h"

#include <exception>

#include "base/RecordJson.h"
#include "engine/core/Log.h"
#include "engine/platform/Resources.h"

namespace presentation {
namespace {

/// Every character but letters, digits and "-._~" as %XX, byte by byte.
std::string EscapedForUrl(std::string_view text) {
    constexpr std::string_view Digits = "0123456789ABCDEF";
    constexpr std::string_view Unreserved = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    std::string escaped;
    for (const char character : text) {
        if (Unreserved.find(character) != std::string_view::npos) {
            escaped += character;
            continue;
        }
        // A char may be signed, and a byte above 127 would then give a negative index. In UTF-8
        // "é" is C3 A9 and becomes "%C3%A9".
        const auto byte = static_cast<unsigned char>(character);
        escaped += {'%', Digits[byte >> 4], Digits[byte & 15]};
    }
    return escaped;
}

} // namespace

PlatformServiceConfiguration PlatformServiceConfiguration::Load() {
    const auto text = engine::Resources::Load<const std::string>("PlatformServices");
    if (!text) return {};
    try {
        return base::FromJson<PlatformServiceConfiguration>(*text);
    } catch (const std::exception& error) {
        // A broken resource costs a warning, not the start of the game.
        engine::Log::Warning(std::string("Brimvale: the service configuration is unreadable: ") + error.what());
        return {};
    }
}

std::string PlatformServiceConfiguration::ReviewUrl(engine::Platform::Kind device, std::string_view identifier) const {
    // Every other kind of device takes the iPhone's way below, which needs both number and host
    // and ignores `identifier`.
    if (device == engine::Platform::Kind::Android) {
        if (AndroidStoreHost.empty()) return {};
        return "https://" + AndroidStoreHost + "/store/apps/details?id=" + std::string(identifier);
    }
    if (AppStoreId.empty() || IphoneStoreHost.empty()) return {};
    return "https://" + IphoneStoreHost + "/app/id" + AppStoreId + "?action=write-review";
}

std::string PlatformServiceConfiguration::FeedbackMail(std::string_view diagnostics) const {
    if (FeedbackEmail.find('@') == std::string::npos) return {};
    // Escaping keeps an "&" in the diagnostics from ending the body early; a line break becomes
    // "%0A".
    return "mailto:" + FeedbackEmail + "?subject=" + EscapedForUrl("Brimvale feedback") +
           "&body=" + EscapedForUrl("\n\n\n---\n" + std::string(diagnostics));
}

} // namespace presentation
