#pragma once

#include <optional>

#include "presentation/athletes/PerAction.h"
#include "presentation/athletes/SyncFrame.h"
#include "presentation/athletes/motion/ActionExit.h"

namespace presentation {

/// What a body tells that falls and gets up at its own pace. Figures that follow the match at once have none.
struct BodyOnFloor {
    float HipHeight;
    /// 1 while it lies, 0 when it stands.
    float Hold;
};

/// Where the body is drawn when that is not quite where the match has the athlete: it dives on from its run, slides,
/// lies where it fell while the athlete is already on his way, and catches up.
class DrawnRoot {
public:
    /// `position` is the athlete's between two steps; `velocity` and `forward` are those of the body as last drawn.
    Vec3 Step(const SyncFrame& frame, Vec3 position, Vec3 velocity, Vec3 forward, const ActionExit& exit,
              const std::optional<BodyOnFloor>& body);
    void Clear();
    /// How far the body lags behind the athlete.
    Vec3 Behind() const { return _behind; }

private:
    struct DiveEase {
        bool Known = false;
        bool Running = false;
        Vec3 Velocity;
    };
    struct FloorDig {
        /// The athlete's run into it.
        Vec3 Run;
        /// Action time at which the hips were down.
        std::optional<float> Down;
    };
    struct Slide {
        bool Known = false;
        Vec3 Direction;
        float Length = 0.0f;
    };

    Vec3 EaseDive(const SyncFrame& frame, Vec3 position, Vec3 velocity);
    void FollowDig(const SyncFrame& frame, const std::optional<BodyOnFloor>& body);
    /// False when nothing slides.
    bool SlideOn(const SyncFrame& frame, Vec3 position, Vec3 forward, bool hasBody);
    Slide BeginSlide(const SyncFrame& frame, Vec3 forward);
    void HandOverSlide(bool hasBody);
    void LagBehind(const SyncFrame& frame, Vec3 position, const ActionExit& exit,
                   const std::optional<BodyOnFloor>& body);
    void CatchUp(const SyncFrame& frame, const ActionExit& exit, float hold);

    PerAction<DiveEase> _ease;
    PerAction<FloorDig> _dig;
    PerAction<Slide> _slide;
    Vec3 _slid;
    Vec3 _behind;
    /// Metres a second at which the lag closes.
    float _closing = 0.0f;
    /// The action in which the body last lay.
    std::int64_t _fellIn = -1;
    std::optional<Vec3> _last;
};

} // namespace presentation
