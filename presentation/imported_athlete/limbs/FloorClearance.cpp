#include "presentation/imported_athlete/limbs/FloorClearance.h"

namespace presentation {

void FloorClearance::Lift(const BodyFrame& frame) {
    constexpr float UnderSoles = 0.005f;
    // Skin that lies on the floor is pressed flat, which meshes are not.
    constexpr float PressedSkin = -0.008f;
    constexpr float LyingHips = 0.45f;

    const ImportedBody& body = frame.Body;
    if (!_support) {
        const auto worn = body.Model.GetAllBelow<engine::SkinnedMeshRenderer>();
        _support.emplace(std::vector<const engine::SkinnedMeshRenderer*>(worn.begin(), worn.end()));
    }
    if (_support->PointCount() == 0) return;
    const float floor = body.Ground().Y;
    const bool lies = body.Hips.Position().Y - floor < LyingHips;
    const float sunk = floor + (lies ? PressedSkin : UnderSoles) - _support->MinimumY();
    if (sunk > 0.0f) body.Move(engine::Up * sunk);
}

} // namespace presentation
