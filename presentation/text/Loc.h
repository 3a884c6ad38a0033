#pragma once

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "presentation/text/Culture.h"
#include "presentation/text/LocaleTable.h"

namespace presentation {

/// Every text that a player reads, by key, in the language in use. Main thread only.
///
/// A key that the language lacks is answered in English; one that English lacks too shows itself between "⟦" and "⟧"
/// and is remembered in `Missing`.
class Loc {
public:
    static constexpr std::string_view English = "en";
    /// English with accents, longer and in brackets: shows texts that are cut or not translated.
    static constexpr std::string_view Pseudo = "pseudo";

    /// Gives a language's table file, or nothing when there is none. An error counts as nothing, and so does a
    /// malformed file.
    using TableSource = std::function<std::optional<std::string>(std::string_view locale)>;
    using Keys = std::set<std::string, std::less<>>;

    /// Where tables come from that are not loaded yet; `LocaleTable::FromDisk` at first.
    static const TableSource& Source();
    static void SetSource(TableSource source);

    static const std::string& Locale();
    static const presentation::Culture& Culture();

    /// False when the language has no table; English is used then.
    static bool Use(std::string_view locale);
    /// Takes a table file's text; when it is malformed, the error is raised and the tables stay as they were.
    static void Load(std::string_view locale, std::string_view file);
    /// Forgets all tables and missing keys, and goes back to English.
    static void Reset();

    static std::string T(std::string_view key);
    /// `T` with "{0}", "{1}" and so on replaced.
    template <typename... Args>
    static std::string F(std::string_view key, const Args&... args) {
        return Compose(key, {TextArgument(args)...});
    }
    /// The form of a plural family (keys "prefix.one", "prefix.other" and so on) for the count `n`, which is not
    /// among the arguments by itself.
    template <typename... Args>
    static std::string P(std::string_view prefix, std::int64_t n, const Args&... args) {
        return Compose(PluralKey(prefix, n), {TextArgument(args)...});
    }
    /// `fallback` when English does not have the key.
    static std::string TOr(std::string_view key, std::string_view fallback);
    static std::string InEnglish(std::string_view key);
    static bool Has(std::string_view key);
    /// False when even English has no table: all that can be read then are keys.
    static bool HasTexts();

    /// How every number that may grow large is written: "12,500". `F` and `P` write theirs alike.
    static std::string Amount(std::int64_t number) { return Culture().Format(number); }
    /// Upper case as the language writes it.
    static std::string Upper(std::string_view text);
    /// Upper case for English names, the same in every language.
    static std::string UpperName(std::string_view name);

    /// A label that the match makes in English ("OUT"), translated by its "core." key; signs around it stay. A label
    /// without a translation comes back unchanged and is remembered in `MissingCore`.
    static std::string Core(std::string_view english);
    /// Letters and digits, with "-" for each run of other characters between them.
    static std::string Slug(std::string_view text);

    /// "one", "few", "many" or "other".
    static std::string_view Category(std::string_view locale, std::int64_t n);
    static std::string PseudoOf(std::string_view english);

    /// A language's texts, loaded when first asked for; empty when it has none.
    static const TextMap& Table(std::string_view locale);
    /// Why the latest unreadable table could not be read; empty when all could.
    static const std::string& Problem();
    static const Keys& Missing();
    static const Keys& MissingCore();

private:
    static std::string Compose(std::string_view key, std::initializer_list<TextArgument> arguments);
    static std::string PluralKey(std::string_view prefix, std::int64_t n);
};

} // namespace presentation
