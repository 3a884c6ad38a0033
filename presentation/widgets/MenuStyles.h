#pragma once

#include <array>
#include <string_view>

namespace engine::menu {
class Element;
}

namespace presentation {

/// How the menus look: "ApplicationStyles" for what all screens share, and a sheet in "Styles/" for each family of
/// screens. A later one wins over an earlier one.
class MenuStyles {
public:
    static constexpr std::array<std::string_view, 9> Sheets{"ApplicationStyles",   "Styles/Home",    "Styles/Pages",
                                                            "Styles/Career",       "Styles/Results", "Styles/Club",
                                                            "Styles/DressingRoom", "Styles/Store",   "Styles/Bags"};

    /// For this element and all below it.
    static void AddTo(engine::menu::Element& root);
};

} // namespace presentation
