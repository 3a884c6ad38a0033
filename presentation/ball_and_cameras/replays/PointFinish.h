#pragma once

#include <optional>

#include "presentation/ball_and_cameras/replays/ReplaySegment.h"
#include "presentation/ball_and_cameras/replays/ReplayShot.h"

namespace presentation {

struct PlannedReplay;

/// The replay of how a point ended: from the run-up to the last stroke until the ball lies.
struct PointFinish {
    ReplaySegment Segment;
    ReplayShot Shot;

    /// None when too little of it was recorded. `number` counts the match's replays; `shownUntil` is how far a save
    /// before it has been shown.
    static std::optional<PointFinish> Prepare(const PlannedReplay& plan, const Take& recording, const ReplayCast& cast,
                                              int number, std::optional<float> shownUntil);
};

} // namespace presentation
