/*
 * Keeps for the running attack whether it ends as a spike or a tip. It starts as the action's own
 * kind, and the shot committed in the match or the report of a strike can change it.
 */
#include "presentation/athletes/motion/AttackFinish.h"

using Kind = gameplay::AthleteActionKind;

namespace presentation {

bool AttackFinish::IsAttack(const gameplay::AthleteAction& action) {
    return action.IsProtected() && (action.Kind() == Kind::Spike || action.Kind() == Kind::Tip);
}

std::optional<Kind> AttackFinish::AttackFinishOf(const MatchAthlete& athlete) {
    const gameplay::AthleteAction& action = athlete.Action();
    if (!IsAttack(action)) {
        _finish.Clear();
        return std::nullopt;
    }
    std::optional<Kind>& finish = _finish.Of(action);
    if (!finish) finish = action.Kind();
    // A committed shot is asked for in each call and overrules what was kept, also by Struck().
    if (athlete.Match)
        if (const auto shot = athlete.Match->CommittedShotKind(athlete.Athlete.Side(), athlete.Athlete.Id()))
            finish = *shot == gameplay::ShotKind::Tip ? Kind::Tip : Kind::Spike;
    return finish;
}

void AttackFinish::Struck(const gameplay::AthleteAction& action, bool tip) {
    if (IsAttack(action)) _finish.Of(action) = tip ? Kind::Tip : Kind::Spike;
}

} // namespace presentation
