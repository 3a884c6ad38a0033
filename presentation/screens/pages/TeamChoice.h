/*
 * Adds a row of two buttons, men first, and marks the one for the present team. It keeps no state:
 * the caller passes the present choice in, and the mark moves only when the caller builds the row
 * again.
 */
#pragma once

#include <functional>
#include <string>

#include "presentation/shell/frame/ShellBlocks.h"
#include "presentation/text/Loc.h"

namespace presentation {

/// Two keys side by side: the club's men, or its women.
class TeamChoice {
public:
    static void Add(ShellBlocks& blocks, engine::menu::Element& parent, bool womens, const std::string& namePrefix,
                    const std::function<void(bool)>& choose) {
        engine::menu::Element& row = AppVisuals::Row(parent, "segments").AddClass("team-choice");
        for (const bool isWomens : {false, true})
            blocks
                .Button(row, "#" + namePrefix + (isWomens ? "women" : "men") + ".compact-choice",
                        Loc::T(isWomens ? "identity.women" : "identity.men"),
                        [=] {
                            // Both flags and `choose` are captured by value, since the tap comes
                            // after Add has returned. A tap on the selected key does nothing.
                            if (isWomens != womens) choose(isWomens);
                        })
                .SetClass("selected", isWomens == womens);
    }
};

} // namespace presentation
