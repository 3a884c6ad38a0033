/*
 * Picks the coaching label for a rally that ended on the serve: the reason selects the group of
 * labels, and the serve's power, jump flag and aim select the label within it.
 */
#include <algorithm>
#include <cmath>

#include "gameplay/core/CourtGeometry.h"
#include "gameplay/simulation/Labels.h"
#include "gameplay/simulation/ServeCoaching.h"

namespace gameplay::ServeCoaching {

// With the default `netBelow` of 0, no serve of non-negative power is called too soft. Reasons
// outside the four serve endings give an empty view.
std::string_view ForRallyEnd(RallyEndReason reason, const ServeSummary& serve, float netBelow, float hardPower) {
    switch (reason) {
        case RallyEndReason::ServeIntoNet:
            if (serve.Power < netBelow) return labels::ServeTooSoft;
            return serve.Jump ? labels::JumpServeIntoNet : labels::ServeAimDeeper;
        case RallyEndReason::ServeOut:
        case RallyEndReason::ServeAntenna:
            if (serve.Jump) return labels::JumpServeMissed;
            return MarginToLine(serve) < serve.ErrorRadius && serve.Power < hardPower ? labels::ServeAimedAtLine
                                                                                      : labels::ServeTooHard;
        case RallyEndReason::Ace:
            if (serve.Jump) return labels::JumpServeAce;
            return serve.Power >= hardPower ? labels::HardServeAce : labels::PlacedAce;
        default:
            return {};
    }
}

// The net is not counted as a line. An aim outside the court gives a negative margin, which is
// below any positive error radius.
float MarginToLine(const ServeSummary& serve) {
    return std::min(CourtGeometry::HalfWidth - std::abs(serve.U), CourtGeometry::HalfLength - serve.V);
}

} // namespace gameplay::ServeCoaching
