/*
 * Works out one aim of a replay camera, a rotation and a vertical lens, from a snapshot of the
 * scene, and keeps nothing between calls. `Wishes` weighs contact, hitter and decoy. Its
 * `Direction` pulls the camera off its own aim, and its `Lens` then opens the picture for that
 * rotation, so the rotation has to be known first. `Frame` turns once more towards the subject if
 * it still lies too far out.
 */
#include "presentation/ball_and_cameras/replays/ReplayFraming.h"

#include <cmath>

using engine::Quaternion;
using engine::Smoothstep;
using engine::Vec3;

namespace presentation {
namespace {

using base::Clamp;
using base::Clamp01;

constexpr Vec3 HeadOverFeet{0.0f, 1.7f, 0.0f};
constexpr Vec3 ChestOverFeet{0.0f, 0.9f, 0.0f};
constexpr float LandingHeight = 0.05f;
/// The share of the picture, from its middle, in which everything has to be.
constexpr float SafeShare = 0.8f;
/// Players alone do not widen the lens any further.
constexpr float WidestForPlayers = 70.0f;
/// How far the camera turns from its own aim towards everybody who has to be seen.
constexpr float TurnToPlay = 0.65f;

// Turns `from` by a share of the angle to `to`: with 40 degrees between them and 0.65, by 26
// degrees.
Vec3 BetweenDirections(Vec3 from, Vec3 to, float share) {
    return Quaternion::Slerp(Quaternion::Identity, Quaternion::FromTo(from, to), share) * from;
}

/// What has to be in the picture, and how much each of it counts.
class Wishes {
public:
    // The contact counts fully at `After` 0.25 and not at all at 0.65; the decoy fades between
    // 0.05 and 0.35. Without a hitter or decoy the weight is 0, and that guards each use of the
    // optional.
    explicit Wishes(const ReplayFraming::Scene& scene)
        : _scene(scene),
          _contact(1.0f - Smoothstep((scene.After - 0.25f) / 0.4f)),
          _hitter(scene.Hitter ? 1.0f - scene.OnFallen : 0.0f),
          _decoy(scene.Decoy ? 1.0f - Smoothstep((scene.After - 0.05f) / 0.3f) : 0.0f) {}

    // Adds unit vectors, so a point counts by its weight and not by its distance from the eye.
    Vec3 Direction() const {
        Vec3 aim = Towards(_scene.Subject) * 1.2f + Towards(_scene.Contact) * _contact;
        aim += Towards(Landing()) * (1.5f * _scene.Landed);
        if (_hitter > 0.0f)
            aim +=
                (Towards(*_scene.Hitter + HeadOverFeet) + Towards(*_scene.Hitter + ChestOverFeet)) * (0.35f * _hitter);
        const auto& [head, hips, feet] = _scene.Fallen;
        if (_scene.OnFallen > 0.0f) aim += (Towards(head) + Towards(hips) + Towards(feet)) * (0.5f * _scene.OnFallen);
        if (_decoy > 0.0f) aim += Towards(*_scene.Decoy + HeadOverFeet) * (0.35f * _decoy);
        return aim.Normalized();
    }

    float Lens(Quaternion rotation) const {
        const auto need = [&](Vec3 point) { return LensFor(point, rotation); };
        const float subject = need(_scene.Subject);
        // Only ever widens: from 40 towards 60 at weight 0.5 gives 50, while a point that needs
        // less, or 0 because it is behind, changes nothing.
        const auto widened = [](float lens, float other, float weight) {
            return std::max(lens, lens + Clamp01(weight) * (other - lens));
        };
        float lens = widened(subject, need(_scene.Contact), _contact);
        if (_scene.Landed > 0.5f) lens = std::max(lens, need(Landing()));
        if (_scene.OnFallen > 0.0f) {
            const auto& [head, hips, feet] = _scene.Fallen;
            lens = widened(lens, std::max({need(head), need(hips), need(feet)}), _scene.OnFallen);
        }
        float players = 0.0f;
        if (_hitter > 0.5f)
            players = std::max(need(*_scene.Hitter + HeadOverFeet), need(*_scene.Hitter + ChestOverFeet));
        if (_decoy > 0.5f) players = std::max(players, need(*_scene.Decoy + HeadOverFeet));
        return Clamp(std::max({_scene.Lens, lens, std::min(players, WidestForPlayers)}),
                     _scene.StandsBack ? 50.0f : 40.0f, 86.0f);
    }

private:
    Vec3 Landing() const { return _scene.Landing.WithY(LandingHeight); }
    Vec3 Towards(Vec3 point) const { return (point - _scene.Eye).Normalized(); }

    /// The lens with which a point is well within the picture; 0 for one that is too near or behind.
    float LensFor(Vec3 point, Quaternion rotation) const {
        const Vec3 seen = ReplayFraming::Seen(point, _scene.Eye, rotation);
        if (seen.Z <= 0.3f) return 0.0f;
        const float across = std::abs(std::atan2(seen.X, seen.Z)), up = std::abs(std::atan2(seen.Y, seen.Z));
        // The aspect brings the sideways angle to a vertical one; the cap at 1.45 radians keeps
        // the tangent from growing without bound near 90 degrees.
        const float half = std::max(up, std::atan(std::tan(std::min(across, 1.45f)) / _scene.Aspect));
        // A point 16 degrees above the middle asks for 2 * 16 / 0.8 = 40 degrees.
        return engine::Degrees(2.0f * half) / SafeShare;
    }

    const ReplayFraming::Scene& _scene;
    const float _contact;
    const float _hitter;
    const float _decoy;
};

} // namespace

float ReplayFraming::OffAxis(Vec3 seen) {
    return engine::Degrees(std::atan2(std::sqrt(seen.X * seen.X + seen.Y * seen.Y), std::max(seen.Z, 0.01f)));
}

ReplayFraming::Aim ReplayFraming::Frame(const Scene& scene) {
    const Wishes wishes(scene);
    const Vec3 own = (scene.LookAt - scene.Eye).Normalized();
    Aim aim{Quaternion::Look(BetweenDirections(own, wishes.Direction(), TurnToPlay)), 0.0f};
    aim.Lens = wishes.Lens(aim.Rotation);

    // The ball itself never leaves the picture.
    const float off = OffAxis(Seen(scene.Subject, scene.Eye, aim.Rotation));
    // With a lens of 50 and a picture wider than high the ball may be 20 degrees off; at 26 the
    // camera turns 6 towards it. An upright picture lowers the limit, since its width is the
    // tighter side.
    const float limit = aim.Lens * 0.5f * SafeShare * std::min(scene.Aspect, 1.0f);
    if (off > limit)
        aim.Rotation = Quaternion::TurnTowards(aim.Rotation, Quaternion::Look(scene.Subject - scene.Eye), off - limit);
    return aim;
}

} // namespace presentation
