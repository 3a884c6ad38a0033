#pragma once

#include <limits>
#include <memory>

#include "engine/core/Color.h"
#include "engine/core/Rect.h"

namespace engine {
class Texture;
} // namespace engine

namespace presentation {

/// The soft shapes from which gestures and drills are sketched over the picture. Pixels; `unit` is that of the
/// display's texts. Their textures are painted when they are first needed.
class Sketch {
public:
    static constexpr engine::Color Navy{0.03f, 0.07f, 0.17f};
    static constexpr engine::Color Green{0.42f, 1.0f, 0.55f};

    /// How a finger is shown: pressed on the screen, or coming down to it and fading away.
    struct FingerLook {
        float Alpha = 1.0f;
        float Scale = 1.0f;
        /// It points down instead of up.
        bool FromAbove = false;
        /// Clockwise.
        float Degrees = 0.0f;
    };

    void Disc(engine::Vec2 center, float radius, engine::Color color) const;
    /// `flat` below 1 lays it on the floor.
    void Ring(engine::Vec2 center, float radius, bool thin, float flat, engine::Color color) const;
    void Bar(engine::Vec2 from, engine::Vec2 to, float width, engine::Color color) const;
    /// With a dark edge.
    void Arrow(engine::Vec2 from, engine::Vec2 to, float width, engine::Color color) const;
    /// A triangle whose tip is the middle of its right side, before it is turned clockwise about `pivot`.
    void Head(engine::Rect area, float degrees, engine::Vec2 pivot, engine::Color color) const;
    void Ball(engine::Vec2 center, float radius, float alpha) const;
    /// Clear at its top, dark at its foot.
    void Shade(engine::Rect area, engine::Color color) const;

    void Finger(engine::Vec2 tip, float unit, const FingerLook& look) const;
    /// Pixels that a hand coming down to the screen reaches below its fingertip.
    static float HandBelow(float unit);
    /// How a hand leans that swipes that way, so that the line behind it is seen.
    static float Lean(engine::Vec2 way);
    /// Four corners around a place.
    static void TargetMark(engine::Vec2 center, float radius, float width, engine::Color color);

    // A finger that makes a gesture again and again, `seconds` after it began to. At 0 it waits for the moment.
    /// Draws a line; `still` shows its two ends.
    void GhostDrag(engine::Vec2 from, engine::Vec2 to, float unit, double seconds, bool still) const;
    /// Once, with an arrow that grows behind it; `scale` is pixels for each of the upright design. It comes up from
    /// behind what covers the screen from `covered` down.
    void GhostSwipe(engine::Vec2 from, engine::Vec2 to, float unit, float scale, float seconds, engine::Color color,
                    float covered = std::numeric_limits<float>::infinity()) const;
    /// It stays down for `held` seconds.
    void GhostTap(engine::Vec2 at, float unit, bool fromAbove, double seconds, bool still, float held) const;

private:
    struct Shapes;

    const Shapes& Painted() const;

    mutable std::shared_ptr<const Shapes> _shapes;
};

} // namespace presentation
