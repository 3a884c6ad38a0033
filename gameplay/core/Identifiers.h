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

/// One moment at which a team is asked what to do.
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
