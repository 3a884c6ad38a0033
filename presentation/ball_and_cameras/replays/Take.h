#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/core/Math.h"

namespace gameplay {
class BallFlightPlan;
}

namespace presentation {

/// Seconds of a match as they were drawn, frame by frame: how each recorded node lay in its parent, and the ball.
/// Frames count from the oldest, which gives way once the take is full.
class Take {
public:
    struct Place {
        engine::Vec3 Position;
        engine::Quaternion Rotation;
    };
    struct BallPlace {
        engine::Vec3 Position;
        engine::Quaternion Rotation;
        engine::Vec3 Scale = engine::One;
        /// How the ball's pattern is turned.
        engine::Quaternion Spin;
    };
    struct Moment {
        /// As the match counts it.
        float Time = 0.0f;
        BallPlace Ball;
        /// The flight that the ball followed; null while it was held or loose.
        std::shared_ptr<const gameplay::BallFlightPlan> Flight;
    };

    /// A frame to be read, and one to be written.
    struct Frame {
        const Take::Moment& Moment;
        std::span<const Place> Nodes;
        /// Which of the stars over dazed heads were seen.
        std::span<const std::uint8_t> Stars;
    };
    struct Slot {
        Take::Moment& Moment;
        std::span<Place> Nodes;
        std::span<std::uint8_t> Stars;
    };

    explicit Take(int capacity) : _moments(static_cast<std::size_t>(capacity)) {}

    /// Makes room for so many nodes and stars in each frame; empties the take.
    void Resize(std::size_t nodes, std::size_t stars);
    void Clear();

    int Capacity() const { return static_cast<int>(_moments.size()); }
    int Count() const { return _count; }
    bool IsEmpty() const { return _count == 0; }
    std::size_t Bytes() const;

    Frame operator[](int frame) const;
    float TimeAt(int frame) const { return _moments[SlotOf(frame)].Time; }
    float FirstTime() const { return TimeAt(0); }
    float LastTime() const { return TimeAt(_count - 1); }
    engine::Vec3 BallAt(int frame) const { return _moments[SlotOf(frame)].Ball.Position; }
    /// The first frame at or after `time`, or `Count`.
    int FirstFrom(float time) const;

    /// The place of the next frame. It counts from `Commit` on.
    Slot Next();
    void Commit();
    void Append(const Frame& frame);

private:
    std::size_t SlotOf(int frame) const {
        const int capacity = Capacity();
        return static_cast<std::size_t>((_head + capacity - _count + frame) % capacity);
    }

    std::vector<Moment> _moments;
    std::vector<Place> _nodes;
    std::vector<std::uint8_t> _stars;
    std::size_t _nodeCount = 0;
    std::size_t _starCount = 0;
    /// Where the next frame goes.
    int _head = 0;
    int _count = 0;
};

} // namespace presentation
