#pragma once

#include <optional>

#include "engine/core/Color.h"
#include "engine/render/Strips.h"
#include "presentation/ball_and_cameras/ball/BallStaging.h"

namespace presentation {

/// The trail behind the ball: whose ball it is, how fast it flies, and whether its last touch was special.
class BallTrail {
public:
    struct Flight {
        /// Of the side that played it.
        engine::Color Ink;
        float Speed = 0.0f;
        /// Drawn size, times that of the smallest ball.
        float Size = 1.0f;
        /// 0 to 3, the last being fire.
        int Tier = 0;
        bool IsStrong = false;
        std::optional<BallStaging::Streak> Staged{};
    };
    struct Look {
        float Seconds;
        float StartWidth;
        float EndWidth;
        engine::Color Start;
        engine::Color End;
    };

    /// Nobody's ball.
    static constexpr engine::Color PlainInk{1.0f, 1.0f, 0.65f, 0.65f};

    static Look LookOf(const Flight& flight);

    explicit BallTrail(engine::Node& ball);

    void Show(const Look& look);
    void SetEmitting(bool emitting) { _trail.Emitting = emitting; }
    void Clear() { _trail.Clear(); }

private:
    engine::TrailRenderer& _trail;
};

} // namespace presentation
