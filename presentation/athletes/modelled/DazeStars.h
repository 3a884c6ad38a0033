#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "presentation/imported_athlete/ImportedBody.h"

namespace presentation {

/// Stars that circle the head of somebody whom the ball has knocked down, while it wobbles.
class DazeStars {
public:
    /// Every star's node has this name, by which replays find it.
    static constexpr std::string_view NodeName = "Daze star";

    /// `elapsed` seconds into the knock-down, nothing without one; `time` moves the stars. After the body was posed.
    void Step(const ImportedBody& body, std::optional<float> elapsed, float time, bool reducedMotion);

    /// A star that faces the eye, turned by so many degrees.
    static engine::Quaternion Facing(engine::Vec3 star, engine::Vec3 eye, float spin);

private:
    void Make(const ImportedBody& body);

    /// Made with the body, which keeps its parts for the whole match.
    std::vector<engine::Ref<engine::Node>> _stars;
    bool _shown = false;
};

} // namespace presentation
