/*
 * Puts together the configuration of a match between two catalogue clubs, with the user's club on
 * autopilot, and adds the phone tuning if asked.
 */
#include "tests/match/ClubMatch.h"

#include "app/profile/matches/PhonePlay.h"
#include "gameplay/core/TeamCatalog.h"

namespace match {
namespace {

using namespace gameplay;

/// Catalogue clubs share their athletes' numbers, so one of two is numbered anew.
TeamRoster Renumbered(const TeamRoster& roster, std::int32_t first) {
    // Works on a copy, so the catalogue's roster keeps its numbers. From 100 on, the athletes
    // become 100, 101, 102 and so on.
    std::vector<RosterAthlete> athletes = roster.Athletes();
    for (RosterAthlete& athlete : athletes) athlete.Id = {first++};
    return {roster.TeamName(), std::move(athletes)};
}

} // namespace

MatchConfig ClubMatch(std::string_view user, std::string_view rival, std::uint64_t seed, Play play) {
    MatchConfig config;
    config.Seed = seed;
    // Consecutive seeds alternate the first server: 42 gives the near team, 43 the far one.
    config.FirstServer = seed % 2 == 0 ? TeamSide::Near : TeamSide::Far;
    config.UserTeamAutopilot = true;
    config.UserTeamProfile = OpponentProfile::Of(user);
    config.OpponentProfile = OpponentProfile::Of(rival);
    config.UserRoster = Renumbered(TeamCatalog::Roster(TeamCatalog::Resolve(user)), 100);
    config.OpponentRoster = TeamCatalog::Roster(TeamCatalog::Resolve(rival));
    // Comes last, so that it works on the completed configuration.
    if (play == Play::Phone) app::PhonePlay::ApplyPhonePlay(config);
    return config;
}

} // namespace match
