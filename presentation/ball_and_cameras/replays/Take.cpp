/*
 * Stores frames in a ring of fixed size, whose moments, nodes and stars lie in three flat arrays
 * under the same slot number. A writer fills the slot from `Next` and then calls `Commit`, which
 * makes it readable; `Append` does both for a finished frame.
 */
#include "presentation/ball_and_cameras/replays/Take.h"

#include <algorithm>

namespace presentation {

void Take::Resize(std::size_t nodes, std::size_t stars) {
    Clear();
    _nodeCount = nodes;
    _starCount = stars;
    _nodes.resize(nodes * _moments.size());
    _stars.resize(stars * _moments.size());
}

void Take::Clear() {
    // Lets go of the flights, which the slots would otherwise keep alive until they are written
    // again.
    if (_count > 0)
        for (Moment& moment : _moments) moment.Flight.reset();
    _head = _count = 0;
}

std::size_t Take::Bytes() const {
    return _moments.size() * sizeof(Moment) + _nodes.size() * sizeof(Place) + _stars.size();
}

Take::Frame Take::operator[](int frame) const {
    const std::size_t slot = SlotOf(frame);
    return {_moments[slot], std::span(_nodes).subspan(slot * _nodeCount, _nodeCount),
            std::span(_stars).subspan(slot * _starCount, _starCount)};
}

int Take::FirstFrom(float time) const {
    int from = 0, to = _count;
    while (from < to) {
        const int middle = (from + to) / 2;
        // Halving needs times that do not fall from frame to frame.
        if (TimeAt(middle) < time)
            from = middle + 1;
        else
            to = middle;
    }
    return from;
}

Take::Slot Take::Next() {
    const auto slot = static_cast<std::size_t>(_head);
    return {_moments[slot], std::span(_nodes).subspan(slot * _nodeCount, _nodeCount),
            std::span(_stars).subspan(slot * _starCount, _starCount)};
}

void Take::Commit() {
    // With a capacity of 4 and the head at 3, the head returns to 0 and a full count stays 4: the
    // oldest frame goes next.
    _head = (_head + 1) % Capacity();
    _count = std::min(_count + 1, Capacity());
}

void Take::Append(const Frame& frame) {
    const Slot slot = Next();
    slot.Moment = frame.Moment;
    std::ranges::copy(frame.Nodes, slot.Nodes.begin());
    std::ranges::copy(frame.Stars, slot.Stars.begin());
    Commit();
}

} // namespace presentation
