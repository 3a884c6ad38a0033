/*
 * Places the eye of a replay and drifts it sideways while the segment runs. `OfFinish` and
 * `OfSave` place an eye, push it away from the ball's recorded path, and fall back on an angle
 * that stands back when the hitter would be cut off at the sides. A finish rises over heads at the
 * end, while a save leaves the seats before it is judged. `EyeAt` works from the placed eye and
 * the time alone, so no drift adds up from frame to frame.
 */
#include "presentation/ball_and_cameras/replays/ReplayShot.h"

#include <cmath>
#include <limits>

#include "engine/platform/Screen.h"
#include "engine/render/Camera.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/ball_and_cameras/replays/CourtCast.h"
#include "presentation/ball_and_cameras/replays/ReplayCast.h"
#include "presentation/ball_and_cameras/replays/Take.h"
#include "presentation/venues/MobileVenue.h"
#include "presentation/venues/gym/LocalGym.h"

using engine::Vec3;

namespace presentation {
namespace {

/// Metres from one end of a shot to the other.
constexpr float Drift = 0.8f;
/// Where the seats begin.
constexpr float SeatsX = 7.2f;
constexpr float OverTheSeats = 4.5f;
/// Half the width of somebody who reaches for a ball.
constexpr float BodyReach = 0.55f;
/// Metres within which somebody hides the play behind him.
constexpr float CloseToTheLens = 2.4f;
constexpr float HeadHeight = 1.9f;
/// How steeply the lower edge of the picture falls, in metres for each one ahead.
constexpr float LowerEdge = 0.8f;

struct NearestBall {
    Vec3 Where;
    float Distance;
};

/// The place where the ball comes nearest to the eye, within some frames of a take.
NearestBall FindNearest(const Take& take, Vec3 eye, int from, int to, NearestBall nearest) {
    for (int frame = from; frame < to; ++frame) {
        const Vec3 ball = take.BallAt(frame);
        const float distance = Vec3::Distance(ball, eye);
        if (distance < nearest.Distance) nearest = {ball, distance};
    }
    return nearest;
}

/// That of the live picture, which replays take over.
float PictureAspect() {
    const engine::Camera* camera = engine::Camera::Main();
    const engine::Vec2 screen = engine::Screen::Size();
    if (!camera) return screen.X / std::max(screen.Y, 1.0f);
    // A viewport of half the width and the full height of a 1600 by 900 screen gives 800 / 900 =
    // 0.89.
    return camera->Viewport.Width * screen.X / std::max(1.0f, camera->Viewport.Height * screen.Y);
}

} // namespace

ReplayShot ReplayShot::OfFinish(const ReplaySegment& segment, const ReplayCast& cast, const CourtCast& onCourt,
                                ReplayAngles::Finish finish) {
    const auto placed = [&](bool standsBack) {
        finish.StandsBack = standsBack;
        ReplayShot shot(ReplayAngles::Choose(finish), standsBack);
        shot.KeepClearOfTheBall(segment);
        return shot;
    };
    ReplayShot shot = placed(false);
    // The angle that stands back is the last resort and is not tested again.
    if (shot._angle.Name.starts_with("net-top") || !shot.Fits(segment, cast)) shot = placed(true);
    shot.RiseOverHeads(segment, cast, onCourt);
    return shot;
}

ReplayShot ReplayShot::OfSave(const ReplaySegment& segment, const ReplayCast& cast, const ReplayAngles::Rescue& rescue,
                              float side, ReplayAngles::SaveTry from) {
    const auto placed = [&](bool standsBack) {
        ReplayShot shot(ReplayAngles::Save(rescue, side, from, standsBack), standsBack);
        shot.KeepClearOfTheBall(segment);
        shot.LeaveTheSeats(*segment.Source);
        return shot;
    };
    const ReplayShot shot = placed(false);
    return shot.Fits(segment, cast) ? shot : placed(true);
}

void ReplayShot::KeepClearOfTheBall(const ReplaySegment& segment) {
    const Take& take = *segment.Source;
    const int from = take.FirstFrom(segment.First);
    int to = take.FirstFrom(segment.End);
    // A frame exactly at the end still counts, as the search stops before `to`.
    if (to < take.Count() && take.TimeAt(to) <= segment.End) ++to;
    // Starting from the contact makes its place count even when no frame holds the ball just
    // there.
    const NearestBall ball =
        FindNearest(take, _angle.Eye, from, to, {segment.Contact, Vec3::Distance(segment.Contact, _angle.Eye)});
    if (ball.Distance >= Distance()) return;

    Vec3 away = _angle.Eye - ball.Where;
    // Steps upwards as well as back: a level offset of 1 metre gets a rise of 0.3 before it is
    // normalized.
    away.Y = std::max(away.Y, 0.3f * away.Length());
    // An eye that sits in the ball has no direction to leave by, so it goes straight up.
    away = engine::LengthSquared(away) < 1e-4f ? engine::Up : away.Normalized();
    _angle.Eye = ReplayAngles::PastTheReferee(ReplayAngles::Inside(ball.Where + away * Distance()), segment.Contact);
    _angle.Name += "-stepped-back";
}

// Pulls the eye in to 7.2 metres from the middle, which may bring it near the ball again, so it
// climbs by quarter metres until the whole take keeps its distance or it is 6 metres up.
void ReplayShot::LeaveTheSeats(const Take& take) {
    Vec3& eye = _angle.Eye;
    if (std::abs(eye.X) <= SeatsX) return;
    eye.X = eye.X >= 0.0f ? SeatsX : -SeatsX;
    const auto tooNear = [&] {
        return FindNearest(take, eye, 0, take.Count(), {{}, std::numeric_limits<float>::max()}).Distance < Distance();
    };
    while (eye.Y < 6.0f && tooNear()) eye.Y = std::min(eye.Y + 0.25f, 6.0f);
}

/// Who plays close to the lens would fill the picture with his back; so would the supporters left of a local court.
void ReplayShot::RiseOverHeads(const ReplaySegment& segment, const ReplayCast& cast, const CourtCast& onCourt) {
    const Take& take = *segment.Source;
    const Vec3 view = ((segment.Contact + segment.Landing) * 0.5f - _angle.Eye).Horizontal();
    const bool isInSeats = MobileVenue::Local() && _angle.Eye.X < -SeatsX;
    // `height` only grows from here, so neither the seats nor a player can lower the eye.
    float height = std::max(_angle.Eye.Y, isInSeats ? OverTheSeats : 0.0f);
    for (const AthletePresenter* athlete : cast.Athletes()) {
        const auto index = athlete ? cast.IndexOf(athlete->Owner()) : std::nullopt;
        if (!index || !onCourt.Has(athlete->Team(), athlete->Id())) continue;
        for (int frame = take.FirstFrom(segment.First); frame < take.Count(); ++frame) {
            if (take.TimeAt(frame) > segment.End) break;
            // Poses are kept in the hall's own space and have to be brought into the world before
            // they are compared with the eye.
            const Vec3 way = (cast.Hall().ToWorld(take[frame].Nodes[*index].Position) - _angle.Eye).Horizontal();
            const float distance = way.Length();
            // Only somebody on the side of the play counts. At 1.5 metres the eye goes to 1.9 +
            // 1.5 * 0.8 = 3.1, from where the picture's lower edge just passes over his head.
            if (distance < CloseToTheLens && Vec3::Dot(way, view) > 0.0f)
                height = std::max(height, HeadHeight + distance * LowerEdge);
        }
    }
    _angle.Eye = ReplayAngles::Inside(_angle.Eye.WithY(height));
}

// Frames the moment of contact and asks whether the hitter's body and the ball lie between the
// left and right edges; height is not tested.
bool ReplayShot::Fits(const ReplaySegment& segment, const ReplayCast& cast) const {
    const engine::Node* const hitter = segment.Hitter;
    const auto index = hitter ? cast.IndexOf(*hitter) : std::nullopt;
    // After a serve, or for somebody who was not recorded, there is nobody to cut off.
    if (!index) return true;
    const Take& take = *segment.Source;
    const int frame = std::min(take.FirstFrom(segment.ContactAt), take.Count() - 1);
    const Vec3 local = take[frame].Nodes[*index].Position;
    const Vec3 feet = hitter->Parent() ? hitter->Parent()->ToWorld(local) : local;

    const Vec3 contact = segment.Contact;
    const Vec3 towards = contact + (segment.Landing.WithY(0.4f) - contact) * (_angle.WatchesLanding ? 0.85f : 0.35f);
    const float aspect = PictureAspect();
    const ReplayFraming::Aim aim =
        ReplayFraming::Frame({.Eye = _angle.Eye,
                              .Subject = contact,
                              .LookAt = towards + (contact - towards) * 0.25f,
                              .Contact = contact,
                              .Landing = segment.Landing,
                              .Hitter = feet,
                              .Decoy = segment.Decoy ? std::optional(segment.Decoy->Position()) : std::nullopt,
                              .Fallen = {},
                              .Lens = _angle.Wide ? 44.0f : 34.0f,
                              .Aspect = aspect,
                              .StandsBack = _standsBack});

    const Vec3 right = aim.Rotation * engine::Right;
    const Vec3 chest = feet + engine::Up * 1.2f;
    // The lens is vertical, so the aspect turns it into the sideways limit: 60 degrees and 1.78
    // give 0.577 * 1.78 = 1.03 metres aside for each one ahead.
    const float edge = std::tan(engine::Radians(aim.Lens) * 0.5f) * aspect;
    for (const Vec3 point : {feet, feet + engine::Up * 1.9f, contact + engine::Up * 0.15f, chest + right * BodyReach,
                             chest - right * BodyReach}) {
        const Vec3 seen = ReplayFraming::Seen(point, _angle.Eye, aim.Rotation);
        if (seen.Z <= 0.3f || std::abs(seen.X / seen.Z) > edge) return false;
    }
    return true;
}

Vec3 ReplayShot::EyeAt(const ReplaySegment& segment, float time) const {
    Vec3 eye = _angle.Eye;
    const Vec3 view = ((segment.Contact + segment.Landing) * 0.5f - eye).Horizontal();
    // An eye straight above the play has no level direction to it, and so no sideways to drift
    // along.
    if (_angle.Name != "net-top" && engine::LengthSquared(view) >= 1e-4f) {
        const float length = segment.End - segment.First;
        const float done = length > 0.0f ? base::Clamp01((time - segment.First) / length) : 0.0f;
        // Runs from 0.4 metres on one side through the placed eye at half time to 0.4 on the
        // other.
        eye += Vec3::Cross(engine::Up, view.Normalized()) * ((done - 0.5f) * Drift);
        // The drift can carry the eye past the bounds that its placing kept, so they are applied
        // again.
        eye = ReplayAngles::Inside(eye);
    }
    return MobileVenue::Local() ? LocalGym::Inside(eye) : eye;
}

} // namespace presentation
