#pragma once

#include "presentation/ball_and_cameras/cameras/LiveCameraDirector.h"

namespace presentation {

/// The player's choice of camera.
class CameraPreferences {
public:
    static LiveCameraDirector::StillView LoadView();
    static void StoreView(LiveCameraDirector::StillView view);
    /// The camera stands behind the user's server; always so, since there is no such choice any more.
    static bool LoadServeView();
    /// Deletes the choices that older versions kept on the device.
    static void Migrate();
};

} // namespace presentation
