/*
 * Plays matches that the runner starts by itself, without an application session. OnStarted
 * settles the opponent and starts a match, which is paused at once for the choice of opponent if a
 * user is playing. SelectOpponent notes a choice and PlaySelectedOpponent stores it and starts
 * anew, while Rematch and NextOpponent skip the choice. Each new start needs the old presentation
 * torn down first, and StartMatch then replaces the simulation.
 */
#include <algorithm>

#include "base/Errors.h"
#include "base/Files.h"
#include "engine/core/Log.h"
#include "engine/platform/Preferences.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/MatchHud.h"
#include "presentation/match/MatchRunner.h"

namespace presentation {

namespace {

constexpr std::string_view OpponentPreferenceKey = "brimvale.opponent.v1";
constexpr std::size_t ArchivedPlaytests = 40;

using gameplay::OpponentProfile;

// Gives the end of the list for an unknown id, which callers compare against.
auto OpponentWith(const std::vector<OpponentProfile>& opponents, std::string_view id) {
    return std::find_if(opponents.begin(), opponents.end(), [&](const auto& opponent) { return opponent.Id == id; });
}

} // namespace

void MatchRunner::OnStarted() {
    // A match that was already handed over through Configure takes precedence.
    if (_disposed || _simulation) return;
    const std::string stored =
        engine::Preferences::Current().Text(OpponentPreferenceKey).value_or(_settings.OpponentProfileId);
    // The stored choice wins over the setting, but an id that is no longer in the list falls back
    // to the local club.
    _settings.OpponentProfileId = OpponentWith(_opponents, stored) != _opponents.end() ? stored : "local_club";
    StartMatch();
    // The choice comes after the start, because it pauses a running match and needs its HUD.
    if (_settings.UserControlled) BeginOpponentSelection();
}

void MatchRunner::StartMatch() {
    if (_applicationOwned)
        throw base::InvalidOperationError("Application sessions are started by MatchSessionController.");
    _choosingOpponent = false;

    auto opponent = OpponentWith(_opponents, _settings.OpponentProfileId);
    if (opponent == _opponents.end()) {
        engine::Log::Warning("Unknown opponent profile '" + _settings.OpponentProfileId + "', using Local Club");
        opponent = OpponentWith(_opponents, "local_club");
    }
    gameplay::MatchConfig config;
    config.Seed = _settings.Seed;
    config.OpponentProfile = *opponent;
    config.UserTeamAutopilot = !_settings.UserControlled;
    // The slowdown helps a person decide, so it stays off when the autopilot plays, whatever the
    // setting says.
    config.DecisionSlowdownEnabled = _settings.UserControlled && _settings.DecisionSlowdown;
    config.QuickUnlocked = _settings.QuickUnlocked;
    config.RelaxedTiming = _settings.RelaxedTiming;
    config.ManualReception = _settings.ManualReception;

    // Does nothing at the first start. Later it lets go of the old match before the next one is
    // attached.
    ReleaseSimulation();
    AttachSimulation(std::make_unique<gameplay::MatchSimulation>(std::move(config)), true);
}

void MatchRunner::BeginOpponentSelection() {
    _selectedOpponentId = _settings.OpponentProfileId;
    _choosingOpponent = true;
    PauseAlone();
}

void MatchRunner::PauseAlone() {
    const double now = _simulation->Clock().RealTimeElapsed();
    const gameplay::TeamSide user = _simulation->Config().UserTeam;
    _simulation->Commands().Enqueue(std::make_shared<gameplay::PauseMatchCommand>(user, now));
    // Advancing by zero seconds lets the simulation take up the queued pause without any play
    // going by.
    _simulation->Advance(0.0f);
    _stage.Hud->SuspendInteraction();
}

bool MatchRunner::IsMatchOver() const { return _simulation && _simulation->Phase() == gameplay::MatchPhase::MatchOver; }

void MatchRunner::ChooseOpponent() {
    if (!_applicationOwned && IsMatchOver()) BeginOpponentSelection();
}

void MatchRunner::SelectOpponent(std::string_view id) {
    // Ids that are not in the list are ignored, so the former selection stands.
    if (_choosingOpponent && OpponentWith(_opponents, id) != _opponents.end()) _selectedOpponentId = id;
}

void MatchRunner::PlaySelectedOpponent() {
    if (!_choosingOpponent) return;
    _settings.OpponentProfileId = _selectedOpponentId;
    auto& preferences = engine::Preferences::Current();
    preferences.SetText(OpponentPreferenceKey, _selectedOpponentId);
    preferences.Save();
    // A finished match gives way to a new seed, say 8 after 7. One that was only paused for the
    // choice keeps its seed.
    if (IsMatchOver()) ++_settings.Seed;
    TearDownPresentation();
    StartMatch();
}

void MatchRunner::Rematch() {
    if (_applicationOwned) return;
    ++_settings.Seed;
    TearDownPresentation();
    StartMatch();
}

void MatchRunner::NextOpponent() {
    if (_applicationOwned || !IsMatchOver()) return;
    _settings.OpponentProfileId = NextOpponentProfile().Id;
    Rematch();
}

const OpponentProfile& MatchRunner::NextOpponentProfile() const {
    const auto current = OpponentWith(_opponents, _settings.OpponentProfileId);
    // After the last opponent, or with an unknown one, the list starts again from the front.
    if (current == _opponents.end() || current + 1 == _opponents.end()) return _opponents.front();
    return *(current + 1);
}

const std::string& MatchRunner::NextOpponentName() const { return NextOpponentProfile().DisplayName; }

void MatchRunner::PrunePlaytests(const std::string& archive) {
    base::Files& files = base::Files::Current();
    std::vector<std::string> names = files.List(archive);
    std::erase_if(names, [](const std::string& name) { return !name.ends_with(".json"); });
    // Deletes from the front of the list until 40 names are left: with 43 names, those at 0, 1 and
    // 2 go. Adding on the left avoids an unsigned subtraction that would wrap with fewer than 40.
    for (std::size_t i = 0; i + ArchivedPlaytests < names.size(); ++i) {
        try {
            files.Delete(archive + "/" + names[i]);
        } catch (const base::FileError&) {
            // One that cannot go stays.
        }
    }
}

} // namespace presentation
