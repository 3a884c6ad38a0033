/*
 * Parses a small settings text into a look, collecting complaints instead of stopping at the first
 * bad line. Lines are handled in order, and a later value for a key replaces an earlier one. Kit
 * and shoe are only noted as wishes on the way and resolved after the last line, because a random
 * choice depends on the seed, which may come below them. Whatever cannot be used leaves a default
 * or earlier value in place and adds a problem.
 */
#include "app/catalogues/RecordingLook.h"

#include <algorithm>
#include <charconv>

#include "app/catalogues/KitCatalog.h"
#include "app/catalogues/ShoeCatalog.h"
#include "app/economy/StoreCatalog.h"
#include "base/Text.h"
#include "gameplay/core/DeterministicRandom.h"
#include "gameplay/core/TeamCatalog.h"

namespace app {

namespace {

/// A number of digits only; false when it is anything else or too large.
bool ReadSeed(const std::string& value, std::uint64_t& seed) {
    // Signs, spaces and decimal points are refused here, before the conversion.
    if (value.empty() || value.find_first_not_of("0123456789") != value.npos) return false;
    std::uint64_t number = 0;
    // Digits alone can still exceed 64 bits, as 18446744073709551616 does; `seed` is then left as
    // it was.
    if (std::from_chars(value.data(), value.data() + value.size(), number).ec != std::errc{}) return false;
    seed = number;
    return true;
}

// Takes exactly one number from `random`. At least one item must not be retired, or the remainder
// would divide by zero.
template <typename Definition>
std::string AnyOf(const std::vector<const Definition*>& all, gameplay::DeterministicRandom& random) {
    std::vector<std::string> ids;
    for (const Definition* item : all)
        if (!StoreCatalog::Retired(*item)) ids.push_back(item->Id);
    // Sorting makes the choice independent of the catalogue's order. With 5 ids, a draw of 17
    // picks index 2.
    std::sort(ids.begin(), ids.end());
    const std::uint64_t draw = random.NextUInt64();
    return ids[draw % ids.size()];
}

/// What the lines ask for before it is looked up.
struct Wishes {
    // Starts as the look's default, so a text without a "kit" line resolves to that.
    std::string Kit;
    std::string Shoe;
};

// Expects the key in lower case; values are compared exactly as written.
void ReadPair(RecordingLook& look, Wishes& wishes, const std::string& key, const std::string& value) {
    if (key == "kit") {
        wishes.Kit = value;
    } else if (key == "shoe") {
        wishes.Shoe = value;
    } else if (key == "team") {
        if (value == "women" || value == "men")
            look.Women = value == "women";
        else
            look.Problems.push_back("team is men or women, not " + value);
    } else if (key == "opponent") {
        if (gameplay::TeamCatalog::Find(value))
            look.Opponent = value;
        else
            look.Problems.push_back("unknown opponent " + value);
    } else if (key == "seed") {
        if (!ReadSeed(value, look.Seed)) look.Problems.push_back("seed is a whole number, not " + value);
    } else if (key == "clean") {
        // Any other value, "TRUE" included, means false and is not reported.
        look.Clean = value == "1" || value == "true" || value == "yes";
    } else {
        look.Problems.push_back("unknown key " + key);
    }
}

} // namespace

RecordingLook RecordingLook::Read(std::string_view text) {
    RecordingLook look;
    Wishes wishes{look.Kit, look.Shoe};
    while (!text.empty()) {
        // Without a final newline `find` gives `npos`, which the minimum turns into the end of the
        // text.
        const std::size_t end = std::min(text.find('\n'), text.size());
        const std::string_view whole = text.substr(0, end);
        // Skips the newline too, but not past the end: for a last line "a=1", `end` is 3 and 3
        // characters are removed, not 4.
        text.remove_prefix(std::min(end + 1, text.size()));
        const std::string_view line = base::Trim(whole.substr(0, whole.find('#')));
        if (line.empty()) continue;
        // The first sign splits the line, so a value may contain further ones.
        const std::size_t equals = line.find('=');
        if (equals == 0 || equals == line.npos)
            look.Problems.push_back("not key=value: " + std::string(line));
        else
            ReadPair(look, wishes, base::Lower(base::Trim(line.substr(0, equals))),
                     std::string(base::Trim(line.substr(equals + 1))));
    }

    // Just the low 32 bits count: 4294967297 draws the same as 1, though `Seed` keeps the full
    // number.
    gameplay::DeterministicRandom random(look.Seed & 0xFFFFFFFF);
    // The kit must come before the shoe, as both draw from one sequence: a random shoe gets the
    // second number after a random kit, but the first after a named one.
    if (wishes.Kit == Random)
        look.Kit = AnyOf(KitCatalog::Equippable(), random);
    else if (KitCatalog::Find(wishes.Kit))
        look.Kit = wishes.Kit;
    else
        look.Problems.push_back("unknown kit " + wishes.Kit);
    if (wishes.Shoe == Random)
        look.Shoe = AnyOf(ShoeCatalog::All(), random);
    else if (ShoeCatalog::Find(wishes.Shoe))
        look.Shoe = wishes.Shoe;
    else
        look.Problems.push_back("unknown shoe " + wishes.Shoe);
    return look;
}

std::string RecordingLook::Describe() const {
    std::string line =
        "kit=" + Kit + " shoe=" + Shoe + " team=" + (Women ? "women" : "men") + " clean=" + (Clean ? "1" : "0");
    for (std::size_t i = 0; i < Problems.size(); ++i) line += (i == 0 ? " problems=[" : "; ") + Problems[i];
    return Problems.empty() ? line : line + "]";
}

} // namespace app
