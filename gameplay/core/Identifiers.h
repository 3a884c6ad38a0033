#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>

namespace gameplay {

/// Names one athlete within a match; 0 is nobody.
struct AthleteId {
    std::int32_t Value = 0;

    bool operator==(const AthleteId&) const = default;
    std::string ToString() const { return "A" + std::to_string(Value); }
};

/// Names one question that the match put to a team: a serve, a reception, a set choice, an attack or a block.
struct OpportunityId {
    std::int32_t Value = 0;

    static const OpportunityId None;

    constexpr bool IsNone() const { return Value == 0; }
    bool operator==(const OpportunityId&) const = default;
    std::string ToString() const { return "Opp" + std::to_string(Value); }
};

inline constexpr OpportunityId OpportunityId::None{};

} // namespace gameplay

template <>
struct std::hash<gameplay::AthleteId> {
    std::size_t operator()(gameplay::AthleteId id) const noexcept { return static_cast<std::size_t>(id.Value); }
};

template <>
struct std::hash<gameplay::OpportunityId> {
    std::size_t operator()(gameplay::OpportunityId id) const noexcept { return static_cast<std::size_t>(id.Value); }
};
