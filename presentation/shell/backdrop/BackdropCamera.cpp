/*
 * Moves the menu camera and the team's turntable, all in stage space. Glide stores where the
 * camera is and where it goes, and from then on the time since _movedAt alone tells how far it has
 * come. Place, called once a frame, blends position, aim and lens by that share and then lets
 * TurnOn set the table's angle from a return, a drag or a coast. FitBand finds a view for a band
 * of the screen and glides there.
 */
#include "presentation/shell/backdrop/BackdropCamera.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/core/Time.h"
#include "presentation/venues/MobileVenue.h"

namespace presentation {

using engine::Node;
using engine::Quaternion;
using engine::Time;
using engine::Vec3;

namespace {

/// A team that turns more slowly stands.
constexpr float SlowestTurn = 0.5f, FastestTurn = 720.0f;
// A longer frame counts as this much, so a hitch does not throw a coasting team round.
constexpr float LongestFrame = 0.05f;
/// Seconds in which a turn loses about two thirds of its speed.
constexpr float CoastSeconds = 0.32f;

// A share of the screen's height; FitBand ignores lower bands, and those whose top lies below
// their bottom.
constexpr float LowestBand = 0.08f;
/// Metres between two views that count as one.
constexpr float SameView = 0.1f;
constexpr float FitSteps = 2000.0f;

/// From -180 up to 180.
float Wrapped(float degrees) {
    // fmod keeps the sign of its first number, so a negative rest needs a full turn added: -190
    // gives -10, then 350, then 170.
    const float turn = std::fmod(degrees + 180.0f, 360.0f);
    return (turn < 0.0f ? turn + 360.0f : turn) - 180.0f;
}

/// Starts and ends without a jerk.
float Eased(float t) { return t * t * t * (t * (6.0f * t - 15.0f) + 10.0f); }

Node& StageIn(Node& hall) {
    Node& stage = Node::Create("Menu stage", &hall);
    if (MobileVenue::Local()) stage.SetLocal(MenuStage::Position, Quaternion::Yaw(MenuStage::Yaw));
    return stage;
}

} // namespace

// Stage must come before Turntable in the class, as members are made in that order and the
// turntable hangs below the stage.
BackdropCamera::BackdropCamera(Node& root, Node& hall)
    : Stage(StageIn(hall)),
      Turntable(Node::Create("Menu turntable", &Stage)),
      Eye(Node::Create("Menu camera", &root).Add<engine::Camera>()) {
    Eye.FieldOfView = FullLens;
}

BackdropCamera::View BackdropCamera::Now() const {
    return {Stage.ToLocal(Eye.Owner().Position()), _aim, Eye.FieldOfView};
}

// Half of GlideSeconds gives 0.5. _movedAt starts far enough in the past that no glide is under
// way at first.
float BackdropCamera::GlideShare() const {
    return Cuts ? 1.0f : Eased(base::Clamp01((Time::Now() - _movedAt) / GlideSeconds));
}

Vec3 BackdropCamera::Pivot() const { return Vec3::Lerp(_pivotFrom, _pivotTo, GlideShare()); }

void BackdropCamera::Glide(const View& to, Vec3 pivot) {
    _from = Now();
    _to = to;
    // Pivot still blends the old pair by the old time, so it must be read before _pivotTo and
    // _movedAt change.
    _pivotFrom = Pivot();
    _pivotTo = pivot;
    _movedAt = Time::Now();
    _turnSpeed = 0.0f;
    _isReturning = true;
    _turnFrom = _turn = Wrapped(_turn);
}

void BackdropCamera::Arrive() {
    _movedAt = Time::Now() - GlideSeconds;
    Place();
}

void BackdropCamera::Jump(Vec3 aim, float lens) {
    _aim = aim;
    Eye.FieldOfView = lens;
    Eye.Owner().LookAt(Stage.ToWorld(aim));
}

// Safe to ask for on each layout: a goal within SameView of the present one changes nothing.
void BackdropCamera::FitBand(float top, float bottom, bool grounded) {
    if (top - bottom < LowestBand) return;
    const float aspect = Eye.Aspect();
    const auto step = [](float share) { return static_cast<int>(base::RoundHalfEven(share * FitSteps)); };
    // Rounded shares make the key, so 0.9 becomes 1800. A band that cannot be fitted is remembered
    // as empty and not tried again.
    const auto [known, isNew] = _fits.try_emplace({step(top), step(bottom), step(aspect), grounded ? 1 : 0});
    if (isNew) known->second = TeamFraming::Fit(top, bottom, grounded, aspect);
    const auto& fit = known->second;
    if (!fit) return;
    const auto isNear = [](Vec3 a, Vec3 b) { return (a - b).Length() < SameView; };
    if (isNear(fit->Position, _to.Position) && isNear(fit->Aim, _to.Aim)) return;
    // Under way only the end changes; a new start on each call would keep the glide from ever
    // ending.
    if (Time::Now() - _movedAt < GlideSeconds) {
        _to = *fit;
        return;
    }
    // A team that the player has turned stays turned.
    const float turn = _turn;
    // Glide sends the team back to its front, so the angle and this flag are saved and restored
    // around it.
    const bool wasReturning = _isReturning;
    Glide(*fit);
    if (wasReturning) return;
    _turn = turn;
    _isReturning = false;
}

void BackdropCamera::Turn(float degrees) {
    _turnSpeed = 0.0f;
    _isReturning = false;
    _isHeld = true;
    _turn = Wrapped(_turn + degrees);
}

void BackdropCamera::TurnRelease(float degreesPerSecond) {
    _isHeld = false;
    _turnSpeed = Cuts ? 0.0f : std::clamp(degreesPerSecond, -FastestTurn, FastestTurn);
}

bool BackdropCamera::IsMoving() const {
    return GlideShare() < 1.0f || _isHeld || _isReturning || std::abs(_turnSpeed) > SlowestTurn;
}

void BackdropCamera::TurnOn() {
    const float share = GlideShare();
    if (_isReturning) {
        _turn = _turnFrom * (1.0f - share);
        _isReturning = share < 1.0f;
    } else if (!_isHeld && std::abs(_turnSpeed) > SlowestTurn) {
        const float seconds = std::min(Time::Delta(), LongestFrame);
        _turn = Wrapped(_turn + _turnSpeed * seconds);
        _turnSpeed *= std::exp(-seconds / CoastSeconds);
    }
    const Quaternion turned = Quaternion::Yaw(_turn);
    const Vec3 pivot = Pivot();
    // Turning about the pivot: this offset maps the pivot onto itself at every angle.
    Turntable.SetLocal(pivot - turned * pivot, turned);
}

// The position goes first, as Jump looks at the aim from where the camera then stands.
void BackdropCamera::Place() {
    const float share = GlideShare();
    Eye.Owner().SetPosition(Stage.ToWorld(Vec3::Lerp(_from.Position, _to.Position, share)));
    Jump(Vec3::Lerp(_from.Aim, _to.Aim, share), base::Lerp(_from.Lens, _to.Lens, share));
    TurnOn();
}

} // namespace presentation
