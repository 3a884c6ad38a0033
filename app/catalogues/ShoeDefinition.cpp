/*
 * Builds a finished shoe from a table row, filling in what the row leaves out, and answers
 * questions about its hint and drawing.
 */
#include "app/catalogues/ShoeDefinition.h"

#include <algorithm>
#include <iterator>
#include <string_view>
#include <utility>

#include "app/catalogues/WardrobeCollections.h"

namespace app {

// Members are initialised in the order of the class, not of this list. `Set`, `Design` and `Heel`
// read `Id`, `Source`, `Band` and `Upper`, which must therefore be declared before them. `Id` is
// used because `declared.Id` has already been moved from.
ShoeDefinition::ShoeDefinition(ShoeDeclaration declared)
    : Id(std::move(declared.Id)),
      DisplayName(std::move(declared.Name)),
      Cut(declared.Cut),
      Upper(declared.Upper),
      Sole(declared.Sole),
      Band(declared.Band),
      Source(declared.Source),
      Set(WardrobeCollections::SetForShoe(Id, Source, declared.Set)),
      Design(WardrobeCollections::ShoeDesign(Id, declared.Design)),
      Heel(declared.Heel ? *declared.Heel : Band.value_or(Upper)),
      _unlockHint(std::move(declared.UnlockHint)) {}

std::string ShoeDefinition::UnlockHint() const { return WardrobeCollections::Hint(_unlockHint); }

std::int32_t ShoeDefinition::Pattern() const {
    // The position is the number: "court" gives 1 and "blossom" 15. Reordering would change the
    // drawings.
    static constexpr std::string_view Drawn[] = {"court",   "pulse",    "boardwalk", "sandbar", "tabi",
                                                 "circuit", "blacktop", "panda",     "gum",     "stealth",
                                                 "volt",    "glacier",  "gold-rush", "sunset",  "blossom"};
    const auto found = std::find(std::begin(Drawn), std::end(Drawn), Id);
    return found == std::end(Drawn) ? 0 : static_cast<std::int32_t>(found - Drawn) + 1;
}

} // namespace app
