/*
 * Derives a day's twist, seed and rival from the text of its date, and keeps the player's results.
 * Each draw hashes the date with a suffix of its own, so every device that runs this code with the
 * same league gets the same match without storing it. Apply bends the rival's profile to the
 * twist, within limits. Record updates the totals and a short history, while the last functions
 * turn a twist into texts and a picture id.
 */
#include "app/profile/matches/DailyMatch.h"

#include <algorithm>

#include "app/profile/ProfileData.h"
#include "base/EnumNames.h"
#include "base/Hash.h"
#include "base/LocalDay.h"
#include "base/Numbers.h"
#include "gameplay/core/TeamCatalog.h"
#include "presentation/text/Loc.h"

namespace app {

using presentation::Loc;

std::uint32_t DailyMatch::Hash(std::string_view text) { return base::Hash32(text); }

DailyMatch::Modifier DailyMatch::ModifierFor(const std::string& localDay) {
    // The divisor equals the number of modifiers, whose values run from 0 to 5 without gaps.
    // Changing either side alone breaks the cast or leaves a twist undrawn.
    return static_cast<Modifier>(Hash(localDay + ":twist") % 6);
}

std::int64_t DailyMatch::SeedFor(const std::string& localDay) {
    // Masking leaves 31 bits and the 1 is added in 64 bits, so a seed lies between 1 and
    // 2147483648 and is never 0.
    return static_cast<std::int64_t>(Hash(localDay + ":seed") & 0x7FFFFFFFu) + 1;
}

std::string DailyMatch::RivalFor(const std::string& localDay) {
    // The league's size is the divisor, so the league must not be empty. Adding or removing a team
    // changes which rival a day gets.
    const auto rivals = gameplay::TeamCatalog::League(0);
    return rivals[Hash(localDay + ":rival") % rivals.size()]->Id();
}

bool DailyMatch::IsDay(std::string_view value) { return base::LocalDay::IsValid(value); }

bool DailyMatch::PlayedToday(const ProfileData& profile, std::string_view localDay) {
    return profile.DailyMatchLocalDay == localDay;
}

void DailyMatch::Apply(gameplay::OpponentProfile& rival, Modifier modifier) {
    // Tendencies end at 1: 0.8 raised by 0.35 gives 1.0, not 1.15.
    const auto raise = [](float& tendency, float by) { tendency = std::min(1.0f, tendency + by); };
    // Multipliers end at 1.2 unless a case sets another limit: 1.1 scaled by 1.15 gives 1.2, not
    // 1.265.
    const auto scale = [](float& multiplier, float by, float most = 1.2f) {
        multiplier = std::min(most, multiplier * by);
    };
    switch (modifier) {
        case Modifier::HotServer:
            raise(rival.ServeAggression, 0.35f);
            scale(rival.ServeMultiplier, 1.1f);
            break;
        case Modifier::TallBlock:
            scale(rival.BlockMultiplier, 1.15f);
            raise(rival.BlockCommitEagerness, 0.2f);
            break;
        case Modifier::FastTempo:
            raise(rival.QuickTendency, 0.35f);
            break;
        case Modifier::IronDefense:
            scale(rival.PassingMultiplier, 1.12f);
            scale(rival.DigReflexReach, 1.15f, 1.5f);
            break;
        case Modifier::AceHunt:
            rival.ServesAtWeakestPasser = true;
            raise(rival.ServeAggression, 0.2f);
            break;
        case Modifier::LongRallies:
            // The only weakening has a floor: 0.75 becomes 0.7, not 0.675.
            rival.AttackMultiplier = std::max(0.7f, rival.AttackMultiplier * 0.9f);
            scale(rival.PassingMultiplier, 1.1f);
            break;
    }
}

void DailyMatch::Record(ProfileData& profile, const std::string& localDay, std::int32_t margin) {
    // The first match sets the best whatever its margin, so that a best still at 0 does not hide a
    // first defeat. The count must therefore be read before it goes up.
    if (profile.DailyMatchesPlayed == 0 || profile.DailyMatchBest < margin) profile.DailyMatchBest = margin;
    profile.DailyMatchesPlayed = base::CheckedAdd(profile.DailyMatchesPlayed, 1);
    profile.DailyMatchLocalDay = localDay;
    profile.DailyMatchMargin = margin;

    std::vector<DailyDayData>& history = profile.DailyHistory;
    // Recording a day again replaces its entry, so a day appears once.
    std::erase_if(history, [&](const DailyDayData& played) { return played.Day == localDay; });
    history.push_back({localDay, RivalFor(localDay), margin});
    // Dates written as year, month and day sort by time when compared as text.
    std::sort(history.begin(), history.end(),
              [](const DailyDayData& a, const DailyDayData& b) { return a.Day < b.Day; });
    // Drops the oldest days from the front: of eight entries, the first goes.
    if (history.size() > HistoryDays) history.erase(history.begin(), history.end() - HistoryDays);
}

DailyMatch::Modifier DailyMatch::Known(Modifier modifier) {
    return base::IsDefined(modifier) ? modifier : Modifier::LongRallies;
}

std::string DailyMatch::Name(Modifier modifier) {
    return Loc::T("daily.name." + std::string(base::NameOf(Known(modifier))));
}

std::string DailyMatch::Line(Modifier modifier) {
    return Loc::T("daily.line." + std::string(base::NameOf(Known(modifier))));
}

std::string_view DailyMatch::Badge(Modifier modifier) {
    constexpr std::string_view badges[] = {"mod-hot-server",   "mod-tall-block", "mod-fast-tempo",
                                           "mod-iron-defense", "mod-ace-hunt",   "mod-long-rally"};
    // The table follows the order of the enum. Known keeps an undefined value from reading past
    // its end.
    return badges[static_cast<std::size_t>(Known(modifier))];
}

} // namespace app
