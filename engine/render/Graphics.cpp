/*
 * Passes static calls on to the current painter or the device. Readings taken from the painter
 * come back as zero or false when there is none, and immediate draws then do nothing. `Draw` alone
 * only adds a request to a list, so it needs no painter.
 */
#include "engine/render/Graphics.h"

#include "engine/gpu/Painter.h"

namespace engine {

Graphics::Counts Graphics::Living() { return Device::Living(); }

int Graphics::Calls() {
    const Painter* painter = Painter::Current();
    return painter ? painter->Calls : 0;
}

int Graphics::Triangles() {
    const Painter* painter = Painter::Current();
    return painter ? painter->Triangles : 0;
}

bool Graphics::IsIncomplete() {
    const Painter* painter = Painter::Current();
    return painter && painter->IsIncomplete;
}

float Graphics::GpuMs() {
    Painter* painter = Painter::Current();
    return painter ? painter->Timer.Milliseconds() : 0.0f;
}

void Graphics::Draw(std::shared_ptr<Mesh> mesh, const Matrix4& place, std::shared_ptr<Material> material,
                    const DrawOptions& options) {
    // A request with a null mesh or material is dropped silently, so each entry added here has
    // both.
    if (mesh && material) DrawRequests().push_back({std::move(mesh), std::move(material), place, options});
}

void Graphics::DrawCubeSide(const Camera& camera, RenderTexture& cube, int side) {
    if (Painter* painter = Painter::Current()) painter->DrawCubeSide(camera, cube, side);
}

void Graphics::DrawFlat(RenderTexture& target, const Color& clear, const Rect& area, const std::vector<Item>& items) {
    if (Painter* painter = Painter::Current()) painter->DrawFlat(target, clear, area, items);
}

} // namespace engine
