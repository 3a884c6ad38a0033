#include "presentation/imported_athlete/limbs/FloorClearance.h"

namespace presentation {

void FloorClearance::Lift(const BodyFrame& frame) {
    constexpr float OverFloor = 0.005f;
    const ImportedBody& body = frame.Body;
    if (!_support) {
        const auto worn = body.Model.GetAllBelow<engine::SkinnedMeshRenderer>();
        _support.emplace(std::vector<const engine::SkinnedMeshRenderer*>(worn.begin(), worn.end()));
    }
    if (_support->PointCount() == 0) return;
    const float sunk = body.Ground().Y + OverFloor - _support->MinimumY();
    if (sunk > 0.0f) body.Move(engine::Up * sunk);
}

} // namespace presentation
