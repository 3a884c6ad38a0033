#pragma once

#include <optional>
#include <vector>

#include "presentation/ball_and_cameras/ball/BodySkin.h"

namespace presentation {

/// Finds where a ball lies on an athlete: as he is drawn, it touches his skin or clothes and sinks in nowhere.
class SkinFit {
public:
    enum class Goal {
        /// The ball shall touch him, wherever it was.
        Touch,
        /// It may be apart from him, and is moved only out of him.
        Leave,
    };

    /// The ball's centre, near `center`; none when there is no such place within 22 cm.
    std::optional<engine::Vec3> Place(const engine::Node& athlete, engine::Vec3 center, const BallShape& ball,
                                      Goal goal);

private:
    struct Found {
        /// Metres from where the ball should be.
        float Way;
        engine::Vec3 At;
    };

    /// Whether a ball there lies free.
    bool IsClear(engine::Vec3 at);
    /// Metres that it is away from where it should be.
    float Way(engine::Vec3 at) const;
    engine::Vec3 Within(float limit, engine::Vec3 at) const;

    std::optional<engine::Vec3> Approach(float limit);
    std::optional<Found> SearchAround(float limit);
    std::optional<Found> SearchTriangles(float limit);

    BodySkin _skin;
    // Of the present search, seen from the ball.
    struct Sunk {
        engine::Vec3 At;
        float Depth;
    };
    /// A ball nearer to one of these than it lay deep is deep as well.
    std::vector<Sunk> _sunk;
    std::vector<Found> _candidates;
    int _tests = 0;
};

} // namespace presentation
