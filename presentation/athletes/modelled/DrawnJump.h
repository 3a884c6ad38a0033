#pragma once

#include "presentation/athletes/modelled/JumpFlight.h"
#include "presentation/imported_athlete/ImportedAthleteAdapter.h"

namespace presentation {

/// How high attackers and blockers are drawn: they leave the floor when the feet of their clip do, reach the ball when
/// the match has them reach it, and come down when the clip lands.
class DrawnJump {
public:
    struct Clip {
        /// Chosen for this very block, or null.
        const std::optional<ImportedMotion>* Block = nullptr;
        /// A run-in draws the attack.
        bool RunIn = false;
    };
    /// `simulated` is the athlete's own height, which holds where the clip knows no better.
    float Height(const SyncFrame& frame, const ImportedAthleteAdapter& body, const Clip& clip, float simulated);

private:
    float OfAttack(const SyncFrame& frame, const ImportedBody& body, bool runIn, float simulated);
    float OfBlock(const SyncFrame& frame, const ImportedAthleteAdapter& body, ImportedMotion clip, float simulated);

    ClipFlightMemory _flight;
};

} // namespace presentation
