/*
 * Keeps the clock and the repaint timer for drawings whose picture depends on elapsed time. The
 * first attachment fixes the start, each attachment schedules repaints, and the painter hands over
 * to the subclass's Draw, which reads Elapsed.
 */
#include "presentation/screens/pages/AnimatedDrawing.h"

#include "engine/core/Time.h"

namespace presentation {

using engine::Color;
using engine::Time;
using engine::Vec2;

namespace {

// Milliseconds, about thirty pictures a second.
constexpr double BetweenPictures = 33.0;
constexpr float StillMoment = 0.7f;

} // namespace

AnimatedDrawing::AnimatedDrawing(bool reducedMotion) : ReducedMotion(reducedMotion) {
    SetPickable(false).SetPainter([this](VectorPainter& painter) {
        // An empty box is skipped, so Draw can count on a width and height above zero.
        if (const engine::Rect room = ContentBox(); room.Width > 0.0f && room.Height > 0.0f) Draw(painter);
    });
}

std::optional<double> AnimatedDrawing::SinceStart() const {
    return _started ? std::optional(Time::Real() - *_started) : std::nullopt;
}

float AnimatedDrawing::Elapsed() const {
    return ReducedMotion ? StillMoment : static_cast<float>(SinceStart().value_or(0.0));
}

void AnimatedDrawing::Handle(engine::menu::Event& event) {
    if (event.Kind != engine::menu::EventKind::Attached) return;
    // Only the first attachment sets the start: seen at 10 s, removed at 12 s and back at 20 s,
    // the drawing continues at 10 s elapsed.
    if (!_started) _started = Time::Real();
    // What was scheduled ended when it last left the screen.
    if (!ReducedMotion) Every(BetweenPictures, [this] { Repaint(); });
}

void AnimatedDrawing::Line(VectorPainter& painter, Vec2 from, Vec2 to, const Color& color, float width) {
    painter.StrokeColor = color;
    painter.LineWidth = width;
    painter.BeginPath();
    painter.MoveTo(from);
    painter.LineTo(to);
    painter.Stroke();
}

void AnimatedDrawing::Disc(VectorPainter& painter, Vec2 center, float radius, const Color& color) {
    painter.FillColor = color;
    painter.BeginPath();
    painter.Arc(center, radius, 0.0f, 360.0f);
    painter.Fill();
}

} // namespace presentation
