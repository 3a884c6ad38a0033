#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

namespace gameplay {
struct MatchConfig;
}

namespace presentation {

class MatchRunner;

/// Matches to look at: the player's club meets the clubs of the catalogue one after the
/// other, the computer deciding for both sides.
class ExhibitionTour : public engine::Component {
public:
    /// The same seed gives the same matches, unless another first opponent of the catalogue is asked for.
    explicit ExhibitionTour(std::int64_t seed, const std::string& firstOpponent = {});

    /// Null between two matches.
    MatchRunner* Runner() const { return _runner; }

    static gameplay::MatchConfig Match(const std::string& opponent, std::int64_t seed);

protected:
    void OnTick() override;

private:
    void Begin();
    void End();

    std::int64_t _seed;
    std::size_t _opponent;
    engine::Ref<MatchRunner> _runner;
    /// Seconds since the last point.
    float _over = 0.0f;
};

} // namespace presentation
