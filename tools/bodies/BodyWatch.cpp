/*
 * Holds a drawn athlete against the simulated one, frame by frame, and gathers the differences in
 * a Gauge. Frame first notes a change of motion, then checks the ball, feet, joints, net and
 * place, and the skin on request; a value beyond its limit also goes to Tell. Expect has to name a
 * touch ahead of its time, since MeetBall compares the frames on both sides of it. The checks of
 * feet, joints and touch carry state from one frame to the next.
 */
#include "tools/bodies/BodyWatch.h"

#include <cmath>

#include "base/EnumNames.h"
#include "base/Format.h"
#include "presentation/body/SkinnedContactSurface.h"
#include "presentation/imported_athlete/MotionChoice.h"
#include "presentation/imported_athlete/limbs/BodyMeasure.h"

using namespace engine;
using namespace presentation;
using Action = gameplay::AthleteActionKind;

namespace {

constexpr float BallRadius = gameplay::CourtGeometry::BallRadius;
/// The ball is drawn larger than it is, and a blow meets it there.
constexpr float StruckRadius = 0.168f;
/// An ankle that is higher over its place on the floor has left it.
constexpr float OverFloor = 0.02f;

std::vector<SkinnedMeshRenderer*> SkinsOf(const AthletePresenter& athlete) {
    auto skins = athlete.Owner().GetAllBelow<SkinnedMeshRenderer>();
    std::erase_if(skins, [](const auto* skin) { return !skin->IsEnabled() || !skin->Mesh; });
    return skins;
}

/// The skin and clothes of a body as they lie now.
std::vector<MeshData> Baked(const AthletePresenter& athlete) {
    std::vector<MeshData> baked;
    for (const SkinnedMeshRenderer* skin : SkinsOf(athlete)) {
        // Starts from the whole mesh, because DistanceTo reads the triangles as well as the
        // positions.
        MeshData pose = skin->Mesh->Data();
        skin->Bake(pose);
        // In world space the points can be compared directly with a contact's position and with
        // the floor at height 0.
        for (Vec3& position : pose.Positions) position = skin->Owner().ToWorld(position);
        baked.push_back(std::move(pose));
    }
    return baked;
}

// Returns 1e9 if no triangle has its first corner within 0.6 of the ball. The distance is to the
// ball's centre; the caller takes off the radius.
float DistanceTo(Vec3 ball, const std::vector<MeshData>& body) {
    float nearest = 1e9f;
    for (const MeshData& part : body)
        for (const auto& triangles : part.SubMeshes)
            for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
                const auto at = [&](std::size_t corner) { return part.Positions[triangles[i + corner]]; };
                if (Vec3::Distance(at(0), ball) > 0.6f) continue;
                nearest = std::min(
                    nearest, Vec3::Distance(ball, SkinnedContactSurface::ClosestPoint(ball, at(0), at(1), at(2))));
            }
    return nearest;
}

} // namespace

// Tells whether quick or airborne movement is to be expected, in which case Feet ignores the feet
// and Pops allows twice the jerk. It needs a body, as Tell does; Frame returns early without one.
bool BodyWatch::IsWild() const {
    const gameplay::AthleteAction& action = _athlete.Action();
    const ImportedMotion motion = _drawn.Body()->Motion();
    return _athlete.IsAirborne() || motion == ImportedMotion::Block || MotionChoice::IsRunInClip(motion) ||
           _drawn.Pose() == AthletePose::Dive || _drawn.Pose() == AthletePose::GetUp ||
           (action.IsProtected() && action.Kind() != Action::Receive && action.Kind() != Action::Set);
}

void BodyWatch::Tell(const char* fault, float size, std::string_view detail) const {
    if (!Tells) return;
    const gameplay::AthleteAction& action = _athlete.Action();
    std::printf("  %s\n", base::Format("{0} {1} m: {2} at {3} plays {4}, {5} {6} {7}", fault, size, _drawn.Id(), _time,
                                       NameOf(_drawn.Body()->Motion()), action.Kind(), action.Elapsed, detail)
                              .c_str());
}

void BodyWatch::Frame(float time, bool skin) {
    _time = time;
    if (!_drawn.Body()) {
        _gauge.Count("frames of another figure");
        return;
    }
    // The motion is empty at first, so the first frame counts as a change and leaves no motion
    // before it. This runs ahead of Pops, which reports both the time since the change and the
    // earlier motion.
    if (const ImportedMotion motion = _drawn.Body()->Motion(); _motion != motion) {
        _motionBefore = std::exchange(_motion, motion);
        _changedAt = _time;
        if (TellsMotions)
            std::printf("  %s\n", base::Format("{0} at {1}: {2}", _drawn.Id(), _time, NameOf(motion)).c_str());
    }
    if (_touch) MeetBall(time);
    Feet();
    Pops();
    Net();
    Place();
    if (skin) Skin();
}

/// The frame counts that is nearest to the touch: a moment later the hand has already followed through.
void BodyWatch::MeetBall(float time) {
    using enum gameplay::ContactKind;
    const gameplay::ContactRecord& record = _touch->Record;
    const bool struck = record.Kind == Attack || record.Kind == Serve;
    // Negative when the skin lies inside the ball; the size of the gap counts, whichever way it
    // goes.
    const float gap = DistanceTo(record.Position, Baked(_drawn)) - (struck ? StruckRadius : BallRadius);
    // Until the touch is due, each frame overwrites the last, so that the nearest one before it
    // remains.
    if (time < _touch->At) {
        _touch->Gap = gap;
        _touch->Early = _touch->At - time;
        return;
    }
    // Of two frames that are as near, one shows the touch.
    constexpr float AsNear = 1e-4f;
    // Positive if this frame is further from the touch than the one before it. With frames 0.004
    // before and 0.012 after, it is 0.008 and the stored gap counts. If no frame came before,
    // Early is still 1, so this frame's gap is used.
    const float later = time - _touch->At - _touch->Early;
    const float nearest = std::abs(later) < AsNear ? std::min(std::abs(_touch->Gap), std::abs(gap))
                                                   : std::abs(later > 0.0f ? _touch->Gap : gap);
    _gauge.Add("touch " + std::string(base::NameOf(record.Kind)), nearest);
    if (nearest > 0.05f) Tell("misses the ball by", nearest, base::NameOf(record.Kind));
    _touch.reset();
}

void BodyWatch::Feet() {
    const ImportedBody& body = _drawn.Body()->Body();
    for (const bool left : {true, false}) {
        const Vec3 ankle = body.Foot(left).Position();
        FootTrack& track = _feet[left ? 0 : 1];
        // Moves the oldest place to the end, where it is overwritten, so the places run from
        // oldest to newest.
        std::rotate(track.Ankle.begin(), track.Ankle.begin() + 1, track.Ankle.end());
        track.Ankle.back() = ankle;
        const bool stands = ankle.Y < body.AnkleHeight() + OverFloor && !IsWild();
        track.Frames = stands ? track.Frames + 1 : 0;
        // Only four standing frames in a row count, and one that fails starts the count again. The
        // step measured is the middle one, with a standing frame on either side.
        if (track.Frames < std::ssize(track.Ankle)) continue;
        // It neither comes down any more nor leaves already.
        const float slide = Vec3::HorizontalDistance(track.Ankle[1], track.Ankle[2]);
        _gauge.Add("planted foot slides", slide);
        _gauge.Add("slides in " + std::string(NameOf(_drawn.Body()->Motion())), slide);
        if (slide > 0.03f) Tell("slides", slide);
    }
}

void BodyWatch::Skin() {
    float lowest = 1e9f;
    for (const MeshData& part : Baked(_drawn))
        for (const Vec3& position : part.Positions) lowest = std::min(lowest, position.Y);
    // A lowest point at -0.02 gives 0.02; one above the floor gives 0.
    _gauge.Add("skin under the floor", std::max(0.0f, -lowest));
    // A defender hops before an attack.
    const ImportedMotion motion = _drawn.Body()->Motion();
    if (!MotionChoice::IsRest(motion) || motion == ImportedMotion::Ready) return;
    _gauge.Add("soles over the floor", std::max(0.0f, lowest));
    if (lowest > 0.03f) Tell("floats", lowest);
}

// Finds joints that jerk: not those that move fast, but those whose step differs from their step
// in the frame before. A joint that moves 0.02 and then 0.15 the same way gives 0.13, which is too
// much at rest but allowed in a jump.
void BodyWatch::Pops() {
    const ImportedBody& body = _drawn.Body()->Body();
    Joints joints(HumanBoneCount);
    // Places are taken from the hips and in the root's directions, so walking or turning as a
    // whole is no jerk. A bone that the body lacks keeps the same value and never moves.
    for (std::size_t i = 0; i < joints.size(); ++i)
        if (const Node* bone = body.Bone(static_cast<HumanBone>(i)))
            joints[i] = body.Root.DirectionToLocal(bone->Position() - body.Hips.Position());
    Joints steps(joints.size());
    float most = 0.0f;
    std::size_t where = 0;
    // Empty in the first frame, so nothing is compared; the second yields the first steps and the
    // third the first jerk.
    for (std::size_t i = 0; i < _joints.size(); ++i) {
        steps[i] = joints[i] - _joints[i];
        const float jerk = _steps.empty() ? 0.0f : Vec3::Distance(steps[i], _steps[i]);
        // Has to be asked before the maximum is raised.
        if (jerk > most) where = i;
        most = std::max(most, jerk);
    }
    if (!_steps.empty()) {
        _gauge.Add(IsWild() ? "pops in jumps, strikes, falls" : "pops else", most);
        if (most > (IsWild() ? 0.2f : 0.1f)) {
            _gauge.Count("pop in " + std::string(NameOf(_drawn.Body()->Motion())));
            Tell("pops", most,
                 base::Format("{0}, {1} s after {2}", NameInFiles(static_cast<HumanBone>(where)), _time - _changedAt,
                              NameOf(_motionBefore.value_or(*_motion))));
        }
    }
    // Read before the joints are replaced. After the first frame the steps stay empty, or the next
    // real step would be compared with zeros.
    const bool known = !_joints.empty();
    _joints = std::move(joints);
    _steps = known ? std::move(steps) : Joints{};
}

// Checked only during a protected set or receive. Height is left out of the distance.
void BodyWatch::Place() {
    const gameplay::AthleteActionKind action = _athlete.Action().Kind();
    const bool touches = _athlete.Action().IsProtected() && (action == Action::Set || action == Action::Receive);
    if (!touches) return;
    const float off = Vec3::HorizontalDistance(_drawn.Owner().Position(), _athlete.Position());
    _gauge.Add("drawn beside his place", off);
    if (off > 0.5f) Tell("stands beside his place", off);
}

void BodyWatch::Net() {
    if (!_drawn.Body()->Net().IntrusionLeft()) return;
    const ImportedBody& body = _drawn.Body()->Body();
    const NetRoom net{-gameplay::SignZ(_drawn.Team()), gameplay::CourtGeometry().NetHeight()};
    // The deepest part counts; the legs join in only while he is in the air.
    float deep = std::max(BodyMeasure::Trunk(body, net), BodyMeasure::Arms(body, net));
    if (_athlete.IsAirborne())
        deep = std::max({deep, BodyMeasure::Leg(body, true, net), BodyMeasure::Leg(body, false, net)});
    _gauge.Add("into the net", std::max(0.0f, deep));
    if (deep > 0.1f) Tell("is in the net by", deep);
}
