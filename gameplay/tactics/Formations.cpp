/*
 * Keeps the standing places of a team as fixed tables and answers them by court position. The
 * lookups for base, receive and serve share one bounds check, which raises for a position outside
 * 1..6. Places are in the team's own coordinates, u to the right and v away from the net; only the
 * bench and the coach are given in world coordinates.
 */
#include "gameplay/tactics/Formations.h"

#include <array>

#include "base/Errors.h"

namespace gameplay::Formations {
namespace {

/// By court position, 1 first.
using Places = std::array<TeamPoint, 6>;

constexpr Places BasePlaces{{{3, 6.5f}, {3, 1.8f}, {0, 1.8f}, {-3, 1.8f}, {-3, 6.5f}, {0, 6.5f}}};
constexpr Places ReceivePlaces{{{2.7f, 6.2f}, {3.1f, 2.6f}, {0, 2.3f}, {-3.1f, 2.6f}, {-2.7f, 6.2f}, {0, 7}}};
constexpr Places ServePlaces{{ServiceSpot, {3, 1.3f}, {0, 1.3f}, {-3, 1.3f}, {-3, 6.5f}, {0, 7.5f}}};

struct Rotation {
    /// Only where the opposite does not pass.
    bool HidesOpposite;
    Places Receive;
};

/// By the setter's position, 1 first.
constexpr std::array<Rotation, 6> AroundSetter{{
    {false, {{{3.9f, 5.6f}, {2.4f, 5.2f}, {0.2f, 1.4f}, {-3, 1.6f}, {-2.8f, 6.2f}, {0, 6.6f}}}},
    {true, {{{2.6f, 6.4f}, {3.2f, 1.2f}, {0, 5.8f}, {-3.2f, 1.4f}, {-3.9f, 2.6f}, {-2.6f, 6.5f}}}},
    {true, {{{2.8f, 6.2f}, {3.2f, 1.5f}, {0.2f, 1}, {-2.8f, 5.8f}, {-0.1f, 6.6f}, {0.6f, 2.2f}}}},
    {true, {{{4.1f, 8.1f}, {2.6f, 6}, {0.2f, 1.5f}, {-3, 1.5f}, {-2.8f, 6.2f}, {0, 6.6f}}}},
    {false, {{{2.8f, 6.3f}, {3.4f, 1.4f}, {-2.4f, 5.4f}, {-3.4f, 1}, {-2.9f, 2.6f}, {0.3f, 6.5f}}}},
    {false, {{{2.8f, 6.2f}, {3.2f, 1.4f}, {0.6f, 1.2f}, {-3, 5.2f}, {-0.2f, 6.4f}, {1.2f, 2.8f}}}},
}};

bool IsPosition(std::int32_t position) { return position >= 1 && position <= 6; }

std::size_t Index(std::int32_t position) {
    if (!IsPosition(position)) throw base::ArgumentOutOfRangeError("Court position must be 1..6");
    // Positions count from 1 and the tables from 0, so position 1 reads entry 0 and position 6
    // entry 5.
    return static_cast<std::size_t>(position - 1);
}

} // namespace

TeamPoint Base(std::int32_t position) { return BasePlaces[Index(position)]; }
TeamPoint Receive(std::int32_t position) { return ReceivePlaces[Index(position)]; }
TeamPoint Serve(std::int32_t position) { return ServePlaces[Index(position)]; }

TeamPoint Receive(std::int32_t position, std::int32_t setterPosition, bool hideOpposite) {
    const std::size_t index = Index(position);
    // A setter position outside 1..6 is no error here: the plain receive places answer it. A wrong
    // `position` has already raised above.
    if (!IsPosition(setterPosition)) return ReceivePlaces[index];
    const Rotation& rotation = AroundSetter[Index(setterPosition)];
    // With the setter in position 2, 3 or 4 and `hideOpposite` off, the plain places are used;
    // otherwise the setter's own row is.
    return (rotation.HidesOpposite && !hideOpposite ? ReceivePlaces : rotation.Receive)[index];
}

TeamPoint BlockBase(std::int32_t position) {
    switch (position) {
        case 2:
            return {3, 0.7f};
        case 3:
            return {0, 0.7f};
        case 4:
            return {-3, 0.7f};
        default:
            throw base::ArgumentOutOfRangeError("Only front-row positions block");
    }
}

Lane LaneOfFrontPosition(std::int32_t position) {
    if (position < 2 || position > 4) throw base::ArgumentOutOfRangeError("Only front-row positions have lanes");
    // Position 4 gives 0, 3 gives 1 and 2 gives 2, so `Lane` must keep its values in the order
    // left, middle, right.
    return static_cast<Lane>(4 - position);
}

TeamPoint ApproachStart(Lane lane, float approachV) {
    switch (lane) {
        case Lane::Left:
            return {-3.6f, approachV};
        case Lane::Middle:
            return {-0.2f, approachV - 0.6f};
        case Lane::Right:
            return {3.6f, approachV};
    }
    throw base::ArgumentOutOfRangeError("lane");
}

Vec3 BenchPosition(TeamSide side) { return {5.8f, 0, 1.5f * SignZ(side)}; }
Vec3 CoachPosition(TeamSide side) { return {5.8f, 0, 2.8f * SignZ(side)}; }

bool IsPositionalOrderLegal(const std::function<TeamPoint(std::int32_t)>& placeOf) {
    // Entry 0 stays unused, so that the indices are the court positions themselves.
    std::array<TeamPoint, 7> p;
    for (std::int32_t position = 1; position <= 6; ++position)
        p[static_cast<std::size_t>(position)] = placeOf(position);
    // Each back-row athlete must be deeper than the one in front of him, and each row must run
    // strictly from right to left; equal values fail.
    return p[1].V > p[2].V && p[6].V > p[3].V && p[5].V > p[4].V && p[2].U > p[3].U && p[3].U > p[4].U &&
           p[1].U > p[6].U && p[6].U > p[5].U;
}

} // namespace gameplay::Formations
