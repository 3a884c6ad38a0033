#pragma once

#include <string_view>
#include <vector>

#include "app/catalogues/KitDefinition.h"
#include "app/catalogues/OpponentWardrobe.h"

namespace app {

/// What a computer club wears in one match.
struct OpponentKitLook {
    /// The club, with the accent that it wears.
    OpponentKitDefinition Identity;
    KitColor Shirt;
    KitColor Trim;
    KitColor Number;
    KitColor Libero;
    KitColor LiberoTrim;
    KitColor LiberoNumber;

    KitColor Shorts() const { return Identity.Shorts; }
};

/// Dresses the computer clubs so that both teams and both liberos can be told apart, and stand out from the court.
class OpponentKitCatalog {
public:
    static constexpr KitColor Chalk = Hex(0xF4F3E9);
    static constexpr KitColor Ink = Hex(0x151C2A);
    static constexpr KitColor Court{0.97f, 0.64f, 0.44f};
    static constexpr KitColor FrontZone{0.88f, 0.55f, 0.40f};
    /// The distance from the court's colours that is far enough.
    static constexpr float CourtGap = 0.9f;
    /// How dark a home shirt gets that is too close to the court.
    static constexpr float CourtShade = 0.42f;

    /// The clubs' own colours; the first club stands in for unknown ones.
    static const std::vector<OpponentKitDefinition>& All();

    /// The look of a club against the player's kit.
    static OpponentKitLook Resolve(std::string_view id, const KitDefinition& player);
    /// The look of a club in a given shirt.
    static OpponentKitLook Wearing(const OpponentKitDefinition& identity, KitColor shirt, const KitDefinition& player);

    static float FromCourt(KitColor colour);
    static KitColor Shade(KitColor colour);
};

} // namespace app
