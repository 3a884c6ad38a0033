#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "presentation/hud/input/ChoiceChips.h"
#include "presentation/hud/input/ServeControls.h"
#include "presentation/hud/input/SpikeControls.h"
#include "presentation/hud/rules/CourtHudReveal.h"

namespace presentation {

struct HudSkin;

/// The chips of the bottom band: draws those that are on offer, and knows where they lie.
class ChipBand {
public:
    /// Real seconds for which the place of vanished set and block chips takes no gesture.
    static constexpr float ChipDeadZoneSeconds = 0.25f;

    ChipBand(HudState& state, ServeControls& serve, SpikeControls& spike, ChoiceChips& choices)
        : _state(state), _serve(serve), _spike(spike), _choices(choices) {}

    /// Whether or not the control style shows them as chips.
    bool ChipsOnScreen() const;
    /// In the last GUI pass.
    std::span<const DrawnChip> Drawn() const { return _drawn; }

    /// Forgets where buttons and chips were.
    void BeginPass();
    /// With the gauge of a chip that is held. False when there are no chips to draw.
    bool Draw(const HudSkin& skin);

    /// False when no chip lies there.
    bool TryPressChip(const Press& press);
    /// The finger is lifted on its chip.
    void ReleaseChip(const ChipPress& press);
    void ArmChipDeadZone();

private:
    bool SetOrBlockOffered() const;
    void Act(const DrawnChip& chip, const Press& press);

    void DrawServeChips(const HudSkin& skin);
    void DrawSpikeChips(const HudSkin& skin);
    void DrawSetChips(const HudSkin& skin);
    void DrawBlockChips(const HudSkin& skin);
    void PressChip(const HudSkin& skin, const DrawnChip& chip, std::string_view words);
    void TapChip(const HudSkin& skin, const DrawnChip& chip, engine::Rect area, std::string_view words);
    void ChoiceChip(const HudSkin& skin, const DrawnChip& chip, std::string_view english, const CourtHudReveal& reveal);

    HudState& _state;
    ServeControls& _serve;
    SpikeControls& _spike;
    ChoiceChips& _choices;
    std::vector<DrawnChip> _drawn;
    std::vector<DrawnChip> _deadZone;
    RealMoment _deadZoneUntil;
    engine::Rect _pressed;
    RealMoment _pressedUntil;
    CourtHudReveal _setReveal;
    CourtHudReveal _blockReveal;
};

} // namespace presentation
