/*
 * Checks a match's settings one after another, leaving nested parts to their own checks; the first
 * failure raised ends the run.
 */
#include "gameplay/core/MatchConfig.h"

#include "base/EnumNames.h"
#include "base/Errors.h"
#include "gameplay/core/TeamFormRules.h"

namespace gameplay {

void MatchConfig::Validate() const {
    Tuning.Validate();
    if (WarmUp) WarmUp->Validate();
    if (!base::IsDefined(UserReceivePattern) || !base::IsDefined(OpponentReceivePattern))
        throw base::InvalidOperationError("Invalid receive pattern");
    // Phrased as a negated range so that NaN, which fails every comparison, is refused too.
    if (!(GameSpeed >= 0.5f && GameSpeed <= 1.0f)) throw base::InvalidOperationError("GameSpeed must be within 0.5..1");
    UserTeamProfile.Validate();
    OpponentProfile.Validate();
    TeamFormRules::Validate(UserTeamForm);
    // The delay must also stay at 0.05 or more after training: 0.06 with a factor of 0.5 gives
    // 0.03 and is refused.
    if (!(UserReadReactionDelay >= 0.05f && UserReadReactionDelay <= 0.6f && EffectiveUserReadReactionDelay() >= 0.05f))
        throw base::InvalidOperationError("UserReadReactionDelay must be within 0.05..0.6 s");
}

} // namespace gameplay
