/*
 * Makes text keys out of timing levels, control styles and camera views and looks them up, so that
 * a settings row and the page behind it use the same words.
 */
#pragma once

#include <string>

#include "app/profile/matches/TimingLevels.h"
#include "base/EnumNames.h"
#include "presentation/ball_and_cameras/cameras/LiveCameraDirector.h"
#include "presentation/hud/rules/ControlStyles.h"
#include "presentation/text/Loc.h"

/// What choices are called where the player makes them.
namespace presentation::PreferenceWords {

// The name of the enum value is part of the key, so renaming a value needs new keys in the texts.
inline std::string LevelNote(app::TimingLevel level) {
    return Loc::T("preferences.difficulty." + std::string(base::NameOf(level)) + ".note");
}
inline std::string Controls(std::int32_t style) {
    return Loc::T("preferences.controls." + std::string(ControlStyles::Name(style)));
}
inline std::string ControlsNote(std::int32_t style) {
    return Loc::T("preferences.controls." + std::string(ControlStyles::Name(style)) + ".note");
}
// The name lies under "camera.", but its note under "preferences.camera.".
inline std::string Camera(LiveCameraDirector::StillView view) {
    return Loc::T("camera." + std::string(base::NameOf(view)));
}
inline std::string CameraNote(LiveCameraDirector::StillView view) {
    return Loc::T("preferences.camera." + std::string(base::NameOf(view)) + ".note");
}

} // namespace presentation::PreferenceWords
