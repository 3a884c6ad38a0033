#pragma once

#include "app/profile/ProfileData.h"

namespace presentation {

/// What may be collected about the player: nothing until he has chosen.
struct OptionalServicePolicy {
    bool AnalyticsAllowed = false;
    bool CrashReportsAllowed = false;

    /// `isConfigured`: there is anybody to tell.
    void UpdateCollection(bool isConfigured, const app::PlayerPreferences& preferences) {
        const bool hasChosen = isConfigured && preferences.PrivacyChoiceMade;
        AnalyticsAllowed = hasChosen && preferences.AnalyticsConsent;
        CrashReportsAllowed = hasChosen && preferences.CrashReportsConsent;
    }
};

} // namespace presentation
