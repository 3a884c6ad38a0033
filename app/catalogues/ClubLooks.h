#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/catalogues/KitColor.h"
#include "app/catalogues/KitSet.h"

namespace app {

struct ProfileData;

enum class LookSlot : std::int32_t { Court = 0, Ball = 1 };

enum class LookGoalKind : std::int32_t { Wins = 0, SpikeKills = 1, BlockPoints = 2, Receptions = 3, LeagueTitle = 4 };

/// Something to reach before a look is owned.
struct LookGoal {
    LookGoalKind Kind = LookGoalKind::Wins;
    std::int32_t Target = 0;
    /// Which league's titles count, for `LeagueTitle`.
    std::int32_t League = 0;

    /// How far the profile has come, from 0 to `Target`.
    std::int32_t Progress(const ProfileData& profile) const;
    bool Met(const ProfileData& profile) const { return Progress(profile) >= Target; }
};

struct CourtColours {
    KitColor Court;
    /// Between the net and the attack line.
    KitColor FrontZone;
    /// Beyond the lines.
    KitColor Surround;

    friend bool operator==(const CourtColours&, const CourtColours&) = default;
};

struct BallColours {
    KitColor First;
    KitColor Second;
    KitColor Third;

    std::array<KitColor, 3> Panels() const { return {First, Second, Third}; }

    friend bool operator==(const BallColours&, const BallColours&) = default;
};

/// Colours for the court or for the ball. The screens call it by the text "look." and its id.
struct LookDefinition {
    std::string Id;
    LookSlot Slot;
    KitSource Source;
    /// Absent for looks that are not sold.
    std::optional<std::int32_t> GemPrice;
    std::optional<LookGoal> Goal;
    /// Present for court looks only.
    std::optional<CourtColours> Court;
    /// Present for ball looks only.
    std::optional<BallColours> Ball;

    static LookDefinition ForCourt(std::string id, const CourtColours& colours, KitSource source,
                                   std::optional<std::int32_t> gemPrice = {}, std::optional<LookGoal> goal = {});
    static LookDefinition ForBall(std::string id, const BallColours& colours, KitSource source,
                                  std::optional<std::int32_t> gemPrice = {}, std::optional<LookGoal> goal = {});
};

/// The looks of court and ball, and which of them a profile owns and uses.
class ClubLooks {
public:
    static constexpr std::string_view DefaultCourtId = "harbor-court";
    static constexpr std::string_view DefaultBallId = "classic-ball";
    static constexpr std::int32_t CourtPrice = 200;
    static constexpr std::int32_t BallPrice = 120;
    static constexpr std::size_t MaxOwned = 64;

    static constexpr CourtColours HarborCourt{
        {0.63f, 0.395f, 0.225f}, {0.545f, 0.305f, 0.175f}, {0.056f, 0.4f, 0.505f}};
    static constexpr BallColours ClassicBall{
        {0.7991f, 0.3467f, 0.0065f}, {0.0097f, 0.3325f, 0.7991f}, {0.8f, 0.8f, 0.8f}};

    static const std::vector<LookDefinition>& All();
    /// Null when no look has that id.
    static const LookDefinition* Find(std::string_view id);
    static std::vector<const LookDefinition*> OfSlot(LookSlot slot);

    static bool Owns(const ProfileData& profile, const LookDefinition& look);
    static bool Owns(const ProfileData& profile, std::string_view id);
    /// The slot's default look when the profile's choice is unknown, of the other slot or not owned.
    static const LookDefinition& Equipped(const ProfileData& profile, LookSlot slot);
    static const CourtColours& EquippedCourt(const ProfileData& profile);
    static const BallColours& EquippedBall(const ProfileData& profile);

    /// Raises `InvalidOperationError` when the profile owns looks that it cannot own.
    static void Validate(const ProfileData& profile);
};

} // namespace app
