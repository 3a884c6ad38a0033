#pragma once

namespace engine {
class Rig;
}

namespace presentation {

/// Makes chest and limbs slimmer and keeps their lengths; head, hands and feet keep their size. The files of the bodies
/// are made for it: only afterwards do they have their true shape. Once for each body.
void ShapeBody(const engine::Rig& rig);

} // namespace presentation
