/*
 * Judges one save at a time: has the recorder keep its clip, works out where the bones of the
 * athletes on court were, and looks for overlapping bodies and then for a camera place with a free
 * view. The first step that fails ends the work and leaves its reason in the verdict. The bodies
 * are read once and serve both the overlap check and each camera try. The verdict is held until a
 * save with another number is judged or it is dropped.
 */
#include "presentation/ball_and_cameras/replays/SaveJudge.h"

#include "base/EnumNames.h"
#include "base/Format.h"
#include "presentation/athletes/AthletePresenter.h"
#include "presentation/ball_and_cameras/replays/ReplayCast.h"
#include "presentation/ball_and_cameras/replays/ReplayRecorder.h"

using engine::Matrix4;
using engine::Node;
using engine::Vec3;

namespace presentation {
namespace {

/// Metres by which bodies may lie in each other.
constexpr float OverlapAllowed = 0.04f;
/// Metres that the view of the athlete needs on every side.
constexpr float SightNeeded = 0.7f;
// In seconds; a clip that is shorter is turned down with `Rejection::Sight`.
constexpr float ShortestClip = 0.6f;

/// Where recorded nodes were in the world, without moving any.
class RecordedPose {
public:
    explicit RecordedPose(const ReplayCast& cast)
        : _cast(cast), _places(cast.NodeCount()), _known(cast.NodeCount(), 0), _parents(cast.NodeCount()) {
        // Parents are looked up once here, so that no frame needs a search. A node whose parent is
        // not recorded keeps an empty entry.
        for (std::size_t i = 0; i < _parents.size(); ++i) {
            const Node* const parent = cast.Nodes()[i] ? cast.Nodes()[i]->Parent() : nullptr;
            if (parent) _parents[i] = cast.IndexOf(*parent);
        }
    }

    // Has to come before the first `Of`: `_known` and `_stamp` both start at 0, so every node
    // would otherwise count as worked out. Raising the stamp makes all places of the last frame
    // stale without clearing them. The frame is not copied and must outlive the calls of `Of`.
    void Read(std::span<const Take::Place> frame) {
        _frame = frame;
        ++_stamp;
    }

    // Works out the parents first and stores each result, so a chain shared by several bones is
    // multiplied only once per frame.
    const Matrix4& Of(std::size_t node) {
        if (_known[node] == _stamp) return _places[node];
        const Node& live = *_cast.Nodes()[node];
        const Matrix4 local = Matrix4::Place(_frame[node].Position, _frame[node].Rotation, live.LocalScale());
        // A parent that is not recorded is taken where it stands now. Without any parent, the
        // node's own placement is already its place in the world.
        const Matrix4 outer = _parents[node]  ? Of(*_parents[node])
                              : live.Parent() ? live.Parent()->LocalToWorld()
                                              : Matrix4::Identity;
        _known[node] = _stamp;
        return _places[node] = outer * local;
    }

private:
    const ReplayCast& _cast;
    std::span<const Take::Place> _frame;
    std::vector<Matrix4> _places;
    /// The frame for which a place was worked out.
    std::vector<int> _known;
    std::vector<std::optional<std::size_t>> _parents;
    int _stamp = 0;
};

using BoneNodes = std::array<std::size_t, SaveBodies::Bones.size()>;

/// The recorded bones of an athlete; none when he lacks one.
std::optional<BoneNodes> BonesOf(const AthletePresenter& athlete, const ReplayCast& cast) {
    BoneNodes found{};
    for (std::size_t i = 0; i < found.size(); ++i) {
        const engine::HumanBone bone = SaveBodies::Bones[i];
        const Node* node = athlete.Bone(bone);
        // A skeleton without a chest bone uses its spine instead.
        if (!node && bone == engine::HumanBone::Chest) node = athlete.Bone(engine::HumanBone::Spine);
        const auto index = node ? cast.IndexOf(*node) : std::nullopt;
        if (!index) return std::nullopt;
        found[i] = *index;
    }
    return found;
}

} // namespace

std::string SaveJudge::Verdict::ToString() const {
    char metres[48];
    std::snprintf(metres, sizeof metres, "overlap %.3f m, sight %.2f m", static_cast<double>(Overlap.Metres),
                  static_cast<double>(Sight.Metres));
    return base::Format("{0}: {1}, {2} ({3}; {4}), {5}", Save, Why, metres, Overlap.Between, Sight.Between,
                        Shot.Angle());
}

const SaveJudge::Verdict& SaveJudge::Judge(const SaveMoment& save, const CourtCast& onCourt) {
    // Only the number is compared, so a different `onCourt` alone brings no new verdict. The
    // returned reference holds until another save is judged or `Reconsider` is called.
    if (!_verdict || _verdict->Save.Number != save.Number) _verdict = Consider(save, onCourt);
    return *_verdict;
}

SaveJudge::Verdict SaveJudge::Consider(const SaveMoment& save, const CourtCast& onCourt) {
    Verdict verdict{.Save = save, .Why = Rejection::NoClip};
    const Take& clip = _recorder.Clip();
    if (!_recorder.KeepClip(save)) return verdict;

    const SaveBodies bodies = ReadBodies(save, onCourt);
    verdict.Overlap = SaveChecks::Overlap(bodies, save.IsKnockdown());
    // Set before the test to the reason that its failure would have, so that each early return
    // carries the right one.
    verdict.Why = Rejection::Collision;
    if (verdict.Overlap.Metres > OverlapAllowed) return verdict;

    verdict.Why = Rejection::Sight;
    const float first = clip.FirstTime(), last = clip.LastTime();
    // A clip from 10.0 to 10.5 s is too short, and a save at 12.0 s lies outside one that ends at
    // 11.8 s.
    if (last - first < ShortestClip || save.At < first || save.At > last) return verdict;
    ReplaySegment& segment = verdict.Segment;
    segment.Shows = ReplaySegment::Content::Save;
    segment.Source = &clip;
    segment.First = first;
    segment.End = last;
    segment.Contact = save.Position;
    segment.ContactAt = save.At;
    segment.Lead = save.Lead();
    // For a knock-down this is the place of the hit, brought to a height of 0.3 m; otherwise it is
    // the ball in the clip's last frame.
    segment.Landing = save.IsKnockdown() ? save.Position.WithY(0.3f) : clip.BallAt(clip.Count() - 1);
    segment.Hitter = _cast.Athlete(save.Team, save.Athlete);
    if (save.IsKnockdown()) segment.KnockedDown = {segment.Hitter, save.At};
    // Comes last, because the shots and the eye are worked out from the finished segment.
    Place(verdict, bodies);
    return verdict;
}

void SaveJudge::Place(Verdict& verdict, const SaveBodies& bodies) const {
    const SaveMoment& save = verdict.Save;
    const ReplayAngles::Rescue rescue{save.Position, save.Facing, save.Team};
    const float preferred = ReplayAngles::PreferredSaveSide(rescue);
    // Takes the first place that passes, trying both sides before the next place. When none
    // passes, `Why` stays `Sight`, and the shot and finding are those of the last try.
    for (const ReplayAngles::SaveTry& from : ReplayAngles::SaveTries) {
        for (const float side : {preferred, -preferred}) {
            verdict.Shot = ReplayShot::OfSave(verdict.Segment, _cast, rescue, side, from);
            // The frames of the bodies count from the save, the segment from the match: -0.45 with
            // a save at 12.0 becomes 11.55.
            verdict.Sight = SaveChecks::Sight(
                bodies, SightNeeded, [&](float time) { return verdict.Shot.EyeAt(verdict.Segment, save.At + time); });
            if (verdict.Sight.Metres < SightNeeded) continue;
            verdict.Why = Rejection::None;
            return;
        }
    }
}

SaveBodies SaveJudge::ReadBodies(const SaveMoment& save, const CourtCast& onCourt) const {
    SaveBodies bodies;
    std::vector<BoneNodes> bones;
    for (const AthletePresenter* athlete : _cast.Athletes()) {
        if (!athlete || !onCourt.Has(athlete->Team(), athlete->Id())) continue;
        const auto nodes = BonesOf(*athlete, _cast);
        // An athlete who lacks a bone is neither compared nor in the way. If he made the save,
        // `Digger` stays empty.
        if (!nodes) continue;
        // Taken before the push, so it is the index he is about to get. `Owners`, `bones` and the
        // `Bodies` of each frame have to keep one order.
        if (athlete->Team() == save.Team && athlete->Id() == save.Athlete) bodies.Digger = bones.size();
        bodies.Owners.push_back({athlete->Team(), athlete->Id()});
        bones.push_back(*nodes);
    }
    RecordedPose pose(_cast);
    const Take& clip = _recorder.Clip();
    for (int frame = 0; frame < clip.Count(); ++frame) {
        pose.Read(clip[frame].Nodes);
        auto& now = bodies.Frames.emplace_back();
        now.Time = clip.TimeAt(frame) - save.At;
        now.Bodies.resize(bones.size());
        for (std::size_t body = 0; body < bones.size(); ++body)
            for (std::size_t i = 0; i < bones[body].size(); ++i)
                now.Bodies[body][i] = pose.Of(bones[body][i]).Position();
    }
    return bodies;
}

} // namespace presentation
