#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Node.h"
#include "engine/text/TextMesh.h"

namespace presentation {

/// Letters on boards, cloth and shirts.
class SignText {
public:
    static constexpr std::string_view Display = "Fonts/BarlowCondensed-Bold";

    /// New letters without a shadow, centred on a place within the parent. `points` tells how finely they are drawn.
    static engine::TextMesh& Create(engine::Node& parent, std::string name, engine::Vec3 at, float characterSize,
                                    const engine::Color& ink, std::string_view font = Display, int points = 72);
    /// Gives the text a font; a missing one changes nothing. With `depthTested`, nearer things hide the letters.
    static void Apply(engine::TextMesh& text, std::string_view font = Display, bool depthTested = true);
};

} // namespace presentation
