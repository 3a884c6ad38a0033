/*
 * Drives the supporter stands through their materials instead of moving nodes. Publish notes which
 * side cheers and for how long, Envelope turns that into a strength from 0 to 1, and OnLateTick
 * writes it to each section, as a cheer for its own side or a slump for the other. All times are
 * match time. Once the match is won, the cheer no longer ends.
 */
#include "presentation/venues/crowd/FanSectionPresenter.h"

#include <algorithm>
#include <numeric>

#include "base/Numbers.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/live_match/LiveMatch.h"

namespace presentation {

namespace {

constexpr float RiseSeconds = 0.25f, FallSeconds = 0.35f;
// Longer than rise and fall together (0.6 seconds), so that a cheer reaches full strength even
// after a short budget, unless the next serve cuts it off.
constexpr float ShortestCheer = 1.2f;

} // namespace

FanSectionPresenter& FanSectionPresenter::Create(engine::Node& hall, gameplay::MatchSimulation& match,
                                                 const engine::Color& nearKit, const engine::Color& farKit) {
    // The node comes first because Build fills it with the sections, and the presenter is then
    // added to the same node.
    engine::Node& stands = engine::Node::Create("Supporter stands", &hall);
    return stands.Add<FanSectionPresenter>(match, hall.GetAbove<LiveMatch>(),
                                           FanStands::Build(stands, nearKit, farKit));
}

void FanSectionPresenter::OnCreated() { _listening = _match.Events().AddListener(*this); }

int FanSectionPresenter::Supporters() const {
    return std::accumulate(_stands.begin(), _stands.end(), 0,
                           [](int sum, const FanStands::Section& stand) { return sum + stand.Fans; });
}

void FanSectionPresenter::Publish(const gameplay::MatchEventPtr& event) {
    const float now = _match.Clock().SimTime();
    if (const auto* ended = gameplay::As<gameplay::RallyEndedEvent>(event)) {
        _cheering = ended->Result.Scorer;
        _cheerFrom = now;
        _cheerUntil = now + std::max(_match.CurrentDeadBallBudget(), ShortestCheer);
    } else if (const auto* over = gameplay::As<gameplay::MatchEndedEvent>(event)) {
        _cheering = over->Winner;
        _cheerFrom = now;
        _matchWon = true;
    } else if (const auto* phase = gameplay::As<gameplay::PhaseChangedEvent>(event)) {
        if (phase->Phase == gameplay::MatchPhase::PreServe && !_matchWon)
            _cheerUntil = std::min(_cheerUntil, now + FallSeconds);
    }
}

// Rise and fall are multiplied, so a cheer that is cut short while rising stays continuous. For
// one from 10 to 11.2 the strength is 0.5 at 10.125, 1 in between and 0.5 again at 11.025. After a
// won match only the rise counts, and it stays at 1.
float FanSectionPresenter::Envelope() const {
    const float now = _match.Clock().SimTime();
    const float rise = base::Clamp01((now - _cheerFrom) / RiseSeconds);
    return _matchWon ? rise : rise * base::Clamp01((_cheerUntil - now) / FallSeconds);
}

void FanSectionPresenter::OnLateTick() {
    static const engine::PropertyId time("_FanTime"), cheer("_Cheer"), slump("_Slump"), flash("_Flash");
    const bool moves = !(_runner && _runner->ReducedMotion());
    // With reduced motion the time is held at 0, and cheer and slump stay at 0 below. Only the
    // flash still follows the envelope, so the scoring side can be told without movement.
    const float now = moves ? _match.Clock().SimTime() : 0.0f, envelope = Envelope();
    for (const FanStands::Section& stand : _stands) {
        // Every section is written on each tick, including the zeros, so that no value lingers
        // when the cheering side changes.
        const bool cheers = stand.Supports == _cheering;
        stand.Material->Set(time, now);
        stand.Material->Set(cheer, moves && cheers ? envelope : 0.0f);
        stand.Material->Set(slump, moves && !cheers ? envelope : 0.0f);
        stand.Material->Set(flash, cheers ? envelope : 0.0f);
    }
}

} // namespace presentation
