/*
 * Places the joint of a limb of two bones by the law of cosines, on the side of the way to the
 * target where the pole lies.
 */
#include "presentation/body/TwoBone.h"

namespace presentation {

using engine::Vec3;

ChainSolution SolveTwoBone(Vec3 start, Vec3 target, Vec3 pole, float upper, float lower) {
    constexpr float Slack = 0.00001f;
    const Vec3 way = target - start;
    const Vec3 direction = engine::LengthSquared(way) <= 1e-8f ? engine::Up : way.Normalized();

    Vec3 bend = engine::ProjectOnPlane(pole - start, direction);
    if (engine::LengthSquared(bend) < 1e-6f)
        bend = Vec3::Cross(direction, std::abs(direction.Z) < 0.8f ? engine::Forward : engine::Right);

    const float length = base::Clamp(way.Length(), std::abs(upper - lower) + Slack, upper + lower - Slack);
    // With bones of 3 and 4 and a length of 5 this gives 1.8 along the way and 2.4 aside. The
    // slack keeps the length above zero for equal bones.
    const float along = (upper * upper - lower * lower + length * length) / (2.0f * length);
    const float aside = std::sqrt(std::max(0.0f, upper * upper - along * along));
    return {start + direction * along + bend.Normalized() * aside, start + direction * length};
}

} // namespace presentation
