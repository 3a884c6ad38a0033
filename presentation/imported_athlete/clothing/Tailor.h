#pragma once

#include <unordered_map>

#include "presentation/imported_athlete/clothing/GarmentPatterns.h"

namespace presentation {

/// Sews the clothes of one body. It only reads the body's mesh, so a worker may do it.
class Tailor {
public:
    /// Raises `base::InvalidOperationError` for a mesh that cannot be dressed.
    Tailor(std::shared_ptr<const engine::Mesh> body, AthleteClothing::Order order);

    /// The body without covered skin, and its garments. Once.
    engine::MeshData Sew();

private:
    using Garment = GarmentPatterns::Garment;
    using Weights = std::vector<engine::BoneWeight>;

    /// The vertices at one place of the skin are one spot: garments are cut across the seams of textures.
    using Spot = std::uint32_t;
    /// A corner of a cut garment: `T` of the way from one spot to another, or just at one.
    struct Point {
        Spot A;
        Spot B;
        float T;
    };
    struct Piece {
        std::vector<Point> Points;
        /// Three points each.
        std::vector<std::array<std::uint32_t, 3>> Faces;
    };
    class Shell;
    /// One vertex of a garment.
    struct Stitch {
        engine::Vec3 Position;
        engine::Vec3 Normal;
        engine::Vec3 Place;
        /// The vertex of the body that lends its colour.
        std::uint32_t Source;
        const Weights& Bones;
        float Lift;
    };

    void MeasureBody();
    void Weld();
    engine::Vec3 AxisOf(float engine::Vec4::*measure) const;

    void Cover(const GarmentPatterns::Measure& depth);
    void TuckUnderCollar();
    void Sew(const Garment& garment);
    Piece CutOut(const std::vector<float>& inside) const;
    void LeaveOutCoveredSkin();

    std::uint32_t Emit(float code, const Stitch& stitch);

    engine::Vec3 PlaceOf(Spot spot) const { return _places[_first[spot]]; }

    std::shared_ptr<const engine::Mesh> _mesh;
    const engine::MeshData& _body;
    AthleteClothing::Order _order;

    /// For each vertex, its place on the standing body; depth grows to the back.
    std::vector<engine::Vec3> _places;
    engine::Vec3 _side, _up, _forward;
    /// Units of the mesh in a metre of the standing body.
    float _metre = 1.0f;

    std::vector<Spot> _spots;
    /// The first vertex of each spot.
    std::vector<std::uint32_t> _first;
    /// How deep each spot lies under cloth.
    std::vector<float> _covered;

    engine::MeshData _sewn;
    engine::MeshData::Triangles _garments;
};

} // namespace presentation
