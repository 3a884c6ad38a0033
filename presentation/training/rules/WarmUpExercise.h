#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace presentation {

/// By these names, profiles remember what has been taught.
enum class WarmUpExercise : std::int32_t { Serve = 0, Pass = 1, Set = 2, Spike = 3, Block = 4, Dive = 5 };

/// What is written about an exercise.
namespace WarmUpExercises {

/// The routine, from first to last.
inline constexpr std::array Order{WarmUpExercise::Serve, WarmUpExercise::Pass,  WarmUpExercise::Set,
                                  WarmUpExercise::Spike, WarmUpExercise::Block, WarmUpExercise::Dive};

/// Stays the same when the routine changes, as the profiles' best series need it.
constexpr std::size_t IndexOf(WarmUpExercise exercise) { return static_cast<std::size_t>(exercise); }
/// Where it stands in the routine.
constexpr std::size_t PlaceOf(WarmUpExercise exercise) {
    return static_cast<std::size_t>(std::ranges::find(Order, exercise) - Order.begin());
}

/// In the player's language.
std::string Title(WarmUpExercise exercise);
/// For a sixth of the display's width.
std::string ShortTitle(WarmUpExercise exercise);
std::string Instruction(WarmUpExercise exercise);
/// The hint that a match would give for the same move.
std::string_view HintId(WarmUpExercise exercise);

/// On the hall's banner, the same in every language. The icon is a picture "icon-..." of the warm-up.
struct BannerWords {
    std::string_view Heading;
    std::string_view Line;
    std::string_view Icon;
};
const BannerWords& Banner(WarmUpExercise exercise);

} // namespace WarmUpExercises
} // namespace presentation
