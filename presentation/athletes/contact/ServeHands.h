#pragma once

#include "presentation/athletes/SyncFrame.h"

namespace presentation {

/// Tells the serve's presentation where the server's hands are: the one that holds the ball, and the one that will let
/// it go. `left` and `right` are his fingertips in the world.
void BindServeBall(const SyncFrame& frame, const engine::Node& rig, Vec3 left, Vec3 right);

} // namespace presentation
