#pragma once

#include <string_view>

#include "gameplay/core/RallyResult.h"
#include "gameplay/core/TeamSide.h"

namespace gameplay {

/// The last serve, kept after it was struck.
struct ServeSummary {
    TeamSide Team = TeamSide::Near;
    float Power = 0.0f;
    bool Jump = false;
    /// The aim on the receiving court: metres from its centre line, and from the net.
    float U = 0.0f;
    float V = 0.0f;
    float ErrorRadius = 0.0f; ///< metres around the aim
};

/// One short line for the player when a rally ended straight from his serve.
namespace ServeCoaching {

/// Power from which a serve counts as hard when the caller knows no better.
inline constexpr float HardPower = 0.7f;

/// Empty when there is nothing to say. Below `netBelow` a serve is too weak to cross the net.
std::string_view ForRallyEnd(RallyEndReason reason, const ServeSummary& serve, float netBelow = 0.0f,
                             float hardPower = HardPower);
/// Metres from the aim to the nearest line around the court.
float MarginToLine(const ServeSummary& serve);

} // namespace ServeCoaching
} // namespace gameplay
