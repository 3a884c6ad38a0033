/*
 * Suggests what a player can do after a defeat: upgrade a card, take an easier timing level or
 * play a quick match. `Offer` builds the list for a career fixture lost several times in a row,
 * and `One` picks a single step for any lost match outside the tutorial. The run of losses comes
 * from the fixture's record, so `CareerObjectives::Record` must have stored the result first.
 */
#include "app/profile/career/NextStepAdvisor.h"

#include "app/catalogues/ClubSquad.h"
#include "app/economy/CardCatalog.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/career/CareerObjectives.h"
#include "app/profile/matches/TimingLevels.h"
#include "app/profile/rewards/ProgressionService.h"
#include "presentation/text/Loc.h"

namespace app {

using presentation::Loc;

namespace {

std::optional<NextStep> Upgrade(const ProfileData& profile) {
    const CardDefinition* card = NextStepAdvisor::BestAffordableUpgrade(profile);
    if (!card) return std::nullopt;
    return NextStep{NextStepKind::Upgrade, Loc::F("coach.step.upgrade", ClubSquad::CardName(profile, *card)), card->Id};
}

} // namespace

// A win sets the run of losses back to 0, so three defeats with a win between them do not count as
// stuck. A fixture without a record is not stuck either.
bool NextStepAdvisor::IsStuck(const ProfileData& profile, std::string_view fixtureId) {
    const FixtureRecordData* record = CareerObjectives::FindRecord(profile, fixtureId);
    return record && record->LossesSinceWin >= LossesBeforeOffering;
}

std::vector<NextStep> NextStepAdvisor::Offer(const ProfileData& profile, const MatchResultData& result) {
    std::vector<NextStep> steps;
    if (result.Mode != AppMatchMode::Career || result.Won() || !IsStuck(profile, result.FixtureId) ||
        !CareerCatalog::Find(result.FixtureId))
        return steps;
    // The upgrade goes in first, and `One` relies on that order when it takes the front step.
    if (auto upgrade = Upgrade(profile)) steps.push_back(*std::move(upgrade));
    if (const auto easier = TimingLevels::Easier(TimingLevels::Of(profile, AppMatchMode::Career, result.FixtureId)))
        steps.push_back({NextStepKind::Comfort, Loc::F("coach.step.comfort", TimingLevels::Label(*easier)), {}});
    // Quick match is the last resort, offered only when there is neither an upgrade nor an easier
    // level.
    if (steps.empty()) steps.push_back({NextStepKind::QuickMatch, Loc::T("coach.step.quick-match"), {}});
    return steps;
}

const CardDefinition* NextStepAdvisor::BestAffordableUpgrade(const ProfileData& profile) {
    const CardDefinition* best = nullptr;
    std::int32_t bestGold = 0;
    for (const CardDefinition& card : CardCatalog::All()) {
        if (!ProgressionService::CanUpgradeCard(profile, card.Id)) continue;
        const std::int32_t gold = CardCatalog::GoldForLevel(card, CardCatalog::Level(profile, card.Id) + 1);
        // Looks for the dearest upgrade within reach. Among equal prices the first card in the
        // catalogue stays, and a price of 0 is never chosen.
        if (gold <= bestGold) continue;
        best = &card;
        bestGold = gold;
    }
    return best;
}

std::optional<NextStep> NextStepAdvisor::One(const ProfileData& profile, const MatchResultData& result) {
    if (result.Mode == AppMatchMode::Tutorial || result.Won()) return std::nullopt;
    const auto steps = Offer(profile, result);
    // When the player is not stuck, or the match was no career match, an upgrade is still
    // suggested if one is possible.
    return steps.empty() ? Upgrade(profile) : steps.front();
}

std::string NextStepAdvisor::ActionLabel(const NextStep& step) {
    switch (step.Kind) {
        case NextStepKind::Upgrade:
            return Loc::T("coach.action.club");
        case NextStepKind::Comfort:
            return Loc::T("coach.action.settings");
        case NextStepKind::QuickMatch:
            break;
    }
    return Loc::T("coach.action.quick-match");
}

} // namespace app
