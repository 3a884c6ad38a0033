#pragma once

#include <array>
#include <string_view>

#include "engine/menu/Panel.h"
#include "tools/harness/Headless.h"

namespace gallery {

struct Device {
    std::string_view Name;
    /// Points.
    int Width;
    int Height;
    float TopInset;
    float BottomInset;
};

inline constexpr std::array<Device, 3> Devices{
    {{"phone", 390, 844, 40, 20}, {"small", 360, 640, 0, 0}, {"tablet", 820, 1180, 24, 16}}};
inline constexpr std::array<std::string_view, 8> PageNames{"home", "career", "results",  "club",
                                                           "card", "store",  "settings", "reveal"};

/// A headless program that shows pages like the game's screens, made of the real widgets and the real style sheet.
/// Keys that lead to another page open it.
class Gallery {
public:
    explicit Gallery(const Device& device, int pixelsPerPoint = 2);

    /// For the pages shown from now on; one of `Samples::Locales`.
    void Speak(std::string_view locale);
    /// Throws the tree away and builds it anew.
    void Show(std::string_view page);
    std::string_view Shown() const { return _shown; }

    /// One frame of a sixtieth of a second, not drawn.
    void Step() { _program.App.Frame(); }
    /// Frames until the texts have found their sizes.
    void Settle();
    engine::Picture Shoot() { return _program.Frame(); }
    engine::menu::Panel& Panel() { return _panel; }

private:
    void Follow(engine::menu::Element& clicked);

    Headless _program;
    engine::menu::Panel _panel;
    bool _isTablet;
    std::string_view _shown;
};

} // namespace gallery
