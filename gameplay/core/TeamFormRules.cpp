/*
 * Turns a team's form into its effects on blocking and reactions, and describes each step. Only
 * Validate raises for a bad form; the effect functions do not check.
 */
#include "gameplay/core/TeamFormRules.h"

#include <algorithm>
#include <array>

#include "base/Errors.h"

namespace gameplay::TeamFormRules {

void Validate(int form) {
    if (form < 0 || form > MaxForm) throw base::InvalidOperationError("Team form must be within 0..6");
}

bool FreeBlockerReadsSet(int form) { return form > 0; }

// The integer division makes every second point count: 2 and 3 give 0.9, 4 and 5 give 0.8, 6 gives
// 0.7.
float ReactionScale(int form) { return 1.0f - 0.1f * static_cast<float>(std::min(3, form / 2)); }

float SeamHesitationScale(int form) { return form < 3 ? 1.0f : form < 5 ? 0.5f : 0.0f; }

// The texts repeat the thresholds and percentages of the functions above, so change them together.
std::string_view StepDescription(int step) {
    constexpr std::array<std::string_view, MaxForm> Descriptions{
        "The free blocker reads the set: when your double block goes to the wrong lane, the front-row player you left "
        "free blocks the real one alone.",
        "Quicker reads: your teammates react 10 % sooner to every ball.",
        "Seam discipline: serves between two passers cost half the hesitation.",
        "Quicker reads: reaction now 20 % sooner.",
        "Seam discipline: no hesitation between passers.",
        "Quicker reads: reaction 30 % sooner. Full form.",
    };
    return step >= 1 && step <= MaxForm ? Descriptions[static_cast<std::size_t>(step - 1)] : std::string_view{};
}

} // namespace gameplay::TeamFormRules
