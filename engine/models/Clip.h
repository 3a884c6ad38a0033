#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/models/HumanBone.h"
#include "engine/platform/Resources.h"

namespace engine {

/// How a human figure stands: each bone's rotation and the place of the hips, within their parents.
struct HumanPose {
    PerBone<Quaternion> Rotations{};
    Vec3 Hips{};
};

/// A motion of a human figure: the first animation of a .glb file. Figures with the same rest rotations share it.
class Clip {
public:
    /// Straight from key to key, and held outside them.
    template <typename T>
    struct Track {
        /// Rising; a value for each.
        std::vector<float> Times;
        std::vector<T> Values;
    };
    struct BoneTrack {
        HumanBone Bone;
        Track<Quaternion> Rotations;
    };

    /// `restHips` is where the hips rest in the figure that `hips` was made for; that track may be empty.
    Clip(std::string name, const std::vector<BoneTrack>& bones, const Track<Vec3>& hips = {}, Vec3 restHips = Up);

    /// Null when there is none, or when the file is damaged.
    static std::shared_ptr<const Clip> Load(std::string_view path) { return Resources::Load<const Clip>(path); }

    const std::string& Name() const { return _name; }
    /// Seconds.
    float Length() const { return _times.back(); }
    /// Whether it moves any bone of a human figure.
    bool IsHuman() const { return !_bones.empty(); }

    /// A figure's pose at a time, held outside the clip. Bones without a track stay at rest, and the hips move by as
    /// much more as they rest higher.
    HumanPose Sample(float time, const HumanPose& rest) const;

    /// For `Resources`; raises `base::FormatError`.
    static Resources::Finish Read(const std::string& path, std::string bytes);

private:
    std::string _name;
    std::vector<HumanBone> _bones;
    /// Every time at which any track has a key, so that one search serves all of them.
    std::vector<float> _times;
    /// For each time, one for each of `_bones`.
    std::vector<Quaternion> _rotations;
    /// For each time: away from their rest, in heights of the resting hips.
    std::vector<Vec3> _hips;
};

} // namespace engine
