#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/Fields.h"
#include "engine/platform/Platform.h"

namespace presentation {

/// What the outside services of a build are called, from the resource "PlatformServices". Empty addresses are not
/// offered.
struct PlatformServiceConfiguration {
    std::string PrivacyUrl = {};
    std::string SupportUrl = {};
    /// The game's number in the store of an iPhone.
    std::string AppStoreId = {};
    std::string FeedbackEmail = {};
    /// There is a service for analytics and crash reports. Without it the player is not asked whether to share.
    bool DiagnosticsConfigured = false;
    /// Goes out with every event.
    std::int32_t Version = 1;
    /// A page that answers every request with 204 and the date; by https only. Empty never asks.
    std::string ServerTimeUrl = {};
    /// The hosts of the two stores' web pages.
    std::string AndroidStoreHost = {};
    std::string IphoneStoreHost = {};
    BRIMVALE_FIELDS(PlatformServiceConfiguration, PrivacyUrl, SupportUrl, AppStoreId, FeedbackEmail,
                    DiagnosticsConfigured, Version, ServerTimeUrl, AndroidStoreHost, IphoneStoreHost)

    /// As it is without the resource, or with one that cannot be read.
    static PlatformServiceConfiguration Load();

    /// The page where the player rates the game; `identifier` is the game's name in the Android store. Empty when there
    /// is none.
    std::string ReviewUrl(engine::Platform::Kind device, std::string_view identifier) const;
    /// A mail to the makers that already holds `diagnostics`. Empty without an address.
    std::string FeedbackMail(std::string_view diagnostics) const;
};

} // namespace presentation
