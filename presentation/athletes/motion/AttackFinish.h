#pragma once

#include <optional>

#include "presentation/athletes/PerAction.h"
#include "presentation/athletes/SyncFrame.h"

namespace presentation {

/// How a running attack ends: what the hitter decides while he jumps can turn a spike into a tip.
class AttackFinish {
public:
    /// `Spike` or `Tip`; none without an attack.
    std::optional<gameplay::AthleteActionKind> AttackFinishOf(const MatchAthlete& athlete);
    /// The ball has been struck.
    void Struck(const gameplay::AthleteAction& action, bool tip);

private:
    static bool IsAttack(const gameplay::AthleteAction& action);

    PerAction<std::optional<gameplay::AthleteActionKind>> _finish;
};

} // namespace presentation
