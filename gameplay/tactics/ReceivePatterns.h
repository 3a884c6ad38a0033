#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "gameplay/core/Identifiers.h"
#include "gameplay/core/LineupController.h"
#include "gameplay/core/PlayOption.h"
#include "gameplay/core/ReceivePattern.h"
#include "gameplay/core/TeamRoster.h"
#include "gameplay/core/TeamSpace.h"

namespace gameplay {

/// One rotation of a serve-receive pattern: where each court position waits, who passes, and the lanes of the first
/// attack. Positions outside 1..6 raise `ArgumentOutOfRangeError`.
class ReceivePatternDefinition {
public:
    using Anchors = std::array<TeamPoint, 6>;
    using Lanes = std::array<std::optional<Lane>, 6>;

    /// `receivers` has bit (position - 1) set for each position that passes.
    ReceivePatternDefinition(gameplay::ReceivePattern pattern, std::int32_t setterPosition, std::uint8_t receivers,
                             const Anchors& anchors, const Lanes& lanes);

    gameplay::ReceivePattern Pattern() const { return _pattern; }
    std::int32_t SetterPosition() const { return _setterPosition; }
    std::uint8_t ReceiverMask() const { return _receiverMask; }

    TeamPoint Anchor(std::int32_t position) const { return _anchors[Index(position)]; }
    std::optional<Lane> FirstAttackLane(std::int32_t position) const { return _lanes[Index(position)]; }
    bool Receives(std::int32_t position) const { return (_receiverMask >> Index(position) & 1) != 0; }

    static std::size_t Index(std::int32_t position);

private:
    Anchors _anchors;
    Lanes _lanes;
    gameplay::ReceivePattern _pattern;
    std::int32_t _setterPosition;
    std::uint8_t _receiverMask;
};

/// A pattern with the athletes who stood in its places when it was resolved. A small value.
class ReceiveAttackPlan {
public:
    /// The definition is one of the static table.
    ReceiveAttackPlan(const ReceivePatternDefinition& definition, AthleteId setter,
                      const std::array<AthleteId, 6>& occupants)
        : _definition(&definition), _setter(setter), _occupants(occupants) {}

    const ReceivePatternDefinition& Definition() const { return *_definition; }
    AthleteId Setter() const { return _setter; }
    AthleteId Occupant(std::int32_t position) const { return _occupants[ReceivePatternDefinition::Index(position)]; }

    bool IsReceiver(AthleteId athlete) const;
    /// The lane in which the athlete attacks first, if he does.
    std::optional<Lane> TryLane(AthleteId athlete) const;

private:
    const ReceivePatternDefinition* _definition;
    AthleteId _setter;
    std::array<AthleteId, 6> _occupants;
};

namespace ReceivePatterns {

/// Null for `Legacy` and for setter position 0.
const ReceivePatternDefinition* Get(ReceivePattern pattern, std::int32_t setterPosition);

/// The plan for the lineup as it stands; none when its order is not the one that patterns are made for.
/// `counterpartRole` is the role of the athlete opposite the setter.
std::optional<ReceiveAttackPlan> TryResolve(ReceivePattern pattern, const LineupController& lineup,
                                            const TeamRoster& roster, AthleteId activeSetter, Role counterpartRole);

/// The first fault of the table, if it has one.
std::optional<std::string> Validate();

} // namespace ReceivePatterns
} // namespace gameplay
