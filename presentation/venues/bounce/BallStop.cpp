/*
 * Turns scene nodes into obstacles for the loose ball: Mark and Floor tag a node, and AddTo later
 * hands its current position, rotation and scale to the hall's builder.
 */
#include "presentation/venues/bounce/BallStop.h"

#include <cmath>

#include "engine/scene/Node.h"

namespace presentation {

using engine::Vec3;

namespace {

/// Half the size that a box of that size has under the node's scale.
Vec3 HalfSize(const engine::Node& node, Vec3 size) {
    // A mirrored node has a negative scale, hence the absolute values: scale -2 on a box of edge 1
    // gives half size 1.
    const Vec3 half = engine::Scale(node.Scale(), size) * 0.5f;
    return {std::abs(half.X), std::abs(half.Y), std::abs(half.Z)};
}

} // namespace

engine::Node& BallStop::Mark(engine::Node& box, float bounce) {
    box.Add<BallStop>().Bounce = bounce;
    return box;
}

engine::Node& BallStop::Floor(engine::Node& slab) {
    slab.Add<BallStop>().Ground = true;
    return slab;
}

void BallStop::AddTo(LooseBall::Builder& hall) const {
    const engine::Node& node = Owner();
    // Floors use only the solid's outer limits, with Max.Y as the height; walls pass on the whole
    // solid.
    const LooseBall::Solid solid(Surface, node.Position(), node.Rotation(), HalfSize(node, engine::One), Bounce, Grip);
    if (Ground)
        hall.Floor({solid.Min.X, solid.Max.X, solid.Min.Z, solid.Max.Z, solid.Max.Y});
    else
        hall.Add(solid);
}

void BallStopField::Add(const engine::Bounds& local, float bounce, float grip, BallSurface surface) {
    _boxes.push_back({local.Center, local.Size(), bounce, grip, surface});
}

void BallStopField::AddTo(LooseBall::Builder& hall) const {
    const engine::Node& node = Owner();
    // The boxes of one field are added as a single group, so BeginGroup and EndGroup must enclose
    // them all.
    hall.BeginGroup();
    for (const Box& box : _boxes)
        hall.Add(
            {box.Surface, node.ToWorld(box.Center), node.Rotation(), HalfSize(node, box.Size), box.Bounce, box.Grip});
    hall.EndGroup();
}

} // namespace presentation
