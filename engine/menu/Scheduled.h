#pragma once

#include <functional>
#include <memory>
#include <optional>

namespace engine::menu {

/// Looks on at work that an element has put off. May be dropped, and does nothing once the work has ended.
///
///     label.Every(100, check).Until([&] { return fits; });
///     Scheduled blink = caret.Every(500, turn).Pause();
class Scheduled {
public:
    struct Item {
        std::function<void()> Work;
        std::function<bool()> IsDone;
        /// Seconds.
        double Delay = 0.0;
        std::optional<double> Interval;
        double Due = 0.0;
        bool IsPaused = false;
        bool HasEnded = false;

        void Start();
        void RunIfDue();
    };

    Scheduled() = default;
    explicit Scheduled(std::weak_ptr<Item> item) : _item(std::move(item)) {}

    /// The wait before the first run, from now.
    Scheduled StartingIn(double milliseconds) const;
    /// Asked after each run; true ends it.
    Scheduled Until(std::function<bool()> isDone) const;
    Scheduled Pause() const;
    /// Begins again with the wait before the first run, if it was paused.
    Scheduled Resume() const;
    /// For good.
    void Stop() const;
    /// Neither paused nor ended.
    bool IsActive() const;

private:
    std::weak_ptr<Item> _item;
};

} // namespace engine::menu
