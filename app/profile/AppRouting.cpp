/*
 * Chooses the opening screen, the club identity question and the main result button from the saved
 * profile without changing it; Boot and ResultAction return at the first test that matches, so the
 * order of their tests is their priority.
 */
#include "app/profile/AppRouting.h"

#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"

namespace app {

AppDestination AppRouting::Boot(const ProfileData& profile) {
    if (profile.HasPendingResult) return AppDestination::Results;
    if (profile.HasCheckpoint) return AppDestination::Resume;
    return profile.TeachingMatchComplete || profile.TutorialSkipped ? AppDestination::Home : AppDestination::Tutorial;
}

bool AppRouting::OffersClubIdentity(const ProfileData& profile) {
    return !profile.ClubIdentityOffered && (profile.TeachingMatchComplete || profile.CareerWins > 0) &&
           !profile.HasPendingResult;
}

// With no result stored, the default record (career, 0 to 0) is not won and leads to Retry.
ResultPrimaryAction AppRouting::ResultAction(const ProfileData& profile) {
    using enum ResultPrimaryAction;
    const MatchResultData& result = profile.PendingResult;
    if (result.Mode == AppMatchMode::Tutorial) return Continue;
    if (result.Mode == AppMatchMode::Exhibition) return result.DailyDay.empty() ? NextQuickMatch : Continue;
    if (!result.Won()) return Retry;
    if (result.SeasonOutcome == SeasonOutcome::Title || result.SeasonOutcome == SeasonOutcome::FirstTitle)
        return CareerComplete;
    if (!CareerCatalog::NextFixture(profile)) return Exhibition;
    const CareerFixture* fixture = CareerCatalog::Find(result.FixtureId);
    // A won league final without first-clear credits leads to NextFixture, as does a fixture id
    // for which Find gives null.
    return fixture && CareerCatalog::IsLeagueFinal(*fixture) && result.FirstClearCredits > 0 ? NextChapter
                                                                                             : NextFixture;
}

} // namespace app
