/*
 * Places two ball carts at the far corners of the free zone and fills each with a heap of balls.
 * The carts and one sample ball come from models, whose materials are replaced by shared paints
 * looked up by name. The balls of a cart are baked into a single mesh, so a heap costs one
 * renderer instead of one for every ball. Their places are computed from a fixed seed, so a cart
 * looks the same each time.
 */
#include "presentation/venues/arena/BallCarts.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/models/Model.h"
#include "engine/render/Renderer.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/MobileArenaArt.h"
#include "presentation/venues/court/CourtMaterials.h"
#include "presentation/venues/court/MergedSurface.h"

namespace presentation {

using engine::Matrix4;
using engine::Mesh;
using engine::MeshData;
using engine::MeshRenderer;
using engine::Node;
using engine::Vec3;
using MaterialPtr = CourtMaterials::MaterialPtr;

namespace {

constexpr float BallDiameter = 0.21f;
// Heights of the ball centres. The last one lies above TopLayer and holds two balls instead of
// four, so a heap has 3 * 4 + 2 = 14.
constexpr std::array<float, 4> Layers{0.43f, 0.593f, 0.7505f, 0.98f};
constexpr float TopLayer = 0.9f;

struct CartSurface {
    const char* Name;
    // This grey and the smoothness below serve the materials whose name is not in the table.
    engine::Color Paint{0.5f, 0.5f, 0.5f};
    float Smoothness = 0.3f;
};
constexpr CartSurface CartSurfaces[] = {
    {"Galvanised steel", {0.8f, 0.81f, 0.82f}, 0.55f},  {"Black plastic", {0.16f, 0.16f, 0.17f}, 0.45f},
    {"Game ball orange", {0.56f, 0.25f, 0.03f}, 0.32f}, {"Game ball blue", {0.03f, 0.24f, 0.56f}, 0.32f},
    {"Game ball white", {0.8f, 0.8f, 0.78f}, 0.32f},
};

/// The paints of both carts, by the names of the models' materials.
class CartPaints {
public:
    explicit CartPaints(PresentationResources& owner) : _owner(owner) {}

    // Makes a paint on first use and returns the same pointer for that name afterwards, which lets
    // AddHeap compare paints by pointer. A missing material counts as an empty name and turns
    // grey. The reference stays valid while more paints are added, as a std::map does not move its
    // entries.
    const MaterialPtr& Like(const engine::Material* modelled) {
        const std::string name = modelled ? MobileArenaArt::SurfaceName(modelled->Name) : "";
        MaterialPtr& paint = _paints[name];
        if (!paint) {
            const auto found = std::ranges::find(CartSurfaces, name, &CartSurface::Name);
            const CartSurface surface = found != std::end(CartSurfaces) ? *found : CartSurface{""};
            paint = _owner.Own(CourtMaterials::MakeMaterial(surface.Paint));
            paint->Set("_Smoothness", surface.Smoothness);
            paint->Set("_GroundShade", 0.0f);
        }
        return paint;
    }

private:
    PresentationResources& _owner;
    std::map<std::string, MaterialPtr> _paints;
};

/// The same for the same number, from 0 to 1.
float Hash(int i, int seed) {
    // The seed shifts the numbers by 97 each, so seeds 17 and 29 lie 1164 apart, far more than the
    // highest draw of a heap, 213. The two carts therefore share no draws.
    const float wave = std::sin(static_cast<float>(i + 97 * seed) * 12.9898f) * 43758.547f;
    return wave - std::floor(wave);
}

/// Where the balls of a cart lie, heaped as if by hand.
std::vector<Matrix4> Heap(int seed) {
    std::vector<Matrix4> heap;
    for (const float height : Layers)
        for (const float z : {-1.0f, 1.0f})
            for (const float x : {-1.0f, 1.0f}) {
                // Leaves the top layer with two balls in opposite corners.
                if (height > TopLayer && x == z) continue;
                // The ball's number picks its random draws. The offsets of 50 to 200 below keep
                // the five draws of a ball apart from those of the others as long as a heap has no
                // more than 50 balls.
                const auto n = static_cast<int>(heap.size());
                const auto nudged = [&](float corner, int draw) {
                    // A corner at 0.115, moved by at most 0.02 either way, so a ball lies between
                    // 0.095 and 0.135 from the middle on each axis.
                    return corner * 0.115f + (Hash(draw, seed) - 0.5f) * 0.04f;
                };
                const Vec3 at{nudged(x, n), height, nudged(z, n + 50)};
                const Vec3 turn{Hash(n + 100, seed) * 360.0f, Hash(n + 150, seed) * 360.0f,
                                Hash(n + 200, seed) * 360.0f};
                heap.push_back(Matrix4::Place(at, engine::Quaternion::Euler(turn), engine::One * BallDiameter));
            }
    return heap;
}

/// One mesh, with a sub-mesh for each paint.
void AddHeap(Node& cart, const Node& ball, int seed, CartPaints& paints, PresentationResources& owner) {
    auto& balls = Node::Create("Cart balls", &cart).Add<MeshRenderer>();
    MeshData all;
    // Brings the parts of the sample ball from the world into the ball's own space, so it does not
    // matter where the sample stands. The heap's matrix then sets them into the cart's space,
    // where the new node lies.
    const Matrix4 toBall = ball.WorldToLocal();
    for (const Matrix4& place : Heap(seed))
        for (const MeshRenderer* part : ball.GetAllBelow<MeshRenderer>())
            for (std::size_t i = 0; i < part->Mesh->Data().SubMeshes.size(); ++i) {
                const MaterialPtr& paint = paints.Like(i < part->Materials.size() ? part->Materials[i].get() : nullptr);
                const auto known = std::ranges::find(balls.Materials, paint);
                // Cuts out one sub-mesh and puts empty ones before it, so that its index equals
                // that of its paint in the renderer's list. With orange and blue known, a blue
                // panel gets one empty sub-mesh in front and becomes number 1.
                MeshData panels = MergedSurface::Cut(part->Mesh->Data(), i);
                panels.SubMeshes.insert(panels.SubMeshes.begin(),
                                        static_cast<std::size_t>(known - balls.Materials.begin()), {});
                // Has to come after the index was taken, because push_back may move the list and
                // make the iterator useless.
                if (known == balls.Materials.end()) balls.Materials.push_back(paint);
                all.Append(panels, place * toBall * part->Owner().LocalToWorld());
            }
    balls.Mesh = owner.Own(std::make_shared<Mesh>("Cart balls", std::move(all)));
    balls.Shadows = engine::ShadowMode::Off;
}

} // namespace

void BallCarts::Build(Node& root, float side, float end) {
    const auto cartModel = engine::Model::Load("BrimvaleArt/Courtside/BallCart"),
               ballModel = engine::Model::Load("BrimvaleArt/Ball/BallCartBall");
    // Needs both models; if one is missing, neither an empty cart nor loose balls appear.
    if (!cartModel || !ballModel) return;
    auto& owner = PresentationResources::For(root);
    CartPaints paints(owner);
    // A sample whose meshes are read for both heaps; it is removed at the end and so never belongs
    // to the finished hall.
    Node& ball = ballModel->Place(&root);
    // With side = 8 the carts stand at x = 7 and x = -7, each one unit inside the free zone.
    for (const auto& [s, seed] : {std::pair{-1.0f, 17}, {1.0f, 29}}) {
        Node& cart = cartModel->Place(&root);
        cart.Name = "Ball cart";
        cart.SetLocalPosition({(side - 1.0f) * s, 0.0f, end - 1.0f});
        for (auto* part : cart.GetAllBelow<engine::Renderer>(engine::Inactive::Include)) {
            for (MaterialPtr& material : part->Materials) material = paints.Like(material.get());
            part->Shadows = engine::ShadowMode::Off;
        }
        AddHeap(cart, ball, seed, paints, owner);
    }
    ball.Destroy();
}

} // namespace presentation
