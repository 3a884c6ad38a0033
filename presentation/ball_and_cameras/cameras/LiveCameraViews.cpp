// Where the live camera wants to stand. All shots are seen from the user's side.

#include <algorithm>

#include "presentation/ball_and_cameras/cameras/LiveCameraDirector.h"

namespace presentation {

using base::Clamp;
using base::Clamp01;
using base::Lerp;
using engine::Vec3;
using gameplay::ContactKind;

namespace {

// Each shot gives the position, the point looked at and the lens. The user's half has negative Z,
// so the cameras stand behind it and look towards the net.
constexpr CameraShot Base{{0.0f, 8.2f, -17.8f}, {0.0f, 0.0f, 4.4f}, 64.0f};
constexpr CameraShot Still{{0.0f, 8.6f, -18.0f}, {0.0f, 0.0f, -2.2f}, 60.0f};
constexpr CameraShot StillWide{{0.0f, 10.6f, -16.9f}, {0.0f, 0.0f, 2.8f}, 73.0f};
constexpr CameraShot StillClose{{0.0f, 5.0f, -15.8f}, {0.0f, 0.0f, 5.2f}, 56.0f};

bool IsStrike(ContactKind kind) { return kind == ContactKind::Attack || kind == ContactKind::Tip; }

/// -1 when the server is on his way to the right, so that the camera looks past his other shoulder.
float Shoulder(float x) { return x > 0.0f ? -1.0f : 1.0f; }

} // namespace

CameraShot LiveCameraDirector::StillFor(StillView view) {
    switch (view) {
        case StillView::Wide:
            return StillWide;
        case StillView::Close:
        // The action view rests in the close shot; Mixed falls through to the standard one.
        case StillView::Action:
            return StillClose;
        default:
            return Still;
    }
}

CameraShot LiveCameraDirector::Serve(const RallyView& rally) {
    if (!rally.UserServes()) return {{0.0f, 9.6f, -19.6f}, {0.0f, 0.0f, 6.0f}, 64.0f};
    const gameplay::Athlete& server = rally.Server(rally.User);
    const Vec3 place = rally.Turn(server.Position());
    // Turned to the user's side like the place. With the server at X = 2 and his target on the
    // right, the camera stands at 1.1 and looks at 0.4, past his left.
    const float side = Shoulder(rally.Turn(server.Target()).X);
    return {place + Vec3{0.9f * side, 2.2f, -4.6f}, {place.X + 1.6f * side, 1.2f, 4.0f}, 69.0f};
}

CameraShot LiveCameraDirector::Choose(const RallyView& rally, LiveCameraMotion motion) const {
    if (motion == LiveCameraMotion::Static) return StillFor(View);
    if (motion == LiveCameraMotion::Gentle) {
        const Vec3 ball = rally.Ball();
        const float x = Clamp(ball.X, -9.0f, 9.0f);
        // A switch, not a slope: beyond the net the camera wants to be 0.9 m higher at once, and
        // the springs in Follow soften the step.
        const float far = ball.Z > 0.4f && rally.InPlay() ? 1.0f : 0.0f;
        return {{0.1f * x, 8.2f + 0.9f * far, -17.8f}, {0.2f * x, 0.0f, 4.4f + 1.2f * far}, 64.0f};
    }

    const bool isClose = Closeness > 0.0f;
    CameraShot shot;
    if (rally.Serving())
        shot = isClose || rally.UserServes() ? Serve(rally) : Base;
    else if (rally.InPlay())
        shot = RallyShot(rally);
    else
        shot = isClose ? CameraShot{{0.0f, 8.0f, -17.4f}, {0.0f, 0.4f, 4.4f}, 62.0f} : Base;
    // The close shot is mixed in by degrees: at a Closeness of 0.5 the camera is halfway there.
    return isClose ? CameraShot::Lerp(shot, Close(rally), Clamp01(Closeness)) : shot;
}

CameraShot LiveCameraDirector::RallyShot(const RallyView& rally) const {
    const Vec3 ball = rally.Ball();
    const float x = Clamp(ball.X, -9.0f, 9.0f);
    const gameplay::PlannedContact* contact = rally.Contact();
    CameraShot shot{{0.12f * x, 9.6f, -17.6f}, {0.3f * x, 0.0f, 6.4f}, 64.0f};
    // A planned contact decides whose ball it is, even while the ball is still across the net;
    // without one, its place does.
    if (contact ? rally.IsOurs(*contact) : ball.Z <= 0.4f) {
        // How far the camera comes in. For a set, 0.6 gives a height of 7.6 m and a lens of 59.2
        // degrees.
        const float near = !contact                            ? 0.3f
                           : IsStrike(contact->Kind)           ? 1.0f
                           : contact->Kind == ContactKind::Set ? 0.6f
                                                               : 0.3f;
        shot = {{0.25f * x, Lerp(8.2f, 7.2f, near), Lerp(-17.8f, -15.6f, near)},
                {0.45f * x, 0.0f, Lerp(4.2f, 5.5f, near)},
                Lerp(64.0f, 56.0f, near)};
    }
    if (Closeness > 0.0f) return shot;

    // From afar, the camera only rises and nods with the rally.
    const float share = Clamp01(Reaction);
    // Sideways place, distance and lens remain those of Base. For our strike and a Reaction of
    // 0.6, the height goes from 8.2 to 7.6 m; a Reaction of 0 leaves Base as it is.
    CameraShot nod = Base;
    nod.Position.Y = Lerp(Base.Position.Y, shot.Position.Y, share);
    nod.LookAt.Y = Lerp(Base.LookAt.Y, shot.LookAt.Y, share);
    nod.LookAt.Z = Lerp(Base.LookAt.Z, shot.LookAt.Z, share);
    return nod;
}

CameraShot LiveCameraDirector::Close(const RallyView& rally) {
    if (rally.Serving()) {
        const Vec3 server = rally.Turn(rally.Server(rally.Match.Rules().ServingTeam()).Position());
        // Here the server may be an opponent; the camera then stays on the user's side and shifts
        // with him by a quarter of his X.
        if (!rally.UserServes()) return {{0.25f * server.X, 6.4f, -15.5f}, {0.55f * server.X, 0.6f, 5.5f}, 60.0f};
        const float side = Shoulder(server.X);
        return {server + Vec3{0.8f * side, 2.0f, -3.9f}, {server.X + 1.4f * side, 1.2f, 3.0f}, 71.0f};
    }

    const gameplay::PlannedContact* contact = rally.Contact();
    Vec3 ball = rally.Ball();
    // Looks ahead: with the ball at X = 0 and the contact at X = 4, the shot is built around 2.4.
    if (contact) ball = Vec3::Lerp(ball, rally.Turn(contact->Point), 0.6f);
    const float x = Clamp(ball.X, -4.5f, 4.5f), z = Clamp(ball.Z, -9.0f, 9.0f);
    if (!rally.InPlay()) return {{0.3f * x, 6.6f, -15.5f}, {0.5f * x, 0.8f, Clamp(z, -4.0f, 4.0f)}, 58.0f};
    if (z > 0.0f) return {{0.3f * x, 8.8f, -14.5f}, {0.6f * x, 0.6f, 0.75f * z + 1.0f}, 58.0f};
    // Our own strike gets a lower camera, a wider lens and a look point further ahead.
    const bool weAttack = contact && rally.IsOurs(*contact) && IsStrike(contact->Kind);
    // The camera keeps 10.5 m behind the ball, but not beyond -17: a ball at -4 gives -14.5, one
    // at -9 would give -19.5 and is held.
    return {{0.45f * x, weAttack ? 5.6f : 6.2f, std::max(z - 10.5f, -17.0f)},
            {0.7f * x, 0.8f, z + (weAttack ? 5.5f : 3.2f)},
            weAttack ? 67.0f : 63.0f};
}

CameraShot LiveCameraDirector::HeroShot(float now) const {
    const float share = _hero.Time.Share(now);
    const float side = _hero.Scorer == gameplay::TeamSide::Far ? 1.0f : -1.0f;
    const float away = (_hero.AtNet ? 5.4f : -5.2f) + 1.1f * share;
    // Steps off towards the middle of the court, from 2.1 m at the start to 1.6 m at the end,
    // while the camera sinks and the lens narrows from 54 to 50 degrees.
    const float beside = (2.1f - 0.5f * share) * (_hero.Place.X > 0.0f ? -1.0f : 1.0f);
    return {{Clamp(_hero.Place.X + beside, -6.5f, 6.5f), 2.5f - 0.35f * share, _hero.Place.Z + side * away},
            _hero.Place + Vec3{0.0f, 1.45f, 0.0f},
            54.0f - 4.0f * share};
}

CameraShot LiveCameraDirector::Tension(const CameraShot& shot, const RallyView& rally, LiveCameraMotion motion) {
    const bool serving = rally.Serving();
    // Noted before the early return and for every style, so the time runs from the start of the
    // serve even if the style changes during it.
    if (serving && !_serving) _serveSince = rally.Now();
    _serving = serving;
    const gameplay::MatchRules& rules = rally.Match.Rules();
    if (motion == LiveCameraMotion::Static || !serving ||
        !(rules.IsMatchPoint(gameplay::TeamSide::Near) || rules.IsMatchPoint(gameplay::TeamSide::Far)))
        return shot;

    // Either side's match point counts. After 0.6 s the share is a half: 5% of the way to the look
    // point and 1.25 degrees less lens; after 1.2 s it is 10% and 2.5 degrees.
    const float share = engine::Smoothstep((rally.Now() - _serveSince) / 1.2f);
    CameraShot closer = shot;
    closer.Position = Vec3::Lerp(shot.Position, shot.LookAt, 0.1f * share);
    closer.Lens -= 2.5f * share;
    return closer;
}

} // namespace presentation
