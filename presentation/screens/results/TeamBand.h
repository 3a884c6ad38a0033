#pragma once

#include "engine/menu/Element.h"

namespace presentation {

class ApplicationShell;

/// Room for the team above a screen's heading. It grows and shrinks with what the heading leaves free.
class TeamBand {
public:
    using Element = engine::menu::Element;

    /// Lays the band, named `marks`, and a ground that ends below it behind everything on the screen.
    static void Add(ApplicationShell& shell, std::string_view marks, Element& heading);
};

} // namespace presentation
