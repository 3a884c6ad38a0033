/*
 * Puts the notice and a closing statement around the build's diagnostics, and chooses the settings
 * for advertisements between matches.
 */
#include "presentation/services/OfflineApplicationServices.h"

#include "presentation/services/BuildDiagnostics.h"
#include "presentation/services/DevOptions.h"

namespace presentation {

std::string OfflineApplicationServices::Diagnostics() const {
    return std::string(Notice) + "\n" + BuildDiagnostics() +
           "\nAnalytics, crash reporting and store services are disabled at compile time.\nNo mock purchases.";
}

InterstitialSettings OfflineApplicationServices::Interstitials() const {
    // Without the flag the defaults of InterstitialSettings hold; the values below apply to such a
    // run alone.
    if (!DevOptions::Flag("-brimvale-interstitials")) return {};
    return {.Enabled = true, .FromDay = 1, .GapSeconds = 60, .Preview = true};
}

} // namespace presentation
