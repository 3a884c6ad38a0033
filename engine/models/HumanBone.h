#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string_view>

namespace engine {

/// The bones that a human figure may have.
enum class HumanBone : std::uint8_t {
    // clang-format off
    Hips = 0, LeftUpperLeg, RightUpperLeg, LeftLowerLeg, RightLowerLeg, LeftFoot, RightFoot, Spine, Chest, Neck,
    Head = 10, LeftShoulder, RightShoulder, LeftUpperArm, RightUpperArm, LeftLowerArm, RightLowerArm, LeftHand,
    RightHand, LeftToes,
    RightToes = 20, LeftEye, RightEye, Jaw,
    LeftThumb1 = 24, LeftThumb2, LeftThumb3, LeftIndex1, LeftIndex2, LeftIndex3, LeftMiddle1, LeftMiddle2, LeftMiddle3,
    LeftRing1, LeftRing2, LeftRing3, LeftLittle1, LeftLittle2, LeftLittle3,
    RightThumb1 = 39, RightThumb2, RightThumb3, RightIndex1, RightIndex2, RightIndex3, RightMiddle1, RightMiddle2,
    RightMiddle3, RightRing1, RightRing2, RightRing3, RightLittle1, RightLittle2, RightLittle3,
    UpperChest = 54,
    // clang-format on
};
inline constexpr std::size_t HumanBoneCount = 55;

/// As model files and clips call the bone: "pelvis", "thigh_L", "index2_R".
std::string_view NameInFiles(HumanBone bone);
std::optional<HumanBone> HumanBoneNamed(std::string_view name);

/// One value for each bone.
template <typename T>
struct PerBone : std::array<T, HumanBoneCount> {
    using std::array<T, HumanBoneCount>::operator[];
    constexpr T& operator[](HumanBone bone) { return (*this)[static_cast<std::size_t>(bone)]; }
    constexpr const T& operator[](HumanBone bone) const { return (*this)[static_cast<std::size_t>(bone)]; }
};

} // namespace engine
