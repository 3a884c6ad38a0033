#include "tools/bodies/Film.h"

#include "base/Files.h"
#include "engine/render/Light.h"

using namespace engine;

namespace {

constexpr float NetHeight = 2.43f;

std::shared_ptr<Material> Lit(const Color& color) {
    auto material = std::make_shared<Material>(Shader::Find("Lit"));
    material->SetColor(color);
    return material;
}

/// Squares of half a metre, and the tape and foot of a net that hides nobody.
void BuildCourt() {
    const std::array tones{Lit(Color::Hex(0xb98a55)), Lit(Color::Hex(0xa37646))};
    for (int x = -12; x < 12; ++x)
        for (int z = -22; z < 22; ++z)
            Headless::Place(Mesh::Cube(),
                            Vec3{static_cast<float>(x) + 0.5f, -0.02f, static_cast<float>(z) + 0.5f} * 0.5f,
                            tones[static_cast<std::size_t>((x + z) & 1)], {0.5f, 0.02f, 0.5f});
    for (const float height : {NetHeight, NetHeight - 1.0f})
        Headless::Place(Mesh::Cube(), {0.0f, height, 0.0f}, Lit(Color::White), {9.0f, 0.05f, 0.01f});
}

} // namespace

Film::Film(Headless& studio, const Scene& scene) : _studio(studio), _scene(scene) {
    BuildCourt();
    _studio.Eye->Background = Color::Hex(0x2c3a52);
    _studio.Eye->FieldOfView = 30.0f;
    auto& sun = Node::Create("Sun").Add<Light>();
    sun.Owner().SetRotation(Quaternion::Euler(58.0f, 25.0f, 0.0f));
    sun.Shadows = Light::Softness::Soft;
    Ambient::Current() = {{0.45f, 0.47f, 0.52f}, {0.3f, 0.3f, 0.32f}, {0.2f, 0.16f, 0.13f}};
}

bool Film::Frame(float time, Vec3 middle, float front) {
    if (IsOver() || time + 0.001f < _scene.From + _scene.Every * static_cast<float>(_pictures.size())) return false;
    _studio.Eye->Owner().SetPosition(middle + Quaternion::Yaw(front + _scene.Turn) * Vec3{0.0f, 0.4f, 6.8f});
    _studio.Eye->Owner().LookAt(middle);
    _pictures.push_back(_studio.Frame());
    return true;
}

void Film::Save(const std::string& file) const {
    const int rows = (static_cast<int>(_pictures.size()) + Columns - 1) / Columns;
    Picture sheet(Width * Columns, Height * rows, {0, 0, 0, 255});
    for (std::size_t i = 0; i < _pictures.size(); ++i) {
        const int left = static_cast<int>(i) % Columns * Width,
                  bottom = (rows - 1 - static_cast<int>(i) / Columns) * Height;
        for (int y = 0; y < Height; ++y) std::copy_n(&_pictures[i].At(0, y), Width - 1, &sheet.At(left, bottom + y));
    }
    base::Files::Current().Write(file, sheet.EncodePng());
}
