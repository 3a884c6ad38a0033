#pragma once

#include "engine/core/Color.h"
#include "presentation/hud/rules/PowerBar.h"

namespace presentation {

class HudState;
class SpikeControls;
struct HudSkin;

/// The half circle above the chips that fills while one of them is held.
namespace PowerGauge {

engine::Color BandColor(PowerBand band);

void DrawServe(const HudSkin& skin, const PowerBar& bar, float power);
/// Only while a spike chip is held.
void DrawSpike(const HudSkin& skin, const HudState& state, SpikeControls& spike);

} // namespace PowerGauge
} // namespace presentation
