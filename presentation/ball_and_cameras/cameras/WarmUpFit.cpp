/*
 * Finds the smallest change that brings a set of points into an area of the picture, and glides
 * there: Fit searches, Step moves towards the goal, Applied adds what is reached so far to a shot.
 */
#include "presentation/ball_and_cameras/cameras/WarmUpFit.h"

#include <algorithm>
#include <cmath>

namespace presentation {

using engine::Vec3;

WarmUpFit::Move WarmUpFit::Fit(const CameraShot& shot, std::span<const Vec3> points, float aspect, engine::Rect area) {
    constexpr float LensStep = 2.0f, MostLens = 16.0f, TruckStep = 0.05f;
    constexpr int TruckSteps = 80;
    const engine::Quaternion view = shot.Upright(), toCamera = view.Inverse();
    const Vec3 right = view * engine::Right;
    // The lens is the outer loop, so going up to 4 metres sideways is preferred to widening by
    // even one step.
    for (float lens = 0.0f; lens <= MostLens; lens += LensStep) {
        const float height = std::tan(engine::Radians((shot.Lens + lens) * 0.5f)), width = height * aspect;
        const auto holds = [&](float truck) {
            const Vec3 eye = shot.Position + right * truck;
            return std::ranges::all_of(points, [&](Vec3 point) {
                const Vec3 seen = toCamera * (point - eye);
                // The depth is tested first, which keeps out points behind the eye and a division
                // by 0.
                return seen.Z >= 0.2f && area.Contains({0.5f * seen.X / (width * seen.Z) + 0.5f,
                                                        0.5f * seen.Y / (height * seen.Z) + 0.5f});
            });
        };
        for (int step = 0; step <= TruckSteps; ++step) {
            const float truck = TruckStep * static_cast<float>(step);
            if (holds(-truck)) return {-truck, lens};
            if (holds(truck)) return {truck, lens};
        }
    }
    // Nothing holds all points: widest lens, no way sideways.
    return {0.0f, MostLens};
}

void WarmUpFit::Step(float dt) {
    // The exponential makes the glide independent of the frame rate; 0.35 seconds cover about 63
    // percent of the rest.
    const float share = base::Clamp01(1.0f - std::exp(-dt / 0.35f));
    _now.Truck = base::Lerp(_now.Truck, _goal.Truck, share);
    _now.Lens = base::Lerp(_now.Lens, _goal.Lens, share);
}

CameraShot WarmUpFit::Applied(CameraShot shot) const {
    if (std::abs(_now.Truck) < 1e-4f && std::abs(_now.Lens) < 0.001f) return shot;
    const Vec3 way = shot.Upright() * engine::Right * _now.Truck;
    return {shot.Position + way, shot.LookAt + way, shot.Lens + _now.Lens, shot.Roll};
}

} // namespace presentation
