/*
 * Compares the English text table with the program's own sources. The sources are read as plain
 * text and searched by regular expressions for whole keys, for the starts of keys put together at
 * run time, and for calls that fill in arguments. Families lists by hand the ends that such starts
 * can get, since a search cannot see them. The tests then go both ways: what the code names must
 * have a text, and a text must be named somewhere. They read the folders by relative paths, so
 * they have to run from the directory that contains app and presentation.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <regex>
#include <set>

#include "app/catalogues/ClubLooks.h"
#include "app/economy/CardCatalog.h"
#include "app/economy/PlayerCards.h"
#include "app/profile/career/CareerCatalog.h"
#include "app/profile/matches/DailyMatch.h"
#include "app/profile/matches/TimingLevels.h"
#include "base/EnumNames.h"
#include "base/Files.h"
#include "gameplay/core/TeamSkills.h"
#include "gameplay/core/TeamTrait.h"
#include "presentation/text/Loc.h"

using presentation::Loc;

namespace {

using Names = std::vector<std::string>;

// Counts up from zero and stops at the first value that is not defined, so the enum must start at
// zero and have no gaps: names behind a gap would be left out.
template <typename E>
Names NamesOf() {
    Names names;
    for (std::int32_t i = 0; base::IsDefined(static_cast<E>(i)); ++i)
        names.emplace_back(base::NameOf(static_cast<E>(i)));
    return names;
}

// Works for lists of items that have an Id; isMember chooses which of them count.
Names Ids(const auto& items, auto isMember) {
    Names ids;
    for (const auto& item : items)
        if (isMember(item)) ids.push_back(item.Id);
    return ids;
}

/// Keys that the code puts together: the start that stands in the code, and every end that it can get.
std::map<std::string, Names> Families() {
    Names levels = NamesOf<app::TimingLevel>();
    // Goes through a fresh list, because levels itself grows in the loop and its iterators would
    // not survive that.
    for (const std::string& level : NamesOf<app::TimingLevel>()) levels.push_back(level + ".summary");
    Names traits = NamesOf<gameplay::TeamTrait>();
    // The value None has no text of its own, so the table is not asked for one.
    std::erase(traits, "None");
    Names counts;
    // The counts from 0 to 10 each have a text of their own.
    for (int i = 0; i <= 10; ++i) counts.push_back(std::to_string(i));
    const auto any = [](const auto&) { return true; };
    // Player cards are left out, as they are named after the athletes.
    const auto isNoPlayer = [](const app::CardDefinition& card) { return card.Kind != app::CardKind::Player; };
    // An empty list of ends switches the check off for that start: no end is looked up, and any
    // text that begins so counts as used. Starts may overlap, as "preferences." and
    // "preferences.camera." do; a text needs only one that fits. A new key put together in the
    // code needs its start here, with each end it can get.
    return {
        {"bag.name.", NamesOf<app::BagType>()},
        {"bag.reminder.", {"Small", "Medium", "Big", "King"}},
        {"card.champion-effect-", {"sharp", "rings", "sharp-rings"}},
        {"card.line.", NamesOf<gameplay::SkillLine>()},
        {"card.name.", Ids(app::CardCatalog::All(), isNoPlayer)},
        {"coach.tip.", {"reception", "attack", "setting", "blocking"}},
        {"core.", {}},
        {"cue.skill.", NamesOf<gameplay::SkillLine>()},
        {"daily.line.", NamesOf<app::DailyMatch::Modifier>()},
        {"daily.name.", NamesOf<app::DailyMatch::Modifier>()},
        {"feedback.",
         {"good", "ok", "poor", "poor-pass", "pancake", "perfect", "perfect-pass", "perfect-dig", "perfect-set",
          "perfect-spike", "perfect-tip", "early-pass", "early-dig", "early-spike", "early-tip", "late-pass",
          "late-dig", "late-spike", "late-tip"}},
        {"gift.", {"gems.today", "gems.tomorrow", "gems.in-days", "gold.today", "gold.tomorrow", "gold.in-days"}},
        {"hint.direction.", {"line", "cross", "short", "deep", "left", "mid", "right"}},
        {"hint.prompt.", {}},
        {"hud.spike-chip.", {"line", "cross", "sharp", "deep"}},
        {"league.name.", app::CareerCatalog::ChapterIds()},
        {"level.", levels},
        {"look.", Ids(app::ClubLooks::All(), any)},
        {"music.", {"swagger.note", "stadium.note", "night-drive.note", "sand-sun.note", "original.note"}},
        {"stat.", NamesOf<app::PlayerStat>()},
        {"store.count.", counts},
        {"league.opens-with.", {"local", "regional"}},
        {"bag.card.effect.name.", {"Reception", "Precision", "Coordination"}},
        {"bag.card.effect.note.", {"Reception", "Precision", "Coordination"}},
        {"bag.card.effect.unit.", {"Reception", "Precision", "Coordination"}},
        {"two-clubs.", {"device", "cloud"}},
        {"upgrade.form.", {"1", "3", "5", "sooner"}},
        {"bag.card.role.", {"Setter", "OutsideHitter", "MiddleBlocker", "Opposite", "Libero"}},
        {"card.plate.", {"tactics", "Reception", "Precision", "Coordination"}},
        {"role.short.", {"Setter", "OutsideHitter", "MiddleBlocker", "Opposite", "Libero"}},
        {"club.tab.", {"Team", "Kits", "Shoes", "Court"}},
        {"club.chip.", {"Mine", "All", "Earned"}},
        {"look.heading.", {"court", "ball"}},
        {"result.unit.",
         {"kill.one", "kill.other", "block.one", "block.other", "ace.one", "ace.other", "dig.one", "dig.other",
          "play.one", "play.other"}},
        {"bag.short.", {"Small", "Medium", "Big", "King"}},
        {"store.section.", {"Today", "Bags", "Kits", "Gems", "Gold"}},
        {"help.",
         {"serve", "serve.rule", "pass", "pass.rule", "set", "set.rule", "spike", "spike.rule", "block", "block.rule",
          "free-ball", "free-ball.rule"}},
        {"preferences.camera.",
         {"page", "title", "copy", "reduced-motion", "Standard.note", "Mixed.note", "Action.note"}},
        {"preferences.controls.",
         {"page", "title", "copy", "practice", "Both", "Both.note", "Chips", "Chips.note", "Swipes", "Swipes.note"}},
        {"preferences.difficulty.",
         {"page", "title", "copy", "applies", "Relaxed.note", "Standard.note", "Sharp.note"}},
        {"camera.", {"Standard", "Mixed", "Action"}},
        {"hint.",
         {"serve",      "serve.sub",  "receive",      "receive.sub",     "set",        "set.sub",       "attack",
          "attack.sub", "block.left", "block.middle", "block.right",     "block.sub",  "fast",          "fast.sub",
          "timing",     "timing.sub", "safe-return",  "safe-return.sub", "wrong-read", "wrong-read.sub"}},
        {"warm-up.exercise.",
         {"Serve", "Serve.short", "Serve.instruction", "Pass", "Pass.short", "Pass.instruction", "Set", "Set.short",
          "Set.instruction", "Spike", "Spike.short", "Spike.instruction", "Block", "Block.short", "Block.instruction",
          "Dive", "Dive.short", "Dive.instruction"}},
        {"warm-up.coach.verdict.",
         {"on-target", "in-missed-the-zone", "net", "out", "in-the-cart", "off-the-rim", "missed-the-cart", "missed",
          "wrong-cart", "blocked", "no-block", "wrong-hitter", "too-late", "dug-up", "diving-save", "down",
          "no-swing"}},
        {"warm-up.coach.guide.",
         {"serve-chip",       "serve-chip.sub", "serve-swipe",       "serve-swipe.sub", "pass-chip",
          "pass-chip.sub",    "tap-ring",       "tap-ring.sub",      "set-chip",        "set-chip.sub",
          "set-swipe.left",   "set-swipe.up",   "set-swipe.right",   "set-swipe.sub",   "spike-chip",
          "spike-chip.sub",   "spike-swipe",    "spike-swipe.sub",   "block-chip",      "block.sub",
          "block-swipe.left", "block-swipe.up", "block-swipe.right", "dive-chip",       "dive.sub"}},
        {"warm-up.brief.",
         {"tag.timed",
          "tag.untimed",
          "chip.left",
          "chip.mid",
          "chip.right",
          "chip.serve",
          "chip.safe",
          "chip.hard",
          "chip.corner",
          "chip.middle",
          "chip.pass",
          "chip.diving-save",
          "chip.line",
          "chip.sharp",
          "chip.cross",
          "chip.deep",
          "serve.line",
          "serve.chip-line",
          "serve.chip-line.coach-aims",
          "serve.chip-line.safe-hard",
          "ring.line",
          "set.line",
          "set.chip-line",
          "spike.line",
          "spike.chip-line",
          "block.line",
          "block.chip-line"}},
        {"language.name.", {}},
        {"league.identity.", app::CareerCatalog::ProfileIds()},
        {"preferences.", {"difficulty.page", "controls.page", "camera.page"}},
        {"quick.trait.", traits},
        {"store.", {}},
    };
}

/// Every source of the folders that show texts, by its path, without its comments.
std::map<std::string, std::string> Sources() {
    std::map<std::string, std::string> sources;
    // A missing folder makes the iterator throw, so a wrong working directory fails loudly and
    // does not pass with nothing read.
    for (const char* folder : {"app", "presentation"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.path().extension() == ".cpp" || entry.path().extension() == ".h")
                sources[entry.path()] =
                    std::regex_replace(base::Files::Current().Read(entry.path()), std::regex("//[^\n]*"), "");
    return sources;
}

// Gives what the first group of the pattern caught, so the pattern must have one. For the two
// patterns below this is the key without its quotes.
std::set<std::string> Matches(const std::string& text, const std::regex& pattern) {
    std::set<std::string> matches;
    for (std::sregex_iterator match(text.begin(), text.end(), pattern), end; match != end; ++match)
        matches.insert((*match)[1]);
    return matches;
}

/// What the device keeps has names like texts.
bool IsStored(const std::string& key) { return key.starts_with("camera.v"); }

// The part before the first dot: "hud.chip.pass" gives "hud". A key without a dot is its own area.
std::string Area(const std::string& key) { return key.substr(0, key.find('.')); }

/// The arguments of a call, from behind its opening parenthesis on.
Names Arguments(std::string_view code) {
    // Starts with one empty argument, so there is always a last one to add to. A call with nothing
    // in it therefore gives one empty argument, not none.
    Names arguments(1);
    int depth = 0;
    bool inText = false;
    for (std::size_t i = 0; i < code.size(); ++i) {
        const char c = code[i];
        // A quote behind a backslash belongs to the text and does not end it. Commas and brackets
        // inside a text are not counted.
        if (c == '"' && !(i > 0 && code[i - 1] == '\\')) inText = !inText;
        if (!inText) {
            // This has to come before the depth is lowered: at depth zero the parenthesis closes
            // the call itself. For code such as "a.b", G(x, y), z) the result is three arguments,
            // as the inner comma stands at depth one.
            if (depth == 0 && c == ')') break;
            if (c == '(' || c == '{' || c == '[') ++depth;
            if (c == ')' || c == '}' || c == ']') --depth;
            if (depth == 0 && c == ',') {
                arguments.emplace_back();
                // Skips the line that adds the character, so the comma lands in neither argument.
                continue;
            }
        }
        arguments.back() += c;
    }
    return arguments;
}

/// The texts that a key may stand for: its own, or those of its family ("key.one", "key.other").
Names TextsOf(const std::string& key) {
    Names texts;
    // The prefix alone is not enough: "a.b" takes in "a.b.one" only if "a.b.other" exists too, so
    // keys that merely share a start are not taken for plurals. An unknown key gives an empty
    // list.
    for (const auto& [name, text] : Loc::Table("en"))
        if (name == key || (name.starts_with(key + ".") && Loc::Has(key + ".other"))) texts.push_back(text);
    return texts;
}

// A quoted word in small letters followed by at least one part behind a dot; the later parts may
// have capitals, as in "hud.direction.Line". File names can look the same, which is why the tests
// compare the area too. The raw string has its own delimiter because the pattern contains a
// parenthesis followed by a quote.
const std::regex Key(R"re("([a-z][a-z0-9-]*(?:\.[A-Za-z0-9-]+)+)")re");
// The same, but with the dot as the last character, as in "hint.direction.", to which the code
// adds an end.
const std::regex FamilyStart(R"re("([a-z][a-z0-9-]*(?:\.[a-z0-9-]+)*\.)")re");

class TextTable : public testing::Test {
protected:
    // The checks measure against the English texts, so a language left on by another test must not
    // remain.
    void SetUp() override { Loc::Reset(); }
};

} // namespace

TEST_F(TextTable, HoldsEveryKeyThatTheCodeNames) {
    // The areas that the table knows tell keys from other quoted words with dots in them.
    std::set<std::string> areas;
    for (const auto& [key, text] : Loc::Table("en")) areas.insert(Area(key));
    // What is handed straight to Loc is surely a key, so it is checked even when its area is
    // unknown. The last character may not be a dot, which leaves the starts of put-together keys
    // to the next test.
    const std::regex asked(R"re(Loc::(?:T|F|P|TOr|InEnglish)\(\s*"([^"]+[^."])")re");
    for (const auto& [path, code] : Sources()) {
        std::set<std::string> keys = Matches(code, asked);
        for (const std::string& key : Matches(code, Key))
            if (areas.contains(Area(key)) && !IsStored(key)) keys.insert(key);
        // TextsOf also finds plural families, so a key that stands for "key.one" and "key.other"
        // passes without a text of its own.
        for (const std::string& key : keys) EXPECT_FALSE(TextsOf(key).empty()) << key << " in " << path;
    }
}

TEST_F(TextTable, HoldsEveryKeyThatTheCodePutsTogether) {
    const auto families = Families();
    // First direction: each end listed by hand must really have a text.
    for (const auto& [start, ends] : families)
        for (const std::string& end : ends) EXPECT_TRUE(Loc::Has(start + end)) << start << end;
    std::set<std::string> areas;
    for (const auto& [key, text] : Loc::Table("en")) areas.insert(Area(key));
    // Second direction: a start found in the code must be on the list, or new ones would go
    // unchecked. Those of an unknown area and those of stored values are passed over.
    for (const auto& [path, code] : Sources())
        for (const std::string& start : Matches(code, FamilyStart))
            EXPECT_TRUE(!areas.contains(Area(start)) || IsStored(start) || families.contains(start))
                << start << " in " << path << " is not among the families";
}

/// They are texts of the game as they stand, whatever else is called by other words.
TEST_F(TextTable, LeavesWhatTheCodeSaysInEnglish) {
    // The key of a core text is made from its words, so changing the words alone would cut the two
    // apart. Texts with placeholders are let off.
    for (const auto& [key, text] : Loc::Table("en"))
        EXPECT_TRUE(!key.starts_with("core.") || text.find('{') != text.npos || "core." + Loc::Slug(text) == key)
            << key << " says " << text;
    // Without another language, the looked-up name must equal the one in the catalogue.
    for (const app::CardDefinition& card : app::CardCatalog::All()) EXPECT_EQ(card.DisplayName(), card.Name);
}

TEST_F(TextTable, HoldsNothingThatNobodyAsksFor) {
    std::set<std::string> named;
    for (const auto& [path, code] : Sources()) named.merge(Matches(code, Key));
    const auto families = Families();
    for (const auto& [key, text] : Loc::Table("en")) {
        const bool isPutTogether = std::ranges::any_of(families, [&](const auto& family) {
            const auto& [start, ends] = family;
            // The rest of the key behind the start has to be one of the listed ends exactly,
            // unless the list is empty.
            return key.starts_with(start) && (ends.empty() || std::ranges::count(ends, key.substr(start.size())) > 0);
        });
        // A plural form counts as used when the code names its family: for "a.b.one" it is enough
        // that "a.b" stands somewhere.
        EXPECT_TRUE(isPutTogether || named.contains(key) || named.contains(key.substr(0, key.rfind('.')))) << key;
    }
}

TEST_F(TextTable, AsksForNoMoreThanTheCodeGives) {
    const std::regex call(R"re(Loc::([FP])\()re");
    // Ones stand for the real arguments, since only their number matters here. There are ten, so a
    // call may give no more than that.
    const std::vector<presentation::TextArgument> numbers(10, 1);
    for (const auto& [path, code] : Sources()) {
        for (std::sregex_iterator match(code.begin(), code.end(), call), end; match != end; ++match) {
            // Begins right behind the opening parenthesis, which the pattern takes in, as
            // Arguments expects.
            const Names arguments = Arguments(std::string_view(code).substr(match->position() + match->length()));
            // The key is not given to the text, and for P neither is the argument after it. F(key,
            // a, b) thus gives two, and P(key, n, a) gives one.
            const std::size_t given = arguments.size() - ((*match)[1] == "P" ? 2 : 1);
            // The first argument may hold several keys, for instance in a choice between two, and
            // each of them is tried. One without a quoted key is passed over.
            for (const std::string& key : Matches(arguments[0], Key))
                for (const std::string& text : TextsOf(key))
                    EXPECT_NO_THROW(Loc::Culture().Compose(text, std::span(numbers).first(given)))
                        << key << " in " << path;
        }
    }
}

TEST_F(TextTable, EveryPluralFamilyHasBothForms) {
    // Takes off the three letters of "one" and keeps the dot, so "a.one" asks for "a.other".
    for (const auto& [key, text] : Loc::Table("en"))
        EXPECT_TRUE(!key.ends_with(".one") || Loc::Has(key.substr(0, key.size() - 3) + "other")) << key;
    // Catches the quoted start of the first argument only. One that ends in a dot is completed at
    // run time and is left to the check of the families.
    const std::regex plural(R"re(Loc::P\(\s*"([^"]+)")re");
    for (const auto& [path, code] : Sources())
        for (const std::string& prefix : Matches(code, plural))
            EXPECT_TRUE(prefix.ends_with('.') || (Loc::Has(prefix + ".one") && Loc::Has(prefix + ".other")))
                << prefix << " in " << path;
}
