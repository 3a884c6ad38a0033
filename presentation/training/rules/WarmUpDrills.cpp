/*
 * Lays out the exercises: Feed describes who stands on court and how the ball is put in play, and
 * Targets where it should go or which rivals to block. Nothing is stored; results come from the
 * arguments, the constants here and the match's geometry. Zones are written in a team's own u and
 * v and turned into world positions, while columns run from 0 to 2 across the screen and LaneIn
 * turns them into a team's lanes. Anyone who mixes up the two teams' lanes gets a mirrored drill.
 */
#include "presentation/training/rules/WarmUpDrills.h"

#include <algorithm>

#include "gameplay/core/TeamSpace.h"
#include "gameplay/simulation/LaneChoiceChips.h"
#include "gameplay/simulation/MatchSimulation.h"
#include "gameplay/tactics/PlayPlanner.h"
#include "gameplay/tactics/TeamCoordinator.h"
#include "presentation/hud/rules/SpikeChipSpots.h"
#include "presentation/training/rules/WarmUpCarts.h"

namespace presentation::WarmUpDrills {

namespace {

using base::Vec3;
using gameplay::FeedKind;
using gameplay::Lane;
using gameplay::MatchSimulation;
using gameplay::TeamSide;
using gameplay::UserFavour;
using gameplay::WarmUpCast;
using gameplay::TeamSpace::OpponentCourtToWorld;

/// Metres from the middle to the side.
constexpr float SetCartHalf = 0.55f;
// Serves both the dive squares and the ball cart.
constexpr float BagHalf = 0.8f;
/// How far to the side, and how near to the net, dives go.
constexpr float DiveSide = 2.5f;
constexpr float DiveShortV = 3.1f;
// Only for struck balls; tips keep the feed's default power.
constexpr float DivePower = 0.55f;
// Half the width of the court, at which spike zones are cut off.
constexpr float HalfCourt = 4.5f;

// The cast has one hitter, so the set can go only to the lane that is drilled.
WarmUpCast LaneCast(Lane lane) {
    const WarmUpCast hitter = lane == Lane::Left    ? WarmUpCast::LeftHitter
                              : lane == Lane::Right ? WarmUpCast::RightHitter
                                                    : WarmUpCast::Middle;
    return WarmUpCast::Passer | WarmUpCast::Setter | hitter;
}

/// A part of the other court, as the user aims at it.
struct Zone {
    // A view of text held elsewhere; InWorld copies it into the target.
    std::string_view Name;
    // Metres across the court from its middle (U) and away from the net (V).
    float UFrom, UTo, VFrom, VTo;
    int Column;
};

// Five zones share three columns, so a column alone does not name a serve zone. The short middle
// is left without a target.
constexpr Zone ServeZones[] = {
    {"LEFT CORNER", -4.5f, -1.5f, 5.5f, 9.0f, 0}, {"DEEP MIDDLE", -1.5f, 1.5f, 5.5f, 9.0f, 1},
    {"RIGHT CORNER", 1.5f, 4.5f, 5.5f, 9.0f, 2},  {"SHORT LEFT", -4.5f, -1.5f, 1.5f, 5.5f, 0},
    {"SHORT RIGHT", 1.5f, 4.5f, 1.5f, 5.5f, 2},
};

// Converts two opposite corners. Their order can flip with the user's side, so the half sizes take
// absolute values: LEFT CORNER spans 3 m by 3.5 m and gets halves of 1.5 and 1.75.
WarmUpTarget InWorld(const Zone& zone, TeamSide user) {
    const Vec3 a = OpponentCourtToWorld(user, zone.UFrom, zone.VFrom);
    const Vec3 b = OpponentCourtToWorld(user, zone.UTo, zone.VTo);
    return {.Name = std::string(zone.Name),
            .Center = (a + b) * 0.5f,
            .HalfX = 0.5f * std::abs(b.X - a.X),
            .HalfZ = 0.5f * std::abs(b.Z - a.Z),
            .Column = zone.Column};
}

Zone SpikeZone(const SpikeChipSpots::Spot& spot, int column) {
    // Centred on the aim but cut at the sidelines: an aim at U 3.8 with a half of 1.5 gives 2.3 to
    // 4.5, not 5.3.
    const auto around = [&](float half, float from, float to) {
        return Zone{
            spot.Label, std::max(-HalfCourt, spot.Aim.U - half), std::min(HalfCourt, spot.Aim.U + half), from, to,
            column};
    };
    // The labels must match those of SpikeChipSpots letter for letter. A label not named here gets
    // the short zone, V from 1.0 to 4.5.
    if (spot.Label == "LINE" || spot.Label == "DEEP") return around(1.5f, 5.5f, 9.0f);
    return spot.Label == "CROSS" ? around(1.5f, 3.8f, 6.2f) : around(1.0f, 1.0f, 4.5f);
}

WarmUpTarget Square(std::string_view name, Vec3 center, float half, int column, bool cart) {
    return {.Name = std::string(name),
            .Center = center.WithY(0.0f),
            .HalfX = half,
            .HalfZ = half,
            .Cart = cart,
            .Column = column};
}

WarmUpTarget SetCart(std::string_view name, const MatchSimulation& match, int column) {
    const TeamSide user = match.Config().UserTeam;
    return Square(name, match.CartSpot(user, LaneIn(column, user), WarmUpCarts::Rim), SetCartHalf, column, true);
}

// The column is the user's view of the screen while the lane is the rival's, hence LaneIn with the
// opponent's side.
WarmUpTarget RivalHitter(const MatchSimulation& match, int column) {
    const TeamSide user = match.Config().UserTeam;
    return {.Name = std::string(gameplay::LaneChoiceChips::ScreenLaneName(column)) + " HITTER",
            .Center = {match.BlockLaneX(user, LaneIn(column, Opponent(user))), 0.0f, 0.0f},
            .HalfX = 0.62f,
            .HalfZ = 0.05f,
            .Column = column,
            .AtNet = true};
}

} // namespace

gameplay::WarmUpFeed Feed(WarmUpExercise exercise, TeamSide user, float u, float v, Lane lane, bool tips) {
    const bool usersOwn = exercise == WarmUpExercise::Serve || exercise == WarmUpExercise::Spike;
    gameplay::WarmUpFeed feed;
    feed.Team = usersOwn ? user : Opponent(user);
    // Relies on the order of the enum: moving an exercise to the other side of Spike changes how
    // its ball is put in play.
    if (exercise >= WarmUpExercise::Spike) feed.Kind = FeedKind::TossToSetter;
    // For serves and spikes u and v are ignored, and the feed keeps its defaults.
    if (!usersOwn) {
        feed.TargetU = u;
        feed.TargetV = v;
    }
    switch (exercise) {
        case WarmUpExercise::Serve:
            feed.Cast = WarmUpCast::Server;
            break;
        case WarmUpExercise::Pass:
            feed.Cast = WarmUpCast::Passer;
            feed.RivalCast = WarmUpCast::Server;
            break;
        case WarmUpExercise::Set:
            feed.Cast = WarmUpCast::Passer | WarmUpCast::Setter;
            feed.RivalCast = WarmUpCast::Server;
            // Takes the reception off the player's hands, so that the set is the only task.
            feed.ManualReception = false;
            feed.SetsToCarts = true;
            feed.Favour = UserFavour::Passes | UserFavour::Sets;
            break;
        case WarmUpExercise::Spike:
            feed.Cast = LaneCast(lane);
            feed.Favour = UserFavour::Sets;
            break;
        case WarmUpExercise::Block:
            // The teams face each other, so a rival in the left lane is met by the user's right
            // hitter. The middle and right lanes both bring the left hitter.
            feed.Cast = WarmUpCast::Middle | (lane == Lane::Left ? WarmUpCast::RightHitter : WarmUpCast::LeftHitter);
            feed.RivalCast = LaneCast(lane);
            feed.RivalSetLane = lane;
            feed.ManualReception = false;
            feed.Favour = UserFavour::Blocks;
            break;
        case WarmUpExercise::Dive:
            feed.Cast = WarmUpCast::Passer;
            feed.RivalCast = LaneCast(Lane::Middle);
            feed.RivalSetLane = Lane::Middle;
            feed.RivalTips = tips;
            // The two kinds of dive ball exclude each other: a tip, or a fast set with a strike at
            // reduced power.
            feed.RivalSetsFast = !tips;
            if (!tips) feed.Power = DivePower;
            feed.Gap = 0.2f;
            feed.DigsToCart = true;
            break;
    }
    return feed;
}

// Inverts ScreenLaneIndex by trying each lane. A column that no lane shows in, such as 3, falls
// back to the middle.
Lane LaneIn(int column, TeamSide team) {
    for (const Lane lane : {Lane::Left, Lane::Middle, Lane::Right})
        if (gameplay::LaneChoiceChips::ScreenLaneIndex(team, lane) == column) return lane;
    return Lane::Middle;
}

std::vector<WarmUpTarget> Targets(WarmUpExercise exercise, const MatchSimulation& match, Lane spikeLane) {
    const TeamSide user = match.Config().UserTeam;
    std::vector<WarmUpTarget> targets;
    switch (exercise) {
        case WarmUpExercise::Serve:
            for (const Zone& zone : ServeZones) targets.push_back(InWorld(zone, user));
            break;
        case WarmUpExercise::Pass:
            targets.push_back(BallCart(match));
            break;
        case WarmUpExercise::Set:
            // Keep this order: VerdictOnSet compares the index of the cart that took the ball with
            // the index of the lit target.
            targets = {SetCart("LEFT CART", match, 0), SetCart("MIDDLE CART", match, 1),
                       SetCart("RIGHT CART", match, 2)};
            break;
        case WarmUpExercise::Spike: {
            // The spots depend on the side the hitter strikes from, so a change of spikeLane can
            // change all three zones. Columns 0 to 2 become -1 to 1 for the lookup.
            const int side = SpikeChipSpots::SideOf(gameplay::PlayPlanner::LaneU(spikeLane, match.Tuning(), false));
            for (const int column : {0, 1, 2})
                targets.push_back(InWorld(SpikeZone(SpikeChipSpots::Of(side, column - 1), column), user));
            break;
        }
        case WarmUpExercise::Block:
            for (const int column : {0, 1, 2}) targets.push_back(RivalHitter(match, column));
            break;
        case WarmUpExercise::Dive: {
            const gameplay::TeamPoint spot = gameplay::TeamCoordinator::PasserSpot;
            const auto zone = [&](std::string_view name, float u, float v, int column) {
                // These squares lie on the user's own court, unlike the serve and spike zones.
                targets.push_back(Square(name, gameplay::TeamSpace::ToWorld(user, u, v), BagHalf, column, false));
            };
            // The side zones keep the passer's depth and the short one keeps the passer's U, so
            // each dive goes in one direction.
            zone("LEFT", spot.U - DiveSide, spot.V, 0);
            zone("SHORT", spot.U, DiveShortV, 1);
            zone("RIGHT", spot.U + DiveSide, spot.V, 2);
            break;
        }
    }
    return targets;
}

// Uses the middle column, which matches the fixed lane 1 of the pass hint.
WarmUpTarget BallCart(const MatchSimulation& match) {
    return Square("BALL CART", match.PassCartSpot(match.Config().UserTeam, WarmUpCarts::Rim), BagHalf, 1, true);
}

} // namespace presentation::WarmUpDrills
