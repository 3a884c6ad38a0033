/*
 * Stores the three training levels and refuses one outside 0..3, so `Factor` gives 1 at level 0
 * and 0.88 at level 3.
 */
#include "gameplay/core/UserTrainingModifiers.h"

#include "base/Errors.h"

namespace gameplay {

UserTrainingModifiers::UserTrainingModifiers(int reception, int precision, int coordination)
    : _reception(reception), _precision(precision), _coordination(coordination) {
    for (const int level : {reception, precision, coordination})
        if (level < 0 || level > 3) throw base::ArgumentOutOfRangeError("Training levels must be within 0..3.");
}

} // namespace gameplay
