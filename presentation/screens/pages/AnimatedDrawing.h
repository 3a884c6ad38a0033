#pragma once

#include <optional>

#include "engine/menu/Element.h"
#include "engine/menu/paint/VectorPainter.h"

namespace presentation {

/// A drawing that moves from the moment it is first seen. Taken out of the screen and put back, it goes on as if it had
/// stayed. With reduced motion it shows a single moment.
class AnimatedDrawing : public engine::menu::Element {
public:
    explicit AnimatedDrawing(bool reducedMotion);

    /// Real seconds since it was first seen; none before.
    std::optional<double> SinceStart() const;

protected:
    using VectorPainter = engine::menu::VectorPainter;

    void Handle(engine::menu::Event& event) override;
    virtual void Draw(VectorPainter& painter) = 0;

    /// The seconds that the picture shows.
    float Elapsed() const;
    static void Line(VectorPainter& painter, engine::Vec2 from, engine::Vec2 to, const engine::Color& color,
                     float width);
    static void Disc(VectorPainter& painter, engine::Vec2 center, float radius, const engine::Color& color);

    const bool ReducedMotion;

private:
    std::optional<double> _started;
};

} // namespace presentation
