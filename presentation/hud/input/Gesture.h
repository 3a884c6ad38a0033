#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/Math.h"
#include "engine/core/Rect.h"
#include "gameplay/core/Identifiers.h"
#include "presentation/hud/rules/GestureRules.h"
#include "presentation/hud/rules/Moment.h"
#include "presentation/hud/rules/ServeSwipeAim.h"

namespace presentation {

/// Stands for the mouse among the fingers.
inline constexpr int MousePointer = -1;

/// A finger as it goes down.
struct Press {
    int Pointer = MousePointer;
    /// GUI pixels.
    engine::Vec2 Point;
    InputStamp Stamp;
};

enum class GestureKind : std::int32_t {
    /// A serve or an attack.
    Aim,
    /// A serve, before its prompt.
    PendingServe,
    /// A tap, or a drag that sends a free ball.
    Reception,
    /// A reception that a drag turns into an attack.
    FirstBall,
    SetLane,
    BlockLane,
    /// A set, before its options.
    PrimedSet,
};

/// The one finger that draws on the court. Lengths are in gesture units.
struct Gesture {
    /// Pixels for each unit on this screen.
    static float Scale();

    bool Is(GestureKind kind) const { return Kind == kind; }
    bool NamesLane() const {
        return Is(GestureKind::SetLane) || Is(GestureKind::BlockLane) || Is(GestureKind::PrimedSet);
    }

    void MoveTo(engine::Vec2 point);
    /// From its start: to the right, and up the screen.
    engine::Vec2 Way() const { return WayTo(At); }
    engine::Vec2 WayTo(engine::Vec2 point) const;
    float Length() const { return Way().Length(); }

    GestureKind Kind = GestureKind::Aim;
    Press Down;
    /// GUI pixels.
    engine::Vec2 At;
    /// The greatest `Length` so far.
    float Furthest = 0.0f;
    RealMoment Began;
    // Athletes run on while the finger is down. It means whom it met:
    /// The body of a hitter, or the line that asks for a tap to tip.
    bool OnHitter = false;
    /// The lane of the screen whose set or threat a tap there stands for.
    std::optional<int> TappedLane;
    /// What it answers; `None` while that is yet to come.
    gameplay::OpportunityId Opportunity;
    /// The flight on which the next contact was planned when it began.
    std::optional<std::int32_t> Segment;
    /// Degrees by which the camera was turned then.
    float Yaw = 0.0f;
    /// Whom it can point at, as they stood when it began to move.
    GestureRules::LaneSights Lanes;
    /// Valid only for a serve.
    ServeAimFrame ServeFrame;
    /// In which a serve is aimed that points at no lane in `ServeFrame`.
    ServeAimFrame UsualServeFrame;
    /// Its attack was withdrawn; until then the next one takes it over.
    RealMoment OrphanedUntil;
};

/// Serve, pass, spike and tip begin when the finger goes down, the others act when it is lifted.
enum class ChipKind : std::int32_t { Serve, Pass, Spike, Tip, Set, SetterTip, Combination, Block };

/// A chip as it was drawn.
struct DrawnChip {
    ChipKind Kind;
    /// 0 to 2 from the left.
    int Column;
    engine::Rect Area;
    /// A closed chip is dim.
    bool Open = true;
};

/// A finger that came down on a chip, or where one has just vanished, and may still swipe.
struct ChipPress {
    Press Down;
    DrawnChip Chip;
    /// The chip acts when the finger is lifted there.
    bool ActsOnLift = false;
    /// The finger swipes, unless it comes back.
    bool HasLeft = false;
};

/// A serve or spike chip under a finger, while its power grows.
template <typename ChipType>
struct HeldChip {
    /// For how much of `FillSeconds` it has been held; grows beyond 1.
    float HeldShare(RealMoment now) const { return static_cast<float>(now - Since) / FillSeconds; }

    ChipType Chip;
    Press Down;
    RealMoment Since;
    float FillSeconds = 1.0f;
    /// Lifted sooner, the finger was only the second half of a double tap on the chip that lay there before.
    RealMoment CountsFrom{};
};

} // namespace presentation
