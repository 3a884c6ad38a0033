/*
 * Overrides the set and design that a kit or shoe was declared with, and translates English unlock
 * hints. The first part is a lookup by id in constant tables, with the declared value as the
 * fallback. The second works backwards: it compares the hint with the English texts, takes out the
 * part that filled the placeholder, and formats the text of the same key again through Loc.
 * Nothing here keeps state of its own.
 */
#include "app/catalogues/WardrobeCollections.h"

#include <algorithm>
#include <charconv>
#include <iterator>
#include <optional>
#include <span>
#include <utility>

#include "app/profile/career/CareerCatalog.h"
#include "presentation/text/Loc.h"

namespace app {

namespace {

using presentation::Loc;

template <typename T>
using ById = std::pair<std::string_view, T>;

// Consulted for shop kits alone. A shop kit without a row here falls back by the rule in
// Corrected, so a new kit that should stay in one of these sets needs a row.
constexpr ById<KitSet> KitSets[] = {
    {"studio-ivory-club", KitSet::Atelier},
    {"studio-porcelain", KitSet::Atelier},
    {"anime-neon-ronin", KitSet::AnimeClub},
    {"anime-solar-burst", KitSet::AnimeClub},
    {"safari-leopard-luxe", KitSet::Safari},
    {"safari-tiger-rush", KitSet::Safari},
    {"idol-stage-star", KitSet::Idol},
    {"idol-neon-encore", KitSet::Idol},
    {"kawaii-lucky-cat", KitSet::Kawaii},
    {"kawaii-cloud-bunny", KitSet::Kawaii},
    {"y2k-chrome-angel", KitSet::Y2K},
    {"y2k-pink-crush", KitSet::Y2K},
    {"nocturne-crimson-rose", KitSet::Nocturne},
    {"nocturne-bone-court", KitSet::Nocturne},
    {"orbit-alien-acid", KitSet::Orbit},
    {"orbit-stardust", KitSet::Orbit},
    {"candy-gummy-riot", KitSet::Candy},
    {"candy-cherry-pop", KitSet::Candy},
    {"retro92-sunset-serve", KitSet::Retro92},
    {"retro92-rally-club", KitSet::Retro92},
    {"trend-rainbow-rush", KitSet::Arcade},
    {"pixel-halftone", KitSet::Arcade},
    {"studio-palmera", KitSet::Coastal},
    {"studio-tidal", KitSet::Coastal},
    {"halloween-pumpkin-riot", KitSet::Halloween},
    {"halloween-moonhex", KitSet::Halloween},
};

// Kept apart from the kit table because ids are not unique across the two: "safari-tiger-rush"
// names both a kit and a shoe.
constexpr ById<KitSet> ShoeSets[] = {
    {"studio-kintsugi", KitSet::Atelier},
    {"anime-neon-ronin-shoes", KitSet::AnimeClub},
    {"safari-leopard-luxe", KitSet::Safari},
    {"safari-tiger-rush", KitSet::Safari},
    {"idol-backstage-shoes", KitSet::Idol},
    {"kawaii-mochi-shoes", KitSet::Kawaii},
    {"y2k-millennium-shoes", KitSet::Y2K},
    {"nocturne-nightfall-shoes", KitSet::Nocturne},
    {"orbit-runner-shoes", KitSet::Orbit},
    {"candy-jelly-court-shoes", KitSet::Candy},
    {"retro92-court-classic-shoes", KitSet::Retro92},
    {"drop-prism-court", KitSet::Arcade},
    {"studio-riptide", KitSet::Coastal},
    {"halloween-ghost-step-shoes", KitSet::Halloween},
};

// Kits and shoes number their designs separately: 703 is a different design here than in the shoe
// table below.
constexpr ById<std::int32_t> KitDesigns[] = {
    {"anime-neon-ronin", 701},  {"anime-solar-burst", 702}, {"trend-rainbow-rush", 703}, {"pixel-halftone", 704},
    {"studio-ivory-club", 705}, {"studio-porcelain", 706},  {"studio-palmera", 707},     {"studio-tidal", 708},
};

constexpr ById<std::int32_t> ShoeDesigns[] = {
    {"anime-neon-ronin-shoes", 701},
    {"drop-prism-court", 702},
    {"studio-kintsugi", 703},
    {"studio-riptide", 704},
};

template <typename T>
T ValueOr(std::span<const ById<T>> rows, std::string_view id, T otherwise) {
    // A linear search that stops at the first match, so a second row with the same id would have
    // no effect.
    const auto found = std::find_if(rows.begin(), rows.end(), [&](const ById<T>& row) { return row.first == id; });
    return found == rows.end() ? otherwise : found->second;
}

/// Of the older sets only three are still sold as sets.
KitSet Corrected(std::span<const ById<KitSet>> rows, std::string_view id, KitSource source, KitSet declared) {
    // Items from any other source keep their declared set, even when their id has a row.
    if (source != KitSource::Shop) return declared;
    const bool isKept = declared == KitSet::Neon || declared == KitSet::Beach || declared == KitSet::Cyber;
    // A row wins over everything else. Without one, a shop item declared as Beach stays in Beach,
    // while one declared as Safari ends up in Club.
    return ValueOr(rows, id, isKept ? declared : KitSet::Club);
}

/// The texts that hints are recognised by. "Win the {0}" also fits the crown's hint, so it comes last.
constexpr std::string_view HintKeys[] = {
    "kit.hint.store",   "kit.hint.individually", "kit.hint.starter-pack", "kit.hint.unbeaten", "kit.hint.legacy",
    "kit.hint.buy-set", "shoe.hint.part-of-set", "kit.hint.century",      "kit.hint.crown",    "kit.hint.clear"};

/// What stands in a hint where the text has "{0}"; empty when the text has no such place, absent when they differ.
std::optional<std::string_view> Variable(std::string_view text, std::string_view hint) {
    constexpr std::string_view Placeholder = "{0}";
    const std::size_t at = text.find(Placeholder);
    // Without a placeholder the whole text must match. The empty result then means "matched,
    // nothing to fill in", which differs from nullopt, "not this text".
    if (at == text.npos) return text == hint ? std::optional(std::string_view{}) : std::nullopt;
    const std::string_view before = text.substr(0, at);
    const std::string_view after = text.substr(at + Placeholder.size());
    // The size test comes first for two reasons: it keeps the start and end from overlapping in a
    // short hint, and it guarantees at least one character for the variable, so that an empty one
    // can only mean a text without a placeholder.
    if (hint.size() <= before.size() + after.size() || !hint.starts_with(before) || !hint.ends_with(after))
        return std::nullopt;
    // With the text "Buy the {0} set" and the hint "Buy the Neon set", 8 characters go at the
    // front and 4 at the end, which leaves "Neon".
    return hint.substr(before.size(), hint.size() - before.size() - after.size());
}

// Fills the player's text with the variable, trying it as a league name, then as a number, then as
// plain text.
std::string Localised(std::string_view key, std::string_view variable) {
    if (variable.empty()) return Loc::T(key);
    const auto& leagues = CareerCatalog::ChapterNames();
    const auto league = std::find(leagues.begin(), leagues.end(), variable);
    // The position in ChapterNames serves as the league's index, so the English name found in the
    // hint is replaced by what LeagueName gives.
    if (league != leagues.end())
        return Loc::F(key, CareerCatalog::LeagueName(static_cast<std::int32_t>(league - leagues.begin())));
    std::int32_t number = 0;
    const char* const end = variable.data() + variable.size();
    // The digit test is needed because from_chars alone would accept "12 wins" by its leading
    // digits, and also a minus sign. A number too large for 32 bits fails in from_chars and is
    // passed on as text.
    const bool isNumber = variable.find_first_not_of("0123456789") == variable.npos &&
                          std::from_chars(variable.data(), end, number).ec == std::errc{};
    return isNumber ? Loc::F(key, number) : Loc::F(key, variable);
}

} // namespace

KitSet WardrobeCollections::SetForKit(std::string_view id, KitSource source, KitSet declared) {
    return Corrected(KitSets, id, source, declared);
}

KitSet WardrobeCollections::SetForShoe(std::string_view id, KitSource source, KitSet declared) {
    return Corrected(ShoeSets, id, source, declared);
}

std::int32_t WardrobeCollections::KitDesign(std::string_view id, std::int32_t declared) {
    // The type is spelled out because it cannot be deduced from a plain array passed as a span.
    return ValueOr<std::int32_t>(KitDesigns, id, declared);
}

std::int32_t WardrobeCollections::ShoeDesign(std::string_view id, std::int32_t declared) {
    return ValueOr<std::int32_t>(ShoeDesigns, id, declared);
}

std::string WardrobeCollections::Hint(std::string_view english) {
    if (english.empty()) return {};
    const presentation::TextMap& texts = Loc::Table(Loc::English);
    // The first key that fits wins, so a text with a broad pattern has to stand behind the
    // narrower ones.
    for (const std::string_view key : HintKeys) {
        const auto text = texts.find(key);
        if (text == texts.end()) continue;
        if (const auto variable = Variable(text->second, english)) return Localised(key, *variable);
    }
    return std::string(english);
}

} // namespace app
