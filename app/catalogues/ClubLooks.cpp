/*
 * Keeps one fixed list of court and ball looks and decides from a profile which are owned and
 * which are shown. Ids from the profile are looked up in that list, then checked for slot and
 * ownership, and a slot's default look stands in when a check fails. Ownership comes from the
 * look's source: start looks belong to everyone, shop looks must be listed in the profile, and
 * others depend on a goal measured against its statistics.
 */
#include "app/catalogues/ClubLooks.h"

#include <algorithm>
#include <iterator>
#include <set>

#include "app/profile/ProfileData.h"
#include "app/profile/career/CareerRestart.h"
#include "base/Errors.h"
#include "base/Numbers.h"

namespace app {

namespace {

// One row shape serves both tables; `Colours` is `CourtColours` or `BallColours`, and the rows can
// be unpacked as id and colours.
template <typename Colours>
struct LookRow {
    const char* Id;
    Colours Shown;
};

/// Playing area, front zone, surround.
constexpr LookRow<CourtColours> ShopCourts[] = {
    {"midnight-court", {{0.306f, 0.532f, 0.533f}, {0.0f, 0.02f, 0.26f}, {0.168f, 0.32f, 0.453f}}},
    {"cobalt-court", {{0.501f, 0.461f, 0.214f}, {0.0f, 0.08f, 0.24f}, {0.015f, 0.349f, 0.413f}}},
    {"arena-court", {{0.514f, 0.445f, 0.134f}, {0.451f, 0.378f, 0.057f}, {0.265f, 0.348f, 0.624f}}},
    {"forest-court", {{0.575f, 0.378f, 0.478f}, {0.0f, 0.183f, 0.033f}, {0.34f, 0.283f, 0.254f}}},
    {"violet-court", {{0.418f, 0.539f, 0.388f}, {0.191f, 0.03f, 0.3f}, {0.314f, 0.292f, 0.278f}}},
    {"graphite-court", {{0.318f, 0.475f, 0.693f}, {0.26f, 0.408f, 0.608f}, {0.063f, 0.396f, 0.556f}}},
    {"hardwood-court", {{0.56f, 0.44f, 0.26f}, {0.48f, 0.355f, 0.185f}, {0.16f, 0.38f, 0.24f}}},
    {"full-graphite-court", {{0.412f, 0.46f, 0.548f}, {0.354f, 0.393f, 0.466f}, {0.323f, 0.353f, 0.401f}}},
    {"orange-graphite-court", {{0.558f, 0.424f, 0.149f}, {0.493f, 0.358f, 0.072f}, {0.323f, 0.352f, 0.406f}}},
    {"blond-court", {{0.418f, 0.374f, 0.239f}, {0.332f, 0.288f, 0.166f}, {0.156f, 0.275f, 0.398f}}},
    {"charcoal-court", {{0.116f, 0.118f, 0.201f}, {0.042f, 0.034f, 0.091f}, {0.308f, 0.316f, 0.468f}}},
    {"sky-court", {{0.209f, 0.459f, 0.698f}, {0.088f, 0.193f, 0.293f}, {0.474f, 0.46f, 0.416f}}},
    {"meadow-court", {{0.108f, 0.374f, 0.225f}, {0.056f, 0.272f, 0.141f}, {0.2f, 0.16f, 0.141f}}},
    {"orchid-court", {{0.258f, 0.164f, 0.406f}, {0.18f, 0.095f, 0.29f}, {0.409f, 0.525f, 0.524f}}},
    {"concrete-court", {{0.187f, 0.254f, 0.305f}, {0.119f, 0.167f, 0.204f}, {0.41f, 0.515f, 0.639f}}},
    {"chestnut-court", {{0.271f, 0.137f, 0.012f}, {0.167f, 0.052f, 0.0f}, {0.069f, 0.186f, 0.156f}}},
};

// The order of the rows is also the order in which `All` and `OfSlot` give the looks.
constexpr LookRow<BallColours> ShopBalls[] = {
    {"gold-medal-ball", {{0.76f, 0.6f, 0.26f}, {0.1f, 0.15f, 0.38f}, {0.83f, 0.82f, 0.78f}}},
    {"carbon-ball", {{0.2f, 0.2f, 0.21f}, {0.12f, 0.12f, 0.13f}, {0.83f, 0.82f, 0.79f}}},
    {"tricolour-ball", {{0.82f, 0.14f, 0.16f}, {0.1f, 0.16f, 0.42f}, {0.83f, 0.82f, 0.79f}}},
    {"azure-ball", {{0.35f, 0.6f, 0.87f}, {0.08f, 0.3f, 0.75f}, {0.83f, 0.82f, 0.79f}}},
    {"emerald-ball", {{0.06f, 0.45f, 0.28f}, {0.04f, 0.28f, 0.17f}, {0.83f, 0.82f, 0.79f}}},
    {"royal-ball", {{0.8f, 0.62f, 0.18f}, {0.4f, 0.18f, 0.7f}, {0.83f, 0.82f, 0.79f}}},
    {"vintage-ball", {{0.5f, 0.32f, 0.18f}, {0.28f, 0.18f, 0.12f}, {0.87f, 0.82f, 0.7f}}},
    {"beach-ball", {{0.87f, 0.716f, 0.106f}, {0.102f, 0.31f, 0.676f}, {0.87f, 0.87f, 0.87f}}},
    {"cherry-ball", {{0.682f, 0.055f, 0.157f}, {0.089f, 0.089f, 0.089f}, {0.87f, 0.87f, 0.87f}}},
    {"coral-ball", {{0.87f, 0.379f, 0.331f}, {0.106f, 0.416f, 0.478f}, {0.87f, 0.87f, 0.87f}}},
    {"mint-ball", {{0.433f, 0.737f, 0.648f}, {0.075f, 0.171f, 0.314f}, {0.87f, 0.87f, 0.87f}}},
    {"sunset-ball", {{0.87f, 0.478f, 0.225f}, {0.734f, 0.13f, 0.208f}, {0.87f, 0.832f, 0.764f}}},
    {"lime-ball", {{0.618f, 0.785f, 0.099f}, {0.157f, 0.218f, 0.297f}, {0.87f, 0.87f, 0.87f}}},
    {"sapphire-ball", {{0.215f, 0.484f, 0.86f}, {0.038f, 0.157f, 0.365f}, {0.792f, 0.822f, 0.87f}}},
    {"ruby-ball", {{0.771f, 0.201f, 0.201f}, {0.365f, 0.051f, 0.089f}, {0.87f, 0.795f, 0.795f}}},
    {"jade-ball", {{0.191f, 0.607f, 0.365f}, {0.051f, 0.263f, 0.143f}, {0.792f, 0.87f, 0.822f}}},
    {"amber-ball", {{0.792f, 0.607f, 0.198f}, {0.416f, 0.287f, 0.055f}, {0.87f, 0.839f, 0.751f}}},
    {"iris-ball", {{0.529f, 0.317f, 0.781f}, {0.205f, 0.089f, 0.375f}, {0.829f, 0.798f, 0.87f}}},
    {"onyx-ball", {{0.174f, 0.174f, 0.174f}, {0.044f, 0.044f, 0.044f}, {0.809f, 0.809f, 0.809f}}},
};

// Gives the raw figure, which may lie far above the target; `Progress` limits it. `goal.League`
// matters only for `LeagueTitle`.
std::int32_t Reached(const LookGoal& goal, const ProfileData& profile) {
    switch (goal.Kind) {
        case LookGoalKind::Wins:
            return profile.Lifetime.Wins;
        case LookGoalKind::SpikeKills:
            return profile.Lifetime.SpikeKills;
        case LookGoalKind::BlockPoints:
            return profile.Lifetime.BlockPoints;
        case LookGoalKind::Receptions:
            return profile.Lifetime.SuccessfulReceptions;
        case LookGoalKind::LeagueTitle:
            return CareerRestart::Titles(profile, goal.League);
    }
    // Reached only when `Kind` holds a number outside the enum; such a goal counts as not begun.
    return 0;
}

} // namespace

std::int32_t LookGoal::Progress(const ProfileData& profile) const {
    // With a target of 50, 73 wins give 50 and 20 wins give 20. `Met` compares this result with
    // the target, so the upper limit must stay exactly `Target`.
    return base::Clamp(Reached(*this, profile), 0, Target);
}

LookDefinition LookDefinition::ForCourt(std::string id, const CourtColours& colours, KitSource source,
                                        std::optional<std::int32_t> gemPrice, std::optional<LookGoal> goal) {
    // The values follow the order of the members in `LookDefinition`, so the two must change
    // together. The last two are `Court` and `Ball`: a court look fills the first and leaves the
    // second empty, which `EquippedCourt` relies on.
    return {std::move(id), LookSlot::Court, source, gemPrice, goal, colours, std::nullopt};
}

LookDefinition LookDefinition::ForBall(std::string id, const BallColours& colours, KitSource source,
                                       std::optional<std::int32_t> gemPrice, std::optional<LookGoal> goal) {
    // The mirror image of `ForCourt`: `Court` stays empty and `Ball` is filled, as `EquippedBall`
    // expects.
    return {std::move(id), LookSlot::Ball, source, gemPrice, goal, std::nullopt, colours};
}

const std::vector<LookDefinition>& ClubLooks::All() {
    // Filled once and never changed afterwards. `Find`, `OfSlot` and `Equipped` hand out pointers
    // and references to its elements, which a later insertion could leave dangling.
    static const std::vector<LookDefinition> looks = [] {
        std::vector<LookDefinition> all;
        // Each slot's default comes before its shop looks and has no price. Both defaults must be
        // in the list under their constant ids, because `Equipped` dereferences the result of
        // finding them.
        all.push_back(LookDefinition::ForCourt(std::string(DefaultCourtId), HarborCourt, KitSource::Start));
        for (const auto& [id, colours] : ShopCourts)
            all.push_back(LookDefinition::ForCourt(id, colours, KitSource::Shop, CourtPrice));
        all.push_back(LookDefinition::ForBall(std::string(DefaultBallId), ClassicBall, KitSource::Start));
        for (const auto& [id, colours] : ShopBalls)
            all.push_back(LookDefinition::ForBall(id, colours, KitSource::Shop, BallPrice));
        return all;
    }();
    return looks;
}

const LookDefinition* ClubLooks::Find(std::string_view id) {
    const auto found = std::find_if(All().begin(), All().end(), [&](const auto& look) { return look.Id == id; });
    // The iterator is turned into a pointer to the element in the shared list, so the caller must
    // not delete it.
    return found == All().end() ? nullptr : &*found;
}

std::vector<const LookDefinition*> ClubLooks::OfSlot(LookSlot slot) {
    std::vector<const LookDefinition*> looks;
    for (const LookDefinition& look : All())
        if (look.Slot == slot) looks.push_back(&look);
    return looks;
}

bool ClubLooks::Owns(const ProfileData& profile, const LookDefinition& look) {
    // Start looks need no entry in the profile, so even an empty profile owns the two defaults.
    if (look.Source == KitSource::Start) return true;
    const auto& owned = profile.OwnedLookIds;
    if (look.Source == KitSource::Shop) return std::find(owned.begin(), owned.end(), look.Id) != owned.end();
    // Goal looks are not recorded as owned; the goal is measured anew at each call. A look from
    // another source that has no goal is not owned.
    return look.Goal && look.Goal->Met(profile);
}

bool ClubLooks::Owns(const ProfileData& profile, std::string_view id) {
    const LookDefinition* look = Find(id);
    // An id that is not in the list counts as not owned.
    return look && Owns(profile, *look);
}

const LookDefinition& ClubLooks::Equipped(const ProfileData& profile, LookSlot slot) {
    const bool isBall = slot == LookSlot::Ball;
    const LookDefinition* chosen = Find(isBall ? profile.EquippedBallId : profile.EquippedCourtId);
    // The slot has to be checked as well as ownership. If `EquippedBallId` held "sky-court", a
    // profile owning that court would otherwise get a look without ball colours.
    if (chosen && chosen->Slot == slot && Owns(profile, *chosen)) return *chosen;
    return *Find(isBall ? DefaultBallId : DefaultCourtId);
}

const CourtColours& ClubLooks::EquippedCourt(const ProfileData& profile) {
    // The optional can be dereferenced because `Equipped` returns a look of the asked slot, and
    // court looks are built with their colours.
    return *Equipped(profile, LookSlot::Court).Court;
}

const BallColours& ClubLooks::EquippedBall(const ProfileData& profile) {
    return *Equipped(profile, LookSlot::Ball).Ball;
}

void ClubLooks::Validate(const ProfileData& profile) {
    // The views point into the profile's own strings, which outlive this call. The lambda captures
    // the set by reference, so copies of it made by the algorithm still share one set.
    std::set<std::string_view> seen;
    const auto isValid = [&](const std::string& id) {
        const LookDefinition* look = Find(id);
        // Unknown ids are accepted, but a known look must come from the shop: "harbor-court" fails
        // because it is a start look. `insert` reports false for an id already seen, so a second
        // "sky-court" fails too.
        return (!look || look->Source == KitSource::Shop) && seen.insert(id).second;
    };
    const auto& owned = profile.OwnedLookIds;
    // Exactly 64 ids are still allowed. The size is tested first, so a longer list is refused
    // without looking at its ids.
    if (owned.size() > MaxOwned || !std::all_of(owned.begin(), owned.end(), isValid))
        throw base::InvalidOperationError("Invalid owned looks.");
}

} // namespace app
