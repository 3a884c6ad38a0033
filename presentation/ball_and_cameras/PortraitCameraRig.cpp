/*
 * Films from one fixed place: the node is set there first, since its aim at mid-court depends on
 * where it stands.
 */
#include "presentation/ball_and_cameras/PortraitCameraRig.h"

#include "engine/Camera.h"
#include "engine/Node.h"

namespace presentation {

void PortraitCameraRig::Configure(const gameplay::CourtGeometry&, bool) {
    Owner().SetPosition({0.0f, 8.5f, -17.5f});
    Owner().LookAt({0.0f, 0.4f, 0.5f});
    if (auto* camera = Owner().Get<engine::Camera>()) camera->FieldOfView = 52.0f;
}

} // namespace presentation
