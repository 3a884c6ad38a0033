#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "gameplay/core/Identifiers.h"
#include "gameplay/core/MatchTerms.h"

namespace gameplay {

struct GameplayTuning;

/// A set that the setter can give.
struct PlayOption {
    /// By this number a command chooses the option.
    std::int32_t OptionId = 0;
    PlayTemplateKind Template = PlayTemplateKind::HighLeft;
    AthleteId Hitter = {};
    gameplay::Lane Lane = gameplay::Lane::Left;
    /// The text on the option's chip.
    std::string Label = {};
    /// The set's own flight time and target in the team's view, where it has them.
    std::optional<float> Flight = {};
    std::optional<float> TargetU = {};
    std::optional<float> TargetV = {};

    bool operator==(const PlayOption&) const = default;

    bool IsQuick() const { return Template == PlayTemplateKind::CentralQuick; }
    bool IsFast() const;
    /// Two hitters cross or follow each other.
    bool Combination() const;
    bool BackRow() const;
    float FlightTime(const GameplayTuning& tuning) const;
};

/// An attacker on whom the defence can commit its block.
struct ThreatOption {
    AthleteId Attacker = {};
    gameplay::Lane Lane = gameplay::Lane::Left;
    std::string Label = {};
    bool BackRow = false;

    bool operator==(const ThreatOption&) const = default;
};

} // namespace gameplay
