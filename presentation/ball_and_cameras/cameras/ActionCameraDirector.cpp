/*
 * Turns what a rally asks for into moves of one camera. Update lets Direct ask for a plan; that
 * plan leads to the server, to a new framing or to nothing, and Go starts the glide. _place is
 * where the camera is heading, while _glide knows where it is now, so pictures are judged by the
 * destination. Everything is reckoned from the user's side, and only the returned shot is turned
 * into the world.
 */
#include "presentation/ball_and_cameras/cameras/ActionCameraDirector.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "presentation/ball_and_cameras/cameras/LiveCameraDirector.h"

namespace presentation {

using Tuning = ActionCameraTuning;
using base::Clamp;
using engine::Vec3;

namespace {

bool AreNear(const CameraShot& a, const CameraShot& b, float position, float look, float lens) {
    return Vec3::Distance(a.Position, b.Position) <= position && Vec3::Distance(a.LookAt, b.LookAt) <= look &&
           std::abs(a.Lens - b.Lens) <= lens;
}

} // namespace

CameraShot ActionCameraDirector::Update(const gameplay::MatchSimulation& match, gameplay::TeamSide user, float dt,
                                        bool hold, const SafePicture& picture) {
    const RallyView rally(match, user);
    // The first update snaps into place even in a pause or a hold, since neither is asked about
    // here.
    if (!_started) {
        _started = true;
        Direct(rally, picture, true);
    } else if (dt > 0.0f) {
        _dt = dt;
        _sinceMove += dt;
        // A hold stops only new decisions; a glide that has begun still steps on below.
        if (!hold) {
            // What a hold kept the camera from is decided afterwards.
            if (_held) _beat = NoBeat;
            Direct(rally, picture, false);
        }
        _held = hold;
        _glide.Step(dt);
    }
    return rally.Turn(_follow.Follow(rally, _glide.Shot(), dt, hold, picture));
}

// _place and _glide keep their old values. With _started cleared, the next Update snaps and
// replaces them as soon as there is a plan.
void ActionCameraDirector::Reset() {
    _started = _held = _onOurAttack = false;
    _beat = _setBeat = NoBeat;
    _deadFrom = -1.0f;
    _spikeHitter.reset();
    _follow.Reset();
}

CameraShot ActionCameraDirector::Arrive(const gameplay::MatchSimulation& match, gameplay::TeamSide user) {
    _glide.Snap(_place.Shot);
    return RallyView(match, user).Turn(_place.Shot);
}

float ActionCameraDirector::DestinationYaw() const {
    if (At() == Home::Serve) return 0.0f;
    const Vec3 view = _place.Shot.LookAt - _place.Shot.Position;
    return engine::Degrees(std::atan2(view.X, view.Z));
}

void ActionCameraDirector::Direct(const RallyView& rally, const SafePicture& picture, bool snap) {
    constexpr float Rest = 0.35f;
    _framing.Clear();
    _fits = false;
    Remember(rally);
    const int before = _beat;
    Decision plan = Decide(rally, picture, snap);
    if (!plan) return;

    _beat = plan->Beat;
    // A snap never counts as the same situation, so neither the rest after a move nor a picture
    // that still holds can stop it.
    plan->IsSame = _beat == before && !snap;
    if (plan->IsSame && _sinceMove < Rest) return;
    if (plan->IsServe) {
        GoToServer(rally, *plan, snap);
        return;
    }
    if (plan->IsSame) {
        // Within one situation the camera moves again only for a subject that has left the
        // picture, and never from the serve's view. Keeps then makes Reframe start from the
        // present pose instead of the planned one.
        if (!plan->HasSubject || At() == Home::Serve || Holds(_framing.Group, 0.0f, picture)) return;
        plan->Keeps = true;
    }
    Reframe(rally, *plan, picture, snap);
}

void ActionCameraDirector::GoToServer(const RallyView& rally, const Plan& plan, bool snap) {
    const CameraShot shot = LiveCameraDirector::Serve(rally);
    const bool isThere = At() == Home::Serve && !snap;
    const bool isOnItsWay = _glide.Moving() && rally.Match.Phase() != gameplay::MatchPhase::ServeAim;
    // On its way before the aiming, the camera does not chase a server who moves. Later it follows
    // once the shot is off by more than 0.3 m, 0.5 m at the look point or 1 degree of lens.
    if (isThere && (isOnItsWay || AreNear(shot, _place.Shot, 0.3f, 0.5f, 1.0f))) return;
    Go(rally, plan, {Home::Serve, {.Depth = Pose().Depth, .Lean = Pose().Lean}, shot}, snap);
}

/// The picture stays as long as it shows everybody who matters. Else the camera goes to a pose that does; where there
/// is none, it leaves the poses and turns and opens until they fit.
void ActionCameraDirector::Reframe(const RallyView& rally, const Plan& plan, const SafePicture& picture, bool snap) {
    // A framing that could be kept.
    const bool hasFraming = !snap && At() != Home::Serve;
    ActionPose pose = plan.Pose;
    bool found = _fits;
    if (plan.Keeps) {
        pose = Pose();
        if (hasFraming) {
            // An opened place is always searched again, so it can return to a plain pose once one
            // fits.
            if (!_place.Opened && Holds(_framing.Group, std::min(Tuning::Trigger, _framing.Around), picture)) return;
            pose.Depth = std::min(pose.Depth, 1.0f);
        } else {
            pose.Depth = plan.Pose.Depth;
            pose.Lean = 0.0f;
        }
        found = _framing.Search(pose, 1.0f, picture);
    } else {
        if (!found) {
            // This limits only where the search starts; the search itself may lean as far as
            // MaxLean.
            pose.Lean = Clamp(pose.Lean, -Tuning::MaxSide, Tuning::MaxSide);
            found = _framing.Search(pose, plan.Deepest, picture);
        }
        if (hasFraming && !_place.Opened && IsSmallChange(pose) && Holds(_framing.Group, Tuning::Trigger, picture) &&
            Holds(_framing.Context, 0.0f, picture))
            return;
    }

    Place place{pose.Depth >= 0.75f ? Home::Deep : Home::Net, pose, pose.Shot()};
    // A failed search alone does not open the shot: subjects that are in the picture without any
    // margin are good enough.
    if (plan.HasSubject && !found && !ShotPicture(place.Shot, picture).Holds(_framing.Group, 0.0f)) {
        place.Opened = true;
        place.Shot = CameraFraming::Applied(place.Shot, CameraFraming::Solve(place.Shot, _framing.Group, picture));
    }
    // The new pose is taken over, but the old shot stays, so that a few centimetres do not restart
    // the glide.
    if (hasFraming && AreNear(place.Shot, _place.Shot, 0.05f, 0.05f, 0.5f)) {
        place.Shot = _place.Shot;
        _place = place;
        return;
    }
    Go(rally, plan, place, snap);
}

// The pivot counts only from an orbit of 1 degree on, because a smaller one hardly turns around
// it.
bool ActionCameraDirector::IsSmallChange(const ActionPose& pose) const {
    const ActionPose& now = Pose();
    return std::abs(pose.Depth - now.Depth) < 0.06f && std::abs(pose.Lean - now.Lean) < 0.25f &&
           std::abs(pose.Orbit - now.Orbit) < 3.0f && std::abs(pose.Rise - now.Rise) < 0.2f &&
           std::abs(pose.Look - now.Look) < 0.3f && std::abs(pose.Zoom - now.Zoom) < 1.0f &&
           (std::abs(pose.Orbit) < 1.0f || Vec3::Distance(pose.Pivot, now.Pivot) < 1.0f);
}

void ActionCameraDirector::Go(const RallyView& rally, const Plan& plan, const Place& place, bool snap) {
    if (snap) {
        _glide.Snap(place.Shot);
        _place = place;
        return;
    }
    // The name, the haste and the orbit to travel all compare with the old _place, so it may be
    // replaced only at the end.
    _lastMove = NameOf(rally, plan, place);
    ++_moves;
    // Into or out of the serve's view, a lead of 1.7 s gives 1.53 s, and one of 1 s is raised to
    // 1.4 s.
    float seconds = Clamp(plan.Lead * Tuning::LeadShare, Tuning::ServeMove, Tuning::ServeMove + 0.3f);
    if (place.At != Home::Serve && At() != Home::Serve) {
        const float haste = plan.IsOurAttack                        ? Tuning::OurSpikeHaste
                            : plan.ShowsOptions && !_glide.Moving() ? Tuning::ChoiceHaste
                                                                    : 1.0f;
        const ActionMove move{_glide.Shot(), place.Shot, place.Pose.Orbit - Pose().Orbit, place.Pose.Pivot};
        seconds = move.Seconds(plan.Lead, haste);
    }
    _glide.To(place.Shot, seconds, Tuning::MaxAimPush, Tuning::MaxBodyPush);
    _sinceMove = 0.0f;
    _place = place;
}

std::string ActionCameraDirector::NameOf(const RallyView& rally, const Plan& plan, const Place& place) const {
    // Both lists are indexed by enum values, so their order has to follow Home and the contact
    // kinds.
    constexpr std::string_view Homes[] = {"Net", "Deep", "Serve"};
    constexpr std::string_view Kinds[] = {"Serve",  "Receive", "Dig",      "Set",        "EmergencySet",
                                          "Attack", "Tip",     "FreeBall", "SafeReturn", "Block"};
    std::string name;
    if (place.At != At())
        name.append(Homes[static_cast<int>(At())]).append(">").append(Homes[static_cast<int>(place.At)]);
    else
        name = plan.IsSame ? "guard" : "slide";
    if (const gameplay::PlannedContact* contact = rally.Contact())
        name.append(rally.IsOurs(*contact) ? ":our" : ":their").append(Kinds[static_cast<int>(contact->Kind)]);
    else
        name.append(":none");
    if (place.Opened) name.append("+open");
    if (std::abs(place.Pose.Orbit - Pose().Orbit) > 1.0f) name.append("+swing");
    return name;
}

} // namespace presentation
