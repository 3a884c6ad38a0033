/*
 * Draws a replay through an eye of its own. TurnOn silences the live camera by emptying its layer
 * mask, and TurnOff gives the mask back. Between the two, each Follow blends ball, landing and a
 * fallen athlete into one subject and one point to look at, has ReplayFraming turn them into a
 * rotation and a lens, and eases the eye towards both. After a Cut the next Follow takes the
 * result at once, since there is no earlier picture to ease from.
 */
#include "presentation/ball_and_cameras/replays/ReplayCamera.h"

#include <cmath>

#include "engine/core/Time.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/ball_and_cameras/replays/ReplayShot.h"

using engine::Node;
using engine::Quaternion;
using engine::Smoothstep;
using engine::Vec3;

namespace presentation {
namespace {

using base::Clamp01;

// Seconds.
constexpr float AimEase = 0.22f;
constexpr float HurriedAimEase = 0.06f;
constexpr float LensEase = 0.3f;
/// In which the camera turns from a stroke to where it leads.
constexpr float AfterContact = 1.35f;
/// In which it turns to somebody who falls, a moment after he was hit.
constexpr float TurnToFall = 0.45f;
constexpr float FallNoticed = 0.15f;

// Seconds from the landing until the camera leaves the ball, in which it does so, and how far it goes.
constexpr float BounceSeen = 0.1f;
constexpr float TurnToMark = 0.4f;
constexpr float MarkShare = 0.8f;

/// Of the stars over a fallen one's head.
constexpr float StarsAbove = 0.4f;

// The share of the remaining way to cover in `dt`. Being exponential, it makes the easing
// independent of the frame rate: two steps of 0.11 s with `seconds` 0.22 cover 63% together, just
// as one step of 0.22 s does. A negative `dt` counts as none.
float EaseShare(float dt, float seconds) { return 1.0f - std::exp(-std::max(dt, 0.0f) / seconds); }

// Where the presenter or a bone is missing, heights of a standing person above the node's position
// stand in, so the framing still gets a whole body.
ReplayFraming::Body BodyOf(const Node& athlete) {
    const auto* presenter = athlete.Get<AthletePresenter>();
    const auto place = [&](engine::HumanBone bone, Vec3 otherwise) {
        const Node* node = presenter ? presenter->Bone(bone) : nullptr;
        return node ? node->Position() : otherwise;
    };
    const Vec3 feet = athlete.Position();
    return {.Head = place(engine::HumanBone::Head, feet + engine::Up * 1.6f) + engine::Up * StarsAbove,
            .Hips = place(engine::HumanBone::Hips, feet + engine::Up * 0.9f),
            .Feet = (place(engine::HumanBone::LeftFoot, feet) + place(engine::HumanBone::RightFoot, feet)) * 0.5f};
}

// Degrees from top to bottom. The lens narrows over the last `Lead` seconds before the contact:
// with a lead of 0.8 and the contact at 5.0, a close angle has 44 at 4.2, 39 at 4.6 and 34 at 5.0.
// Without a lead it keeps the wider value, and a shot that stands back does not zoom.
float LensOf(const ReplaySegment& segment, const ReplayShot& shot, float time) {
    const bool wide = shot.Angle().Wide;
    if (shot.StandsBack()) return wide ? 58.0f : 54.0f;
    const float closer =
        segment.Lead > 0.0f ? Smoothstep((time - segment.ContactAt + segment.Lead) / segment.Lead) : 0.0f;
    return wide ? 52.0f - 8.0f * closer : 44.0f - 10.0f * closer;
}

std::optional<Vec3> PlaceOf(const Node* node) { return node ? std::optional(node->Position()) : std::nullopt; }

} // namespace

ReplayCamera::ReplayCamera(Node& parent) : _eye(Node::Create("Replay camera", &parent).Add<engine::Camera>()) {
    _eye.SetEnabled(false);
    _eye.Background = {0.2f, 0.33f, 0.5f, 1.0f};
    _eye.Near = 0.2f;
    _eye.Far = 120.0f;
}

void ReplayCamera::TurnOn() {
    engine::Camera* const live = engine::Camera::Main();
    // Taking over from itself would raise the eye's own depth with each call.
    if (live && live != &_eye) {
        _eye.Viewport = live->Viewport;
        _eye.Depth = live->Depth + 1.0f;
        // Only the first call keeps the mask. A second one would read the 0 written by the first,
        // and TurnOff would leave the live camera drawing nothing.
        if (!_live) {
            _live = live;
            _liveLayers = std::exchange(live->Layers, 0u);
        }
    }
    _eye.SetEnabled(true);
}

void ReplayCamera::TurnOff() {
    _eye.SetEnabled(false);
    if (_live) _live->Layers = _liveLayers;
    _live = nullptr;
}

void ReplayCamera::Follow(const ReplaySegment& segment, const ReplayShot& shot, float time, Vec3 ball) {
    // Runs from 0 at the contact to 1 at 1.35 s after it.
    const float after = Clamp01((time - segment.ContactAt) / AfterContact);
    ReplayFraming::Body fallen;
    float onFallen = 0.0f;
    if (const Node* who = segment.KnockedDown ? segment.KnockedDown->Who.Get() : nullptr) {
        fallen = BodyOf(*who);
        // For a hit at 2.0 the turn starts at 2.15 and is done at 2.6. With nobody knocked down
        // the weight stays 0, so the empty body above has no effect on the blends.
        onFallen = Smoothstep((time - segment.KnockedDown->At - FallNoticed) / TurnToFall);
    }
    const Vec3 fallenAt = Vec3::Lerp(fallen.Hips, fallen.Head, 0.4f);
    const Vec3 contact = segment.Contact, landing = segment.Landing;
    // Once the ball has come down, it may roll out of the picture, but the mark stays in it.
    const float isDown =
        segment.LandingAt ? MarkShare * Smoothstep((time - *segment.LandingAt - BounceSeen) / TurnToMark) : 0.0f;
    // The fall is blended in last, so at full weight it replaces ball and landing alike. Before
    // that, a landing at 3.0 draws the subject off the ball from 3.1 to 3.5, and a fifth of the
    // ball's place remains in it.
    const Vec3 subject = Vec3::Lerp(Vec3::Lerp(ball, landing, isDown), fallenAt, onFallen);

    // The share of the way from contact to landing: 0.35 at the stroke, growing to 0.75.
    const float ahead = shot.Angle().WatchesLanding ? 0.85f : 0.35f + 0.4f * after;
    const Vec3 play = contact + (landing.WithY(0.4f) - contact) * ahead;
    Vec3 lookAt = play + (subject - play) * 0.25f;
    // Starts 0.35 s before the ball comes down and is full 0.1 s after, so the view arrives with
    // the ball. A fall takes this weight away again.
    const float landed =
        segment.LandingAt ? Smoothstep((time - *segment.LandingAt + 0.35f) / 0.45f) * (1.0f - onFallen) : 0.0f;
    lookAt = Vec3::Lerp(lookAt, landing.WithY(0.15f), 0.8f * landed);
    lookAt = Vec3::Lerp(lookAt, fallenAt, 0.8f * onFallen);

    const Vec3 eye = shot.EyeAt(segment, time);
    const ReplayFraming::Aim aim = ReplayFraming::Frame({.Eye = eye,
                                                         .Subject = subject,
                                                         .LookAt = lookAt,
                                                         .Contact = contact,
                                                         .Landing = landing,
                                                         .Hitter = PlaceOf(segment.Hitter),
                                                         .Decoy = PlaceOf(segment.Decoy),
                                                         .Fallen = fallen,
                                                         .Lens = LensOf(segment, shot, time),
                                                         .Aspect = _eye.Aspect(),
                                                         .StandsBack = shot.StandsBack(),
                                                         .After = after,
                                                         .Landed = landed,
                                                         .OnFallen = onFallen});
    Node& node = _eye.Owner();
    node.SetPosition(eye);
    // Easing here would swing the eye over from the segment before.
    if (!std::exchange(_isSettled, true)) {
        node.SetRotation(aim.Rotation);
        _eye.FieldOfView = aim.Lens;
        return;
    }
    const float dt = engine::Time::Delta();
    node.SetRotation(Quaternion::Slerp(node.Rotation(), aim.Rotation, EaseShare(dt, AimEase)));
    _eye.FieldOfView += EaseShare(dt, LensEase) * (aim.Lens - _eye.FieldOfView);
    // Has to come after the easing, as it corrects the rotation and uses the lens just set.
    KeepInPicture(subject, aim.Rotation, dt);
}

/// The easing may come too late for a fast ball.
void ReplayCamera::KeepInPicture(Vec3 subject, Quaternion wanted, float dt) {
    Node& node = _eye.Owner();
    const Vec3 seen = ReplayFraming::Seen(subject, node.Position(), node.Rotation());
    // A subject level with the lens or behind it has no usable place in the picture, so the eye
    // hurries to the wanted rotation instead. At 0.02 s a picture this adds a step of 28% to the
    // usual one of 9%.
    if (seen.Z <= 0.01f) {
        node.SetRotation(Quaternion::Slerp(node.Rotation(), wanted, EaseShare(dt, HurriedAimEase)));
        return;
    }
    const float up = engine::Radians(_eye.FieldOfView) * 0.5f;
    // The narrower of the two half angles counts, which is the one across in an upright picture.
    // With a lens of 40 degrees and an aspect of 2 they are 20 and 36, so the limit is 16.8.
    const float limit = 0.84f * engine::Degrees(std::min(up, std::atan(_eye.Aspect() * std::tan(up))));
    const float off = ReplayFraming::OffAxis(seen);
    // Turns by the excess alone, so the subject comes to rest at the limit and not in the middle:
    // 20 degrees off with a limit of 16.8 gives a turn of 3.2.
    if (off > limit)
        node.SetRotation(
            Quaternion::TurnTowards(node.Rotation(), Quaternion::Look(subject - node.Position()), off - limit));
}

} // namespace presentation
