/*
 * Lays out the club's record from the profile: a club part with trophies, cards and form, then a
 * panel of lifetime match figures. Build reads the profile once and hands it to two static
 * helpers, which keep no state and add to the same scrolling list. The club part is always there,
 * while the panel gives way to a short note until a match has been tracked. Counts that have a
 * known ceiling are shown as a part of a whole.
 */
#include "presentation/screens/results/RecordSheet.h"

#include <algorithm>

#include "app/economy/CardCatalog.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerObjectives.h"
#include "app/profile/career/CareerRestart.h"
#include "base/Numbers.h"
#include "engine/menu/ScrollView.h"
#include "presentation/screens/results/Figures.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"
#include "presentation/training/rules/MatchHints.h"

namespace presentation {

using app::CareerCatalog;
using Figures::OutOf;
using Figures::RecordRow;
using Figures::Stat;

namespace {

// Shows one of two figures. While CareerRuns is 0 it is the trophies earned out of the playable
// leagues. After that the titles of each league are added up, and the sum stands alone because a
// league can add more than one: titles of 2, 2 and 1 show as 5, which would make no sense out of
// 3.
std::string TrophiesOf(const app::ProfileData& profile) {
    if (profile.CareerRuns < 1)
        return OutOf(static_cast<int>(profile.EarnedTrophyIds.size()), CareerCatalog::PlayableLeagues);
    int titles = 0;
    for (int league = 0; league < CareerCatalog::PlayableLeagues; ++league)
        titles += app::CareerRestart::Titles(profile, league);
    return Loc::Amount(titles);
}

// A card counts as found from level 1 up. The whole is the full catalogue, so it grows when cards
// are added there.
std::string CardsFound(const app::ProfileData& profile) {
    const auto& all = app::CardCatalog::All();
    const auto found = std::ranges::count_if(
        all, [&](const app::CardDefinition& card) { return app::CardCatalog::Level(profile, card.Id) >= 1; });
    return OutOf(static_cast<int>(found), static_cast<int>(all.size()));
}

} // namespace

void RecordSheet::Build(const std::string& /*id*/) {
    const auto profile = Shell.Profile();
    Element& list =
        Ui.Sheet("record-sheet", Loc::T("progress.record.title")).Add<engine::menu::ScrollView>(".scroll").Content();
    AddClub(list, *profile);
    // Decided by tracked matches, not by wins and losses, so the club part can show results while
    // this note stands below it.
    if (profile->Lifetime.TrackedMatches == 0)
        AppVisuals::Text(list, Loc::T("progress.record.none"), false).AddClass("small");
    else
        AddRecords(list, profile->Lifetime);
}

void RecordSheet::AddClub(Element& list, const app::ProfileData& profile) {
    Element& club = AppVisuals::Row(list, "record-club");
    AppVisuals::ClubCrest(club, profile);
    AppVisuals::Text(club, profile.ClubName, true);

    const app::LifetimeStatsData& all = profile.Lifetime;
    Element& career = AppVisuals::Row(list, "stats-row");
    Stat(career, Loc::T("progress.won-lost"), Loc::Amount(all.Wins) + " – " + Loc::Amount(all.Losses), "podium");
    // The label speaks of goals, but the figure is career stars, earned out of all there are.
    Stat(career, Loc::T("progress.goals"),
         OutOf(app::CareerObjectives::EarnedStars(profile), app::CareerObjectives::TotalStars()), "star");
    Stat(career, Loc::T("progress.trophies"), TrophiesOf(profile), "trophy");

    Element& team = AppVisuals::Row(list, "stats-row");
    Stat(team, Loc::T("progress.cards-found"), CardsFound(profile), "tactics");
    Stat(team, Loc::T("progress.team-form"), OutOf(CareerCatalog::TeamForm(profile), CareerCatalog::MaxTeamForm),
         "upgrade");
    Stat(team, Loc::T("progress.moves-learned"),
         OutOf(static_cast<int>(MatchHints::Taught(profile).size()), static_cast<int>(MatchHints::CoreMoments.size())),
         "practice");
}

// Rows appear in the order of the calls below. Basic figures are always listed, even at zero,
// while detailed ones need matches that recorded details.
void RecordSheet::AddRecords(Element& list, const app::LifetimeStatsData& all) {
    Element& panel = AppVisuals::Panel(list, {}, {}).AddMarks("#personal-records.store-panel");
    Figures::PanelHead(panel, "record", Loc::T("progress.record.head"), {});
    // Takes a text key as its label and translates it here, so callers pass the key and not the
    // finished words. A row that is not known is left out altogether.
    const auto add = [&](bool isKnown, std::string_view label, const std::string& value) {
        if (isKnown) RecordRow(panel, Loc::T(label), value);
    };
    // Details may cover fewer matches than the basic figures, so they have a count of their own.
    const bool hasDetails = all.TrackedDetailMatches > 0;
    add(true, "progress.points-scored", Loc::Amount(all.PointsScored));
    add(true, "progress.points-conceded", Loc::Amount(all.PointsConceded));
    // Kept out of the helper because the share must not be worked out with no attempts, which
    // would divide by zero.
    if (all.ReceptionAttempts > 0) {
        // Worked out in floats, since whole-number division would lose the fraction: 17 of 24
        // gives 70.83, shown as 71.
        const float share =
            static_cast<float>(all.SuccessfulReceptions) * 100.0f / static_cast<float>(all.ReceptionAttempts);
        RecordRow(panel, Loc::T("progress.receptions"),
                  Loc::F("progress.receptions.value", all.SuccessfulReceptions, all.ReceptionAttempts,
                         static_cast<int>(base::RoundHalfEven(share))));
    }
    add(true, "progress.attack-points", Loc::Amount(all.AttackPoints));
    add(true, "progress.block-points", Loc::Amount(all.BlockPoints));
    add(true, "progress.longest-rally", Figures::Seconds(all.LongestRallySeconds));
    add(hasDetails, "progress.spike-kills", Loc::Amount(all.SpikeKills));
    add(hasDetails, "progress.tip-kills", Loc::Amount(all.TipKills));
    // These two also need something to be a part of, or the row would read "0 / 0".
    add(hasDetails && all.BlockCommits > 0, "progress.block-reads", OutOf(all.BlockReadsCorrect, all.BlockCommits));
    add(hasDetails && all.FastSetsOffered > 0, "progress.fast-sets-taken",
        OutOf(all.FastSetsTaken, all.FastSetsOffered));
    // Says how many matches the figures rest on. With 10 matches tracked and 6 of them in detail,
    // the longer phrase names both numbers; with 10 and 10, the shorter one is enough.
    AppVisuals::Text(
        panel,
        all.TrackedDetailMatches < all.TrackedMatches
            ? Loc::P("progress.tracked-partly", all.TrackedMatches, all.TrackedMatches, all.TrackedDetailMatches)
            : Loc::P("progress.tracked", all.TrackedMatches, all.TrackedMatches),
        false)
        .AddClass("small");
}

} // namespace presentation
