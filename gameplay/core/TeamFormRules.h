#pragma once

#include <string_view>

/// The user's team has a form, 0..6, that quickens its reactions and its reading of the game.
namespace gameplay::TeamFormRules {

inline constexpr int MaxForm = 6;

/// Raises for a form that does not exist.
void Validate(int form);
/// The front-row player left without an attacker blocks the real one alone.
bool FreeBlockerReadsSet(int form);
/// Multiplies the team's reaction delay.
float ReactionScale(int form);
/// Multiplies the hesitation of two passers over a ball between them.
float SeamHesitationScale(int form);
/// What a step brings, for the player to read; empty where there is no such step.
std::string_view StepDescription(int step);

} // namespace gameplay::TeamFormRules
