#pragma once

#include <concepts>
#include <cstdint>
#include <optional>

#include "gameplay/core/MatchTerms.h"
#include "gameplay/core/TeamSide.h"

namespace gameplay {

/// Contacts in which the user's side is favoured; a set of flags.
enum class UserFavour : std::int32_t { None = 0, Serves = 1, Passes = 2, Attacks = 4, Blocks = 8, Sets = 16 };

/// Who takes part in a drill; a set of flags.
enum class WarmUpCast : std::int32_t {
    None = 0,
    Server = 1,
    Passer = 2,
    Setter = 4,
    Hitters = 8,
    Everyone = 15,
    Middle = 16,
    LeftHitter = 32,
    RightHitter = 64,
};

template <typename E>
concept Flags = std::same_as<E, UserFavour> || std::same_as<E, WarmUpCast>;

template <Flags E>
constexpr E operator|(E a, E b) {
    return static_cast<E>(static_cast<std::int32_t>(a) | static_cast<std::int32_t>(b));
}

/// Whether `set` holds every flag of `flags`.
template <Flags E>
constexpr bool Has(E set, E flags) {
    return (static_cast<std::int32_t>(set) & static_cast<std::int32_t>(flags)) == static_cast<std::int32_t>(flags);
}

enum class FeedKind : std::int32_t { Serve = 0, TossToSetter = 1 };

/// Turns a match into a warm-up drill: the ball that is fed again and again, and who plays it.
struct WarmUpFeed {
    FeedKind Kind = FeedKind::Serve;
    /// Who serves, or whose setter gets the toss.
    TeamSide Team = TeamSide::Near;
    /// Who takes part on the user's side, and on the other.
    WarmUpCast Cast = WarmUpCast::Everyone;
    WarmUpCast RivalCast = WarmUpCast::None;
    /// Where the fed serve or attack goes on the other court, and how hard (0.55..1).
    float TargetU = 0.0f;
    float TargetV = 6.0f;
    float Power = 0.7f;
    std::optional<Lane> RivalSetLane;
    bool RivalSetsFast = false;
    bool RivalTips = false;
    /// The user's sets and digs go to ball carts instead of being played on.
    bool SetsToCarts = false;
    bool DigsToCart = false;
    /// Seconds between two balls.
    float Gap = 0.5f;
    // In place of the match's own settings.
    bool ManualReception = true;
    UserFavour Favour = UserFavour::None;
    /// The other side decides its attacks itself instead of hitting exactly where the feed says.
    bool RivalPlaysItself = false;

    bool operator==(const WarmUpFeed&) const = default;

    /// Raises `InvalidOperationError` for a drill that cannot be run.
    void Validate() const;
};

} // namespace gameplay
