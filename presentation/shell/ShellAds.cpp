/*
 * Builds the key that starts a video, and tells when the preparation screen may leave.
 */
#include "presentation/shell/ShellAds.h"

#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/pages/CourtPreparationScreen.h"
#include "presentation/widgets/AppArt.h"

namespace presentation {

// Ready once the screen has a time since the end of its intro, even a time of zero; how long it is
// does not matter.
bool ShellAds::PreparationExitReady(const CourtPreparationScreen& screen) const {
    return screen.SinceIntroEnd().has_value();
}

engine::menu::Button& ShellAds::AdButton(engine::menu::Element& parent, std::string_view marks, std::string_view title,
                                         std::string_view subtitle, Action action) {
    engine::menu::Button& button = _shell.Blocks().Button(parent, marks, {}, std::move(action));
    button.AddClass("ad-button").Add(".ad-play").Add<AppArt>({}, "play-triangle", engine::Color::Hex(0x0D245C));
    engine::menu::Element& words = button.Add(".ad-words");
    AppVisuals::Text(words, title, true).AddClass("ad-title");
    // An empty subtitle adds no label, so the title stands alone.
    if (!subtitle.empty()) AppVisuals::Text(words, subtitle, false).AddClass("ad-sub");
    return button;
}

} // namespace presentation
