#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

#include "presentation/body/ImportedMotion.h"

namespace presentation {

/// The clip of a dig with both arms, by the `Stand` of its `ContactStance`.
constexpr ImportedMotion StandingDigMotion(std::int32_t stand) {
    constexpr std::array Clips{
        ImportedMotion::Dig,          ImportedMotion::DigAbsorb,          ImportedMotion::DigStepLeft,
        ImportedMotion::DigStepRight, ImportedMotion::DigStepForwardLeft, ImportedMotion::DigStepForwardRight};
    const auto index = static_cast<std::size_t>(stand);
    return index < Clips.size() ? Clips[index] : ImportedMotion::Dig;
}

} // namespace presentation
