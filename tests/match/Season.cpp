/*
 * Plays a series of matches between the career clubs on all processors, and turns the sums into a
 * table that sets plain play beside phone play. PlaySeason derives clubs, seats and seed from the
 * number of a match. PlayMatch runs it with two listeners attached and fills a Season of its own,
 * which is then added to the sum of its thread and finally to the total. A match that throws
 * becomes an entry in Failures, and the others go on.
 */
#include "tests/match/Season.h"

#include <algorithm>
#include <exception>
#include <iomanip>
#include <ostream>
#include <sstream>

#include "gameplay/core/TeamCatalog.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/simulation/PlaytestMetrics.h"
#include "gameplay/tactics/TeamCoordinator.h"
#include "tests/match/PlayTogether.h"

namespace match {
namespace {

using namespace gameplay;

// This makes 108,000 steps. A match that needs more is noted as a failure.
constexpr std::int32_t MostSteps = 60 * 60 * 30;
// The metrics are asked by these names. Their order is that of Season::Outcomes, which Print reads
// by index, so the two have to change together.
constexpr std::array<const char*, 6> OutcomeNames{"kill", "dug", "blocked", "out", "net", "other"};

class SetCounter final : public IMatchEventSink {
public:
    SetCounter(const MatchSimulation& match, Season& season) : _match(match), _season(season) {}

    void Publish(const MatchEventPtr& event) override {
        const auto* contact = As<ContactResolvedEvent>(event);
        if (!contact || contact->Record.Kind != ContactKind::Set) return;
        // The play is read while the contact is being published, when it is the one that belongs
        // to this set. A set without a chosen play is left out, so the lanes can add up to less
        // than all set contacts.
        const auto& play = _match.Team(contact->Record.Team).Coordinator().ChosenPlay;
        if (!play) return;
        ++_season.Sets[static_cast<std::size_t>(play->Lane)];
        // Each of these adds 0 or 1, and one set can count in several of them.
        _season.QuickSets += play->IsQuick();
        _season.FastSets += play->IsFast();
        _season.BackRowSets += play->BackRow();
    }

private:
    const MatchSimulation& _match;
    Season& _season;
};

// All five figures weigh the same. The caller needs just the sign of the difference between two
// clubs.
int Strength(const TeamDefinition& club) {
    const TeamStars& stars = club.Stars();
    return stars.Attack + stars.Defense + stars.Block + stars.Serve + stars.Speed;
}

void CountAttacks(const PlaytestMetrics& metrics, Season& season) {
    for (const TeamSide side : {TeamSide::Near, TeamSide::Far})
        for (const ContactKind kind : {ContactKind::Attack, ContactKind::Tip})
            for (std::size_t i = 0; i < OutcomeNames.size(); ++i) {
                // Each count goes both into the tips or spikes and into its outcome, so the
                // outcomes add up to Spikes + Tips, the whole that Print divides by.
                const std::int32_t count = metrics.AttackOutcome(side, kind, OutcomeNames[i]);
                (kind == ContactKind::Tip ? season.Tips : season.Spikes) += count;
                season.Outcomes[i] += count;
            }
}

void PlayMatch(const TeamDefinition& user, const TeamDefinition& rival, std::uint64_t seed, Play play, Season& season) {
    MatchSimulation match(ClubMatch(user.Id(), rival.Id(), seed, play));
    PlaytestMetrics metrics(match);
    SetCounter sets(match, season);
    // The two handles are declared after the listeners and the match, so they are destroyed before
    // them.
    const auto measuring = match.Events().AddListener(metrics);
    const auto listening = match.Events().AddListener(sets);
    // The function goes on after a failure, so the figures of an unfinished match are counted as
    // well, with the winner taken from the score so far.
    if (!match.RunToCompletion(MostSteps)) season.Failures.push_back("a match did not end");

    ++season.Matches;
    const bool userWon = match.Rules().ScoreNear() > match.Rules().ScoreFar();
    season.WonFromTheUsersSeat += userWon;
    // Clubs with equal stars say nothing about strength and stay out of both counts. With 15 stars
    // against 12 the user has to win for the match to count as won by the stronger, with 12
    // against 15 he has to lose.
    if (const int lead = Strength(user) - Strength(rival); lead != 0) {
        ++season.Unequal;
        season.WonByTheStronger += userWon == (lead > 0);
    }
    season.Watchdogs += match.WatchdogCount();
    // A long rally is known by the beginning of its message. If that text changes, LongLets stays
    // at 0 and no longer accounts for the watchdogs.
    for (const auto& let : match.Events().OfType<WatchdogEvent>())
        season.LongLets += let->Message.starts_with("Rally exceeded");
    season.ReadinessTimeouts += match.CourtReadinessTimeouts();
    season.OpenPrompts += static_cast<std::int32_t>(match.OpenPrompts().size());

    season.Rallies += metrics.CompletedRallies;
    season.Contacts += metrics.Contacts;
    for (const float seconds : metrics.RallyDurations) season.RallySeconds += static_cast<double>(seconds);
    // This is set and not added, so the season handed in must be that of this match alone. The sum
    // takes the maximum later.
    season.LongestRally = static_cast<double>(metrics.LongestRallySeconds);
    for (const TeamSide side : {TeamSide::Near, TeamSide::Far}) {
        season.Aces += metrics.ServeAces[side];
        season.ServeErrors += metrics.ServeErrors[side];
        // The number of a reason is its place in Points, and Print looks it up the same way.
        for (std::size_t reason = 0; reason < season.Points.size(); ++reason)
            season.Points[reason] += metrics.PointsByReason(side, static_cast<RallyEndReason>(reason));
    }
    CountAttacks(metrics, season);
}

// One of 8 gives "12.5 %". An empty whole gives "0.0 %" instead of a division by zero.
std::string Percent(double part, double whole) {
    std::ostringstream text;
    text << std::fixed << std::setprecision(1) << (whole > 0 ? 100.0 * part / whole : 0.0) << " %";
    return text.str();
}

std::string Mean(double sum, double count) {
    std::ostringstream text;
    text << std::fixed << std::setprecision(1) << (count > 0 ? sum / count : 0.0);
    return text.str();
}

} // namespace

Season& Season::operator+=(const Season& other) {
    // A new integer counter has to be entered in this list, or it is lost as soon as matches are
    // summed.
    for (const auto member :
         {&Season::Matches, &Season::Unequal, &Season::WonByTheStronger, &Season::WonFromTheUsersSeat, &Season::Rallies,
          &Season::Contacts, &Season::Aces, &Season::ServeErrors, &Season::Spikes, &Season::Tips, &Season::QuickSets,
          &Season::FastSets, &Season::BackRowSets, &Season::Watchdogs, &Season::LongLets, &Season::ReadinessTimeouts,
          &Season::OpenPrompts})
        this->*member += other.*member;
    RallySeconds += other.RallySeconds;
    LongestRally = std::max(LongestRally, other.LongestRally);
    const auto add = [](auto& to, const auto& from) {
        for (std::size_t i = 0; i < to.size(); ++i) to[i] += from[i];
    };
    add(Points, other.Points);
    add(Outcomes, other.Outcomes);
    add(Sets, other.Sets);
    Failures.insert(Failures.end(), other.Failures.begin(), other.Failures.end());
    return *this;
}

Season PlaySeason(std::int32_t matches, Play play) {
    const std::vector<const TeamDefinition*> clubs = TeamCatalog::Careers();
    const auto one = [&](std::int32_t index, Season& season) {
        // Two matches of a pairing follow each other, with the seats exchanged.
        const auto pairing = static_cast<std::size_t>(index / 2);
        // The first club runs through the list. After each full round the distance to the second
        // grows by 5, wrapped to stay between 1 and one less than the number of clubs, so no club
        // meets itself. With 10 clubs, pairing 0 is club 0 against 1, and pairing 10 is club 0
        // against 6. It needs at least two clubs.
        const std::size_t first = pairing % clubs.size();
        const std::size_t second = (first + 1 + pairing / clubs.size() * 5 % (clubs.size() - 1)) % clubs.size();
        const auto [user, rival] = index % 2 == 0 ? std::pair{first, second} : std::pair{second, first};
        // An exception that left a thread would end the whole program. A match that throws while
        // it is being played is missing from Matches too.
        try {
            // Even numbers give even seeds, with which the near team serves first, and odd ones
            // the reverse. As the seats are exchanged as well, the same club opens both matches of
            // a pairing.
            PlayMatch(*clubs[user], *clubs[rival], 1000 + static_cast<std::uint64_t>(index), play, season);
        } catch (const std::exception& error) {
            season.Failures.emplace_back(error.what());
        }
    };

    return PlayTogether<Season>(static_cast<std::size_t>(matches), [&](std::size_t i, Season& sum) {
        // Every match starts from an empty season, because PlayMatch overwrites the longest rally.
        Season season;
        one(static_cast<std::int32_t>(i), season);
        sum += season;
    });
}

void Print(std::ostream& out, const Season& plain, const Season& phone) {
    // The same figure is asked of both seasons. It may answer a number or a finished text.
    const auto row = [&](const char* name, auto&& figure) {
        out << "| " << name << " | " << figure(plain) << " | " << figure(phone) << " |\n";
    };
    const auto point = [&](const char* name, std::initializer_list<RallyEndReason> reasons) {
        row(name, [&](const Season& s) {
            std::int32_t sum = 0;
            for (const RallyEndReason reason : reasons) sum += s.Points[static_cast<std::size_t>(reason)];
            return Percent(sum, s.Rallies);
        });
    };
    const auto outcome = [&](const char* name, std::size_t index) {
        row(name, [&](const Season& s) { return Percent(s.Outcomes[index], s.Spikes + s.Tips); });
    };
    const auto lane = [&](const char* name, Lane which) {
        row(name, [&](const Season& s) {
            // The whole is the sum of the lanes, so sets without a chosen play do not lower the
            // shares.
            return Percent(s.Sets[static_cast<std::size_t>(which)], s.Sets[0] + s.Sets[1] + s.Sets[2]);
        });
    };

    out << "| | plain | phone |\n|---|---|---|\n";
    row("matches", [](const Season& s) { return s.Matches; });
    row("won by the stronger club", [](const Season& s) { return Percent(s.WonByTheStronger, s.Unequal); });
    row("won from the user's seat", [](const Season& s) { return Percent(s.WonFromTheUsersSeat, s.Matches); });
    row("contacts a rally", [](const Season& s) { return Mean(s.Contacts, s.Rallies); });
    row("seconds a rally", [](const Season& s) { return Mean(s.RallySeconds, s.Rallies); });
    // Dividing by 1 merely brings the number to one decimal.
    row("longest rally, seconds", [](const Season& s) { return Mean(s.LongestRally, 1); });
    // A rally begins with one serve, so the number of rallies stands for that of the serves.
    row("aces, of all serves", [](const Season& s) { return Percent(s.Aces, s.Rallies); });
    row("serve errors", [](const Season& s) { return Percent(s.ServeErrors, s.Rallies); });
    row("tips, of all attacks", [](const Season& s) { return Percent(s.Tips, s.Spikes + s.Tips); });
    // The last outcome, "other", has no row, so these five need not add up to 100 %.
    outcome("attacks that score at once", 0);
    outcome("attacks dug", 1);
    outcome("attacks touched by the block", 2);
    outcome("attacks out", 3);
    outcome("attacks into the net", 4);
    // The four groups do not name every reason, so they can add up to less than 100 % as well.
    point("points by attack or tip", {RallyEndReason::AttackKill, RallyEndReason::TipKill, RallyEndReason::TouchOut});
    point("points by block", {RallyEndReason::BlockPoint});
    point("points by an attacker's mistake",
          {RallyEndReason::AttackOut, RallyEndReason::AttackIntoNet, RallyEndReason::AttackAntenna});
    point("balls lost on the own side", {RallyEndReason::BallDownOwnSide, RallyEndReason::NoHitsRemaining,
                                         RallyEndReason::OverpassDropped, RallyEndReason::FreeBallDropped});
    lane("sets to the left", Lane::Left);
    lane("sets to the middle", Lane::Middle);
    lane("sets to the right", Lane::Right);
    row("quick sets", [](const Season& s) { return Percent(s.QuickSets, s.Sets[0] + s.Sets[1] + s.Sets[2]); });
    row("fast sets", [](const Season& s) { return Percent(s.FastSets, s.Sets[0] + s.Sets[1] + s.Sets[2]); });
    row("back-row sets", [](const Season& s) { return Percent(s.BackRowSets, s.Sets[0] + s.Sets[1] + s.Sets[2]); });
}

} // namespace match
