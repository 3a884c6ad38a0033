/*
 * Puts a curtain with a close button over the whole frame while either simulated advertisement
 * shows. Tick compares the two advertisements with _curtain, and raises or drops it only on a
 * change. The button closes the advertisements, and the curtain itself falls at the next Tick.
 */
#include "presentation/shell/services/AdCurtain.h"

#include <cmath>

#include "presentation/services/ads/SimulatedAds.h"
#include "presentation/shell/ApplicationShell.h"
#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/shell/frame/ShellFrame.h"
#include "presentation/text/Loc.h"

namespace presentation {

void AdCurtain::Tick() {
    const bool isShown = _video.Showing() || _interstitial.Showing();
    if (isShown && !_curtain) Raise();
    if (!isShown && _curtain) Drop();
    // Rounded up, so 4.2 seconds left reads 5, and 0 comes only at the end. A showing video has
    // already raised the curtain, which sets _countdown.
    if (_video.Showing()) _countdown->SetText(Loc::F("ad.test.reward-in", static_cast<int>(std::ceil(_video.Left()))));
}

void AdCurtain::Raise() {
    // Neither fingers nor keys reach what lies below.
    _shell.Frame().Safe().SetEnabled(false);
    _curtain = Hold(_shell.Frame().Root().Add("#test-ad.test-ad").Cover());
    AppVisuals::Text(*_curtain, Loc::T("ad.test.title"), true).AddClass("test-ad-title");
    _countdown = &AppVisuals::Text(*_curtain, Loc::T("ad.test.interstitial"), false);
    _countdown->AddClass("test-ad-words");
    const std::string close = Loc::T(_video.Showing() ? "ad.test.close" : "ad.test.close-interstitial");
    _shell.Blocks().Button(*_curtain, "#test-ad-close", close, [this] {
        _video.Close();
        _interstitial.Close();
    });
}

void AdCurtain::Drop() {
    _curtain->Remove();
    _curtain = nullptr;
    _shell.Frame().Safe().SetEnabled(true);
}

} // namespace presentation
