/*
 * Hangs cloth flags in the hall: a row of the career opponents' flags on both sides of the middle,
 * and the player's own flag at X 0. Both go through HangFlag, which dyes a copy of the shared
 * cloth, places the model with its rod and has SewName add the words; the league's flags are hung
 * through it as well. HangFlag needs a surface set that holds "Local cloth".
 */
#include <algorithm>

#include "app/catalogues/OpponentKitCatalog.h"
#include "app/profile/career/CareerCatalog.h"
#include "engine/platform/Resources.h"
#include "gameplay/core/OpponentProfile.h"
#include "presentation/device/PresentationResources.h"
#include "presentation/imported_athlete/KitAppearance.h"
#include "presentation/venues/gym/LocalGym.h"
#include "presentation/venues/gym/LocalGymMaterials.h"

namespace presentation {

using engine::Color;
using engine::Node;
using engine::Vec3;

namespace {

constexpr const char* ClothName = "Local cloth";
constexpr float CrestRelief = 0.45f;

// The rivals' flags hang on both sides of the player's, from the middle outwards.
constexpr float FlagY = 7.55f, FirstFlagX = 1.45f, RowLength = 8.85f, FlagRoom = 1.18f;

// A layer without a picture leaves the cloth as it was, so a crest may bring one picture, both or
// none.
void PutCrest(engine::Material& cloth, const CrestArt& crest) {
    if (crest.Back) {
        cloth.Set("_CrestTex", crest.Back);
        cloth.Set("_CrestTint", crest.BackTint);
    }
    if (crest.Front) {
        cloth.Set("_CrestEmblemTex", crest.Front);
        cloth.Set("_CrestEmblemTint", crest.FrontTint);
    }
}

} // namespace

Node& LocalGym::HangFlag(Node& parent, std::string name, const Flag& flag, Vec3 position, float scale,
                         const SurfaceSet& surfaces) {
    // Each flag gets its own copy, since the colours and crest set below would otherwise show on
    // everything that shares the set's cloth.
    const auto cloth = PresentationResources::For(parent).Own(surfaces.at(ClothName)->Copy());
    cloth->SetColor(LocalLook::Muted(flag.Cloth));
    cloth->Set("_ClubFlag", 1.0f);
    cloth->Set("_FlagTrim", LocalLook::Muted(flag.Trim));
    cloth->Set("_NormalStrength", 0.9f);
    cloth->Set("_FoldStrength", FlagFolds);
    cloth->Set("_CrestRelief", CrestRelief);
    PutCrest(*cloth, flag.Crest);

    // Only the cloth entry is exchanged, and only in this copy of the set. The rod below still
    // takes the shared surfaces.
    SurfaceSet dyed = surfaces;
    dyed[ClothName] = cloth;
    Node& hung = Place(parent, "club-flag", position, 0.0f, &dyed, std::move(name));
    hung.SetLocalScale(scale);
    // Placed below the scaled flag, so its offset grows with it: 0.765 up becomes 1.071 at a scale
    // of 1.4.
    Place(hung, "pennant-rod", {0.0f, 0.765f, -0.004f}, 0.0f, &surfaces, "Club flag rod");
    // Passes the muted colour, not flag.Cloth, so that the thread is chosen against the cloth as
    // it is shown.
    if (!flag.Words.empty()) SewName(hung, cloth->Color(), flag.Words);
    CastNoShadows(hung);
    return hung;
}

void LocalGym::ClubFlags(Node& hall, const SurfaceSet& surfaces) {
    const auto& ids = app::CareerCatalog::ProfileIds();
    const auto& kits = app::OpponentKitCatalog::All();
    const std::size_t eachSide = (ids.size() + 1) / 2;
    // Seven ids make four a side, 2.95 apart, at 1.45, 4.4, 7.35 and 10.3. Below three a side the
    // full row length is used, which also keeps eachSide - 1 from being zero or wrapping round.
    const float spacing = eachSide < 3 ? RowLength : RowLength / static_cast<float>(eachSide - 1);
    Node& row = Node::Create("Local club flags", &hall);
    for (std::size_t i = 0; i < ids.size(); ++i) {
        const std::string& id = ids[i];
        const CrestArt crest{engine::Resources::Load<engine::Texture>("UiArt/crest-" + id), Color::White, nullptr};
        // Navy with white trim stays for an opponent that has no kit in the catalogue.
        Flag flag{crest, app::CareerCatalog::Opponent(id).DisplayName, Navy, Color::White};
        if (const auto kit = std::ranges::find(kits, id, &app::OpponentKitDefinition::Id); kit != kits.end()) {
            flag.Cloth = KitAppearance::ToColor(kit->Home);
            flag.Trim = KitAppearance::ToColor(kit->Accent);
        }
        // The remainder starts again at the middle for the second half of the ids, which hangs at
        // positive X. Flags shrink once the spacing falls below FlagRoom: nine a side are 1.106
        // apart and scaled to about 0.94.
        const float out = spacing * static_cast<float>(i % eachSide) + FirstFlagX;
        HangFlag(row, "Local club flag " + id, flag, {i < eachSide ? -out : out, FlagY, FlagZ},
                 std::min(1.0f, spacing / FlagRoom), surfaces);
    }
}

Node& LocalGym::ClubFlag(Node& hall, const CrestArt& crest, const Color& cloth, std::string_view clubName) {
    constexpr const char* Name = "Local player club flag";
    constexpr Color Gold{0.84f, 0.57f, 0.15f};
    // Switched off before Destroy, so the old flag is already hidden when the new one of the same
    // name is hung.
    if (Node* earlier = hall.Child(Name)) {
        earlier->SetActive(false);
        earlier->Destroy();
    }
    return HangFlag(hall, Name, {crest, std::string(clubName), cloth, Gold}, {0.0f, 7.9f, FlagZ}, 1.4f,
                    LocalGymMaterials::Create(PresentationResources::For(hall), ""));
}

} // namespace presentation
