/*
 * Swaps the mesh of a worn pair of shoes for a slimmer or a bulkier variant. Apply remembers the
 * mesh it first finds in the kit, picks a profile by the design, and has Reshaped build a variant
 * once for each base mesh and profile. Reshaped reads heights from texture channel 3, so that
 * channel must be filled for every vertex beforehand.
 */
#include "presentation/imported_athlete/dressing/ShoeSilhouettes.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace presentation {
namespace {

using engine::Bounds;
using engine::Mesh;
using engine::Vec3;
using MeshPtr = std::shared_ptr<Mesh>;

struct Profile {
    const char* Ending;
    float Width;
    float Length;
    /// Share of its height by which the shoe becomes flatter.
    float Flatter;
    /// Share of half its height by which the middle bulges upward.
    float Bulge;
};
constexpr Profile SlimRetro{" / slim retro", 0.94f, 1.025f, 0.18f, 0.0f};
constexpr Profile TechnicalRunner{" / technical runner", 1.14f, 1.055f, 0.0f, 0.2f};

/// Null for a court shoe.
const Profile* ProfileOf(std::int32_t design) {
    switch (design) {
        case 207:
        case 208:
            return &SlimRetro;
        case 206:
        case 209:
        case 210:
            return &TechnicalRunner;
        default:
            return nullptr;
    }
}

/// The top of the shoe keeps its shape: there the ankle goes in.
MeshPtr Reshaped(const Mesh& base, const Profile& profile) {
    const MeshPtr variant = base.Copy();
    variant->Name += profile.Ending;
    engine::MeshData& mesh = variant->Edit();
    float middle = 0.0f;
    for (const Vec3& at : mesh.Positions) middle += at.X / static_cast<float>(mesh.Positions.size());
    std::array<std::vector<Vec3>, 2> shoes;
    // Index 1 is the shoe at smaller X. Each shoe is scaled about its own centre, or widening
    // would also move the two apart.
    for (const Vec3& at : mesh.Positions) shoes[at.X < middle].push_back(at);
    const std::array boxes{Bounds::Around(shoes[0]), Bounds::Around(shoes[1])};

    for (std::size_t i = 0; i < mesh.Positions.size(); ++i) {
        Vec3& at = mesh.Positions[i];
        const Bounds& shoe = boxes[at.X < middle];
        const float height = mesh.Uv[3].at(i).Y;
        // The change is full up to 0.53 of the height, half at 0.695 and gone from 0.86.
        const float share = 1.0f - engine::Smoothstep((height - 0.53f) / (0.86f - 0.53f));
        // Both terms are zero at the floor, so the sole stays down. Halfway up a shoe 0.10 high,
        // the runner rises by 0.2 * 0.05 = 0.01 and the slim one sinks by 0.18 * 0.05 = 0.009.
        const float rise = profile.Bulge * shoe.Extents.Y * std::sin(base::Pi * base::Clamp01(height)) -
                           profile.Flatter * (at.Y - shoe.Min().Y);
        at = {shoe.Center.X + (at.X - shoe.Center.X) * base::Lerp(1.0f, profile.Width, share), at.Y + rise * share,
              shoe.Center.Z + (at.Z - shoe.Center.Z) * base::Lerp(1.0f, profile.Length, share)};
    }
    mesh.ComputeTangents();
    variant->UpdateBounds();
    return variant;
}

} // namespace

void ShoeSilhouettes::Apply(ModelledKit::Worn& kit, std::int32_t shoeDesign) {
    const ModelledKit::Garment* shoes = kit.Find(ModelledKit::Shoes);
    if (!shoes || !shoes->Renderer) return;
    // Taken before the first swap; a later design would otherwise reshape a shoe already reshaped.
    if (!kit.ShoeBaseMesh) kit.ShoeBaseMesh = shoes->Renderer->Mesh;
    const Profile* profile = ProfileOf(shoeDesign);
    if (!profile) {
        shoes->Renderer->Mesh = kit.ShoeBaseMesh;
        return;
    }
    static auto& shapes = *new std::map<std::pair<std::uint32_t, const Profile*>, MeshPtr>;
    // The key holds the address of the profile, so designs 207 and 208 share one mesh.
    MeshPtr& shape = shapes[{kit.ShoeBaseMesh->Serial(), profile}];
    if (!shape) shape = Reshaped(*kit.ShoeBaseMesh, *profile);
    shoes->Renderer->Mesh = shape;
}

} // namespace presentation
