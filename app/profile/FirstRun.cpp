/*
 * Tracks the first run as two independent flags in the profile, one for the privacy notice and one
 * for setup, and Pending holds until both are set. BringForward sets only the setup flag, so a
 * player with history can still owe the privacy notice.
 */
#include "app/profile/FirstRun.h"

#include "app/profile/ProfileData.h"
#include "base/EnumNames.h"

namespace app {

bool FirstRun::Pending(const ProfileData& profile) { return PrivacyPending(profile) || SetupPending(profile); }

bool FirstRun::PrivacyPending(const ProfileData& profile) { return !profile.PrivacyNoticeAccepted; }

bool FirstRun::SetupPending(const ProfileData& profile) { return !profile.FirstRunComplete; }

void FirstRun::AcceptPrivacy(ProfileData& profile) {
    profile.PrivacyNoticeAccepted = true;
    PlayerPreferences& preferences = profile.Preferences;
    // An earlier choice stays as it is; without one, accepting the notice turns both consents on.
    if (preferences.PrivacyChoiceMade) return;
    preferences.AnalyticsConsent = preferences.CrashReportsConsent = preferences.PrivacyChoiceMade = true;
}

void FirstRun::Complete(ProfileData& profile, TimingLevel level, std::int32_t controlStyle) {
    // Both arguments are checked before the first write, so a rejected one leaves the profile
    // unchanged.
    if (!base::IsDefined(level)) throw base::ArgumentOutOfRangeError("level");
    if (controlStyle < 0 || controlStyle > 2) throw base::ArgumentOutOfRangeError("controlStyle");
    TimingLevels::Choose(profile.Preferences, level);
    profile.Preferences.ControlStyle = controlStyle;
    profile.FirstRunComplete = true;
}

bool FirstRun::HasHistory(const ProfileData& profile) {
    return profile.TutorialSkipped || profile.TeachingMatchComplete || profile.HasCheckpoint ||
           profile.HasPendingResult || profile.CompletedMatches > 0 || profile.CareerWins > 0 ||
           profile.ExhibitionWins > 0;
}

void FirstRun::BringForward(ProfileData& profile) {
    // A finished first run passes even without history, because its timing level may still be
    // empty.
    if (!profile.FirstRunComplete && !HasHistory(profile)) return;
    profile.FirstRunComplete = true;
    if (profile.Preferences.TimingLevelId.empty())
        TimingLevels::Choose(profile.Preferences, TimingLevels::Of(profile, AppMatchMode::Exhibition, {}));
}

} // namespace app
