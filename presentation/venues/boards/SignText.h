#pragma once

#include <string_view>

#include "engine/text/TextMesh.h"

namespace presentation {

/// Letters on boards, cloth and shirts.
class SignText {
public:
    static constexpr std::string_view Display = "Fonts/BarlowCondensed-Bold";

    /// Gives the text a font; a missing one changes nothing. With `depthTested`, nearer things hide the letters.
    static void Apply(engine::TextMesh& text, std::string_view font = Display, bool depthTested = true);
};

} // namespace presentation
