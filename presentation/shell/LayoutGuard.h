#pragma once

#include "engine/menu/Element.h"

namespace presentation {

/// Makes texts fit that are longer in one language than in another.
class LayoutGuard {
public:
    using Element = engine::menu::Element;

    /// After every rebuild: looks after all texts of `scope`, now and for the next second.
    static void Fit(Element& root, Element& scope);
};

} // namespace presentation
