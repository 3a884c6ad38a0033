#pragma once

#include <vector>

#include "engine/render/Renderer.h"

/// Ribbons that always turn their face to the camera.
namespace engine {

class LineRenderer : public Renderer {
public:
    std::vector<Vec3> Points;
    bool InWorldSpace = true;
    bool Closed = false;
    float StartWidth = 0.1f;
    float EndWidth = 0.1f;
    Color StartColor = Color::White;
    Color EndColor = Color::White;

    engine::Bounds Bounds() const override;
    void Collect(DrawList& list) override;
};

/// What its node leaves behind as it moves.
class TrailRenderer : public Renderer {
public:
    /// Seconds until a point fades.
    float Seconds = 0.5f;
    float StartWidth = 0.1f;
    float EndWidth = 0.0f;
    Color StartColor = Color::White;
    Color EndColor = Color::White;
    /// Metres between two points.
    float MinVertexDistance = 0.05f;
    /// Roundness of both ends.
    int CapVertices = 0;
    bool Emitting = true;

    void Clear() { _trail.clear(); }
    int PointCount() const { return static_cast<int>(_trail.size()); }

    engine::Bounds Bounds() const override;
    void Collect(DrawList& list) override;

protected:
    void OnLateTick() override;
    void OnDisabled() override { Clear(); }

private:
    struct Point {
        Vec3 At;
        float Born = 0.0f;
    };
    std::vector<Point> _trail;
};

} // namespace engine
