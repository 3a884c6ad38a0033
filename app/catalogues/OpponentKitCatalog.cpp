/*
 * Picks what a computer club wears against the player's kit. Resolve finds the club and settles
 * the shirt by scoring colours against the player's kit and the court. Wearing then chooses the
 * libero, whose score depends on that shirt, and derives trims and numbers from the two. Choose
 * does the search for shirt and libero alike: two preferred colours first, then Alternatives, then
 * a coarse grid.
 */
#include "app/catalogues/OpponentKitCatalog.h"

#include <algorithm>

#include "app/catalogues/ThemedCollections.h"

namespace app {

namespace {

constexpr KitColor Yellow = Hex(0xF3CF37);

// The order is a ranking: Choose stops at the first colour that scores enough, so moving an entry
// can change what clubs wear.
constexpr KitColor Alternatives[] = {OpponentKitCatalog::Chalk,
                                     OpponentKitCatalog::Ink,
                                     Hex(0xF54226),
                                     Hex(0x167D93),
                                     Hex(0x7535C1),
                                     Hex(0xEF70CF),
                                     Hex(0x22BB77),
                                     Yellow,
                                     Hex(0xB83322),
                                     Hex(0x367EF0),
                                     Hex(0xAFE8DA),
                                     Hex(0x713A19),
                                     Hex(0x10108C),
                                     Hex(0xF30FF3),
                                     Hex(0x064A28)};

constexpr float GridSteps[] = {0.0f, 0.25f, 0.5f, 0.75f, 1.0f};

// A score is a distance divided by the one that it has to reach, so that 1 is far enough.

/// How far a shirt is from everything that the player's team wears.
float FromPlayer(KitColor shirt, const KitDefinition& player) {
    // The smallest ratio counts, so a single colour that is too near spoils the shirt: at 1.8 from
    // shirt and shoulders but 0.4 from the libero, the score is min(1.5, 1.5, 0.5) = 0.5.
    float score =
        std::min({KitColor::Distance(shirt, player.Shirt) / 1.2f, KitColor::Distance(shirt, player.Shoulder()) / 1.2f,
                  KitColor::Distance(shirt, player.Libero) / 0.8f});
    // The trim counts only on halves and on kits with a printed design; other kits do not mark a
    // shirt down for being close to their trim.
    if (player.Pattern == KitPattern::Halves || player.Design >= 1)
        score = std::min(score, KitColor::Distance(shirt, player.Trim) / 0.9f);
    return score;
}

float ShirtScore(KitColor shirt, const KitDefinition& player) {
    return std::min(FromPlayer(shirt, player), OpponentKitCatalog::FromCourt(shirt) / OpponentKitCatalog::CourtGap);
}

float LiberoScore(KitColor libero, KitColor shirt, const KitDefinition& player) {
    // The distances without a divisor have to reach 1.0. The two liberos may come as near as 0.6,
    // and the trim counts here only for printed designs, not for halves.
    float score = std::min({KitColor::Distance(libero, shirt) / 1.2f, KitColor::Distance(libero, player.Libero) / 0.6f,
                            KitColor::Distance(libero, player.Shirt), KitColor::Distance(libero, player.Shoulder()),
                            OpponentKitCatalog::FromCourt(libero) / OpponentKitCatalog::CourtGap});
    if (player.Design >= 1) score = std::min(score, KitColor::Distance(libero, player.Trim));
    return score;
}

/// The first colour whose score is enough, else the one that comes closest; the alternate is only a first try.
template <typename Score>
KitColor Choose(const Score& score, KitColor preferred, KitColor alternate) {
    if (score(preferred) >= 1.0f) return preferred;
    if (score(alternate) >= 1.0f) return alternate;

    KitColor best = preferred;
    float bestScore = score(preferred);
    // The best score starts below 1, so the first colour to reach 1 is also the best so far, and
    // best already holds it when a loop returns.
    const auto isEnough = [&](KitColor colour) {
        const float candidate = score(colour);
        if (candidate > bestScore) {
            best = colour;
            bestScore = candidate;
        }
        return bestScore >= 1.0f;
    };
    for (const KitColor colour : Alternatives)
        if (isEnough(colour)) return best;
    // The last resort is 125 colours, five steps per channel. When none of them is enough either,
    // the highest score seen wins.
    for (const float red : GridSteps)
        for (const float green : GridSteps)
            for (const float blue : GridSteps)
                if (isEnough({red, green, blue})) return best;
    return best;
}

// Takes whichever of the two inks is farther from the colour; a tie goes to the dark one.
KitColor InkFor(KitColor colour) {
    const float chalk = KitColor::Distance(OpponentKitCatalog::Chalk, colour);
    return chalk > KitColor::Distance(OpponentKitCatalog::Ink, colour) ? OpponentKitCatalog::Chalk
                                                                       : OpponentKitCatalog::Ink;
}

/// Sleeves and shorts in the colour of the player's team have both taken for one. The away colour is better where it is
/// another, and the shirt does not swallow it.
bool IsTakenForThePlayers(const OpponentKitDefinition& club, KitColor shirt, const KitDefinition& player) {
    constexpr float AccentGap = 0.25f;
    // ShadeDistance lets a lighter or darker version of the player's shirt count as theirs: 0.3
    // more in each channel is only 0.15 here, below the gap, while Distance would give 0.9.
    const auto isTheirs = [&](KitColor colour) { return KitColor::ShadeDistance(colour, player.Shirt) < AccentGap; };
    return isTheirs(club.Accent) && !isTheirs(club.Away) && KitColor::Distance(shirt, club.Away) >= 0.9f;
}

KitColor TrimFor(const OpponentKitDefinition& identity, KitColor shirt) {
    // A darkened home shirt does not count as home. With any shirt but the home one, the accent
    // also has to stand out from the court, or the trim becomes the readable ink.
    const bool isHome = KitColor::Distance(shirt, identity.Home) < 0.0001f;
    const bool reads = KitColor::Distance(shirt, identity.Accent) >= 0.9f;
    const bool isOffCourt = OpponentKitCatalog::FromCourt(identity.Accent) >= OpponentKitCatalog::CourtGap;
    return reads && (isHome || isOffCourt) ? identity.Accent : InkFor(shirt);
}

} // namespace

const std::vector<OpponentKitDefinition>& OpponentKitCatalog::All() {
    static const std::vector<OpponentKitDefinition> clubs = [] {
        constexpr std::ptrdiff_t ThunderPlace = 4;
        std::vector<OpponentKitDefinition> all = OpponentWardrobe::Kits();
        // Kits() must hold at least four clubs for this position to exist. The first club stays in
        // front, where Resolve looks for its fallback.
        all.insert(all.begin() + ThunderPlace, ThunderUniform::Kit());
        return all;
    }();
    return clubs;
}

OpponentKitLook OpponentKitCatalog::Resolve(std::string_view id, const KitDefinition& player) {
    const auto found = std::find_if(All().begin(), All().end(), [&](const auto& club) { return club.Id == id; });
    const OpponentKitDefinition& identity = found == All().end() ? All().front() : *found;
    const auto score = [&](KitColor shirt) { return ShirtScore(shirt, player); };

    // A home shirt that only the court swallows is worn in a darker shade.
    if (FromPlayer(identity.Home, player) >= 1.0f && score(identity.Home) < 1.0f) {
        // The shirt passed FromPlayer, so the court alone lowers its score here. If the shade
        // fails too, Choose turns home down again and goes on to the away colour.
        const KitColor shade = Shade(identity.Home);
        if (score(shade) >= 1.0f) return Wearing(identity, shade, player);
    }
    return Wearing(identity, Choose(score, identity.Home, identity.Away), player);
}

OpponentKitLook OpponentKitCatalog::Wearing(const OpponentKitDefinition& identity, KitColor shirt,
                                            const KitDefinition& player) {
    // The shirt is taken as given and not scored again, so the libero has to adapt to it.
    const KitColor libero = Choose([&](KitColor colour) { return LiberoScore(colour, shirt, player); }, Chalk, Yellow);
    const bool homeReads = KitColor::Distance(libero, identity.Home) >= 0.9f;
    // The clubs are shared, so the accent is replaced in a copy. That has to happen before
    // TrimFor, which reads the accent that is worn.
    OpponentKitDefinition worn = identity;
    if (IsTakenForThePlayers(identity, shirt, player)) worn.Accent = identity.Away;
    return {.Identity = worn,
            .Shirt = shirt,
            .Trim = TrimFor(worn, shirt),
            .Number = InkFor(shirt),
            .Libero = libero,
            .LiberoTrim = homeReads ? identity.Home : InkFor(libero),
            .LiberoNumber = InkFor(libero)};
}

float OpponentKitCatalog::FromCourt(KitColor colour) {
    return std::min(KitColor::Distance(colour, Court), KitColor::Distance(colour, FrontZone));
}

KitColor OpponentKitCatalog::Shade(KitColor colour) {
    // One factor for the three channels keeps their proportions and so the hue: 0.95, 0.65, 0.45
    // becomes about 0.40, 0.27, 0.19.
    return {colour.R * CourtShade, colour.G * CourtShade, colour.B * CourtShade};
}

} // namespace app
