#pragma once

#include <string>
#include <vector>

#include "engine/menu/Panel.h"
#include "tools/harness/Headless.h"

/// An empty panel on a screen where a unit is a pixel, and the warnings since it was made.
struct Menu {
    Headless Program{390, 844};
    engine::menu::Panel Panel;
    engine::menu::Element& Root = Panel.Root();
    std::vector<std::string> Warnings;

    Menu() = default;
    Menu(const Menu&) = delete;

    void Step(int frames = 1) {
        while (frames-- > 0) Program.App.Frame();
    }

private:
    base::Subscription _listener =
        engine::Log::Written().Add([this](const engine::LogLine& line) { Warnings.push_back(line.Text); });
};
