/*
 * Holds the text that tells people which rules the game follows and where it departs from them. It
 * is constant wording with no logic: changing a sentence changes no rule, and a changed rule needs
 * its sentence edited by hand.
 */
#pragma once

#include <array>
#include <string_view>

/// How the game's rules differ from the official ones, for people to read.
namespace gameplay::RulesProfile {

inline constexpr std::string_view Baseline =
    "FIVB Official Volleyball Rules 2025-2028 (indoor), international-style libero profile";
inline constexpr std::string_view Version = "rules-profile-1.2";

// Neighbouring literals without a comma join into one entry, so a forgotten comma merges two rules
// and leaves an empty one at the end. Change the 10 along with the list: an extra entry will not
// compile, a missing one becomes empty text. By the first entry, 7-6 plays on, 8-6 ends the set,
// and 8-8 is settled at 9-8.
inline constexpr std::array<std::string_view, 10> Adaptations = {
    "Quick Match scoring: single shortened set, first to 7, win by 2, hard cap 9 (8-8: next point wins).",
    "Libero replaces an eligible middle blocker in back-row positions 5 and 6, and at position 1 while its team "
    "receives; the middle serves from position 1.",
    "No libero serving or blocking; back-row athletes never block. They attack above the net only where the game "
    "switches the back-row attack on (D-504), from a take-off planned behind the attack line; the line is not called.",
    "Player net touches, center-line encroachment, and serve foot faults are prevented by constrained movement, not "
    "called.",
    "Supported contacts are atomic actions; double-contact/catch faults are never manufactured from animation.",
    "An external crossing (ball passes the net plane outside the antennas) is adjudicated as out for the last-touch "
    "team; recovery around the posts is not simulated.",
    "A serve that touches the tape and crosses stays live; a serve striking the antenna is out.",
    "Airborne sideline/baseline crossings are not terminal; only floor contact, antenna/external crossing, or a "
    "declared dead ball ends the rally.",
    "Boundary lines count as in; adjudication uses a finite ball footprint tolerance instead of the visual ball "
    "center.",
    "No timeouts, manual substitutions, second libero, sanctions, referee challenges, or contested jousts.",
};

} // namespace gameplay::RulesProfile
