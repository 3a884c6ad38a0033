/*
 * Adds the rack's own element to the dock, with a placeholder inside.
 */
#include "presentation/screens_store/bags/BagRack.h"

#include "presentation/shell/frame/ShellBlocks.h"

namespace presentation {

void BagRack::Build(Element& dock) { Ui.Placeholder(dock.Add("#bag-rack.bag-rack"), "BagRack"); }

} // namespace presentation
