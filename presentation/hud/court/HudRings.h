#pragma once

namespace presentation {

class CourtMarkers;
class HudControls;

/// Adds the rings of the user's prompts: who plays, and when.
void AddPromptRings(HudControls& controls, CourtMarkers& markers);

} // namespace presentation
