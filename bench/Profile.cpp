// Saving the profile during a match: it happens at the start of every point, between two frames. Once with a disk that
// costs nothing, so that what is left is the program's own work, and once with the real one.

#include <filesystem>
#include <map>

#include <benchmark/benchmark.h>

#include "app/economy/CardCatalog.h"
#include "app/profile/ProfileLifecycle.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/matches/AppMatchConfigFactory.h"
#include "app/profile/rewards/ProgressionService.h"
#include "app/profile/save/JsonProfileCodec.h"
#include "app/profile/save/ProfileRepository.h"
#include "base/RecordJson.h"
#include "gameplay/simulation/MatchSimulation.h"

namespace {

using app::ProfileData;

// Keeps file contents in a map by path. Exists and Delete accept an unknown path, while Size, Read
// and Move throw std::out_of_range from at(). Folders leave no trace, so List is empty whatever
// was written.
class FreeDisk final : public base::Files {
public:
    bool Exists(const std::string& path) override { return _files.contains(path); }
    std::uint64_t Size(const std::string& path) override { return _files.at(path).size(); }
    std::string Read(const std::string& path) override { return _files.at(path); }
    void Write(const std::string& path, std::string_view bytes) override { _files[path] = bytes; }
    void Move(const std::string& from, const std::string& to) override {
        // The right side is worked out first, so an unknown `from` throws before `to` gets an
        // entry.
        _files[to] = std::move(_files.at(from));
        _files.erase(from);
    }
    void Delete(const std::string& path) override { _files.erase(path); }
    void CreateDirectory(const std::string&) override {}
    std::vector<std::string> List(const std::string&) override { return {}; }

private:
    std::map<std::string, std::string> _files;
};

// Falls back to an exhibition with an empty fixture id once the career has no next fixture, so
// callers get a session for a club of any age.
app::MatchSessionData NextSession(const ProfileData& club, std::int64_t seed) {
    if (const app::CareerFixture* next = app::CareerCatalog::NextFixture(club))
        return app::ProfileLifecycle::CreateSession(club, app::AppMatchMode::Career, next->Id, next->OpponentId,
                                                    next->Difficulty, seed);
    return app::ProfileLifecycle::CreateSession(club, app::AppMatchMode::Exhibition, {}, "thunder",
                                                app::MatchDifficulty::Standard, seed);
}

/// A club that has won so many matches. After the career it has every card and all the bags it can hold.
ProfileData ClubAfter(std::int64_t matches) {
    ProfileData club;
    app::ProgressionService service;
    // The counter doubles as the seed of each session. With zero matches the loop is skipped and
    // the club keeps its defaults.
    for (std::int64_t match = 0; match < matches; ++match) {
        club.ActiveSession = NextSession(club, match);
        app::MatchResultData result;
        // Id, fixture, opponent and mode are copied from the active session, so that the result
        // describes the very match the club is in.
        result.SessionId = club.ActiveSession.Id;
        result.FixtureId = club.ActiveSession.FixtureId;
        result.OpponentId = club.ActiveSession.OpponentId;
        result.Mode = club.ActiveSession.Mode;
        result.UserScore = 7;
        service.ApplyResult(club, result, "2025-03-01");
        // Closes this match before the next pass puts a new session in its place.
        app::ProfileLifecycle::AcknowledgeResult(club);
    }
    // Runs only for a club with no fixture left. It adds the cards the club has no stack of, apart
    // from training cards; stacks already won stay as they are, so no card gets a second one.
    if (!app::CareerCatalog::NextFixture(club)) {
        for (const app::CardDefinition& card : app::CardCatalog::All())
            if (!app::CardCatalog::FindStack(club, card.Id) && card.Kind != app::CardKind::Training)
                club.Cards.push_back({card.Id, 1, 3});
    }
    return club;
}

/// What the game saves at each point: a real checkpoint of a match some points old.
void SavePoints(benchmark::State& state, base::Files& files, const std::string& folder) {
    const ProfileData club = ClubAfter(state.range(0));
    const app::MatchSessionData session = NextSession(club, 1);
    gameplay::MatchConfig config = app::AppMatchConfigFactory::Create(session, 1);
    // Nobody gives input here, so the user's team has to play by itself for points to be scored.
    config.UserTeamAutopilot = true;
    // Stepped until both scores add up to 5, such as 3:2, and not at all after that, so the
    // checkpoint taken below stays the same for the whole measurement.
    gameplay::MatchSimulation match(std::move(config));
    while (match.Rules().ScoreNear() + match.Rules().ScoreFar() < 5) match.Step();

    app::ProfileRepository repository(folder, std::make_unique<app::JsonProfileCodec>(), nullptr, files);
    repository.Load();
    std::string error;
    // Puts the whole club in once before the clock runs, so that each measured save carries its
    // full size.
    repository.TryUpdate([&](ProfileData& profile) { profile = club; }, error);
    const gameplay::PointStartCheckpoint& point = *match.LatestPointStartCheckpoint();
    // Turned into text once, outside the loop: the time measured is that of the repository, not of
    // writing the checkpoint as JSON.
    const std::string json = base::ToJson(point);
    for (auto _ : state) {
        // Each pass sets the same four fields to the same values, so the profile does not grow
        // with the number of passes.
        const bool saved = repository.TryUpdate(
            [&](ProfileData& profile) {
                profile.ActiveSession = session;
                profile.HasCheckpoint = true;
                profile.CheckpointRallyId = point.RallyId;
                profile.CheckpointJson = json;
            },
            error);
        // A failed save marks the whole run as an error, with the repository's own message.
        if (!saved) state.SkipWithError(error.c_str());
        benchmark::DoNotOptimize(repository.Snapshot());
    }
    // Size of the profile as it stands after the last save, not the sum of what was written.
    state.counters["bytes"] = static_cast<double>(app::JsonProfileCodec().Serialize(*repository.Snapshot()).size());
}

// The library may call this several times to find its number of passes; each call starts with an
// empty disk.
void SavedPoint(benchmark::State& state) {
    FreeDisk disk;
    SavePoints(state, disk, "/club");
}
BENCHMARK(SavedPoint)->Unit(benchmark::kMillisecond)->Arg(0)->Arg(2000);

void SavedPointOnDisk(benchmark::State& state) {
    // A new identifier for each call keeps runs from finding each other's files.
    const std::string folder = std::filesystem::temp_directory_path() / ("brimvale-" + base::NewIdentifier());
    SavePoints(state, base::Files::Machine(), folder);
    // The repository went out of scope when SavePoints returned, so it is gone before its folder
    // is.
    std::filesystem::remove_all(folder);
}
BENCHMARK(SavedPointOnDisk)->Unit(benchmark::kMillisecond)->Arg(0)->Arg(2000);

} // namespace

BENCHMARK_MAIN();
