/*
 * Takes a cube picture of the hall from above the court and gives it to the reflecting materials.
 * The constructor prepares a camera and a cube texture, each call of Draw renders one side, and
 * the last one removes the camera and calls Hand. Spreading the sides over calls lets the caller
 * spread the cost over frames.
 */
#include "presentation/venues/arena/ArenaReflection.h"

#include <set>
#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/text/TextMesh.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/venues/MobileVenue.h"
#include "presentation/venues/gym/LocalGym.h"

namespace presentation {

using engine::Inactive;
using engine::Node;
using engine::Renderer;
using engine::RenderTexture;
using engine::Vec4;

namespace {

constexpr int Resolution = 256;
// In the root's space, like the bounds below. Camera and materials both use this point, so the
// picture and its lookup agree.
constexpr engine::Vec3 ProbePosition{0.0f, 4.5f, 1.0f};
constexpr engine::Vec3 ArenaMin{-17.0f, -0.2f, -33.5f}, ArenaMax{17.0f, 18.0f, 20.0f};

/// Forces renderers off while it lives.
class Hiding {
public:
    ~Hiding() {
        for (Renderer* renderer : _hidden) renderer->ForcedOff = false;
    }
    void Add(Renderer* renderer) {
        // Renderers that are already off are not recorded, so the destructor cannot switch on what
        // someone else turned off. This also takes care of a renderer that is added twice.
        if (!renderer || renderer->ForcedOff) return;
        renderer->ForcedOff = true;
        _hidden.push_back(renderer);
    }

private:
    std::vector<Renderer*> _hidden;
};

} // namespace

ArenaReflection::ArenaReflection(Node& root, const engine::Color& background) : _root(root) {
    Node& eye = Node::Create("Arena reflection camera", &root);
    _eye = eye;
    eye.SetLocalPosition(ProbePosition);
    auto& camera = eye.Add<engine::Camera>();
    // Switched off as a camera of the scene; Draw hands it to DrawCubeSide itself.
    camera.SetEnabled(false);
    camera.Background = background;
    camera.Near = 0.1f;
    camera.Far = 120.0f;
    camera.Smooths = false;
    camera.DrawsShadows = false;
    RenderTexture::Layout layout{Resolution, Resolution};
    layout.Cube = true;
    layout.Mipmaps = true;
    _picture = PresentationResources::For(root).Own(std::make_shared<RenderTexture>(layout));
    _picture->Name = "Arena reflection";
}

bool ArenaReflection::Draw(std::span<Renderer* const> hidden) {
    {
        // Lives for this block alone, so that players and texts are visible again before any of
        // the returns below.
        Hiding hiding;
        for (Renderer* renderer : hidden) hiding.Add(renderer);
        for (auto* text : _root.GetAllBelow<engine::TextMesh>(Inactive::Include)) hiding.Add(text);
        for (auto* sprite : _root.GetAllBelow<engine::SpriteRenderer>(Inactive::Include)) hiding.Add(sprite);
        engine::Graphics::DrawCubeSide(*_eye->Get<engine::Camera>(), *_picture, _side);
    }
    // Then it is drawn once more.
    if (engine::Graphics::IsIncomplete()) return true;
    // An incomplete side has returned before this count and is repeated by the next call. The last
    // side falls through to the end.
    if (++_side < engine::Graphics::CubeSides) return true;
    // The camera is gone from here on, so Draw must not be called again once it has returned
    // false.
    _eye->Destroy();
    Hand();
    return false;
}

void ArenaReflection::Hand() const {
    const engine::Bounds hall = MobileVenue::Local() ? engine::Bounds::Between(LocalGym::HallMin, LocalGym::HallMax)
                                                     : engine::Bounds::Between(ArenaMin, ArenaMax);
    // The materials get the box and the probe in world space, so a hall that is moved later would
    // need them set again.
    const engine::Bounds box = hall.Moved(_root.LocalToWorld());
    std::set<std::shared_ptr<engine::Material>> seen;
    for (const Renderer* renderer : _root.GetAllBelow<Renderer>(Inactive::Include))
        for (const auto& material : renderer->Materials) {
            // Many renderers may share a material; the set makes sure that each reflecting one is
            // written once.
            if (!material || material->Float("_Reflect") <= 0.0f || !seen.insert(material).second) continue;
            material->Set("_Reflection", _picture);
            material->Set("_ReflectProbe", Vec4{_root.ToWorld(ProbePosition)});
            material->Set("_ReflectBoxMin", Vec4{box.Min()});
            material->Set("_ReflectBoxMax", Vec4{box.Max()});
            material->Set("_ReflectOn", 1.0f);
        }
}

} // namespace presentation
