/*
 * Turns a table's row into a finished kit by working out the colours, set and design that the row
 * leaves open.
 */
#include "app/catalogues/KitDefinition.h"

#include <utility>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/WardrobeCollections.h"

namespace app {

// Members are initialised in the order of the class, so Shirt and Trim are ready when Shorts and
// Accent fall back on them, and Set and Design must read Id because declared.Id has been moved
// from. Libero is declared before Number and Accent, so it has to wait for the body.
KitDefinition::KitDefinition(KitDeclaration declared)
    : Id(std::move(declared.Id)),
      DisplayName(std::move(declared.Name)),
      Shirt(declared.Shirt),
      Trim(declared.Trim),
      Shorts(declared.Shorts.value_or(Shirt)),
      OpponentLiberoOverride(declared.OpponentLibero),
      Source(declared.Source),
      Pattern(declared.Pattern),
      Gradient(declared.Gradient),
      Set(WardrobeCollections::SetForKit(Id, Source, declared.Set)),
      Number(declared.Number),
      Design(WardrobeCollections::KitDesign(Id, declared.Design)),
      Accent(declared.Accent.value_or(Trim)),
      _unlockHint(std::move(declared.UnlockHint)) {
    Libero = declared.Libero ? *declared.Libero : SwappedLibero(Shirt, Trim, Accent, Number);
}

std::string KitDefinition::UnlockHint() const { return WardrobeCollections::Hint(_unlockHint); }

KitColor KitDefinition::SwappedLibero(KitColor shirt, KitColor trim, KitColor accent, std::optional<KitColor> number) {
    const auto contrast = [&](KitColor colour) { return KitColor::Distance(colour, shirt); };
    if (contrast(trim) >= KitCatalog::MinTrimContrast) return trim;
    if (contrast(accent) >= KitCatalog::MinTrimContrast) return accent;
    // Only here does the number colour come in. With distances of 0.5 for trim, 0.8 for accent and
    // 1.4 for number, the number colour wins; a tie keeps the earlier one.
    KitColor best = trim;
    for (const KitColor candidate : {accent, number.value_or(trim)})
        if (contrast(candidate) > contrast(best)) best = candidate;
    return best;
}

} // namespace app
