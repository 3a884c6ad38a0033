/*
 * Chooses what athletes play behind the menus, with all chance drawn from the caller's dice and
 * takes picked only among those that the finder knows. Between matches `Advance` moves a
 * `HomeIdlePlan` on step by step, from standing to one take and back. After a match `Roll` lays
 * out a whole plan for each athlete beforehand, and `At` looks up a moment in it without keeping
 * any state.
 */
#include "presentation/shell/backdrop/IdlePlans.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "base/Numbers.h"

namespace presentation {

using Dice = gameplay::DeterministicRandom;
using enum ImportedMotion;

namespace {

constexpr std::array HappyIdles{HappyIdle, HappyIdleOther};
constexpr std::array Cheers{HappyGesture, Victory, VictoryOther};
constexpr std::array WinCheers{Victory, VictoryOther, Celebrate, HappyGesture};
constexpr std::array LossTakes{SadIdle, SadIdleOther, SadIdleThird, SadIdleFourth, BreathingIdle, IdleRest};

// Seconds.
constexpr float ShortestStand = 9.0f, LongestStand = 20.0f, FirstWithin = 12.0f;
constexpr float ShortestHold = 5.0f, LongestHold = 9.0f;

/// How often each kind is picked.
constexpr float RelaxedShare = 0.3f, HappyShare = 0.45f, CheerShare = 0.25f;
constexpr float NextCheerShare = 0.45f;
constexpr std::size_t LongestPlan = 16;

using Pool = std::vector<ImportedMotion>;

Pool Playable(std::span<const ImportedMotion> takes, const TakeFinder& find) {
    Pool pool;
    std::ranges::copy_if(takes, std::back_inserter(pool), [&](ImportedMotion take) { return find(take).has_value(); });
    return pool;
}

// `count` must not be 0, or `count - 1` wraps round. A roll of 0.7 among 4 gives 2; the limit
// catches a product that is rounded up to `count`.
std::size_t Draw(std::size_t count, Dice& dice) {
    return std::min(static_cast<std::size_t>(dice.NextFloat() * static_cast<float>(count)), count - 1);
}

// Draws from all but the back entry, and gives the back one in place of `last`. With A, B, C and B
// as the last, A stays A and B becomes C, at even chances. The pool must not be empty.
ImportedMotion AnotherThan(std::optional<ImportedMotion> last, const Pool& pool, Dice& dice) {
    if (pool.size() == 1) return pool.front();
    const ImportedMotion drawn = pool[Draw(pool.size() - 1, dice)];
    return drawn == last ? pool.back() : drawn;
}

} // namespace

// ---- Between matches

float HomeIdlePlan::Progress(float now) const {
    return _playsOnce && _began < _until ? base::Clamp01((now - _began) / (_until - _began)) : 0.0f;
}

void HomeIdlePlan::Reset() {
    _playsOnce = false;
    _motion = SocialIdle;
    _until = std::numeric_limits<float>::quiet_NaN();
}

void HomeIdlePlan::Advance(float now, bool standOnly, const TakeFinder& find, Dice& dice) {
    // The first decision falls at a random time, so plans that start together drift apart: a roll
    // of 0.25 waits 3 seconds.
    if (std::isnan(_until)) {
        _began = now;
        _until = now + FirstWithin * dice.NextFloat();
    }
    if (now < _until) return;
    if (_motion != SocialIdle) {
        _playsOnce = false;
        _motion = SocialIdle;
        _began = now;
        _until = now + dice.Range(ShortestStand, LongestStand);
        return;
    }

    const Pool happy = Playable(HappyIdles, find), cheers = Playable(Cheers, find);
    const Kind kind = standOnly ? Kind::None
                                : Pick({{{Kind::Relaxed, find(IdleRelaxed) ? RelaxedShare : 0.0f},
                                         {Kind::Happy, happy.empty() ? 0.0f : HappyShare},
                                         {Kind::Cheer, cheers.empty() ? 0.0f : CheerShare}}},
                                       dice);
    // Nothing may or can be played, so it stands on and decides again within 12 seconds.
    if (kind == Kind::None) {
        _until = now + FirstWithin * dice.NextFloat();
        return;
    }
    if (kind == Kind::Happy) _lastHappy = AnotherThan(_lastHappy, happy, dice);
    if (kind == Kind::Cheer) _lastCheer = AnotherThan(_lastCheer, cheers, dice);
    Begin(kind, kind == Kind::Happy ? *_lastHappy : kind == Kind::Cheer ? *_lastCheer : IdleRelaxed, now, find, dice);
}

HomeIdlePlan::Kind HomeIdlePlan::Pick(std::array<Choice, 3> choices, Dice& dice) const {
    const auto isOpen = [](const Choice& choice) { return choice.Weight > 0.0f; };
    const auto open = std::ranges::count_if(choices, isOpen);
    if (open == 0) return Kind::None;
    float sum = 0.0f;
    for (Choice& choice : choices) {
        // With all three open and Cheer as the last, the sum is 0.3 + 0.45 = 0.75. A roll of 0.5
        // gives 0.375, which passes Relaxed and leaves 0.075, within Happy.
        if (open > 1 && choice.What == _lastKind) choice.Weight = 0.0f;
        sum += choice.Weight;
    }
    float drawn = sum * dice.NextFloat();
    Kind kind = Kind::None;
    for (const Choice& choice : choices) {
        if (!isOpen(choice)) continue;
        // Set before the comparison, so that rounding at the end still yields an open kind.
        kind = choice.What;
        if (drawn < choice.Weight) break;
        drawn -= choice.Weight;
    }
    return kind;
}

void HomeIdlePlan::Begin(Kind kind, ImportedMotion motion, float now, const TakeFinder& find, Dice& dice) {
    const PlannedTake take = *find(motion);
    // A looping happy idle is held for whole rounds, at least one: a length of 3 seconds and a
    // drawn 7 give 2 rounds, so 6 seconds.
    float hold = take.Length;
    // A loop ends where it began.
    if (kind == Kind::Happy && take.Loops)
        hold *= std::max(1.0f, base::RoundHalfEven(dice.Range(ShortestHold, LongestHold) / take.Length));
    _lastKind = kind;
    _motion = motion;
    _playsOnce = !take.Loops;
    _began = now;
    _until = now + hold;
}

// ---- After a match

namespace {

/// Rolls the plan of one athlete after the other.
struct MoodDice {
    const TakeFinder& Find;
    Dice& Chance;
    Pool Cheering, Waiting;

    ResultMoodPlan::Step StepOf(ImportedMotion motion) {
        const PlannedTake take = *Find(motion);
        return {motion, take.Loops ? Chance.Range(ShortestHold, LongestHold) : take.Length};
    }
    bool Loops(ImportedMotion motion) const { return Find(motion)->Loops; }

    // Waiting takes fill the plan, and a cheer may come in only after a take that loops. One
    // waiting take is enough beside cheers; without them two are needed, as a single one could
    // only follow itself.
    ResultMoodPlan::Plan PlanFrom(ImportedMotion take) {
        ResultMoodPlan::Plan plan{StepOf(take)};
        ImportedMotion lastCheer = take;
        while (Waiting.size() > (Cheering.empty() ? 1u : 0u) && plan.size() < LongestPlan) {
            if (!Cheering.empty() && Loops(take) && Chance.NextFloat() < NextCheerShare)
                take = lastCheer = AnotherThan(lastCheer, Cheering, Chance);
            else
                take = AnotherThan(take, Waiting, Chance);
            plan.push_back(StepOf(take));
        }
        // The end must lead into the second step, from which all repeats.
        while (plan.size() >= 3) {
            // Of Victory, HappyIdle, Celebrate, HappyIdle the last step goes, since it equals the
            // second. Celebrate may then lead into HappyIdle if one of the two loops.
            const ImportedMotion last = plan.back().Motion, next = plan[1].Motion;
            if (last != next && (Loops(last) || Loops(next))) break;
            plan.pop_back();
        }
        return plan;
    }
};

} // namespace

std::vector<ResultMoodPlan::Plan> ResultMoodPlan::Roll(bool won, int athletes, const TakeFinder& find, Dice& dice) {
    MoodDice mood{find, dice, won ? Playable(WinCheers, find) : Pool(),
                  won ? Playable(HappyIdles, find) : Playable(LossTakes, find)};
    Pool order = mood.Cheering.empty() ? mood.Waiting : mood.Cheering;
    for (std::size_t i = order.size(); i > 1; --i) std::swap(order[i - 1], order[Draw(i, dice)]);
    std::vector<Plan> plans(static_cast<std::size_t>(athletes));
    // Openers are shared out in turn: seven athletes with four cheers get each once, then the
    // first three again. Without a playable take the plans stay empty.
    for (std::size_t i = 0; i < plans.size() && !order.empty(); ++i) plans[i] = mood.PlanFrom(order[i % order.size()]);
    return plans;
}

std::optional<ResultMoodPlan::Moment> ResultMoodPlan::At(const Plan& plan, float seconds) {
    if (seconds < 0.0f || plan.empty()) return std::nullopt;
    if (seconds < plan.front().Hold) return Moment{plan.front().Motion, seconds};
    const auto repeated = std::span(plan).subspan(1);
    if (repeated.empty()) return std::nullopt;
    float round = 0.0f;
    for (const Step& step : repeated) round += step.Hold;
    // With holds of 4, 6 and 5 seconds, second 20 is 16 after the opening; less one round of 11,
    // that is 5 seconds into the second step.
    float local = std::fmod(seconds - plan.front().Hold, round);
    for (const Step& step : repeated) {
        if (local < step.Hold) return Moment{step.Motion, local};
        local -= step.Hold;
    }
    // Rounding can use up the last hold as well.
    return Moment{plan.back().Motion, 0.0f};
}

} // namespace presentation
