#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/core/Math.h"

/// Runs the real program without a hand on it: pushes the clock, plays fingers from a file, writes pictures and prints
/// what the program says about itself. For tests, and for looking at one's work.
///
///     brimvale_scene --size 390x844 --rate 60 --frames 90 --script play.txt --out /tmp/shots
///
/// A script has a line for each deed: the frame, then
///
///     down FINGER X Y      a finger in pixels of the picture, from its top left; also `move`, `up`
///     tap FINGER X Y       down now, up three frames later; instead of X Y, the name of a control
///     swipe FINGER X Y TOX TOY FRAMES
///     shot [NAME]          writes the frame as NAME.png, or as its number
///     print NAME           what the program has put into `States`, or where the scene's node of that name is
///     key NAME             Back, Enter, Backspace, Left, Right, Tab and so on; also `back`
///     type TEXT            on the keyboard
///     wheel X Y NOTCHES    upwards
///     insets TOP BOTTOM    pixels that a notch and the like take away
///     size WIDTH HEIGHT    pause    resume    blur    focus    renew    end
///
/// and whatever the program puts into `Deeds`.
class Driver {
public:
    /// What `print` can show, by name.
    std::map<std::string, std::function<std::string()>> States;
    /// Further things that a script can do, by name; each gets the rest of its line.
    std::map<std::string, std::function<void(const std::string&)>> Deeds;
    /// Names the pictures of `--every`, which else have their frame's number; empty for a frame that deserves none.
    std::function<std::string(int frame)> PictureName;
    /// Where a finger meets a control, in pixels from the top left.
    std::function<engine::Vec2(const std::string& name)> PlaceOf;

    /// `firstScene` builds what the program begins with. Returns what `main` returns.
    int Run(int argc, char** argv, const std::function<void(Driver&)>& firstScene);
};
