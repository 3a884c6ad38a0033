/*
 * Finds the turn, the wider lens and the steps back that bring points into the free part of a
 * picture, and applies them to a shot. Points are measured as angles from the eye and gathered
 * into one span, from which both the lens and the turn follow. `Solve` first satisfies the needed
 * points alone, then blends towards a wider answer with the welcome ones, the more the shot has to
 * turn anyway. It changes nothing itself; `Applied` makes the new shot.
 */
#include "presentation/ball_and_cameras/cameras/CameraFraming.h"

#include <algorithm>
#include <cmath>

namespace presentation {

using base::Clamp;
using base::Clamp01;
using engine::Degrees;
using engine::Quaternion;
using engine::Radians;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr float LensMax = 90.0f;
/// How much wider a shot may become for what must be seen, and for what is welcome.
constexpr float NeededOpenMax = 22.0f;
constexpr float OpenMax = 26.0f;
constexpr float DollyMax = 4.0f;

/// The shares of the picture that the needed points may take.
struct Filled {
    float X;
    float Y;
};

/// The angles between which points are seen: X to the right, Y upwards.
struct ViewSpan {
    float MinX = 0.0f;
    float MaxX = 0.0f;
    float MinY = 0.0f;
    float MaxY = 0.0f;
    /// There was a point in front of the camera.
    bool Any = false;
};

/// Widens `span` by the points.
ViewSpan Measure(Vec3 eye, Quaternion toCamera, CameraFraming::Points points, ViewSpan span = {}) {
    constexpr float Nearest = 0.5f;
    for (const Vec3 point : points) {
        const Vec3 seen = toCamera * (point - eye);
        if (seen.Z <= Nearest) continue;
        const float x = Degrees(std::atan2(seen.X, seen.Z)), y = Degrees(std::atan2(seen.Y, seen.Z));
        // The first point replaces the empty span. Otherwise the zeros in it would count as a
        // point in the middle of the view.
        if (!span.Any) span = {x, x, y, y, true};
        span = {std::min(span.MinX, x), std::max(span.MaxX, x), std::min(span.MinY, y), std::max(span.MaxY, y), true};
    }
    return span;
}

float HalfAngleAcross(float lens, float aspect) { return Degrees(std::atan(std::tan(Radians(lens * 0.5f)) * aspect)); }

/// The lens at which the span just fits.
float LensFor(const ViewSpan& span, float aspect, Filled fill) {
    // The cap keeps the tangent below away from 90 degrees. A span of 60 degrees that may fill 0.8
    // needs 37.5 to each side.
    const float x = std::min((span.MaxX - span.MinX) * 0.5f / fill.X, 80.0f);
    const float y = (span.MaxY - span.MinY) * 0.5f / fill.Y;
    return 2.0f * std::max(y, Degrees(std::atan(std::tan(Radians(x)) / aspect)));
}

/// The turn that brings low..high within `room` around the centre.
float TurnToFit(float low, float high, float centre, float room) {
    // A span wider than the room is centred: -10..50 around 0 with room 20 turns by 20. One that
    // fits turns only as far as it must: 10..30 turns by 10.
    const float reach = std::max(room, (high - low) * 0.5f);
    if (high > centre + reach) return high - centre - reach;
    if (low < centre - reach) return low - centre + reach;
    return 0.0f;
}

Vec2 LeanFor(const ViewSpan& span, float lens, const SafePicture& picture, Filled fill) {
    const float halfHeight = lens * 0.5f, halfWidth = HalfAngleAcross(lens, picture.Aspect);
    // From shares of the picture, 0 to 1, to -1 to 1 around its middle: 0.6 becomes 0.2.
    const Vec2 centre = picture.Clear.Center() * 2.0f - Vec2{1.0f, 1.0f};
    return {TurnToFit(span.MinX, span.MaxX, centre.X * halfWidth, halfWidth * fill.X),
            TurnToFit(span.MinY, span.MaxY, centre.Y * halfHeight, halfHeight * fill.Y)};
}

} // namespace

float CameraFraming::Relief(Vec2 lean, ReliefRange range) {
    // An empty range would divide by zero.
    if (range.Start == range.End) return 0.0f;
    return engine::Smoothstep((lean.Length() - range.Start) / (range.End - range.Start));
}

CameraFraming::Fit CameraFraming::Solve(const CameraShot& shot, Points needed, const SafePicture& picture,
                                        Points welcome, ReliefRange range) {
    const Quaternion view = shot.Upright(), toCamera = view.Inverse();
    // The lower limit keeps `LensFor` from dividing by zero when there is hardly any free picture.
    const Filled fill{std::max(0.81f * picture.Clear.Width, 0.05f), std::max(0.96f * picture.Clear.Height, 0.05f)};
    const ViewSpan span = Measure(shot.Position, toCamera, needed);
    if (!span.Any) return {};

    const Vec2 lean = LeanFor(span, shot.Lens, picture, fill);
    const float open = Clamp(LensFor(span, picture.Aspect, fill) - shot.Lens, 0.0f, NeededOpenMax);
    const float relief = Relief(lean, range);
    if (welcome.empty() || relief <= 0.0f) return {lean, open, 0.0f};

    const ViewSpan all = Measure(shot.Position, toCamera, welcome, span);
    const float wanted = LensFor(all, picture.Aspect, fill) - shot.Lens;
    const float room = Clamp(LensMax - shot.Lens, 0.0f, OpenMax);
    // `open` may be more than `room`; the larger of them keeps the limits in order.
    const float wide = Clamp(wanted, open, std::max(open, room));
    // What the lens cannot take in, a few steps back do.
    const float back = Clamp01((wanted - room) / 16.0f) * DollyMax;

    const float lens = wide + shot.Lens;
    // Stepping back narrows the angles, so the needed points are measured again from there.
    const ViewSpan fromThere = Measure(shot.Position - view * engine::Forward * back, toCamera, needed);
    const float mostX = fill.X * HalfAngleAcross(lens, picture.Aspect), mostY = 0.5f * fill.Y * lens * 0.5f;
    Vec2 wideLean = LeanFor(fromThere, lens, picture, fill);
    wideLean = {Clamp(wideLean.X, -mostX, mostX), Clamp(wideLean.Y, -mostY, mostY)};
    return {Vec2::Lerp(lean, wideLean, relief), base::Lerp(open, wide, relief), relief * back};
}

CameraShot CameraFraming::Applied(const CameraShot& shot, const Fit& fit) {
    const Quaternion view = shot.Upright();
    const Vec3 position = shot.Position - view * engine::Forward * fit.Dolly;
    const Vec3 direction = view * Quaternion::Euler(-fit.Lean.Y, fit.Lean.X, 0.0f) * engine::Forward;
    // The look point stays as far from the old eye as it was, however far the new one steps back.
    const float distance = Vec3::Distance(shot.LookAt, shot.Position) + fit.Dolly;
    return {position, position + direction * distance, std::min(shot.Lens + fit.Open, LensMax)};
}

} // namespace presentation
