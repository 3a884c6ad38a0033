/*
 * Moves the tapes' materials in the drawing order for each camera that draws. Add gathers bands on
 * one component of the owner, the subscription made in OnEnabled calls Sort with the camera, and
 * Sort sets each material's queue to just before or just after the net.
 */
#include "presentation/venues/court/CourtEdgeCoverageOrder.h"

#include "engine/scene/Node.h"
#include "presentation/venues/court/CourtEdgeCoverage.h"

namespace presentation {

void CourtEdgeCoverageOrder::Add(engine::Node& owner, const std::shared_ptr<engine::Material>& material,
                                 const engine::Node& space, engine::Vec3 point, engine::Vec3 normal, bool frontAbove) {
    owner.GetOrAdd<CourtEdgeCoverageOrder>()._bands.push_back({material, space, point, normal, frontAbove});
}

void CourtEdgeCoverageOrder::OnEnabled() {
    _drawing = engine::Camera::Drawing().Add([this](const engine::Camera& camera) { Sort(camera); });
}

void CourtEdgeCoverageOrder::Sort(const engine::Camera& camera) const {
    for (const Band& band : _bands) {
        const auto material = band.Material.lock();
        if (!material || !band.Space || !material->IsOn(CourtEdgeCoverage::Keyword)) continue;
        const engine::Vec3 eye = band.Space->ToLocal(camera.Owner().Position());
        // An eye exactly in the plane counts as in front. With the normal up and FrontAbove true,
        // a camera above gets AfterNet (2991), one below BeforeNet (2989).
        const bool isInFront = engine::Vec3::Dot(band.Normal, eye - band.Point) >= 0.0f;
        const int queue = isInFront == band.FrontAbove ? CourtEdgeCoverage::AfterNet : CourtEdgeCoverage::BeforeNet;
        if (material->Queue() != queue) material->SetQueue(queue);
    }
}

} // namespace presentation
