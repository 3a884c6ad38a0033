#pragma once

#include "engine/Component.h"

namespace engine {
class Node;
} // namespace engine

namespace gameplay {
class CourtGeometry;
class MatchSimulation;
} // namespace gameplay

namespace presentation {

class MatchHud;
class MatchRunner;

/// Films a match, from the node of its camera. For now from one place behind the near court.
class PortraitCameraRig final : public engine::Component {
public:
    void Configure(const gameplay::CourtGeometry& geometry, bool restorePreferences);
    /// The display may be missing.
    void BindInteraction(MatchHud* /*hud*/, MatchRunner& /*runner*/) {}
    void BindSimulation(gameplay::MatchSimulation& /*match*/) {}
    void DressPicture(engine::Node& /*hall*/) {}
    void PlayIntro(float /*seconds*/) {}
    /// Forgets the match, if it is that runner's.
    void Unbind(const MatchRunner& /*owner*/) {}
};

} // namespace presentation
