/*
 * Holds twelve fixed serve-receive formations, two patterns by six setter positions, and binds one
 * of them to the athletes on court. TryResolve finds the setter's position, checks each occupant's
 * role by his distance from the setter, and pairs the row from Get with the occupants in a
 * ReceiveAttackPlan. The rows live in one static table, so the pointers that plans keep stay
 * valid. Validate runs the table through FaultOf, which Get and TryResolve do not do.
 */
#include "gameplay/tactics/ReceivePatterns.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "base/Errors.h"
#include "base/Format.h"

namespace gameplay {

ReceivePatternDefinition::ReceivePatternDefinition(gameplay::ReceivePattern pattern, std::int32_t setterPosition,
                                                   std::uint8_t receivers, const Anchors& anchors, const Lanes& lanes)
    : _anchors(anchors), _lanes(lanes), _pattern(pattern), _setterPosition(setterPosition), _receiverMask(receivers) {}

// Position 4 gives 3, which serves both as array index and as bit number in the receiver mask, so
// the accessors by position share one range check.
std::size_t ReceivePatternDefinition::Index(std::int32_t position) {
    if (position < 1 || position > 6) throw base::ArgumentOutOfRangeError("position");
    return static_cast<std::size_t>(position - 1);
}

// An athlete who is not among the plan's occupants is no receiver.
bool ReceiveAttackPlan::IsReceiver(AthleteId athlete) const {
    const auto found = std::find(_occupants.begin(), _occupants.end(), athlete);
    return found != _occupants.end() &&
           _definition->Receives(static_cast<std::int32_t>(found - _occupants.begin()) + 1);
}

// An occupant without a lane, such as a setter in the front row, gives nullopt just as a stranger
// does.
std::optional<Lane> ReceiveAttackPlan::TryLane(AthleteId athlete) const {
    for (std::int32_t position = 1; position <= 6; ++position)
        if (Occupant(position) == athlete)
            if (const auto lane = _definition->FirstAttackLane(position)) return lane;
    return std::nullopt;
}

namespace ReceivePatterns {
namespace {

using Definitions = std::array<ReceivePatternDefinition, 12>;

/// Lanes are those of positions 2, 3 and 4.
ReceivePatternDefinition Row(ReceivePattern pattern, std::int32_t setterPosition, std::uint8_t receivers,
                             const std::array<std::optional<Lane>, 3>& lanes,
                             const ReceivePatternDefinition::Anchors& anchors) {
    // Positions 1, 5 and 6 get no lane: the first attack belongs to the front row.
    return {pattern, setterPosition, receivers, anchors, {{{}, lanes[0], lanes[1], lanes[2], {}, {}}}};
}

/// Both patterns, by the setter's position.
const Definitions& Table() {
    using enum ReceivePattern;
    constexpr auto L = Lane::Left;
    constexpr auto M = Lane::Middle;
    constexpr auto R = Lane::Right;
    constexpr std::nullopt_t None = std::nullopt;
    // Get finds a row by arithmetic, so the order matters: pattern first, then setter position 1
    // to 6. The third argument is the receiver mask: 56 is binary 111000, bits 3 to 5, so
    // positions 4, 5 and 6 pass. Anchors run from position 1 to 6.
    static const Definitions table{{
        Row(Option1, 1, 56, {R, M, L},
            {{{3.9f, 2.4f}, {3, 1.4f}, {0, 1.4f}, {-2.8f, 5.4f}, {-0.2f, 6.2f}, {2.4f, 6.6f}}}),
        Row(Option1, 2, 49, {None, M, L},
            {{{2.8f, 6.2f}, {3.2f, 1}, {0, 1.4f}, {-3.2f, 1.4f}, {-2.8f, 6.2f}, {0, 6.6f}}}),
        Row(Option1, 3, 49, {M, None, L},
            {{{2.8f, 6.2f}, {3.2f, 1.5f}, {0.2f, 1}, {-3.2f, 1.4f}, {-2.8f, 6.2f}, {0, 6.6f}}}),
        Row(Option1, 4, 49, {M, L, None},
            {{{2.8f, 6.2f}, {3.2f, 1.5f}, {0, 1.4f}, {-3.2f, 1}, {-2.8f, 6.2f}, {0, 6.6f}}}),
        Row(Option1, 5, 35, {R, M, L},
            {{{0.2f, 6.5f}, {2.8f, 5.4f}, {0, 1.5f}, {-3.4f, 1}, {-3, 2.6f}, {-2.4f, 6.2f}}}),
        Row(Option1, 6, 25, {R, M, L},
            {{{2.8f, 6.2f}, {3.2f, 1.4f}, {0.6f, 1.2f}, {-3, 5.2f}, {-0.2f, 6.4f}, {1.2f, 2.8f}}}),
        Row(Option2, 1, 50, {R, M, L},
            {{{3.9f, 5.6f}, {2.4f, 5.2f}, {0.2f, 1.4f}, {-3, 1.6f}, {-2.8f, 6.2f}, {0, 6.6f}}}),
        Row(Option2, 2, 49, {None, R, L},
            {{{2.8f, 6.2f}, {3.2f, 1}, {0, 1.4f}, {-3.2f, 1.4f}, {-2.8f, 6.2f}, {0, 6.6f}}}),
        Row(Option2, 3, 49, {R, None, L},
            {{{2.8f, 6.2f}, {3.2f, 1.5f}, {0.2f, 1}, {-3.2f, 1.4f}, {-2.8f, 6.2f}, {0, 6.6f}}}),
        Row(Option2, 4, 49, {R, L, None},
            {{{2.8f, 6.2f}, {3.2f, 1.5f}, {0, 1.4f}, {-3.2f, 1}, {-2.8f, 6.2f}, {0, 6.6f}}}),
        Row(Option2, 5, 37, {R, L, M},
            {{{2.8f, 6.3f}, {3.4f, 1.4f}, {0, 5.4f}, {-3.4f, 1}, {-3, 2.6f}, {-2.4f, 6.5f}}}),
        Row(Option2, 6, 25, {M, R, L},
            {{{2.8f, 6.2f}, {3.2f, 1.4f}, {0.6f, 1.2f}, {-3, 5.2f}, {-0.2f, 6.4f}, {1.4f, 3}}}),
    }};
    return table;
}

/// Whether the athlete `places` positions after the setter has the role that patterns expect there.
bool Fits(std::int32_t places, Role role, std::int32_t position, Role counterpartRole) {
    // Outside hitters stand 1 and 4 places after the setter, middles 2 and 5, so each pair is
    // three apart and one of the two is in the front row. A libero may replace a middle in the
    // back row only.
    switch (places) {
        case 0:
            return role == Role::Setter;
        case 1:
        case 4:
            return role == Role::OutsideHitter;
        case 3:
            return role == counterpartRole;
        default:
            return role == Role::MiddleBlocker ||
                   (role == Role::Libero && !LineupController::IsFrontRowPosition(position));
    }
}

std::optional<std::string> FaultOf(const ReceivePatternDefinition& definition) {
    const auto fault = [&](std::string_view text, std::int32_t position = 0) {
        return base::Format(text, definition.Pattern(), definition.SetterPosition(), position);
    };
    std::uint32_t lanes = 0;
    // A front-row setter counts towards the three although he may have no lane: with him at 2,
    // lanes for 3 and 4 complete the count; with him at 1, positions 2, 3 and 4 all need one.
    std::int32_t attackers = LineupController::IsFrontRowPosition(definition.SetterPosition()) ? 1 : 0;
    for (std::int32_t position = 1; position <= 6; ++position) {
        const TeamPoint anchor = definition.Anchor(position);
        // The range is negated as a whole so that a NaN coordinate fails too.
        if (!(std::abs(anchor.U) <= 4.5f && anchor.V >= 0.8f && anchor.V <= 9.0f))
            return fault("{0} S-P{1}: anchor P{2} outside court", position);
        const auto lane = definition.FirstAttackLane(position);
        if (!lane) continue;
        if (!LineupController::IsFrontRowPosition(position) || position == definition.SetterPosition())
            return fault("{0} S-P{1}: invalid attacking position P{2}", position);
        const std::uint32_t bit = 1u << static_cast<std::uint32_t>(*lane);
        if (lanes & bit) return fault("{0} S-P{1}: duplicated front lane");
        lanes |= bit;
        ++attackers;
    }
    const std::uint8_t mask = definition.ReceiverMask();
    if (std::popcount(mask) != 3 || mask >= 64 || definition.Receives(definition.SetterPosition()))
        return fault("{0} S-P{1}: invalid receivers");
    if (attackers != 3) return fault("{0} S-P{1}: missing front lane");

    const auto u = [&](std::int32_t position) { return definition.Anchor(position).U; };
    const auto v = [&](std::int32_t position) { return definition.Anchor(position).V; };
    // Each back-row anchor needs a greater V than its front-row partner, and U must grow from
    // position 4 to 3 to 2 and from 5 to 6 to 1. The tightest margin now is 0.4: Option2 with the
    // setter at 1, V 5.6 against 5.2.
    for (const float margin :
         {v(1) - v(2), v(6) - v(3), v(5) - v(4), u(3) - u(4), u(2) - u(3), u(6) - u(5), u(1) - u(6)})
        if (!(margin >= 0.35f)) return fault("{0} S-P{1}: rotational order margin below .35m");
    return std::nullopt;
}

} // namespace

const ReceivePatternDefinition* Get(ReceivePattern pattern, std::int32_t setterPosition) {
    // Both arguments are checked before the null cases, so Legacy with position 7 raises too.
    if (!base::IsDefined(pattern)) throw base::ArgumentOutOfRangeError("pattern");
    if (setterPosition < 0 || setterPosition > 6) throw base::ArgumentOutOfRangeError("setterPosition");
    if (pattern == ReceivePattern::Legacy || setterPosition == 0) return nullptr;
    // A pattern of value 2 with the setter at 3 gives (2 - 1) * 6 + 3 - 1 = 8, the ninth row.
    return &Table()[static_cast<std::size_t>((static_cast<std::int32_t>(pattern) - 1) * 6 + setterPosition - 1)];
}

std::optional<ReceiveAttackPlan> TryResolve(ReceivePattern pattern, const LineupController& lineup,
                                            const TeamRoster& roster, AthleteId activeSetter, Role counterpartRole) {
    // Called just for its check: an undefined pattern raises here instead of giving no plan.
    Get(pattern, 0);
    if (pattern == ReceivePattern::Legacy) return std::nullopt;
    if (counterpartRole != Role::Opposite && counterpartRole != Role::Setter) return std::nullopt;
    if (!roster.Contains(activeSetter) || roster.RoleOf(activeSetter) != Role::Setter) return std::nullopt;
    const std::optional<int> setterPosition = lineup.CourtPositionOf(activeSetter);
    if (!setterPosition) return std::nullopt;

    std::array<AthleteId, 6> occupants;
    for (std::int32_t position = 1; position <= 6; ++position) {
        const AthleteId occupant = lineup.OccupantAtPosition(position);
        if (!roster.Contains(occupant)) return std::nullopt;
        occupants[ReceivePatternDefinition::Index(position)] = occupant;
        // Adding 6 keeps the remainder from going negative: with the setter at 4, position 1 gives
        // (1 - 4 + 6) % 6 = 3, his counterpart's place.
        const std::int32_t places = (position - *setterPosition + 6) % 6;
        if (!Fits(places, roster.RoleOf(occupant), position, counterpartRole)) return std::nullopt;
    }
    return ReceiveAttackPlan(*Get(pattern, *setterPosition), activeSetter, occupants);
}

std::optional<std::string> Validate() {
    for (const ReceivePatternDefinition& definition : Table())
        if (auto fault = FaultOf(definition)) return fault;
    return std::nullopt;
}

} // namespace ReceivePatterns
} // namespace gameplay
