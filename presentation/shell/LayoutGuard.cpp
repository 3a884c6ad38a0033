#include "presentation/shell/LayoutGuard.h"

namespace presentation {

/// Unbuilt: texts keep the sizes of their styles.
void LayoutGuard::Fit(Element& /*root*/, Element& /*scope*/) {}

} // namespace presentation
