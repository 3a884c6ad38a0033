#pragma once

#include <optional>
#include <string_view>

#include "engine/gui/Gui.h"
#include "gameplay/core/Identifiers.h"
#include "presentation/hud/rules/Moment.h"

namespace presentation {

class ContactFeedback;
class CourtLabels;
class HudControls;
struct HudSkin;

/// What is drawn over places of the court: the way to the ball, lanes and seams, the line of a swipe, short labels.
class CourtOverlays {
public:
    static constexpr float BlockVerdictHold = 0.45f;

    CourtOverlays(HudControls& controls, const HudSkin& skin, CourtLabels& labels)
        : _controls(controls), _skin(skin), _labels(labels) {}

    void Draw(ContactFeedback& feedback);

private:
    struct BlockVerdict {
        std::string_view Formation;
        gameplay::AthleteId Blocker;
        RealMoment Until;
    };

    void DrawReceptionGuide();
    void DrawBlockVerdict();
    void DrawAttackLanes();
    void DrawServeSeams() const;
    void DrawCourtAim() const;
    /// `height` is in units.
    void LabelOver(gameplay::AthleteId athlete, float height, std::string_view text, const engine::GuiStyle& style);

    HudControls& _controls;
    const HudSkin& _skin;
    CourtLabels& _labels;
    std::optional<BlockVerdict> _verdict;
};

} // namespace presentation
