#include "presentation/imported_athlete/limbs/Feet.h"

#include "presentation/imported_athlete/limbs/LimbSolvers.h"

namespace presentation {

using engine::Smoothstep;
using engine::Vec3;

namespace {

/// A running foot may slip by so much on the floor before its hold trails behind it.
constexpr float SlipPlant = 0.15f;

/// A foot that is no higher, and no farther from where it stood, stands still with the body.
constexpr float StopHeight = 0.03f;
constexpr float StopReach = 0.25f;
/// Metres a second with which a body may still move over feet that stand.
constexpr float FastestStanding = 1.2f;

constexpr float StepOnSpot = 0.18f;
constexpr float StepOnSpotLift = 0.065f;
constexpr float PivotCrouch = 0.055f;
/// Seconds in which the body sinks that far.
constexpr float PivotCrouchIn = 0.15f;

// A server's feet.
constexpr float LiftedFrom = 0.04f;
constexpr float StandSpeed = 3.5f;
constexpr float StandGap = 0.05f;
constexpr float StandLift = 0.06f;

/// Seconds in which a foot eases to where the clip has it.
constexpr float LetGoSeconds = 0.12f;
constexpr float LetGoSecondsPerMetre = 0.3f;
/// By which it rises on the way, for each metre and at most.
constexpr float StepRise = 0.4f;
constexpr float MostStepRise = 0.07f;
constexpr float LetGoLeast = 0.002f;
constexpr float LetGoMost = 0.6f;
/// What comes together of several.
constexpr float MostRest = 0.35f;
/// A foot that goes faster across the floor, in metres a second, is lifted: by so much for each of them, and at most.
constexpr float SlideSpeed = 0.3f;
constexpr float LiftForSpeed = 0.08f;
constexpr float MostLift = 0.05f;
constexpr float LiftRate = 2.0f;
/// Shorter moves of a held foot, and of one that a run lets go, are not seen.
constexpr float HeldElsewhere = 0.06f;
constexpr float RunLetsGo = 0.04f;

Vec3 Slip(Vec3 plant, Vec3 foot) {
    const Vec3 way = (plant - foot).Horizontal();
    const float far = way.Length();
    return far <= SlipPlant ? plant : foot + way * (SlipPlant / far);
}

} // namespace

void Feet::Hold(const ImportedBody& body, bool left, Vec3 target, bool firm) {
    Foot& foot = Of(left);
    foot.Held = true;
    foot.Firm = firm;
    foot.Drift = (target - body.Foot(left).Position()).Horizontal();
    SolveLeg(body, left, target);
}

void Feet::Forget() {
    for (Foot& foot : _feet) foot = {};
    _known = _stopped = _pivoting = false;
    _crouch = 0.0f;
    _servedAt = Never;
}

void Feet::Remember(const ImportedBody& body) {
    for (const bool left : {true, false}) Of(left).Last = body.Foot(left).Position();
    _known = true;
}

void Feet::Plant(const BodyFrame& frame) {
    for (const bool left : {true, false}) {
        Foot& foot = Of(left);
        const bool planted =
            frame.Plants && (left ? frame.Plants->LeftPlant : frame.Plants->RightPlant).At(frame.PlantsAt) > 0.5f;
        const Vec3 at = frame.Body.Foot(left).Position();
        if (planted) {
            if (!foot.Planted) foot.Plant = foot.WasHeld && _known ? foot.TakeOver() : at;
            foot.Plant = Slip(foot.Plant, at).WithY(at.Y);
            Hold(frame.Body, left, foot.Plant, false);
        }
        foot.Planted = planted;
    }
}

// ---- Standing

void Feet::StandToServe(const BodyFrame& frame, bool afterContact) {
    const float move = StandSpeed * base::Clamp(frame.Time - _servedAt, 0.0f, frame.Dt);
    _servedAt = frame.Time;
    if (afterContact && !Of(true).Steps && !Of(false).Steps) {
        const auto gap = [&](bool left) {
            const Foot& foot = Of(left);
            return foot.Stands ? Vec3::HorizontalDistance(frame.Body.Foot(left).Position(), foot.Stand) : 0.0f;
        };
        const bool left = gap(true) >= gap(false);
        if (gap(left) > StandGap) {
            Of(left).Steps = true;
            Of(left).StepSpan = gap(left);
        }
    }
    for (const bool left : {true, false}) StandToServe(frame, left, move);
}

void Feet::StandToServe(const BodyFrame& frame, bool left, float move) {
    Foot& foot = Of(left);
    const Vec3 at = frame.Body.Foot(left).Position();
    const bool lifted = at.Y > frame.Body.AnkleHeight() + LiftedFrom;
    if (!foot.Stands) {
        foot.Steps = false;
        if (lifted) return;
        foot.Stands = true;
        foot.Stand = at;
    }
    float rise = 0.0f;
    if (lifted || foot.Steps) {
        const float gap = Vec3::HorizontalDistance(at, foot.Stand);
        if (gap <= move) {
            foot.Stands = foot.Steps = false;
            return;
        }
        foot.Stand += (at - foot.Stand).Horizontal() * (move / gap);
        const float done = base::Clamp01(1.0f - (gap - move) / std::max(foot.StepSpan, 0.01f));
        if (foot.Steps && !lifted) rise = StandLift * std::sin(base::Pi * done);
    }
    Hold(frame.Body, left, foot.Stand.WithY(at.Y + rise), true);
}

void Feet::LeaveServe() {
    for (Foot& foot : _feet) foot.Stands = foot.Steps = false;
    _servedAt = Never;
}

void Feet::Stop(const BodyFrame& frame, bool standing) {
    const bool stopping = standing && frame.Travelled <= FastestStanding * std::max(frame.Dt, 0.001f);
    if (stopping) {
        for (const bool left : {true, false}) {
            if (!_stopped) Of(left).Stop = frame.Body.Foot(left).Position().WithY(frame.Body.AnkleHeight());
            StopFoot(frame, left);
        }
    }
    _stopped = stopping;
}

void Feet::StopFoot(const BodyFrame& frame, bool left) {
    Foot& foot = Of(left);
    const Vec3 at = frame.Body.Foot(left).Position();
    const float floor = frame.Body.AnkleHeight();
    if (at.Y <= floor + StopHeight && Vec3::Distance(at, foot.Stop) <= StopReach)
        Hold(frame.Body, left, foot.Stop, true);
    else
        foot.Stop = at.WithY(floor);
}

// ---- Turning on the spot

void Feet::Pivot(const BodyFrame& frame, bool pivoting) {
    const ImportedBody& body = frame.Body;
    const bool turns = pivoting && _known;
    _crouch = engine::MoveTowards(_crouch, turns ? PivotCrouch : 0.0f, PivotCrouch / PivotCrouchIn * frame.Dt);
    if (_crouch > 0.0f)
        DrawBack(body, engine::Up * (-PivotCrouch * Smoothstep(_crouch / PivotCrouch)), Footing::Of(body));
    if (!turns) {
        _pivoting = false;
        return;
    }
    const auto startStep = [&] {
        _pivotSince = frame.Time;
        for (Foot& foot : _feet) foot.Pivot = foot.TakeOver();
    };
    if (!_pivoting) {
        startStep();
        _leftSupports = Of(true).Last.Y <= Of(false).Last.Y;
    }
    _pivoting = true;
    if (frame.Time - _pivotSince >= StepOnSpot) {
        startStep();
        _leftSupports = !_leftSupports;
        Of(_leftSupports).Pivot = body.Foot(_leftSupports).Position().WithY(body.AnkleHeight());
    }
    const float done = base::Clamp01((frame.Time - _pivotSince) / StepOnSpot);
    for (const bool left : {true, false}) {
        Vec3 target = Of(left).Pivot;
        if (left == _leftSupports)
            target.Y = base::Lerp(target.Y, body.AnkleHeight(), Smoothstep(done));
        else
            target = Vec3::Lerp(target, body.Foot(left).Position(), Smoothstep(done)) +
                     engine::Up * (StepOnSpotLift * std::sin(base::Pi * done));
        Hold(body, left, target, true);
    }
}

// ---- Letting go

void Feet::EaseLetGo(const BodyFrame& frame) {
    const ImportedBody& body = frame.Body;
    std::array<Vec3, 2> rests{EaseLetGo(frame, true), EaseLetGo(frame, false)};
    // Only one foot steps at a time, or the body would hover.
    const auto lowest = [&](float left, float right) {
        return std::min(body.SoleHeight(true) + left, body.SoleHeight(false) + right);
    };
    const float hovers = lowest(rests[0].Y, rests[1].Y) - lowest(0.0f, 0.0f);
    for (const bool left : {true, false}) {
        Vec3& rest = rests[left ? 0 : 1];
        rest.Y = std::max(0.0f, rest.Y - hovers);
        if (engine::LengthSquared(rest) > 0.0f) SolveLeg(body, left, body.Foot(left).Position() + rest);
    }
    LiftOverFloor(frame);
}

void Feet::LiftOverFloor(const BodyFrame& frame) {
    const ImportedBody& body = frame.Body;
    const auto speed = [&](bool left) {
        return Vec3::HorizontalDistance(body.Foot(left).Position(), Of(left).Last) / std::max(frame.Dt, 1e-4f);
    };
    // A walk knows when its feet are up.
    const bool steps = _known && frame.Dt > 0.0f && frame.OnFloor() && !frame.Protected && !frame.Rising &&
                       !(frame.Plants && frame.Target == ImportedMotion::Walk);
    const bool faster = speed(true) >= speed(false);
    for (const bool left : {true, false}) {
        const bool lifts = steps && left == faster && body.SoleHeight(!left) < StopHeight;
        const float wanted = lifts ? std::min((speed(left) - SlideSpeed) * LiftForSpeed, MostLift) : 0.0f;
        float& lift = Of(left).Lift;
        lift = engine::MoveTowards(lift, std::max(0.0f, wanted - std::max(0.0f, body.SoleHeight(left))),
                                   LiftRate * frame.Dt);
        if (lift > 0.0f) SolveLeg(body, left, body.Foot(left).Position() + engine::Up * lift);
    }
}

Vec3 Feet::Foot::RestAt(float time) const {
    const float far = Rest.HorizontalLength();
    const float done = base::Clamp01((time - RestSince) / (LetGoSeconds + far * LetGoSecondsPerMetre));
    // A longer way is a step.
    const float lift = std::min(far * StepRise, MostStepRise) * std::sin(base::Pi * done);
    return Rest * (1.0f - Smoothstep(done)) + engine::Up * lift;
}

Vec3 Feet::EaseLetGo(const BodyFrame& frame, bool left) {
    Foot& foot = Of(left);
    const Vec3 at = frame.Body.Foot(left).Position();
    if (foot.WasHeld && _known) {
        const bool firm = frame.RunIn || foot.Firm, moved = foot.Held;
        const Vec3 off = moved ? (foot.Settled - at).Horizontal() : foot.Drift;
        const float far = off.Length();
        // The hold of a running foot trails behind it all the time, and one that steps on the spot moves by itself.
        const bool seen = moved ? firm && !_pivoting && far > HeldElsewhere : far > (firm ? LetGoLeast : RunLetsGo);
        if (seen && far < LetGoMost) {
            foot.Rest = engine::MoveTowards({}, off + foot.RestAt(frame.Time), MostRest);
            foot.RestSince = frame.Time;
        }
    }
    foot.WasHeld = foot.Held;
    foot.Held = false;
    foot.Settled = at;
    return foot.RestAt(frame.Time);
}

} // namespace presentation
