/*
 * Rates a team in attack, block, defense and teamwork as whole numbers from 1 to 199, so that the
 * player's club and a rival can be compared. `Club` and `Opponent` both average the roster's
 * attributes and skills through `Averages`, apply their own adjustments and turn the results into
 * numbers with `Index`. `Edge` then names the rating in which the two differ most. A change to the
 * shared steps moves both sides, while one made in `Club` or `Opponent` alone shifts the
 * comparison.
 */
#include "app/profile/career/TeamRatings.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "app/economy/CardCatalog.h"
#include "app/economy/PlayerCards.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/rewards/ProgressionService.h"
#include "base/Numbers.h"
#include "gameplay/core/DefaultRosters.h"
#include "gameplay/core/MatchConfig.h"
#include "gameplay/core/TeamFormRules.h"
#include "gameplay/core/TeamSkills.h"
#include "presentation/text/Loc.h"

namespace app {

namespace TeamFormRules = gameplay::TeamFormRules;
namespace SkillRules = gameplay::SkillRules;
using gameplay::Role;
using gameplay::SkillLine;
using presentation::Loc;

namespace {

constexpr float TeamworkScale = 0.7f;

struct SkillAverages {
    float Attack = 0.0f;
    float Block = 0.0f;
    float Pass = 0.0f;
};

/// Attack and block over those who do it, passing over those who receive.
SkillAverages Averages(const gameplay::TeamRoster& roster, const gameplay::TeamSkillLevels& skills) {
    // Read once from the default tuning and used for both teams.
    static const float divePenalty = gameplay::GameplayTuning().DivePenalty;
    SkillAverages sum;
    std::int32_t attackers = 0, passers = 0, index = 0;
    for (const gameplay::RosterAthlete& athlete : roster.Athletes()) {
        // Skills are looked up by position in the roster, so `index` must advance for athletes of
        // every role, also those who add to neither sum.
        const auto level = [&](SkillLine line) { return skills.Level(index, line); };
        const gameplay::AthleteAttributes& own = athlete.Attributes;
        if (athlete.Role != Role::Setter && athlete.Role != Role::Libero) {
            sum.Attack += own.Attack * SkillRules::CannonSpeedFactor(level(SkillLine::CannonSpike));
            sum.Block += own.Block * SkillRules::WallHalfWidthFactor(level(SkillLine::Wall));
            ++attackers;
        }
        // Outside hitters count here as well as among the attackers; the libero counts only here.
        if (athlete.Role == Role::Libero || athlete.Role == Role::OutsideHitter) {
            const float saved = divePenalty - SkillRules::DivePenalty(divePenalty, level(SkillLine::DiveSave));
            // Half of what the skill takes off the dive penalty is added as a bonus: 0.2 less
            // penalty raises passing by a tenth.
            sum.Pass += own.Passing * (1.0f + 0.5f * saved);
            ++passers;
        }
        ++index;
    }
    // The roster needs at least one attacker and one passer. An empty group would divide 0 by 0,
    // and `Index` turns that into 1.
    return {sum.Attack / static_cast<float>(attackers), sum.Block / static_cast<float>(attackers),
            sum.Pass / static_cast<float>(passers)};
}

// A value of 0.87 becomes 87, and 2.5 is held at 199. The test for finite values comes first
// because NaN cannot be converted to an integer.
std::int32_t Index(float value) {
    if (!std::isfinite(value)) return 1;
    return static_cast<std::int32_t>(base::Clamp(base::RoundHalfEven(value * 100.0f), 1.0f, 199.0f));
}

} // namespace

TeamRatings TeamRatings::Club(const ProfileData& profile) {
    const auto roster = PlayerCards::Apply(gameplay::DefaultRosters::PlayerClub(), CardCatalog::PlayerLevels(profile));
    const std::vector<std::int32_t> levels = CardCatalog::SkillLevels(profile);
    // A profile without skill levels gets the default ones instead of an empty list.
    const SkillAverages own =
        Averages(roster, levels.empty() ? gameplay::TeamSkillLevels() : gameplay::TeamSkillLevels(levels));
    const std::int32_t form = CareerCatalog::TeamForm(profile);
    const auto factor = ProgressionService::TrainingFactor;
    // A smaller training factor shortens this delay, and as a divisor below it raises attack and
    // pass, so in each case it makes the rating better.
    const float delay = gameplay::MatchConfig().UserReadReactionDelay * factor(profile.Training.Coordination) *
                        TeamFormRules::ReactionScale(form);
    // Form enters twice more: block counts only 0.8 until the free blocker reads the set, and pass
    // gains up to 5 percent as the hesitation scale falls from 1 to 0.
    return {Index(own.Attack / factor(profile.Training.Precision)),
            Index(own.Block * (TeamFormRules::FreeBlockerReadsSet(form) ? 1.0f : 0.8f)),
            Index(own.Pass / factor(profile.Training.Reception) *
                  (1.0f + 0.05f * (1.0f - TeamFormRules::SeamHesitationScale(form)))),
            Index(BaseReaction / delay * TeamworkScale)};
}

// Uses the skills of the league that matches the difficulty, without the bonus levels of a
// restarted career. A caller that wants those passes its own skills to the other overload.
TeamRatings TeamRatings::Opponent(const std::string& opponentId, MatchDifficulty difficulty) {
    return Opponent(opponentId, difficulty,
                    CareerCatalog::OpponentSkills(opponentId, CareerCatalog::LeagueOf(difficulty)));
}

TeamRatings TeamRatings::Opponent(const std::string& opponentId, MatchDifficulty difficulty,
                                  const gameplay::TeamSkillLevels& skills) {
    const gameplay::OpponentProfile rival = CareerCatalog::ConfiguredOpponent(opponentId, difficulty);
    const SkillAverages own = Averages(gameplay::DefaultRosters::Opponent(rival), skills);
    const bool blocksWell = rival.ReadBlockAfterSet || rival.BlockCommitEagerness >= 0.5f;
    // Teamwork is the inverse of the reaction delay: a rival exactly at `BaseReaction` gets 70,
    // and one twice as slow gets 35.
    return {Index(own.Attack), Index(own.Block * (blocksWell ? 1.0f : 0.9f)), Index(own.Pass),
            Index(BaseReaction / rival.ReactionDelay * TeamworkScale)};
}

std::string TeamRatings::Edge(const TeamRatings& club, const TeamRatings& rival) {
    // Positive numbers favour the club. With differences of 4, -9, 2 and 9, block is chosen, since
    // it comes before the equally large teamwork, and the edge is the rival's.
    const std::pair<const char*, std::int32_t> differences[] = {
        {"stat.rating.attack", club.Attack - rival.Attack},
        {"stat.rating.block", club.Block - rival.Block},
        {"stat.rating.defense", club.Defense - rival.Defense},
        {"stat.rating.teamwork", club.Teamwork - rival.Teamwork},
    };
    // The first of the largest.
    const auto& [label, lead] =
        *std::max_element(std::begin(differences), std::end(differences),
                          [](const auto& a, const auto& b) { return std::abs(a.second) < std::abs(b.second); });
    // As this is the largest difference, the other three are below the threshold too.
    if (std::abs(lead) < EdgeThreshold) return Loc::T("stat.edge.even");
    return Loc::F(lead > 0 ? "stat.edge.yours" : "stat.edge.theirs", Loc::T(label));
}

} // namespace app
