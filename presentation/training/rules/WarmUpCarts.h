#pragma once

#include <array>
#include <span>
#include <vector>

#include "presentation/training/rules/WarmUpTarget.h"

namespace presentation {

/// How a ball falls into a cart, or beside it: computed as a whole when it comes near, and then watched.
struct CartDrop {
    /// Match seconds at the first point.
    float StartSimTime = 0.0f;
    /// A point for each step; never empty.
    std::vector<base::Vec3> Path;
    /// Where it lies in the end; -1 beside the carts.
    int Cart = -1;
    bool TouchedRim = false;

    float EndSimTime() const;
    base::Vec3 Rest() const { return Path.back(); }
    base::Vec3 At(float simTime) const;
};

/// The ball carts of a drill. The match does not know them: it hands over each ball that comes down towards them.
class WarmUpCarts {
public:
    static constexpr float Step = 1.0f / 120.0f;
    static constexpr float Rim = 0.9f;
    /// The height above the rim at which a ball is handed over.
    static constexpr float HandOver = 0.45f;
    static constexpr float BallRadius = 0.168f;
    /// The balls that lie in every cart, from the middle of its place on the floor.
    static constexpr std::array<base::Vec3, 4> Pile{
        {{-0.2f, 0.33f, -0.19f}, {0.19f, 0.33f, -0.2f}, {-0.19f, 0.33f, 0.2f}, {0.2f, 0.335f, 0.19f}}};

    /// A ball that came to rest in a cart.
    struct RestingBall {
        int Cart;
        base::Vec3 Position;
    };

    /// Puts up those targets that are carts, with nothing but their piles in them.
    void Set(std::span<const WarmUpTarget> targets);
    int Count() const { return static_cast<int>(_carts.size()); }
    /// Lets a ball fall. It stays in the cart that it falls into, where the next ones meet it.
    CartDrop Drop(base::Vec3 position, base::Vec3 velocity, float simTime);
    /// Oldest first.
    const std::vector<RestingBall>& Rests() const { return _rests; }

private:
    struct Cart {
        base::Vec3 Floor;
        float Half;
    };
    struct FallingBall;

    void Meet(int index, FallingBall& ball) const;
    void Keep(int cart, base::Vec3 position);

    std::vector<Cart> _carts;
    std::vector<RestingBall> _rests;
};

} // namespace presentation
