#pragma once

#include <array>
#include <functional>
#include <limits>
#include <optional>
#include <span>
#include <vector>

#include "gameplay/core/DeterministicRandom.h"
#include "presentation/body/ImportedMotion.h"

namespace presentation {

/// A motion as far as a plan has to know it.
struct PlannedTake {
    bool Loops = false;
    /// Seconds.
    float Length = 0.0f;
};
/// Nothing for a motion that the athlete cannot play.
using TakeFinder = std::function<std::optional<PlannedTake>(ImportedMotion)>;

/// What an athlete does while it waits behind the menus: it stands, and now and then plays an idle or a short cheer.
class HomeIdlePlan {
public:
    using Dice = gameplay::DeterministicRandom;

    /// `now` is in seconds. With `standOnly` nothing new begins.
    void Advance(float now, bool standOnly, const TakeFinder& find, Dice& dice);
    /// Stands, and plans anew; what was done last is still not repeated.
    void Reset();

    ImportedMotion Motion() const { return _motion; }
    /// Of a take that plays once, 0 to 1; else 0.
    float Progress(float now) const;

private:
    enum class Kind { None, Relaxed, Happy, Cheer };
    struct Choice {
        Kind What;
        float Weight;
    };

    /// Not the last kind again while there is another; `None` when nothing has a weight.
    Kind Pick(std::array<Choice, 3> choices, Dice& dice) const;

    void Begin(Kind kind, ImportedMotion motion, float now, const TakeFinder& find, Dice& dice);

    ImportedMotion _motion = ImportedMotion::SocialIdle;
    bool _playsOnce = false;
    float _began = 0.0f;
    /// When the next decision is due; not a number before the first.
    float _until = std::numeric_limits<float>::quiet_NaN();
    Kind _lastKind = Kind::None;
    std::optional<ImportedMotion> _lastHappy, _lastCheer;
};

/// What the team does about a match that it has won or lost.
namespace ResultMoodPlan {

struct Step {
    ImportedMotion Motion;
    /// Seconds.
    float Hold;
};
/// The first step opens; the others repeat for ever.
using Plan = std::vector<Step>;

std::vector<Plan> Roll(bool won, int athletes, const TakeFinder& find, gameplay::DeterministicRandom& dice);

struct Moment {
    ImportedMotion Motion;
    /// Seconds into the step.
    float Into;
};
/// Nothing before the plan begins, and after a plan of one step.
std::optional<Moment> At(const Plan& plan, float seconds);

} // namespace ResultMoodPlan

} // namespace presentation
