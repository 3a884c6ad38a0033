#pragma once

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "engine/menu/Button.h"
#include "engine/menu/Panel.h"
#include "engine/menu/style/StyleSheet.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "tools/harness/Headless.h"

/// A panel of 200 x 200 units, each one pixel, with a finger on it.
struct Stage : testing::Test {
    Headless Program{200, 200};
    engine::menu::Panel Menu;
    engine::menu::Element& Root = Menu.Root();
    /// What listeners have noted.
    std::vector<std::string> Heard;

    Stage() {
        Menu.Reference = {200, 200};
        // An earlier test may have left its finger down.
        engine::Input::Cancel();
        Frames();
    }

    void Sheet(std::string_view text) {
        const auto sheet = std::make_shared<engine::menu::StyleSheet>(text);
        for (const auto& mistake : sheet->Mistakes()) ADD_FAILURE() << mistake.Text;
        Root.AddSheet(sheet);
    }
    void Frames(int count = 1) {
        while (count-- > 0) Program.App.Frame();
    }
    auto Note(std::string word) {
        return [this, word] { Heard.push_back(word); };
    }
    /// What was noted since the last call, with spaces between.
    std::string Told() {
        std::string all;
        for (const std::string& word : std::exchange(Heard, {})) all += (all.empty() ? "" : " ") + word;
        return all;
    }

    // Each takes a frame.
    void Finger(engine::TouchPhase phase, engine::Vec2 at) {
        engine::Input::PutFinger(0, phase, engine::FlippedY(at, engine::Screen::Size().Y));
        Frames();
    }
    void Down(engine::Vec2 at) { Finger(engine::TouchPhase::Began, at); }
    void Move(engine::Vec2 to) { Finger(engine::TouchPhase::Moved, to); }
    void Up(engine::Vec2 at) { Finger(engine::TouchPhase::Ended, at); }
    void Press(engine::Key key, bool shift = false) {
        engine::Input::PutKey(key, shift);
        Frames();
    }

    void Tap(engine::Vec2 at) {
        Down(at);
        Up(at);
    }
    /// The finger stays down.
    void Drag(engine::Vec2 from, engine::Vec2 to, int frames = 5) {
        Down(from);
        for (int i = 1; i <= frames; ++i)
            Move(engine::Vec2::Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)));
    }
};

namespace engine {
inline void PrintTo(const Rect& r, std::ostream* out) {
    *out << r.X << ' ' << r.Y << ' ' << r.Width << ' ' << r.Height;
}
} // namespace engine
