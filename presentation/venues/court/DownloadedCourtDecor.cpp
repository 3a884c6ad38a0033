/*
 * Stands loaded models at fixed places around the arena's court. Build lists them, and Place loads
 * each one, measures it, puts its foot on the wanted point, scales it to the wanted height and
 * gives it new materials. A model that is missing is just left out, since Build ignores the null.
 */
#include "presentation/venues/court/DownloadedCourtDecor.h"

#include <algorithm>

#include "engine/models/Model.h"
#include "engine/render/Renderer.h"
#include "presentation/device/PresentationResources.h"

namespace presentation {

using engine::Color;
using engine::Inactive;
using engine::Node;
using engine::Vec3;

namespace {

// Takes over only the colour and the picture; without "_Color" the paint is a greyish blue.
std::shared_ptr<engine::Material> Recoloured(const engine::Material* old) {
    auto paint = std::make_shared<engine::Material>(engine::Shader::Find("DownloadedProp"));
    paint->SetColor(old && old->Has("_Color") ? old->Color() : Color{0.48f, 0.56f, 0.6f});
    if (const auto picture = old ? old->Texture() : nullptr) paint->SetTexture(picture);
    return paint;
}

} // namespace

Node* DownloadedCourtDecor::Place(Node& parent, const std::string& asset, Vec3 position, float height, float yaw) {
    const auto model = engine::Model::Load("DownloadedArt/" + asset);
    if (!model) return nullptr;
    Node& prop = Node::Create("Downloaded " + asset, &parent);
    Node& art = model->Place(&prop);
    // Measured before the prop is scaled or turned, since the foot and the scale both come from
    // these bounds. Once the foot lies on the prop's origin, scaling and turning leave it there.
    art.SetLocalPosition({});
    const auto bounds = engine::Model::Measure(art);
    if (!bounds) {
        prop.Destroy();
        return nullptr;
    }
    const Vec3 foot = bounds->Center - Vec3{0.0f, bounds->Extents.Y, 0.0f};
    art.SetLocalPosition(Vec3{} - prop.ToLocal(foot));
    // A model 2 high that shall be 0.5 high gets the scale 0.25. The lower limit keeps a flat one
    // from dividing by zero.
    prop.SetLocalScale(height / std::max(0.001f, bounds->Size().Y));
    prop.SetLocal(position, engine::Quaternion::AngleAxis(yaw, engine::Up));
    for (engine::Renderer* part : art.GetAllBelow<engine::Renderer>(Inactive::Include)) {
        for (auto& material : part->Materials)
            material = PresentationResources::For(parent).Own(Recoloured(material.get()));
        part->Shadows = engine::ShadowMode::Off;
    }
    return &prop;
}

void DownloadedCourtDecor::Build(Node& hall) {
    Place(hall, "bench", {8.5f, 0.0f, -4.5f}, 0.55f, 90.0f);
    Place(hall, "coatRackStanding", {10.5f, 0.0f, -5.5f}, 1.7f, 0.0f);
    Place(hall, "cardboardBoxClosed", {11.2f, 0.0f, -5.5f}, 0.45f, 0.0f);
    for (const float side : {-1.0f, 1.0f}) Place(hall, "speaker", {14.0f * side, 0.0f, 19.0f}, 1.8f, 0.0f);
    // Four on each side, at 10.8, 11.85, 12.9 and 13.95 from the middle.
    for (const float side : {-1.0f, 1.0f})
        for (int i = 0; i < 4; ++i)
            Place(hall, i % 2 == 0 ? "Female_Sitting_Cheering" : "Male_Sitting",
                  {side * (10.8f + 1.05f * static_cast<float>(i)), 0.5f, 15.3f}, 1.2f, 180.0f);
}

} // namespace presentation
