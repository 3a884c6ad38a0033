/*
 * Checks a warm-up drill before it is run, raising at the first setting that is out of range.
 */
#include "gameplay/core/WarmUpFeed.h"

#include <cmath>

#include "base/EnumNames.h"
#include "base/Errors.h"

namespace gameplay {
namespace {

using base::Require;

// 127 is the sum of the seven flags, 1 to 64; as an unsigned number a negative cast is far above
// it and fails too.
bool IsCast(WarmUpCast cast) { return static_cast<std::uint32_t>(cast) <= 127; }

} // namespace

void WarmUpFeed::Validate() const {
    Require(base::IsDefined(Kind), "Invalid feed kind");
    Require(IsCast(Cast) && IsCast(RivalCast), "Invalid cast");
    Require(!RivalSetLane || base::IsDefined(*RivalSetLane), "Invalid lane");
    Require(std::abs(TargetU) <= 4.5f && TargetV >= 1.0f && TargetV <= 9.0f,
            "A serve or an attack is aimed into the court");
    Require(Power >= 0.55f && Power <= 1.0f, "Power must be within 0.55..1");
    Require(Gap >= 0.1f && Gap <= 5.0f, "Gap must be within 0.1..5 s");
}

} // namespace gameplay
