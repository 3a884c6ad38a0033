/*
 * Looks up a league's colours and crest in a fixed table and loads the pictures only for the row
 * that matches.
 */
#include "presentation/venues/boards/LeagueLooks.h"

#include "engine/platform/Resources.h"

namespace presentation {

using engine::Color;

namespace {

struct LeagueRow {
    int League;
    const char* Shield;
    std::uint32_t ShieldTint;
    const char* Emblem;
    std::uint32_t EmblemTint;
    std::uint32_t Cloth, Trim, Seam, FlagCloth;
};

// Each league number appears once, since the search stops at the first match. A further league
// needs just another row.
constexpr LeagueRow Rows[] = {
    {1, "UiArt/shield-3", 0x2E9AA6, "UiArt/emblem-mountain", 0xE9EEF2, 0x0E3B43, 0xC9D3DB, 0x0A2A30, 0x0F4650},
    {2, "UiArt/shield-4", 0xC0222F, "UiArt/emblem-crown", 0xFFCB3D, 0x4A1020, 0xF2B632, 0x2B0912, 0x57121F},
};

} // namespace

std::optional<LeagueArt> LeagueLooks::For(int league, std::string_view name) {
    const auto picture = [](const char* path) { return engine::Resources::Load<engine::Texture>(path); };
    for (const LeagueRow& row : Rows) {
        if (row.League != league) continue;
        CrestArt crest{picture(row.Shield), Color::Hex(row.ShieldTint), picture(row.Emblem),
                       Color::Hex(row.EmblemTint)};
        // The values follow the field order of LeagueArt. The name is copied, so the result does
        // not depend on the caller's string.
        return LeagueArt{Color::Hex(row.Cloth),     Color::Hex(row.Trim), Color::Hex(row.Seam),
                         Color::Hex(row.FlagCloth), std::move(crest),     std::string(Words(name))};
    }
    return std::nullopt;
}

// Without a space, find gives npos and the whole name is returned. The result is a view into
// `name` and lives no longer than its characters.
std::string_view LeagueLooks::Words(std::string_view name) { return name.substr(0, name.find(' ')); }

} // namespace presentation
