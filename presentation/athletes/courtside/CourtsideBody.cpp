#include "presentation/athletes/courtside/CourtsideBody.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/render/Renderer.h"
#include "engine/text/TextMesh.h"
#include "presentation/device/LeanPicture.h"

namespace presentation {

using engine::Node;
using engine::Quaternion;
using engine::Vec3;

namespace {

constexpr float StaffReach = 2.28f;
/// Of a signal's length: where it is held in reduced motion.
constexpr float HeldSignal = 0.45f;
/// Seconds from one clip into the next.
constexpr float IntoClip = 0.2f;
/// Longer steps of time are those of a halted game.
constexpr float LongestStep = 0.1f;
/// Degrees to each side, and per second.
constexpr float BodyTurn = 50.0f, BodyTurnRate = 70.0f;
/// Metres; a ball that is nearer, or behind him, does not turn a coach.
constexpr float BallAhead = 0.5f;
/// Degrees per second and seconds, of a coach who turns to walk.
constexpr float TurnRate = 300.0f, TurnSeconds = 0.12f;
/// Degrees that a coach may still have to turn when he begins to walk.
constexpr float TurnedToWalk = 15.0f;

/// Where a coach waits for the next rally, in metres to his right.
float PaceFor(std::int32_t rally) {
    const float way = rally % 2 == 0 ? 0.9f : -0.9f;
    return way * (1.0f + 0.25f * static_cast<float>(rally % 3)) * 0.6f;
}

} // namespace

std::unique_ptr<CourtsideBody> CourtsideBody::TryCreate(Node& figure, const ImportedAthleteLibrary::Ptr& library,
                                                        const Looks& looks) {
    if (!library) return nullptr;
    Node& place = Node::Create("Coach body", &figure);
    place.SetRotation(Quaternion::Identity);
    const BodyOrder order{
        .StandingReach = StaffReach, .Appearance = looks.Appearance, .Player = false, .Reduced = LeanPicture::IsOn()};
    auto body = ImportedAthleteAdapter::TryCreate(place, library, order, looks.Shirt);
    if (!body) {
        place.Destroy();
        return nullptr;
    }
    for (const auto* part : place.GetAllBelow<engine::Renderer>(engine::Inactive::Include))
        for (const auto& material : part->Materials)
            if (material) material->Set("_Staff", static_cast<float>(looks.Role));
    // Staff have neither name nor number.
    for (const auto* text : place.GetAllBelow<engine::TextMesh>(engine::Inactive::Include))
        text->Owner().SetActive(false);
    for (Node* part : figure.Children())
        if (part != &place) part->SetActive(false);
    return std::unique_ptr<CourtsideBody>(new CourtsideBody(figure, place, std::move(body), looks.StandsRelaxed));
}

CourtsideBody::CourtsideBody(Node& figure, Node& place, std::unique_ptr<ImportedAthleteAdapter> body,
                             bool standsRelaxed)
    : _figure(figure),
      _place(place),
      _body(std::move(body)),
      _standsRelaxed(standsRelaxed),
      _home(figure.LocalPosition()) {}

ImportedMotion CourtsideBody::Standing() const {
    const bool relaxed = _standsRelaxed && _body->Body().Library->FindExact(ImportedMotion::IdleRelaxed);
    return relaxed ? ImportedMotion::IdleRelaxed : ImportedMotion::Idle;
}

// ---- The referee

void CourtsideBody::PlayOfficial(const std::shared_ptr<const engine::Clip>& signal, float age,
                                 std::shared_ptr<const engine::Clip> watching, float time, bool reducedMotion) {
    auto clip = signal;
    if (clip && age >= 0.0f && age < clip->Length()) {
        if (reducedMotion) age = std::min(age, HeldSignal * clip->Length());
    } else {
        const MotionRecord* standing = _body->Body().Library->FindExact(Standing());
        clip = watching || !standing ? std::move(watching) : standing->Clip;
        if (!clip) return;
        age = reducedMotion ? 0.0f : std::fmod(std::max(time, 0.0f), clip->Length());
    }

    // A serve or the end of the match cuts signals short; the arms still go from one to the next.
    const engine::Rig& rig = _body->Body().Mixer.Rig();
    const auto forEachBone = [&](const auto& change) {
        for (std::size_t i = 0; i < _before.size(); ++i)
            if (Node* bone = rig.Bone(static_cast<engine::HumanBone>(i))) change(*bone, _before[i]);
    };
    if (clip != _clip) {
        forEachBone([](const Node& bone, Quaternion& before) { before = bone.LocalRotation(); });
        _clipSince = _clip ? time : time - IntoClip;
        _clip = clip;
    }
    _body->PlayClip(clip, age, _figure.Rotation());
    const float share = engine::Smoothstep((time - _clipSince) / IntoClip);
    if (share < 1.0f && time >= _clipSince)
        forEachBone([&](Node& bone, const Quaternion& before) {
            bone.SetLocalRotation(Quaternion::Slerp(before, bone.LocalRotation(), share));
        });
}

// ---- A coach

void CourtsideBody::Pace(bool between, bool reacting, std::int32_t rally, float time, bool reducedMotion) {
    const float dt = _lastTime < 0.0f ? 0.0f : base::Clamp(time - _lastTime, 0.0f, LongestStep);
    _lastTime = time;

    if (reducedMotion)
        _paceTarget = 0.0f;
    else if (between)
        _paceTarget = PaceFor(rally);
    const float way = _paceTarget - _pace;
    _walkDirection = reacting || std::abs(way) < 0.001f ? 0 : way > 0.0f ? 1 : -1;
    // His feet would slide if he went before he has turned.
    _walks = _walkDirection != 0 && std::abs(std::remainder(_facing - WalkYaw(), 360.0f)) < TurnedToWalk;
    if (_walks) _pace = engine::MoveTowards(_pace, _paceTarget, dt * WalkSpeed);
    _figure.SetLocalPosition(_home + _figure.LocalRotation() * engine::Right * _pace);

    _yaw = engine::MoveTowards(_yaw, _wantYaw, BodyTurnRate * dt);
    if (dt > 0.0f) Turn(dt);
}

/// A critically damped spring towards where he walks or looks, solved exactly for the step.
void CourtsideBody::Turn(float dt) {
    const float goal = _walkDirection != 0 ? WalkYaw() : _yaw;
    const float pull = 2.0f / TurnSeconds, farthest = TurnRate * TurnSeconds;
    const float off = base::Clamp(std::remainder(_facing - goal, 360.0f), -farthest, farthest);
    const float from = _facing - off, drift = _turning + pull * off, fading = std::exp(-pull * dt);
    _facing = from + (off + drift * dt) * fading;
    _turning = (_turning - pull * drift * dt) * fading;
}

void CourtsideBody::CoachPose(bool reacting, bool won, float time, bool reducedMotion) {
    if (reacting && !_wasReacting) _moodAt = time;
    _wasReacting = reacting;

    SampleRequest request{.Time = time,
                          .Motion = Standing(),
                          .Facing = _figure.Rotation() * Quaternion::AngleAxis(_facing, engine::Up),
                          .ReducedMotion = reducedMotion,
                          .PersonalIdle = true};
    if (reacting && !reducedMotion) {
        const ImportedMotion mood = won ? ImportedMotion::Celebrate : ImportedMotion::Disappointed;
        const MotionRecord* motion = _body->Body().Library->FindExact(mood);
        const float since = time - _moodAt;
        if (motion && since >= 0.0f && since < motion->Clip->Length()) {
            request.Motion = mood;
            request.ActionProgress = since / motion->Clip->Length();
        }
    } else if (!reacting && _walks) {
        request.Motion = ImportedMotion::Walk;
        request.LocomotionVelocity = _figure.Right() * (static_cast<float>(_walkDirection) * WalkSpeed);
    }
    _body->Sample(request);
}

void CourtsideBody::Watch(Vec3 ball) {
    if (ball.Z >= BallAhead) _wantYaw = base::Clamp(engine::Degrees(std::atan2(ball.X, ball.Z)), -BodyTurn, BodyTurn);
}

} // namespace presentation
