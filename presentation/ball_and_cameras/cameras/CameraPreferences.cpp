/*
 * Translates between the still view and the flags in the player's settings, and deletes the keys
 * of retired settings. Just three views survive a round trip: Action, Mixed and Standard.
 */
#include "presentation/ball_and_cameras/cameras/CameraPreferences.h"

#include <string>
#include <vector>

#include "engine/platform/Preferences.h"
#include "presentation/services/GameSettings.h"

namespace presentation {

using StillView = LiveCameraDirector::StillView;

namespace {

const std::vector<std::string>& RetiredKeys() {
    // Built on the first call and then kept: one key of its own and 2 layouts times 7 names, 15 in
    // all.
    static const auto keys = [] {
        std::vector<std::string> all{"camera.v3.live"};
        for (const char* layout : {"portrait", "landscape"})
            for (const char* name : {"version", "mode", "height", "angle", "framing", "motionVersion", "motionStyle"})
                all.push_back(std::string("camera.v2.") + layout + "." + name);
        return all;
    }();
    return keys;
}

} // namespace

StillView CameraPreferences::LoadView() {
    const app::PlayerPreferences& preferences = GameSettings::Current();
    // ActionCamera wins if both flags are set.
    return preferences.ActionCamera ? StillView::Action
           : preferences.ActionHits ? StillView::Mixed
                                    : StillView::Standard;
}

void CameraPreferences::StoreView(StillView view) {
    GameSettings::Change([view](app::PlayerPreferences& preferences) {
        // Wide and Close set neither flag, so LoadView gives Standard for them. CameraView is
        // derived from ActionCamera, which must therefore be written first.
        preferences.ActionCamera = view == StillView::Action;
        preferences.ActionHits = view == StillView::Mixed;
        preferences.CameraView = preferences.ActionCamera ? 2 : 1;
    });
}

bool CameraPreferences::LoadServeView() {
    Migrate();
    return true;
}

void CameraPreferences::Migrate() { engine::Preferences::Current().Forget(RetiredKeys()); }

} // namespace presentation
