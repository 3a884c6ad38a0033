/*
 * Words and numbers for starting the career over, shared by the ladder, the offer page and the
 * finale. Two lines look ahead to what one more run would change, and RestartLine looks back at
 * what past runs have changed. The reaction figures all pass through RingShare, which combines the
 * timing level, the share left by restarts and what the player's cards give back. Nothing here
 * alters the profile.
 */
#include "presentation/screens/career/CareerAgain.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <string_view>
#include <utility>

#include "app/economy/CardCatalog.h"
#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerRestart.h"
#include "app/profile/matches/TimingLevels.h"
#include "base/Numbers.h"
#include "presentation/text/Loc.h"
#include "presentation/widgets/AppArt.h"
#include "presentation/widgets/AppVisuals.h"

namespace presentation {

using app::CareerRestart;
using app::TimingLevels;

namespace {

// These are only for display, in the order in which they appear. The amounts have to agree with
// what CareerRestart::Start really pays.
constexpr std::array<std::pair<std::string_view, int>, 2> RestartRewards{
    {{"coin", CareerAgain::Gold}, {"gem", CareerAgain::Gems}}};
/// The windows have long stopped shrinking by then.
constexpr std::int32_t MostCountedRuns = 64;

// The level is asked for career mode in particular.
app::TimingLevel CareerLevel(const app::ProfileData& profile) {
    return TimingLevels::Of(profile, app::AppMatchMode::Career, {});
}

bool IsSharp(const app::ProfileData& profile) { return CareerLevel(profile) == app::TimingLevel::Sharp; }

float CardGiveBack(const app::ProfileData& profile) {
    return CareerRestart::GiveBack(app::CardCatalog::PlayerLevels(profile));
}

/// The part of the normal reaction windows that the player keeps, his cards included.
float RingShare(const app::ProfileData& profile, float restartShare) {
    return TimingLevels::RestartShareGiven(CareerLevel(profile), restartShare, CardGiveBack(profile));
}

// Halves go to the even neighbour: 0.125 becomes 12.5 and then 12, while 0.375 becomes 37.5 and
// then 38.
int Percent(float share) { return static_cast<int>(base::RoundHalfEven(share * 100.0f)); }

} // namespace

void CareerAgain::TitleCount(Element& trophy, int titles) {
    // One title is already told by the trophy itself, so the count starts at two.
    if (titles >= 2) AppVisuals::Text(trophy, Loc::F("league.titles", titles), true).AddClass("title-count");
}

CareerAgain::Element& CareerAgain::AgainRewards(Element& parent) {
    Element& row = AppVisuals::Row(parent, "again-rewards");
    for (const auto& [art, amount] : RestartRewards) {
        Element& reward = AppVisuals::Row(row, "again-reward");
        reward.Add<AppArt>({}, art);
        AppVisuals::Text(reward, "+" + Loc::Amount(amount), true);
    }
    return row;
}

std::string CareerAgain::AgainRivalsLine(const app::ProfileData& profile) {
    const int now = CareerRestart::RivalBonus(profile), next = CareerRestart::NextRivalBonus(profile);
    // An unchanged bonus means the limit only if there is one already; without the first test, 0
    // followed by 0 would be announced as the maximum.
    return now > 0 && next == now ? Loc::T("again.offer.rivals-max") : Loc::F("again.offer.rivals", next);
}

std::string CareerAgain::AgainReactionLine(const app::ProfileData& profile) {
    if (IsSharp(profile)) return Loc::T("again.offer.reaction-sharp");
    // The run asked about is the next one: after 2 runs it is 3. With 100 runs the cap gives 64 +
    // 1 = 65. Capping before adding also keeps the sum from overflowing.
    const std::int32_t next = std::min(profile.CareerRuns, MostCountedRuns) + 1;
    return Loc::F("again.offer.reaction", Percent(RingShare(profile, CareerRestart::ReactionShareAfter(next))));
}

std::string CareerAgain::RestartLine(const app::ProfileData& profile) {
    const int bonus = CareerRestart::RivalBonus(profile);
    // No bonus yet means no line, and callers test for the empty string.
    if (bonus <= 0) return {};
    if (IsSharp(profile)) return Loc::F("league.restart-line-sharp", bonus);
    return Loc::F("league.restart-line", bonus, Percent(RingShare(profile, CareerRestart::ReactionShare(profile))),
                  Percent(CardGiveBack(profile)));
}

} // namespace presentation
