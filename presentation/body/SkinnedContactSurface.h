#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/core/Math.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"
#include "gameplay/physics/AthleteActionProfile.h"

namespace presentation {

/// The skin of hands and forearms as it lies in the present pose, and its point nearest to the ball.
class SkinnedContactSurface {
public:
    /// Any may be null.
    struct Regions {
        engine::Node* LeftHand = nullptr;
        engine::Node* RightHand = nullptr;
        engine::Node* LeftForearm = nullptr;
        engine::Node* RightForearm = nullptr;
        engine::Node* RightFingertip = nullptr;
    };

    SkinnedContactSurface(std::span<engine::SkinnedMeshRenderer* const> renderers, const Regions& regions);

    /// Once the body was posed, before `Closest`.
    void Update();
    /// `platform` asks for the forearms. False when the body has nothing there.
    bool Closest(engine::Vec3 ball, bool left, bool platform, engine::Vec3& point,
                 gameplay::AthleteActionKind kind) const;

    /// The point of the triangle nearest to `p`.
    static engine::Vec3 ClosestPoint(engine::Vec3 p, engine::Vec3 a, engine::Vec3 b, engine::Vec3 c);

    int PointCount() const { return _pointCount; }
    int TriangleCount() const { return _triangleCount; }

private:
    struct Influence {
        int Bone;
        float Weight;
        /// The vertex as the bone sees it.
        engine::Vec3 Local;
    };
    struct Triangle {
        int A;
        int B;
        int C;
        std::uint32_t Regions;
    };
    /// What one renderer contributes.
    struct Skin {
        std::vector<engine::Ref<engine::Node>> Bones;
        std::vector<engine::Matrix4> Matrices;
        std::vector<Influence> Influences;
        /// Where each point's influences end.
        std::vector<int> InfluenceEnd;
        std::vector<engine::Vec3> World;
        std::vector<Triangle> Triangles;
    };

    static Skin SkinOf(const engine::SkinnedMeshRenderer& renderer, const Regions& regions);

    std::vector<Skin> _skins;
    int _pointCount = 0;
    int _triangleCount = 0;
};

} // namespace presentation
