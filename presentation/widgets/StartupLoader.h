#pragma once

#include <cstddef>
#include <optional>

#include "base/Event.h"
#include "engine/menu/Label.h"

namespace presentation {

/// Covers the screen while the game starts. Its progress is a show: it ends only after `Ready`, and never too soon.
class StartupLoader : public engine::menu::Element {
public:
    /// Seconds.
    static constexpr float MinimumShow = 2.2f;
    static constexpr float ExitTime = 0.5f;

    /// Raised once, when it has left the tree. Whoever ticks it should `Hold` it.
    base::Event<> Done;

    /// Puts it over the panel's tree, after applying the phone's language: it comes before the player's choice is
    /// known, and would else show the keys of its texts.
    static StartupLoader& Show(engine::menu::Panel& panel);
    StartupLoader();

    /// Real seconds since the last call.
    void Tick(float seconds);
    void Ready() { _ready = true; }
    bool IsReady() const { return _ready; }
    bool Exiting() const { return _exitAge.has_value(); }

private:
    void AddTrack();
    void AddSignOff();
    void Fit();
    void Advance(float seconds);
    void ShowStep();
    void Place(float exit);
    void Finish();

    std::shared_ptr<Element> _plate, _hud, _track, _fill, _ball;
    std::shared_ptr<engine::menu::Label> _status, _note;
    float _age = 0.0f;
    /// 0 to 1.
    float _shown = 0.0f;
    std::optional<float> _exitAge;
    bool _ready = false;
    std::optional<std::size_t> _step;
    engine::Vec2 _fitted;
};

} // namespace presentation
