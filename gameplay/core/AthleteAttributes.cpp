/*
 * Checks an athlete's attributes against a table of inclusive ranges. Each row joins a pointer to
 * a member with its bounds and its message, so a single loop in `Validate` serves every field.
 */
#include "gameplay/core/AthleteAttributes.h"

#include "base/Errors.h"
#include "base/Format.h"

namespace gameplay {
namespace {

struct Limit {
    float AthleteAttributes::*Field;
    float Min;
    float Max;
    std::string_view Problem;
};

// Rows are tried from the top and the first failure raises, so Speed 9 with Serve 2 reports Speed
// alone. The bounds also stand in the message text, and both must change together.
constexpr Limit Limits[] = {
    {&AthleteAttributes::Speed, 2.0f, 8.0f, "{0}: Speed {1} outside 2..8 m/s"},
    {&AthleteAttributes::AccelerationSeconds, 0.05f, 1.5f, "{0}: AccelerationSeconds {1} outside 0.05..1.5 s"},
    {&AthleteAttributes::StandingReach, 1.8f, 2.8f, "{0}: StandingReach {1} outside 1.8..2.8"},
    {&AthleteAttributes::JumpHeight, 0.2f, 1.1f, "{0}: JumpHeight {1} outside 0.2..1.1"},
    {&AthleteAttributes::Reaction, 0.5f, 1.5f, "{0}: Reaction {1} outside 0.5..1.5"},
    {&AthleteAttributes::Passing, 0.0f, 1.0f, "{0}: Passing {1} outside 0..1"},
    {&AthleteAttributes::Setting, 0.0f, 1.0f, "{0}: Setting {1} outside 0..1"},
    {&AthleteAttributes::Attack, 0.0f, 1.0f, "{0}: Attack {1} outside 0..1"},
    {&AthleteAttributes::Block, 0.0f, 1.0f, "{0}: Block {1} outside 0..1"},
    {&AthleteAttributes::Serve, 0.0f, 1.0f, "{0}: Serve {1} outside 0..1"},
};

} // namespace

void AthleteAttributes::Validate(std::string_view context) const {
    for (const Limit& limit : Limits) {
        const float value = this->*limit.Field;
        // Written as a negation so that NaN, which fails both comparisons, is rejected too.
        if (!(value >= limit.Min && value <= limit.Max))
            throw base::InvalidOperationError(base::Format(limit.Problem, context, value));
    }
}

} // namespace gameplay
