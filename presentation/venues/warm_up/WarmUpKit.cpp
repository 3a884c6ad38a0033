/*
 * Makes the materials of the warm-up once and builds two props from them, a ball and a cart with
 * balls in it. The builders hand out the same material pointers again and again, so a thing that
 * is to look different gets another material; changing one in place would change its other users
 * too. Cart gathers its shapes in three PropBuilders, puts them under the given node and then
 * calls Ball for each place.
 */
#include "presentation/venues/warm_up/WarmUpKit.h"

#include <array>
#include <cmath>

#include "engine/platform/Resources.h"
#include "engine/render/Texture.h"
#include "presentation/venues/court/CourtMaterials.h"
#include "presentation/venues/court/DownloadedVolleyballArt.h"
#include "presentation/venues/warm_up/PropBuilder.h"

namespace presentation {

namespace {

using engine::Color;
using engine::Node;
using engine::Vec3;

WarmUpKit::MaterialPtr Solid(Color color, float glow = 0.0f) {
    auto material = CourtMaterials::MakeMaterial(color);
    if (glow > 0.0f) material->Set("_Glow", glow);
    return material;
}

WarmUpKit::MaterialPtr Clear(Color color) { return CourtMaterials::MakeMaterial(color, true); }

} // namespace

WarmUpKit::WarmUpKit()
    : Tube(Solid({0.11f, 0.12f, 0.14f})),
      Rim(Solid({0.6f, 0.64f, 0.7f})),
      RimLit(Solid(GoldInk, 0.55f)),
      Cloth(Solid(NavyPaint)),
      Wood(Solid({0.62f, 0.43f, 0.24f})),
      Towel(Solid({0.93f, 0.94f, 0.95f})),
      Paper(Solid({0.97f, 0.97f, 0.95f})),
      Bottle(Solid({0.1f, 0.22f, 0.52f})),
      Board(Solid(NavyPaint, 0.22f)),
      Floor(Clear(Color::White.WithAlpha(0.09f))),
      FloorLit(Clear(GoldInk.WithAlpha(0.3f))),
      Edge(Clear(Color::White.WithAlpha(0.55f))),
      EdgeLit(Clear(GoldInk.WithAlpha(0.98f))),
      Pane(Clear(Color::White.WithAlpha(0.07f))),
      PaneLit(Clear(GoldInk.WithAlpha(0.26f))) {
    // Set here and not in the list above: Pictured uses _pictured, which is declared after the
    // materials and so is not yet constructed there.
    Netting = Pictured("WarmUp/cart-net", Color::White.WithAlpha(0.95f));
    Logo = Pictured("UiArt/ball", GoldInk.WithAlpha(0.95f));
}

WarmUpKit::MaterialPtr WarmUpKit::Pictured(const std::string& path, Color tint) {
    MaterialPtr& material = _pictured[path];
    if (!material) {
        material = Clear(tint);
        // Without its picture the plain tinted material stays in the map, so the picture is not
        // looked for again.
        if (const auto picture = engine::Resources::Load<engine::Texture>(path)) material->SetTexture(picture);
    }
    return material;
}

Node& WarmUpKit::Ball(Node& parent, Vec3 at, int turn) {
    Node& ball = DownloadedVolleyballArt::CreateBall(parent);
    ball.Name = "Cart ball";
    const auto turned = static_cast<float>(turn);
    ball.SetLocal(at, engine::Quaternion::Euler(37.0f * turned, 91.0f * turned, 13.0f * turned));
    ball.SetLocalScale(BallDiameter);
    const auto pieces = ball.GetAllBelow<engine::Renderer>(engine::Inactive::Include);
    // The first ball's materials are kept by piece index and given to the later ones. This needs
    // the same pieces in the same order in every ball; inactive pieces are counted too, so a
    // hidden one does not shift the indices.
    if (_ballPaint.empty())
        for (const engine::Renderer* piece : pieces) _ballPaint.push_back(piece->Materials);
    for (std::size_t i = 0; i < pieces.size(); ++i) pieces[i]->Materials = _ballPaint[i];
    return ball;
}

engine::MeshRenderer& WarmUpKit::Cart(Node& cart, float half, std::span<const Vec3> balls) {
    constexpr float Top = 0.9f, Foot = 0.12f;
    const std::array<Vec3, 4> corners{
        {{-half, 0.0f, -half}, {half, 0.0f, -half}, {half, 0.0f, half}, {-half, 0.0f, half}}};
    PropBuilder frame, rim;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const Vec3 corner = corners[i], next = corners[(i + 1) % corners.size()];
        frame.Tube(corner.WithY(Foot), corner.WithY(Top), 0.045f, Tube);
        frame.Tube(corner.WithY(Foot), next.WithY(Foot), 0.035f, Tube);
        frame.Box(corner.WithY(0.085f), engine::One * 0.05f, Tube);
        frame.Tube({corner.X - 0.022f, 0.05f, corner.Z}, {corner.X + 0.022f, 0.05f, corner.Z}, 0.1f, Tube);
        rim.Tube(corner.WithY(Top), next.WithY(Top), 0.05f, Rim);
        rim.Knob(corner.WithY(Top), 0.075f, Rim);
    }
    for (const float x : {-half - 0.012f, half + 0.012f}) {
        frame.Tube({x, Foot, -half}, {x, 0.86f, half}, 0.028f, Tube);
        frame.Tube({x, Foot, half}, {x, 0.86f, -half}, 0.028f, Tube);
    }

    const float side = 2.0f * half - 0.03f;
    frame.Box({0.0f, 0.15f, 0.0f}, {side, 0.02f, side}, Cloth);
    PropBuilder net;
    for (const Vec3 out : {-engine::Forward, engine::Forward, -engine::Right, engine::Right}) {
        // The cross product of along and up points inwards, so the net is seen from outside. A
        // wall on Z gets a box as long as side in X and 0.016 thick in Z; the absolute values keep
        // sizes positive where a direction is negative.
        const Vec3 along = Vec3::Cross(engine::Up, -out), wall = out * (half - 0.008f);
        frame.Box(wall.WithY(0.3f),
                  {std::abs(out.X) * 0.016f + std::abs(along.X) * side, 0.28f,
                   std::abs(out.Z) * 0.016f + std::abs(along.Z) * side},
                  Cloth);
        // A half of 0.55 gives 11 repeats across, and 0.46 / 4.6 makes one repeat 0.1 high.
        net.Picture(wall.WithY(0.67f), along * side, engine::Up * 0.46f, Netting, {2.0f * half / 0.1f, 4.6f});
    }
    net.Picture({0.0f, 0.3f, -0.012f - half}, engine::Right * 0.24f, engine::Up * 0.24f, Logo);
    frame.Place(cart);
    net.Place(cart, false);
    for (std::size_t i = 0; i < balls.size(); ++i) Ball(cart, balls[i], static_cast<int>(i) + 1);
    // The rim has its own builder with a single material, so Place returns exactly one renderer.
    return *rim.Place(cart).front();
}

} // namespace presentation
