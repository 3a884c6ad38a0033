/*
 * Turns the first animation of a model file into a table with one row for each time at which any
 * track has a key, and samples poses from it. `ReadClip` picks the channels that belong to human
 * bones, `ReadTrack` checks them and turns them to the engine's axes, and the constructor works
 * out every bone at every time. `Sample` then needs a single search and blends two rows. Hip
 * movement is kept relative to the resting height, so that figures of other sizes can use it.
 */
#include "engine/models/Clip.h"

#include "engine/models/GltfFile.h"

namespace engine {

namespace {

/// The keys on both sides of a time, and how far it has come from the first to the second.
struct Between {
    std::size_t From = 0;
    std::size_t To = 0;
    float Share = 0.0f;

    Between(const std::vector<float>& times, float time) {
        // Needs at least one time, in order. A time at or before the first key, or one that is not
        // a number, stays on the first key.
        if (!(time > times.front())) return;
        // With keys at 0, 1 and 3, time 2 lies between the second and the third with a share of
        // 0.5. `upper_bound` passes over equal times, so the division below is never by zero. From
        // the last key on, both sides are that key.
        const auto next = static_cast<std::size_t>(std::ranges::upper_bound(times, time) - times.begin());
        From = next - 1;
        To = std::min(next, times.size() - 1);
        if (To != From) Share = (time - times[From]) / (times[To] - times[From]);
    }
};

Quaternion At(const Clip::Track<Quaternion>& track, float time) {
    const Between keys(track.Times, time);
    return Quaternion::Slerp(track.Values[keys.From], track.Values[keys.To], keys.Share);
}

Vec3 At(const std::vector<Vec3>& places, const Between& keys) {
    return places[keys.From] + (places[keys.To] - places[keys.From]) * keys.Share;
}

std::vector<float> AllTimes(const std::vector<Clip::BoneTrack>& bones, const Clip::Track<Vec3>& hips) {
    std::vector<float> times = hips.Times;
    // Keeps the list from being empty, which `Between` and `Length` rely on, even for a clip
    // without tracks.
    times.push_back(0.0f);
    for (const Clip::BoneTrack& bone : bones)
        times.insert(times.end(), bone.Rotations.Times.begin(), bone.Rotations.Times.end());
    std::ranges::sort(times);
    return {times.begin(), std::unique(times.begin(), times.end())};
}

template <typename T, typename Convert>
Clip::Track<T> ReadTrack(const GltfFile& file, const tinygltf::AnimationSampler& sampler, Convert convert) {
    Clip::Track<T> track{file.Numbers(sampler.input), {}};
    for (const Vec4& value : file.Vectors(sampler.output)) track.Values.push_back(GltfFile::Mirrored(convert(value)));
    // `At` uses a place among the times to index the values, so a shorter list of values would be
    // read past its end. Cubic spline tracks, with three values for each key, are refused here
    // too.
    GltfFile::Require(
        !track.Times.empty() && track.Times.size() == track.Values.size() && std::ranges::is_sorted(track.Times),
        "has a track whose keys are not one value for each time, in order");
    return track;
}

Clip ReadClip(const GltfFile& file) {
    const tinygltf::Animation& animation = GltfFile::At(file.Content().animations, 0);
    std::vector<Clip::BoneTrack> bones;
    Clip::Track<Vec3> hips;
    Vec3 restHips = Up;
    for (const tinygltf::AnimationChannel& channel : animation.channels) {
        const tinygltf::Node& node = GltfFile::At(file.Content().nodes, channel.target_node);
        const tinygltf::AnimationSampler& sampler = GltfFile::At(animation.samplers, channel.sampler);
        const std::optional<HumanBone> bone = HumanBoneNamed(node.name);
        if (bone && channel.target_path == "rotation") {
            const auto rotation = [](Vec4 v) { return Quaternion{v.X, v.Y, v.Z, v.W}.Normalized(); };
            bones.push_back({*bone, ReadTrack<Quaternion>(file, sampler, rotation)});
        } else if (bone == HumanBone::Hips && channel.target_path == "translation") {
            hips = ReadTrack<Vec3>(file, sampler, [](Vec4 v) { return v.Xyz(); });
            restHips = GltfFile::PlacementOf(node).Position;
            // The constructor divides by this height.
            GltfFile::Require(restHips.Y > 0.0f, "has hips that do not rest above the floor");
        }
    }
    return Clip(file.Name(), bones, hips, restHips);
}

} // namespace

Clip::Clip(std::string name, const std::vector<BoneTrack>& bones, const Track<Vec3>& hips, Vec3 restHips)
    : _name(std::move(name)), _times(AllTimes(bones, hips)) {
    for (const BoneTrack& bone : bones) _bones.push_back(bone.Bone);
    _rotations.reserve(_times.size() * bones.size());
    for (const float time : _times) {
        for (const BoneTrack& bone : bones) _rotations.push_back(At(bone.Rotations, time));
        // Hips that rest at 0.9 and rise to 0.99 are kept as 0.1. `Sample` makes that 0.12 for a
        // figure whose hips rest at 1.2.
        _hips.push_back(hips.Times.empty() ? Vec3{} : (At(hips.Values, {hips.Times, time}) - restHips) / restHips.Y);
    }
}

HumanPose Clip::Sample(float time, const HumanPose& rest) const {
    const Between keys(_times, time);
    // A row holds one rotation for each of `_bones`, so the row of a time begins at its number
    // times their count.
    const Quaternion* from = _rotations.data() + keys.From * _bones.size();
    const Quaternion* to = _rotations.data() + keys.To * _bones.size();
    HumanPose pose = rest;
    for (std::size_t i = 0; i < _bones.size(); ++i)
        pose.Rotations[_bones[i]] = Quaternion::Nlerp(from[i], to[i], keys.Share);
    pose.Hips += At(_hips, keys) * rest.Hips.Y;
    return pose;
}

// All reading is done during this call, so a damaged file raises its error here and not in the
// returned function, which only hands over the clip.
Resources::Finish Clip::Read(const std::string& path, std::string bytes) {
    return [clip = std::make_shared<Clip>(ReadClip(GltfFile(path, bytes)))]() -> std::shared_ptr<void> { return clip; };
}

} // namespace engine
