#pragma once

#include <vector>

#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {
class Camera;
}

namespace presentation {

class CourtCast;
class ReplayCast;
struct ReplaySegment;

/// What a replay adds to its picture and takes out of it: dark corners, a mark where the ball came down, and nobody
/// before the lens who has no part in the play.
class ReplayDressing {
public:
    /// Both outlive the dressing.
    ReplayDressing(engine::Node& owner, engine::Camera& eye);

    /// For a new segment.
    void Begin(const ReplaySegment& segment, const ReplayCast& cast, const CourtCast& onCourt);
    /// `ball` is where it is drawn.
    void Draw(const ReplaySegment& segment, float time, engine::Vec3 ball);
    void End();

private:
    /// Somebody who may be hidden.
    struct Bystander {
        engine::Ref<engine::Node> Who;
        std::vector<engine::Ref<engine::Renderer>> Looks;
        /// Metres.
        float Height;
    };

    void PlaceMark(const ReplaySegment& segment);
    void FindBystanders(const ReplayCast& cast, const CourtCast& onCourt);
    void HideBystanders(const ReplaySegment& segment, engine::Vec3 ball);
    void ShowBystanders();
    bool StandsBefore(engine::Vec3 feet, float height, float playDepth) const;

    engine::Camera& _eye;
    engine::Node& _vignette;
    engine::Node& _mark;
    std::vector<Bystander> _bystanders;
    std::vector<engine::Ref<engine::Renderer>> _hidden;
};

} // namespace presentation
