/*
 * Measures on recorded bone positions whether a save can be shown: how deep bodies lie in each
 * other, and how freely a moving eye sees the digger. Both checks go through the frames, keep the
 * worst value with its frame and its two bodies, and put it into words once at the end. The
 * overlap check treats bodies as sets of capsules and compares them in pairs. The sight check
 * holds everybody but the digger against the lens, the foreground and the lines to the digger. A
 * large overlap is bad, and so is a small sight value.
 */
#include "presentation/ball_and_cameras/replays/SaveChecks.h"

#include <cmath>
#include <cstdio>
#include <limits>

#include "base/EnumNames.h"
#include "base/Format.h"
#include "presentation/ball_and_cameras/ball/LimbCapsule.h"

using engine::Vec3;

namespace presentation {
namespace {

using Body = SaveBodies::Body;

/// Places in `SaveBodies::Bones`.
enum Part : std::size_t { Hips, Chest, Head, LeftThigh, LeftShin, LeftFoot, RightThigh, RightShin, RightFoot };
// Goes on from `RightFoot`, which is 8. Both enums have to follow the order of
// `SaveBodies::Bones`, or the capsules would join the wrong bones.
enum ArmPart : std::size_t { LeftArm = 9, LeftForearm, LeftHand, RightArm, RightForearm, RightHand };

struct BodyPart {
    std::size_t From;
    std::size_t To;
    float Radius;
};
constexpr BodyPart BodyParts[] = {
    {Hips, Chest, 0.15f},
    {Chest, Head, 0.12f},
    {LeftThigh, LeftShin, 0.08f},
    {LeftShin, LeftFoot, 0.06f},
    {RightThigh, RightShin, 0.08f},
    {RightShin, RightFoot, 0.06f},
    {LeftArm, LeftForearm, 0.05f},
    {LeftForearm, LeftHand, 0.045f},
    {RightArm, RightForearm, 0.05f},
    {RightForearm, RightHand, 0.045f},
};

/// What of the digger has to be seen, and what of others can stand in the way.
constexpr std::size_t DiggerParts[] = {Hips, Chest, Head, LeftFoot, RightFoot, LeftHand, RightHand};
// The arms of others are left out, so an arm alone across a line does not count as blocking it.
constexpr std::size_t OtherParts[] = {Hips, Chest, Head, LeftShin, LeftFoot, RightShin, RightFoot};

// Metres, on the floor, within which two bodies are compared: from the digger, and from each other.
constexpr float NearDigger = 4.0f;
// Tested between the hips before any capsule is measured, as one pair of bodies costs 100 capsule
// tests.
constexpr float NearEachOther = 2.4f;

/// Metres that everybody but the digger keeps from the lens.
constexpr float LensRoom = 3.0f;
/// Seconds around the save in which every line to the digger has to be free.
constexpr float SightBefore = 0.45f;
constexpr float SightAfter = 0.6f;
/// The share of the way to the digger in which nobody may fill the picture.
constexpr float Foreground = 0.6f;
// Angles from the line to the hips: 3 m ahead of the eye they cover about 0.75 m to each side, and
// 1.46 m up and down.
constexpr float PictureHalfWide = engine::Radians(14.0f);
constexpr float PictureHalfHigh = engine::Radians(26.0f);

/// A place of the worst that was found, put into words only once.
struct Worst {
    float Metres;
    std::size_t Frame = 0;
    std::size_t First = 0;
    std::size_t Second = 0;
    // Null until something was found; until then the frame and the two bodies mean nothing.
    const char* What = nullptr;
};

SaveChecks::Finding Told(const SaveBodies& bodies, const Worst& worst) {
    if (!worst.What) return {worst.Metres, {}};
    char time[24];
    std::snprintf(time, sizeof time, "%+.2f", static_cast<double>(bodies.Frames[worst.Frame].Time));
    const auto &first = bodies.Owners[worst.First], &second = bodies.Owners[worst.Second];
    return {worst.Metres, base::Format("{0} {1} {2} {3} {4} at {5}s", first.Side, first.Id, worst.What, second.Side,
                                       second.Id, time)};
}

LimbCapsule CapsuleOf(const Body& body, const BodyPart& part) { return {body[part.From], body[part.To], part.Radius}; }

float OverlapOf(const Body& a, const Body& b) {
    // Starts at the lowest float, so that bodies which keep apart give a negative value and not 0.
    float deepest = -std::numeric_limits<float>::max();
    for (const BodyPart& first : BodyParts)
        for (const BodyPart& second : BodyParts)
            deepest = std::max(deepest, LimbCapsule::Overlap(CapsuleOf(a, first), CapsuleOf(b, second)));
    return deepest;
}

/// The view from the eye to the digger's hips.
struct View {
    // The eye must not be straight above or below the hips, as the cross product with `Up` would
    // then have no direction.
    View(Vec3 eye, Vec3 hips)
        : Eye(eye),
          Ahead((hips - eye).Normalized()),
          Aside(Vec3::Cross(engine::Up, Ahead).Normalized()),
          Above(Vec3::Cross(Ahead, Aside)),
          Distance(Vec3::Distance(eye, hips)) {}

    // With the eye 8 m from the hips, only points nearer than 4.8 m count, and none that is behind
    // the eye or less than 0.3 m ahead of it.
    bool IsFilledBy(Vec3 point) const {
        const Vec3 way = point - Eye;
        const float depth = Vec3::Dot(way, Ahead);
        return depth > 0.3f && way.Length() < Foreground * Distance &&
               std::atan2(std::abs(Vec3::Dot(way, Aside)), depth) < PictureHalfWide &&
               std::atan2(std::abs(Vec3::Dot(way, Above)), depth) < PictureHalfHigh;
    }

    // Members are initialised in this order: `Aside` needs `Ahead`, and `Above` needs both.
    Vec3 Eye, Ahead, Aside, Above;
    float Distance;
};

/// How far the other body keeps from the lines between the eye and the digger.
float LineClearance(Vec3 eye, const Body& digger, const Body& other) {
    float clearance = std::numeric_limits<float>::max();
    for (const std::size_t seen : DiggerParts) {
        const Vec3 way = digger[seen] - eye;
        const float length = way.Length();
        if (length < 1.0f) continue;
        for (const std::size_t part : OtherParts) {
            const Vec3 to = other[part] - eye;
            // Metres along the line at which the part is closest to it. Parts level with the first
            // or last 0.3 m are left out, so a body right beside the digger's bone does not cut
            // the line there.
            const float along = Vec3::Dot(to, way) / length;
            if (along > 0.3f && along < length - 0.3f)
                clearance = std::min(clearance, (to - way * (along / length)).Length());
        }
    }
    return clearance;
}

} // namespace

SaveChecks::Finding SaveChecks::Overlap(const SaveBodies& bodies, bool isKnockdown) {
    if (!bodies.Digger) return {0.0f, {}};
    // The -1 is the answer only when no pair comes close enough to be measured. The first measured
    // pair replaces it, even with a lower value.
    Worst worst{-1.0f};
    for (std::size_t frame = 0; frame < bodies.Frames.size(); ++frame) {
        const auto& all = bodies.Frames[frame].Bodies;
        const auto isNear = [&](std::size_t body) {
            return Vec3::HorizontalDistance(all[body][Hips], all[*bodies.Digger][Hips]) <= NearDigger;
        };
        for (std::size_t i = 0; i < all.size(); ++i)
            for (std::size_t j = i + 1; j < all.size(); ++j) {
                if (isKnockdown && i != *bodies.Digger && j != *bodies.Digger) continue;
                if (Vec3::HorizontalDistance(all[i][Hips], all[j][Hips]) > NearEachOther) continue;
                if (!isNear(i) && !isNear(j)) continue;
                const float depth = OverlapOf(all[i], all[j]);
                // Only a deeper overlap replaces the worst, so of equal ones the earliest is told.
                if (!worst.What || depth > worst.Metres) worst = {depth, frame, i, j, "and"};
            }
    }
    return Told(bodies, worst);
}

SaveChecks::Finding SaveChecks::Sight(const SaveBodies& bodies, float needed, const std::function<Vec3(float)>& eyeAt) {
    Worst worst{std::numeric_limits<float>::max()};
    if (!bodies.Digger) return {worst.Metres, {}};
    // The frame in which the value falls below `needed` is still checked to its end. The result is
    // then the worst up to that frame, not of the whole clip.
    for (std::size_t frame = 0; frame < bodies.Frames.size() && worst.Metres >= needed; ++frame) {
        const SaveBodies::Frame& now = bodies.Frames[frame];
        const Body& digger = now.Bodies[*bodies.Digger];
        const View view(eyeAt(now.Time), digger[Hips]);
        const bool isDecisive = now.Time >= -SightBefore && now.Time <= SightAfter;
        for (std::size_t i = 0; i < now.Bodies.size(); ++i) {
            if (i == *bodies.Digger) continue;
            const auto note = [&](float metres, const char* what) {
                if (metres < worst.Metres) worst = {metres, frame, i, *bodies.Digger, what};
            };
            const Body& other = now.Bodies[i];
            const Vec3 way = (other[Hips] - view.Eye).Horizontal();
            // Counts only people on the digger's side of the eye. Somebody 2.2 m from the lens
            // gives -0.8, and the other two tests are skipped for him.
            if (way.Length() < LensRoom && Vec3::Dot(way, (digger[Hips] - view.Eye).Horizontal()) > 0.0f) {
                note(way.Length() - LensRoom, "at the lens before");
                continue;
            }
            // A fixed mark below every line clearance, as a clearance is a distance and cannot be
            // negative.
            if (view.IsFilledBy(other[Hips]) || view.IsFilledBy(other[Chest]) || view.IsFilledBy(other[Head]))
                note(-1.0f, "in the foreground of");
            if (isDecisive) note(LineClearance(view.Eye, digger, other), "in the line to");
        }
    }
    return Told(bodies, worst);
}

} // namespace presentation
