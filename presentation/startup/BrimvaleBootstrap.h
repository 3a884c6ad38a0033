#pragma once

namespace presentation {

/// The program's entry, once the window is open.
class BrimvaleBootstrap {
public:
    /// Sets the device up and begins the game, unless the scene already holds a match.
    static void EnsureRunner();
    /// Without a graphics card a player gets the lean picture, and a program without a window the full one. Either
    /// gets the other for `-brimvale-picture full` or `lean`, or BRIMVALE_PICTURE.
    static void ChoosePicture();
    /// An Android screen is drawn with no more pixels on its short side than the tier allows.
    static void CapAndroidResolution();
};

} // namespace presentation
