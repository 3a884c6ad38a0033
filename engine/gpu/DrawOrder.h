#pragma once

#include <cstdint>
#include <vector>

#include "engine/gpu/BlockStream.h"
#include "engine/gpu/DrawList.h"
#include "engine/gpu/ShaderProgram.h"

namespace engine {

/// One draw call: an item, or several equal ones.
struct DrawCall {
    const DrawItem* Item = nullptr;
    const Material::Prepared* Look = nullptr;
    ShaderProgram* Program = nullptr;
    std::uint32_t Variant = 0;
    int Queue = 0;
    bool IsMirrored = false;
    // In the stream.
    std::uint32_t Values = 0;
    std::uint32_t Instances = 0;
    std::uint32_t Count = 1;
};

/// What one view of a `DrawList` sees, in drawing order: solid things by queue number and from near to far, then
/// see-through ones by queue number and from far to near. Equal solid things are one call.
class DrawOrder {
public:
    /// `view` is the bit of `DrawItem::Views`; `lampLayers` those that the lamp shines on.
    void Sort(const DrawList& list, std::uint8_t view, std::uint32_t lampLayers, BlockStream& stream);
    /// For a shadow map: depth alone, in any order.
    void SortCasters(const DrawList& list, std::uint8_t view, BlockStream& stream);

    const std::vector<DrawCall>& Solid() const { return _solid; }
    const std::vector<DrawCall>& SeeThrough() const { return _seeThrough; }

private:
    struct Key {
        int Queue = 0;
        /// Equal for things that can be drawn at once.
        std::uint64_t Group = 0;
        float Distance = 0.0f;
        std::uint32_t Item = 0;
    };

    void Group(const DrawList& list, std::vector<Key>& keys, std::uint32_t lampLayers, BlockStream& stream);
    void PutValues(DrawCall& call, BlockStream& stream);

    std::vector<DrawCall> _solid, _seeThrough;
    std::vector<Key> _near, _far;
    std::vector<Vec4> _scratch;
};

} // namespace engine
