#pragma once

#include "presentation/services/IApplicationServices.h"
#include "presentation/services/PlatformServiceConfiguration.h"

namespace presentation {

/// For builds without any service outside: only the links remain. The option "-brimvale-interstitials" lets
/// advertisements between matches come from the first day on.
class OfflineApplicationServices final : public IApplicationServices {
public:
    static constexpr const char* Notice = "OFFLINE PHONE PREVIEW — not a release candidate";

    std::string PrivacyUrl() const override { return _configuration.PrivacyUrl; }
    std::string SupportUrl() const override { return _configuration.SupportUrl; }
    std::string Diagnostics() const override;
    InterstitialSettings Interstitials() const override;
    bool InterstitialsKnown() const override { return true; }

private:
    const PlatformServiceConfiguration _configuration = PlatformServiceConfiguration::Load();
};

} // namespace presentation
