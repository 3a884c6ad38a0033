/*
 * Finds camera poses whose picture holds given points. Group must be seen; Context and Setter are
 * given up when they do not fit. Search changes only the depth and lean of a pose, from the
 * smallest change to the largest. OurAttack builds a whole pose for an attack, eases it to what
 * the time allows, and then tries lens, orbit and lean until the far court's lines are in view.
 * The point lists last until Clear, which has to come before the next situation is gathered.
 */
#include "presentation/ball_and_cameras/cameras/ActionFraming.h"

#include <algorithm>
#include <cmath>

namespace presentation {

using Tuning = ActionCameraTuning;
using base::Clamp;
using base::Clamp01;
using base::Lerp;
using engine::Vec3;

namespace {

constexpr int EasingTries = 6;
constexpr float DepthStep = 0.125f;

/// Leans around the one wanted, the nearest first. Tries them from number `first` on, and answers the number of the one
/// that `accepts`, or 0. It is left in `pose`.
template <typename Accepts>
int FirstLean(ActionPose& pose, float wanted, int first, const SafePicture& picture, Accepts accepts) {
    // Number 1 is the wanted lean, 2 and 3 lie 0.2 to its left and right, 4 and 5 lie 0.4 away,
    // and 25 ends at 2.4. Counting from 1 leaves 0 free for a failure, and a caller can go on
    // after a number it was given.
    constexpr int Tries = 25;
    for (int number = first; number <= Tries; ++number) {
        const float steps = static_cast<float>(number / 2);
        pose.Lean = wanted + 0.2f * (number % 2 == 1 ? steps : -steps);
        if (std::abs(pose.Lean) <= Tuning::MaxLean && accepts(ShotPicture(pose.Shot(), picture))) return number;
    }
    pose.Lean = wanted;
    return 0;
}

} // namespace

void ActionFraming::Clear() {
    Group.clear();
    Context.clear();
    Setter.clear();
    Around = Tuning::Trigger;
    Soft = false;
}

void ActionFraming::AddSubject(Vec3 point, Vec3 athlete) {
    constexpr float Reach = Tuning::Reach;
    Group.insert(Group.end(), {point,
                               {point.X - Reach, 0.0f, point.Z},
                               {point.X + Reach, 0.0f, point.Z},
                               athlete.WithY(0.0f),
                               athlete.WithY(1.9f)});
}

// ---- The search

bool ActionFraming::TryLean(ActionPose& pose, bool withContext, const SafePicture& picture) const {
    constexpr float LeanStep = 0.1f;
    // With a context, the group needs only the narrow Trigger margin. Alone, it has to stand
    // further in, by Settle.
    const bool both = withContext && !Context.empty();
    const float wanted = pose.Lean;
    const auto fits = [&](float lean) {
        if (std::abs(lean) > Tuning::MaxLean + 0.001f) return false;
        pose.Lean = lean;
        const ShotPicture view(pose.Shot(), picture);
        return both ? view.Holds(Group, Tuning::Trigger) && view.Holds(Context, Around)
                    : view.Holds(Group, Tuning::Settle);
    };
    if (fits(wanted)) return true;
    // Goes up to twice MaxLean, because from a lean at one limit the other limit is that far away.
    for (int step = 1; LeanStep * static_cast<float>(step) <= 2.0f * Tuning::MaxLean; ++step) {
        const float aside = LeanStep * static_cast<float>(step);
        if (fits(wanted + aside) || fits(wanted - aside)) return true;
    }
    pose.Lean = wanted;
    return false;
}

bool ActionFraming::Search(ActionPose& pose, float deepest, const SafePicture& picture) {
    // A wider lens is a gift, not something to count on.
    ActionPose tried = pose;
    // A zoom takes degrees off the lens, so a negative one widens it. The tries count it as 0,
    // while the pose keeps its own, since only depth and lean are copied back.
    tried.Zoom = std::max(pose.Zoom, 0.0f);
    const float shallowest = std::min(pose.Depth, deepest);
    const auto found = [&] {
        pose.Depth = tried.Depth;
        pose.Lean = tried.Lean;
        return true;
    };
    const auto anyDepth = [&](float last, auto fits) {
        // The last depth is tried as well: from 0.3 to 1 it goes 0.3, 0.425 and so on to 0.925,
        // and then 1 instead of 1.05.
        for (float depth = shallowest;; depth += DepthStep) {
            tried.Depth = std::min(depth, last);
            if (fits()) return true;
            if (depth >= last) return false;
        }
    };

    tried.Depth = shallowest;
    // A soft context is tried only at the first depth. After that it is gone from Context for the
    // caller too.
    if (Soft && !Context.empty()) {
        if (TryLean(tried, true, picture)) return found();
        Context.clear();
    }
    const auto holdsBoth = [&] {
        const ShotPicture view(tried.Shot(), picture);
        return view.Holds(Group, Tuning::Trigger) && view.Holds(Context, Around);
    };
    // A lean that was asked for is kept if stepping back is enough; only then may each depth try
    // other leans, down to at least 1.
    if (pose.Lean != 0.0f && !Context.empty() && anyDepth(deepest, holdsBoth)) return found();
    if (anyDepth(std::max(deepest, 1.0f), [&] { return TryLean(tried, true, picture); })) return found();
    tried.Depth = 1.0f;
    if (!Context.empty() && TryLean(tried, false, picture)) return found();

    // Nothing fits, but the pose still becomes usable: it looks at the middle of the group, so
    // points from X -1 to 3 give a lean of 1.
    pose.Depth = shallowest;
    if (!Group.empty()) {
        const auto [left, right] = std::ranges::minmax(Group, {}, &Vec3::X);
        pose.Lean = Clamp((left.X + right.X) * 0.5f, -Tuning::MaxLean, Tuning::MaxLean);
    }
    return false;
}

// ---- Attacks

float ActionFraming::Reachable(const Stand& now, float inward, float up, float orbit, float time) {
    const auto seconds = [&](const ActionPose& pose) {
        return ActionMove{now.Shot, pose.Shot(), orbit - now.Pose.Orbit}.Slowest();
    };
    // The time is never taken as shorter than the deep stand with this orbit needs, since no
    // smaller share could save that part.
    const float available = std::max(time, seconds({.Depth = 1.0f, .Orbit = orbit}));
    float share = 1.0f;
    for (int i = 0; i < EasingTries; ++i) {
        const float rise = share * up;
        const float needed = seconds({.Depth = (inward - 1.0f) * Clamp01(share) + 1.0f,
                                      .Orbit = orbit,
                                      .Rise = rise,
                                      .Look = rise * Tuning::SpikeLookDown});
        if (available * 1.001f >= needed) break;
        // When 2 s are needed and 1 s is there, the share halves. Time does not shrink evenly with
        // it, so the move is measured again.
        share *= available / needed;
    }
    return share;
}

ActionFraming::Attack ActionFraming::OurAttack(Vec3 spot, float lane, float untilSet, float untilHit, const Stand& now,
                                               const SafePicture& picture) {
    const float side = Clamp(spot.X / lane, -1.0f, 1.0f), wide = std::abs(side);
    // Our court has negative Z: a spot 4.25 m behind the net gives 0.5, and one from 7 m on gives
    // 1.
    const float back = Clamp01((std::max(1.0f, -spot.Z) - Tuning::BackFrom) / (Tuning::BackTo - Tuning::BackFrom));
    const float hitTime = std::max(Tuning::MinMove, untilHit - Tuning::RestBeforeHit);
    const float setTime = Clamp(untilSet + 0.3f, Tuning::MinMove, Tuning::MaxMove);
    const float reach = hitTime * Tuning::OrbitRate / ActionMove::Peak;

    const float rise = Lerp(Tuning::MiddleRise, Tuning::OurSpikeRise, wide);
    const float look = rise * Tuning::SpikeLookDown - wide * Tuning::OurSpikeAim;
    ActionPose goal;
    goal.Depth = Lerp(wide * Tuning::OurSpikeDepth, 1.0f, back);
    goal.Lean = Clamp(spot.X * Tuning::SideShare, -Tuning::MaxSide, Tuning::MaxSide);
    // An attack at the right edge wants -24 degrees. From an orbit of 0 with a reach of 15, it
    // gets -15.
    goal.Orbit =
        Clamp(side * Tuning::OurOrbitSign * Tuning::OurMaxOrbit, now.Pose.Orbit - reach, now.Pose.Orbit + reach);
    goal.Rise = (1.0f - back) * rise;
    goal.Look = Lerp(look, Tuning::BackAim, back);
    goal.Zoom = Lerp(Tuning::OurSpikeZoom, Tuning::BackZoom, back);
    goal.Pivot = {spot.X, 0.0f, std::min(spot.Z, -1.0f)};

    // As much of the way as there is time for.
    Attack attack{goal, std::min(hitTime, setTime) / Tuning::LeadShare};
    float share = 1.0f;
    // Orbit is not eased with the others, because the reach has limited it already.
    const auto ease = [&](float ActionPose::*number) {
        attack.Pose.*number = Lerp(now.Pose.*number, goal.*number, Clamp01(share));
    };
    for (int i = 0;; ++i) {
        for (const auto number : {&ActionPose::Depth, &ActionPose::Rise, &ActionPose::Look, &ActionPose::Zoom})
            ease(number);
        // Leaves only after easing once more, so that the pose matches the last share.
        if (i == EasingTries) break;
        const ActionMove move{now.Shot, attack.Pose.Shot(), goal.Orbit - now.Pose.Orbit, goal.Pivot};
        const float needed = move.Slowest(Tuning::OurSpikeHaste);
        if (hitTime * 1.001f >= needed) break;
        share *= hitTime / needed;
    }

    // Set after the easing and without the MaxSide limit, as the start for the fits below: a spot
    // at 4 m gives 1.2.
    attack.Pose.Lean = spot.X * Tuning::SideShare;
    // This begins 3.15 m behind the net. A front attack nearer to the middle than half the lane
    // gets neither fit.
    if (back > 0.3f)
        attack.Fits = FitBackRow(attack.Pose, picture);
    else if (wide >= 0.5f)
        attack.Fits = FitSideline(attack.Pose, spot.X < 0.0f ? -1.0f : 1.0f, now.Pose.Orbit, reach, picture);
    return attack;
}

/// With the middle of their end line and the top of the net.
bool ActionFraming::FitBackRow(ActionPose& pose, const SafePicture& picture) {
    constexpr float ZoomStep = 2.0f;
    _cross.assign({{0.0f, 0.0f, 9.0f}, {0.0f, 2.43f, 0.0f}});
    ActionPose tried = pose;
    for (float zoom = std::max(pose.Zoom, 0.0f); zoom >= -0.01f; zoom -= ZoomStep) {
        // The loop gives up only a narrowing zoom. A pose at -4 is tried once, at -4, so its wider
        // lens is not lost.
        tried.Zoom = zoom + std::min(pose.Zoom, 0.0f);
        if (FirstLean(tried, pose.Lean, 1, picture, [&](const ShotPicture& view) {
                return view.Holds(Group, Tuning::Trigger) && view.Holds(_cross, 0.0f);
            })) {
            pose = tried;
            return true;
        }
    }
    return false;
}

/// With their sideline on the attack's side and, if it can be, the far corner across the court. `side` is -1 or 1.
bool ActionFraming::FitSideline(ActionPose& pose, float side, float orbitNow, float reach, const SafePicture& picture) {
    constexpr float OrbitStep = 3.0f, HalfWidth = 4.5f;
    _line.clear();
    for (const float along : {0.5f, 3.0f, 6.0f, 9.0f}) _line.push_back({HalfWidth * side, 0.0f, along});
    _cross.assign({{-HalfWidth * side, 0.0f, 9.0f}});

    // Orbits as they grow towards the attack; the smallest is as near to none as there is time for.
    const float sign = side * Tuning::OurOrbitSign;
    const float largest = sign * pose.Orbit;
    // With 20 degrees of orbit towards the attack now and a reach of 15, the camera can get back
    // only to 5. From 0 it could stay at 0.
    const float smallest = std::min(largest, Clamp(0.0f, sign * orbitNow - reach, sign * orbitNow + reach));
    // The innermost loop gives way first: lean, then orbit, then zoom, and the far corner last of
    // all.
    for (const bool withCorner : {true, false}) {
        const auto holds = [&](const ShotPicture& view) {
            return view.Holds(Group, Tuning::Trigger) && view.Holds(_line, Tuning::LineMargin) &&
                   (!withCorner || view.Holds(_cross, 0.0f));
        };
        for (const float zoomed : {1.0f, 0.5f, 0.0f}) {
            ActionPose tried = pose;
            tried.Zoom = std::min(pose.Zoom, 0.0f) + zoomed * std::max(pose.Zoom, 0.0f);
            for (float orbit = largest;; orbit -= OrbitStep) {
                tried.Orbit = sign * std::max(orbit, smallest);
                if (const int number = FirstLean(tried, pose.Lean, 1, picture, holds)) {
                    ActionPose better = tried;
                    // If the setter is not in view yet, only leans after the one found are tried,
                    // as the nearer ones have failed already. Without success the first find
                    // stands.
                    const bool withSetter =
                        !Setter.empty() && !ShotPicture(tried.Shot(), picture).Holds(Setter, 0.0f) &&
                        FirstLean(better, pose.Lean, number + 1, picture,
                                  [&](const ShotPicture& view) { return holds(view) && view.Holds(Setter, 0.0f); });
                    pose = withSetter ? better : tried;
                    return true;
                }
                if (orbit <= smallest) break;
            }
        }
    }
    // The pose is still as it came, since the tries worked on copies.
    return false;
}

} // namespace presentation
