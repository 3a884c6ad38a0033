#pragma once

#include <cstdint>
#include <functional>

#include "gameplay/core/PlayOption.h"
#include "gameplay/core/TeamSpace.h"

/// Where a team stands, by rotation. From left to right: 4 3 2 along the net, 5 6 1 behind them. Asking for a position
/// that does not exist, or that has no place in the formation (back-row players cannot block), raises
/// `ArgumentOutOfRangeError`.
namespace gameplay::Formations {

/// The server, behind the end line.
inline constexpr TeamPoint ServiceSpot{2.6f, 11.5f};

/// Between contacts.
TeamPoint Base(std::int32_t position);
/// Waiting for the serve.
TeamPoint Receive(std::int32_t position);
/// Waiting for the serve around the setter's way to the net. `hideOpposite` also rearranges the rotations with the
/// setter in the front row, so that the opposite does not pass.
TeamPoint Receive(std::int32_t position, std::int32_t setterPosition, bool hideOpposite);
/// While the team serves.
TeamPoint Serve(std::int32_t position);
/// At the net; front row only.
TeamPoint BlockBase(std::int32_t position);

Lane LaneOfFrontPosition(std::int32_t position);
/// Where a hitter begins his run-up; `approachV` is the depth of the wings.
TeamPoint ApproachStart(Lane lane, float approachV);

Vec3 BenchPosition(TeamSide side);
Vec3 CoachPosition(TeamSide side);

/// Whether the places keep the order that the rotation demands when the serve is struck.
bool IsPositionalOrderLegal(const std::function<TeamPoint(std::int32_t)>& placeOf);

} // namespace gameplay::Formations
