/*
 * Finds the words for an exercise in two ways. Titles and instructions are translated through keys
 * built from the enumerator's name, while hint and banner come straight from a fixed table, read
 * by the enumerator's number.
 */
#include "presentation/training/rules/WarmUpExercise.h"

#include "base/EnumNames.h"
#include "presentation/text/Loc.h"
#include "presentation/training/rules/MatchHints.h"

namespace presentation::WarmUpExercises {

namespace {

struct ExerciseWords {
    std::string_view Hint;
    BannerWords Banner;
};

// Rows follow the enum's numbers, not the routine: `IndexOf(Dive)` is 5 and reads the sixth row.
// Reordering `Order` therefore leaves the rows alone, but a new exercise needs its row at its own
// number.
constexpr std::array<ExerciseWords, Order.size()> WordsOf{{
    {MatchHints::Serve, {"SERVE", "Serve into the lit zone", "serve"}},
    {MatchHints::Receive, {"PASS", "Pass into the ball cart", "pass"}},
    {MatchHints::Set, {"IN THE CART", "Set into the lit cart", "set"}},
    {MatchHints::Attack, {"SPIKE", "Hit the lit zone", "spike"}},
    {MatchHints::Block, {"BLOCK TIMING", "Watch the set, block the hitter", "block"}},
    {MatchHints::Receive, {"DIVING SAVE", "Reach the ball before it lands", "dive"}},
}};

std::string KeyOf(WarmUpExercise exercise) { return "warm-up.exercise." + std::string(base::NameOf(exercise)); }

} // namespace

std::string Title(WarmUpExercise exercise) { return Loc::T(KeyOf(exercise)); }

std::string ShortTitle(WarmUpExercise exercise) { return Loc::T(KeyOf(exercise) + ".short"); }

std::string Instruction(WarmUpExercise exercise) { return Loc::T(KeyOf(exercise) + ".instruction"); }

std::string_view HintId(WarmUpExercise exercise) { return WordsOf[IndexOf(exercise)].Hint; }

const BannerWords& Banner(WarmUpExercise exercise) { return WordsOf[IndexOf(exercise)].Banner; }

} // namespace presentation::WarmUpExercises
