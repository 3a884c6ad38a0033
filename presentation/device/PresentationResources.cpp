/*
 * Lets go of the component's shared references to run-time resources when it is destroyed.
 */
#include "presentation/device/PresentationResources.h"

namespace presentation {

void PresentationResources::OnDestroyed() {
    _owned.clear();
    EdgeMaterials.clear();
    EdgeDepthMaterial = nullptr;
}

} // namespace presentation
