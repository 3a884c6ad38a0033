#include "presentation/athletes/modelled/JumpFlight.h"

#include <algorithm>

namespace presentation {
namespace {

/// Seconds around a mark in which a foot may leave or meet the floor, and the step of the search.
constexpr float Search = 0.25f;
constexpr float Step = 1.0f / 120.0f;
/// The longest half of a jump.
constexpr float LongestHalf = 1.5f;

/// The time between two others at which the body's lowest point is lowest.
float Deepest(const engine::Curve& offset, float from, float until) {
    float deepest = from;
    for (float time = from; time <= until; time += Step)
        if (offset.At(time) > offset.At(deepest)) deepest = time;
    return deepest;
}

/// The time relative to the contact at which the athlete leaves the floor (-1) or comes back to it (+1).
float EdgeOf(const gameplay::Athlete& athlete, float side) {
    float inside = 0.0f, outside = LongestHalf * side;
    for (int i = 0; i < 24; ++i) {
        const float middle = (inside + outside) * 0.5f;
        (athlete.AirHeightAtRelativeContactTime(middle) > 0.0f ? inside : outside) = middle;
    }
    return (inside + outside) * 0.5f;
}

} // namespace

ClipFlight ClipFlight::Of(const MotionRecord& motion, const BodySupport& support, float clearance) {
    ClipFlight flight{motion.TakeoffTime, motion.LandingTime};
    const engine::Curve& offset = support.RootOffset;
    if (flight.Leave < 0.0f || flight.Land < 0.0f || offset.Keys.size() < 2) return flight;

    /// The height of the lowest point while the body stands around a mark.
    const auto floorNear = [&](float mark) {
        return -offset.At(
            Deepest(offset, std::max(mark - Search, motion.SegmentBegin), std::min(mark + Search, motion.SegmentEnd)));
    };
    float up = flight.Leave, down = flight.Land;
    if (clearance < Running) {
        up = Deepest(offset, up, std::min(motion.ContactTime, up + Search));
        down = Deepest(offset, std::max(motion.ContactTime, down - Search), down);
    }
    const float takeOff = floorNear(motion.TakeoffTime) + clearance;
    const float landing = floorNear(motion.LandingTime) + clearance;
    while (up < motion.ContactTime && -offset.At(up) <= takeOff) up += Step;
    while (down > motion.ContactTime && -offset.At(down) <= landing) down -= Step;
    if (up < motion.ContactTime) flight.Leave = up;
    if (down > motion.ContactTime) flight.Land = down;
    return flight;
}

ClipFlight ClipFlightMemory::Of(const MotionRecord& motion, const BodySupport& support, float clearance) {
    if (_support != &support || _clearance != clearance) _flight = ClipFlight::Of(motion, support, clearance);
    _support = &support;
    _clearance = clearance;
    return _flight;
}

SimulatedFlight SimulatedFlight::Of(const gameplay::Athlete& athlete) {
    return {EdgeOf(athlete, -1.0f), EdgeOf(athlete, 1.0f)};
}

float SimulatedFlight::Arc(float atContact, float time) const {
    if (time <= TakeOff || time >= Landing) return 0.0f;
    return atContact * (time - TakeOff) * (Landing - time) / (Landing * -TakeOff);
}

} // namespace presentation
