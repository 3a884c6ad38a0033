/*
 * Plays exhibition matches one after another without a player. OnTick is the whole cycle: with no
 * runner it calls Begin, while a match runs it does nothing, and once the match is over it waits
 * six seconds and calls End, which moves on to the next seed and opponent. The time waited is kept
 * in _over, which Begin sets back to zero.
 */
#include "tools/watch/tour/ExhibitionTour.h"

#include <algorithm>

#include "app/economy/PlayerCards.h"
#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/matches/AppMatchConfigFactory.h"
#include "base/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "gameplay/core/MatchConfig.h"
#include "gameplay/core/OpponentProfile.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/match/MatchRunner.h"
#include "presentation/services/GameSettings.h"
#include "presentation/sound/CourtAudio.h"

namespace presentation {
namespace {

const std::vector<gameplay::OpponentProfile>& Opponents() {
    static const auto all = gameplay::OpponentProfile::AllRelease();
    return all;
}

/// The hall falls silent, and the user's team hears its music if it has won.
void PlayFinish(const gameplay::MatchSimulation& match, CourtAudio& audio) {
    audio.Hush();
    if (match.Rules().Winner() == match.Config().UserTeam) audio.PlayVictory();
}

} // namespace

// The seed chooses the opponent unless the given id is known: seed 7 among 5 opponents would give
// index 2. The cast to unsigned keeps the index in range for negative seeds too.
ExhibitionTour::ExhibitionTour(std::int64_t seed, const std::string& firstOpponent)
    : _seed(seed), _opponent(static_cast<std::uint64_t>(seed) % Opponents().size()) {
    const auto first = std::find_if(Opponents().begin(), Opponents().end(),
                                    [&](const auto& opponent) { return opponent.Id == firstOpponent; });
    if (first != Opponents().end()) _opponent = static_cast<std::size_t>(first - Opponents().begin());
}

gameplay::MatchConfig ExhibitionTour::Match(const std::string& opponent, std::int64_t seed) {
    app::MatchSessionData session;
    session.Mode = app::AppMatchMode::Exhibition;
    session.OpponentId = opponent;
    session.Difficulty = app::MatchDifficulty::Standard;
    session.Seed = seed;
    const auto skills = app::CareerCatalog::OpponentSkills(opponent, app::CareerCatalog::LeagueOf(session.Difficulty));
    session.OpponentSkillLevels = app::PlayerCards::Saved(skills.ToArray());
    gameplay::MatchConfig config = app::AppMatchConfigFactory::Create(session, 1);
    // Without this the user's team would wait for input that nobody gives.
    config.UserTeamAutopilot = true;
    return config;
}

void ExhibitionTour::OnTick() {
    constexpr float LingerSeconds = 6.0f;
    if (!_runner) {
        Begin();
    } else if (const auto* match = _runner->Simulation(); !match || match->Phase() == gameplay::MatchPhase::MatchOver) {
        // _over is zero only until the first time step is added below, so the finish is played
        // once per match.
        if (match && _over == 0.0f) PlayFinish(*match, *_runner->Audio());
        _over += engine::Time::Delta();
        if (_over >= LingerSeconds) End();
    }
}

void ExhibitionTour::Begin() {
    const gameplay::OpponentProfile& opponent = Opponents()[_opponent];
    engine::Log::Info(base::Format("Brimvale: match {0} against {1}", _seed, opponent.Id));
    auto& node = engine::Node::Create("Application match");
    try {
        auto& runner = node.Add<MatchRunner>();
        runner.Configure(std::make_unique<gameplay::MatchSimulation>(Match(opponent.Id, _seed)),
                         GameSettings::Current().ReducedMotion, "harbor", "court", false);
        // Kept only after Configure has succeeded, so OnTick never sees a runner that is half set
        // up.
        _runner = runner;
    } catch (...) {
        node.Destroy();
        // Stops the ticks, since without a runner the next one would call Begin again and fail in
        // the same way.
        SetEnabled(false);
        throw;
    }
    _over = 0.0f;
}

void ExhibitionTour::End() {
    _runner->DisposeSession();
    // _runner is not cleared here; the next Begin relies on it testing false once its node is
    // destroyed.
    _runner->Owner().Destroy();
    ++_seed;
    _opponent = (_opponent + 1) % Opponents().size();
}

} // namespace presentation
