/*
 * Measures the lowest point of the worn skinned meshes against the floor and moves the whole body
 * up or down to suit. Lifting happens at once, while setting down builds up over frames in
 * `_down`.
 */
#include "presentation/imported_athlete/limbs/FloorClearance.h"

#include "presentation/imported_athlete/MotionChoice.h"

namespace presentation {

float FloorClearance::Lift(const BodyFrame& frame) {
    constexpr float UnderSoles = 0.005f;
    // Skin that lies on the floor is pressed flat, which meshes are not.
    constexpr float PressedSkin = -0.008f;
    constexpr float LyingHips = 0.45f;
    constexpr float SetDownSpeed = 0.6f;

    const ImportedBody& body = frame.Body;
    if (!_support) {
        const auto worn = body.Model.GetAllBelow<engine::SkinnedMeshRenderer>();
        _support.emplace(std::vector<const engine::SkinnedMeshRenderer*>(worn.begin(), worn.end()));
    }
    if (_support->PointCount() == 0) return 0.0f;
    const float floor = body.Ground().Y;
    const bool lies = body.Hips.Position().Y - floor < LyingHips;
    const float sunk = floor + (lies ? PressedSkin : UnderSoles) - _support->MinimumY();
    const bool stands = frame.OnFloor() && !frame.Protected && !frame.Rising && MotionChoice::IsRest(frame.Target);
    const float over = std::max(0.0f, -sunk);
    // The cap by `over` keeps the body from being set down past the margin: with `over` staying at
    // 0.015 and frames of 0.01 s, it goes down by 0.006, 0.012, then 0.015.
    _down = std::min(over, engine::MoveTowards(_down, stands ? over : 0.0f, SetDownSpeed * frame.Dt));
    const float raised = std::max(0.0f, sunk) - _down;
    if (raised != 0.0f) body.Move(engine::Up * raised);
    return raised;
}

} // namespace presentation
