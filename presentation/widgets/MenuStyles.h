#pragma once

namespace engine::menu {
class Element;
}

namespace presentation {

/// How the menus look: "ApplicationStyles" for what all screens share, and a sheet in "Styles/" for each family of
/// screens. A later one wins over an earlier one.
class MenuStyles {
public:
    /// For this element and all below it.
    static void AddTo(engine::menu::Element& root);
};

} // namespace presentation
