/*
 * Looks up the parts of a club's crest and puts club names into their stored and capital forms.
 * Lookups for drawing fall back to a default on an unknown id, while validation refuses an unknown
 * crest part with an exception.
 */
#include "app/catalogues/ClubIdentity.h"

#include <algorithm>

#include "app/profile/ProfileData.h"
#include "base/Errors.h"
#include "base/Text.h"
#include "gameplay/core/DefaultRosters.h"
#include "gameplay/core/TeamCatalog.h"
#include "presentation/text/Loc.h"

namespace app {

namespace {

// An empty id passes, since it stands for a part that has not been chosen.
template <typename List>
bool IsEmptyOrIn(const List& ids, std::string_view id) {
    return id.empty() || std::find(ids.begin(), ids.end(), id) != ids.end();
}

} // namespace

float ClubIdentity::EmblemCentreY(std::string_view shield) {
    if (shield == "shield-2") return 0.488f;
    if (shield == "shield-3") return 0.444f;
    if (shield == "shield-5") return 0.497f;
    if (shield == "shield-6") return 0.473f;
    return 0.465f;
}

const ClubIdentity::Palette& ClubIdentity::FindPalette(std::string_view id) {
    const auto found = std::find_if(Palettes.begin(), Palettes.end(), [&](const auto& p) { return p.Id == id; });
    return found == Palettes.end() ? Palettes.front() : *found;
}

bool ClubIdentity::HasCrest(const ProfileData& profile) {
    return !profile.CrestShield.empty() && !profile.CrestEmblem.empty();
}

std::string ClubIdentity::CleanName(std::string_view name) {
    // The second trim is needed because the cut can end on a space: "Seaside Spike Club" is cut
    // after 14 units to "Seaside Spike " and then loses that space.
    return std::string(base::Trim(base::FirstUnits(base::Trim(name), MaxNameLength)));
}

std::string ClubIdentity::UpperName(std::string_view name) {
    const auto& rivals = gameplay::TeamCatalog::All();
    // The match is exact, so a typed name equal to a rival's display name is also treated as
    // English.
    const bool isEnglish = name == gameplay::DefaultRosters::PlayerClub().TeamName() ||
                           std::ranges::find(rivals, name, &gameplay::TeamDefinition::DisplayName) != rivals.end();
    return isEnglish ? presentation::Loc::UpperName(name) : presentation::Loc::Upper(name);
}

void ClubIdentity::Validate(const ProfileData& profile) {
    // Each part is checked by itself, so a shield without an emblem passes here although
    // `HasCrest` is false for it.
    if (!IsEmptyOrIn(Shields, profile.CrestShield) || !IsEmptyOrIn(Emblems, profile.CrestEmblem))
        throw base::InvalidOperationError("Invalid club crest.");
}

} // namespace app
