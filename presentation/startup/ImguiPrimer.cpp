/*
 * Adds a node that destroys itself in its first GUI pass, so it runs once.
 */
#include "presentation/startup/ImguiPrimer.h"

#include "engine/scene/Node.h"

namespace presentation {

void ImguiPrimer::Ensure() { engine::Node::Create("Brimvale IMGUI primer").Add<ImguiPrimer>(); }

void ImguiPrimer::OnGui() { Owner().Destroy(); }

} // namespace presentation
