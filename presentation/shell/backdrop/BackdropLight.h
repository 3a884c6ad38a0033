#pragma once

#include "engine/scene/Node.h"

namespace presentation {

/// The golden hour in the gym behind the menus, or the plain light of the arena.
class BackdropLight {
public:
    /// While it lives, halls are built for the golden hour. Matches choose their own.
    class GoldenHour {
    public:
        GoldenHour();
        ~GoldenHour();
        GoldenHour(const GoldenHour&) = delete;
        GoldenHour& operator=(const GoldenHour&) = delete;
    };

    /// Puts the lamps below `root`.
    BackdropLight(engine::Node& root, const engine::Node& stage);

    /// Warm air, a dull floor, and nothing of a match: no net, no score. Once the hall stands.
    static void DressHall(engine::Node& hall);
    /// Every frame, as whatever was drawn before may have left its own light behind.
    void Apply() const;
    /// Leaves nothing behind for a match.
    static void Withdraw();

private:
    const engine::Node& _stage;
};

} // namespace presentation
