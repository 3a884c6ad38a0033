/*
 * Computes in one go how a ball falls on or near the ball carts, as a path of points one fixed
 * step apart that is afterwards read by time. Drop moves the ball by a step, lets the carts act on
 * it through Meet and then the floor, until it lies still or time runs out. A ball that ends in a
 * cart is stored by Keep, so later drops bump into it. Set puts up the carts and forgets the
 * stored balls, so cart numbers hold only until its next call.
 */
#include "presentation/training/rules/WarmUpCarts.h"

#include <algorithm>
#include <cmath>

namespace presentation {

namespace {

using base::Vec3;

constexpr float Bottom = 0.16f;
constexpr float Gravity = 9.81f;
// In steps of 1/120 s this makes 3.2 s, the limit for a drop that neither of the rest tests ends.
constexpr int LongestDrop = 384;
constexpr std::size_t BallsKept = 6;
/// Half of a ball lies before or behind a wall's end.
constexpr float WallOverhang = 0.5f * WarmUpCarts::BallRadius;
constexpr float StillSpeed = 0.35f;
// In a row, 0.1 s in all, so that one slow moment in a bounce does not pass for rest.
constexpr int StillSteps = 12;
/// Seconds after which a ball on the floor is given up: when it lies still, and in any case.
constexpr float PatienceForStill = 1.6f;
constexpr float Patience = 2.2f;

float Sign(float value) { return value < 0.0f ? -1.0f : 1.0f; }

/// What a ball meets gives way to no one: `bounce` is how much speed comes back, `glide` how much is kept along it.
struct Touch {
    float Reach;
    float Bounce;
    float Glide;
};
constexpr Touch RimTouch{WarmUpCarts::BallRadius, 0.5f, 0.9f};
constexpr Touch BallTouch{2.0f * WarmUpCarts::BallRadius, 0.3f, 0.86f};

} // namespace

struct WarmUpCarts::FallingBall {
    Vec3 Position;
    Vec3 Velocity;
    /// The cart that it met in this step; -1 for none.
    int Cart = -1;
    bool Supported = false;
    bool TouchedRim = false;

    bool BounceOff(Vec3 point, const Touch& touch) {
        const Vec3 away = Position - point;
        const float distance = away.Length();
        // The second test keeps the division below from a distance near zero, where there is no
        // direction to push in.
        if (distance >= touch.Reach || distance < 1e-5f) return false;
        const Vec3 normal = away / distance;
        Position = point + normal * touch.Reach;
        // Only a ball that moves towards the point is turned back; one that is already leaving is
        // just pushed out to the reach.
        if (const float speed = Vec3::Dot(Velocity, normal); speed < 0.0f)
            Velocity = (Velocity - normal * speed) * touch.Glide - normal * (speed * touch.Bounce);
        return true;
    }

    /// A wall across one axis, `half` from `center` on either side. The ball stays on the side where it is.
    void MeetWall(float Vec3::*across, float Vec3::*along, float center, float half) {
        const float side = Sign(Position.*across - center);
        const bool inside = std::abs(Position.*across - center) < half;
        // With a half of 0.5, a ball 0.45 from the middle is inside and is set to 0.332; if it
        // moved outwards at 2, it comes back at 0.9.
        Position.*across = center + (inside ? half - BallRadius : half + BallRadius) * side;
        const float outwards = Velocity.*across * side;
        if (inside ? outwards > 0.0f : outwards < 0.0f) {
            Velocity.*across *= -0.45f;
            Velocity.*along *= 0.9f;
        }
        TouchedRim = true;
    }

    /// Ground under a ball: `bounce` of its falling speed comes back, `glide` of the rest is kept.
    void Land(float height, float bounce, float glide) {
        if (Position.Y >= height) return;
        Position.Y = height;
        if (Velocity.Y < 0.0f) Velocity = {glide * Velocity.X, -bounce * Velocity.Y, glide * Velocity.Z};
        Supported = true;
    }
};

float CartDrop::EndSimTime() const { return StartSimTime + static_cast<float>(Path.size() - 1) * WarmUpCarts::Step; }

Vec3 CartDrop::At(float simTime) const {
    const float steps = (simTime - StartSimTime) / WarmUpCarts::Step;
    if (steps <= 0.0f) return Path.front();
    const auto whole = static_cast<std::size_t>(steps);
    // The last point has no successor to blend with, so from there on the ball stays at rest.
    if (whole + 1 >= Path.size()) return Rest();
    return Vec3::Lerp(Path[whole], Path[whole + 1], steps - static_cast<float>(whole));
}

void WarmUpCarts::Set(std::span<const WarmUpTarget> targets) {
    _rests.clear();
    _carts.clear();
    // Only carts are numbered, so a cart's number can differ from the index of its target. HalfX
    // serves for both axes.
    for (const WarmUpTarget& target : targets)
        if (target.Cart) _carts.push_back({target.Center.WithY(0.0f), target.HalfX});
}

CartDrop WarmUpCarts::Drop(Vec3 position, Vec3 velocity, float simTime) {
    CartDrop drop{.StartSimTime = simTime, .Path = {position}};
    FallingBall ball{position, velocity};
    int stillSteps = 0;
    for (int step = 0; step < LongestDrop; ++step) {
        ball.Velocity.Y -= Gravity * Step;
        ball.Position += ball.Velocity * Step;
        // Both marks hold for one step only, or a ball that hops out of a cart would still count
        // as lying in it.
        ball.Cart = -1;
        ball.Supported = false;
        for (int i = 0; i < Count(); ++i) Meet(i, ball);
        ball.Land(BallRadius, 0.55f, 0.82f);
        drop.Path.push_back(ball.Position);

        const float seconds = static_cast<float>(step) * Step;
        const bool inCart = ball.Cart >= 0;
        stillSteps = ball.Supported && ball.Velocity.Length() < StillSpeed ? stillSteps + 1 : 0;
        if (stillSteps >= StillSteps && (inCart || seconds > PatienceForStill)) break;
        if (!inCart && ball.Position.Y <= BallRadius + 0.001f && seconds > Patience) break;
    }
    drop.TouchedRim = ball.TouchedRim;
    // Meet also names a cart for a ball above its opening, up to a radius over the rim, so the
    // height must confirm that it lies inside.
    if (ball.Cart >= 0 && ball.Position.Y < Rim) {
        drop.Cart = ball.Cart;
        Keep(drop.Cart, ball.Position);
    }
    return drop;
}

void WarmUpCarts::Meet(int index, FallingBall& ball) const {
    const auto& [center, half] = _carts[static_cast<std::size_t>(index)];
    const Vec3 from = ball.Position - center;
    const float dx = std::abs(from.X), dz = std::abs(from.Z);
    const float reach = half + BallRadius + 0.05f;
    if (dx > reach || dz > reach || ball.Position.Y > Rim + BallRadius) return;

    if (ball.Position.Y >= Rim) {
        const float x = std::clamp(from.X, -half, half), z = std::clamp(from.Z, -half, half);
        for (const Vec3 nearest : {Vec3{x, Rim, -half}, {x, Rim, half}, {-half, Rim, z}, {half, Rim, z}})
            if (ball.BounceOff(center + nearest, RimTouch)) ball.TouchedRim = true;
    } else {
        if (dz <= half + WallOverhang && std::abs(dx - half) < BallRadius)
            ball.MeetWall(&Vec3::X, &Vec3::Z, center.X, half);
        // X is read anew because the first wall may have moved the ball: one pushed outside there
        // now lies beyond the overhang and does not meet this wall as well.
        if (std::abs(ball.Position.X - center.X) <= half + WallOverhang && std::abs(dz - half) < BallRadius)
            ball.MeetWall(&Vec3::Z, &Vec3::X, center.Z, half);
    }

    if (dx >= half || dz >= half) return;
    for (const Vec3 lying : Pile)
        if (ball.BounceOff(center + lying, BallTouch)) ball.Supported = true;
    for (const RestingBall& rest : _rests)
        if (rest.Cart == index && ball.BounceOff(rest.Position, BallTouch)) ball.Supported = true;
    ball.Land(Bottom + BallRadius, 0.25f, 0.8f);
    ball.Cart = index;
}

// The new ball goes to the end, so the first match is the oldest of its cart; a seventh ball
// pushes that one out.
void WarmUpCarts::Keep(int cart, Vec3 position) {
    _rests.push_back({cart, position});
    const auto isInCart = [cart](const RestingBall& rest) { return rest.Cart == cart; };
    if (std::ranges::count_if(_rests, isInCart) > static_cast<std::ptrdiff_t>(BallsKept))
        _rests.erase(std::ranges::find_if(_rests, isInCart));
}

} // namespace presentation
