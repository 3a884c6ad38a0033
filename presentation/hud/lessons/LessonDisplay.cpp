/*
 * Joins the parts that teach during a match: it passes the skin and shared styles to the switches,
 * the warm-up's strip and briefing, and the hint, and answers which touches a warm-up makes or
 * judges itself.
 */
#include "presentation/hud/lessons/LessonDisplay.h"

#include <algorithm>
#include <utility>

#include "gameplay/simulation/MatchSimulation.h"
#include "presentation/hud/HudState.h"
#include "presentation/hud/lessons/WarmUpPanel.h"
#include "presentation/hud/lessons/WarmUpStrip.h"
#include "presentation/hud/skin/HudSkin.h"

namespace presentation {

void LessonDisplay::LessonInputAccepted(const LessonInput& input) {
    // Goes before the event, so that a hint which a listener shows in answer is not wiped at once.
    Hint.Clear();
    InputAccepted.Raise(input);
}

// A dig also counts when the feeder is its primary athlete, even without `JudgesDig`. Kinds other
// than dig, block and the two sets give false.
bool LessonDisplay::MadeForPlayer(const gameplay::ContactRecord& contact) const {
    using gameplay::ContactKind;
    if (contact.Kind == ContactKind::Dig) return JudgesDig || _state.Match.Feeder() == contact.PrimaryAthlete();
    if (contact.Kind == ContactKind::Block) return JudgesBlock;
    return MakesSet && (contact.Kind == ContactKind::Set || contact.Kind == ContactKind::EmergencySet);
}

const LessonStyles& LessonDisplay::Styles(const HudSkin& skin) {
    // The exchange stores the new revision and compares the old one, so the styles are built once
    // per change of skin.
    if (std::exchange(_stylesOf, skin.Revision) != skin.Revision) _styles = LessonStyles(skin);
    return _styles;
}

void LessonDisplay::DrawPanels(const HudSkin& skin) {
    const LessonStyles& styles = Styles(skin);
    _switches.Draw(skin, styles, PointsAtControlSwitch, WarmUp != nullptr);
    if (!WarmUp) return;
    WarmUpStrip(_state, skin, styles).Draw(*WarmUp);
    // An answer to the strip may have ended the warm-up.
    if (WarmUp) _briefing.Draw(skin, styles, *WarmUp);
}

float LessonDisplay::HintCaptionBottom(const HudSkin& skin) const {
    const float caption = Hint.CaptionBottom(skin);
    return WarmUp ? std::max(caption, WarmUpStrip::Bottom(skin.Layout)) : caption;
}

void LessonDisplay::DrawHint(const HudSkin& skin) { Hint.Draw(skin, Styles(skin)); }

} // namespace presentation
