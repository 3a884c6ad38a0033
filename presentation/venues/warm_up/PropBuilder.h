#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"

namespace presentation {

/// Puts a thing together from simple shapes. All that have the same material become one mesh. Metres, within the thing.
class PropBuilder {
public:
    using MaterialPtr = std::shared_ptr<engine::Material>;

    void Box(engine::Vec3 center, engine::Vec3 size, const MaterialPtr& material, float yaw = 0.0f);
    void Tube(engine::Vec3 from, engine::Vec3 to, float diameter, const MaterialPtr& material);
    void Knob(engine::Vec3 at, float diameter, const MaterialPtr& material);
    /// A picture as wide as `right` is long and as high as `up`. It is seen by an eye that looks along the cross
    /// product of the two, and shown `repeat` times.
    void Picture(engine::Vec3 center, engine::Vec3 right, engine::Vec3 up, const MaterialPtr& material,
                 engine::Vec2 repeat = {1.0f, 1.0f});

    /// One for each material, in the order in which they were first used.
    std::vector<engine::MeshRenderer*> Place(engine::Node& thing, bool shadows = true) const;

private:
    struct Part {
        MaterialPtr Material;
        std::shared_ptr<engine::Mesh> Mesh;
    };

    void Add(const engine::MeshData& shape, const engine::Matrix4& place, const MaterialPtr& material);

    std::vector<Part> _parts;
};

} // namespace presentation
