#pragma once

#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"
#include "presentation/venues/bounce/LooseBall.h"

namespace presentation {

/// A component that stands in the way of a loose ball.
class IBallStops {
public:
    virtual ~IBallStops() = default;
    virtual void AddTo(LooseBall::Builder& hall) const = 0;
};

/// Stops the ball at its node, which counts as a box of edge 1, scaled: a wall, a post, a board, or a piece of floor.
class BallStop final : public engine::Component, public IBallStops {
public:
    /// What a surface leaves of a ball's speed along it.
    static constexpr float UsualGrip = 0.85f;

    /// Both return the node.
    static engine::Node& Mark(engine::Node& box, float bounce);
    static engine::Node& Floor(engine::Node& slab);

    /// The ball rolls on its upper side, and never meets its edges.
    bool Ground = false;
    float Bounce = 0.5f;
    float Grip = UsualGrip;
    BallSurface Surface = BallSurface::Board;

    void AddTo(LooseBall::Builder& hall) const override;
};

/// Many boxes, placed within one node: seats, a long fence.
class BallStopField final : public engine::Component, public IBallStops {
public:
    struct Box {
        engine::Vec3 Center;
        engine::Vec3 Size;
        float Bounce;
        float Grip;
        BallSurface Surface;
    };

    void Add(const engine::Bounds& local, float bounce, float grip, BallSurface surface);
    std::span<const Box> Boxes() const { return _boxes; }

    void AddTo(LooseBall::Builder& hall) const override;

private:
    std::vector<Box> _boxes;
};

} // namespace presentation
