/*
 * Finds, splits and prepares the table file of a language. FromDisk gives the raw text, Parse
 * turns it into ordered pairs, and Read sorts these into a culture and texts fitted to the
 * language's script. Parse stops at the first malformed line with an error that names its number,
 * so a table is taken whole or not at all.
 */
#include "presentation/text/LocaleTable.h"

#include <filesystem>
#include <set>

#include "base/Errors.h"
#include "base/Files.h"
#include "base/Text.h"
#include "base/ThaiMarks.h"
#include "presentation/text/LineJoiners.h"

namespace presentation {

namespace {

namespace fs = std::filesystem;

constexpr std::string_view ProjectFolder = "assets/Text";
constexpr int FoldersToSearch = 8;

void ReplaceAll(std::string& text, std::string_view what, std::string_view with) {
    // The search goes on behind the inserted text, so a replacement is not replaced again.
    for (std::size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size())
        text.replace(at, what.size(), with);
}

[[noreturn]] void Fail(int line, const std::string& problem) {
    throw base::FormatError("text table line " + std::to_string(line) + ": " + problem);
}

std::pair<std::string, std::string> ParseLine(std::string_view line, int number) {
    // Only the first "=" divides the line, so a text may hold more of them.
    const std::size_t equals = line.find('=');
    if (equals == 0 || equals == line.npos) Fail(number, "expected 'key = text'");
    std::string key(base::Trim(line.substr(0, equals)));
    if (key.find(' ') != key.npos) Fail(number, "a key has no spaces ('" + key + "')");
    std::string text(base::Trim(line.substr(equals + 1)));
    // Escapes are resolved after trimming; that way a line break written at the end of a text
    // survives.
    ReplaceAll(text, "\\n", "\n");
    ReplaceAll(text, "\\t", "\t");
    return {std::move(key), std::move(text)};
}

} // namespace

std::vector<std::pair<std::string, std::string>> LocaleTable::Parse(std::string_view file) {
    std::vector<std::pair<std::string, std::string>> entries;
    std::set<std::string> seen;
    // Some editors put it before the first line.
    constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
    if (file.starts_with(ByteOrderMark)) file.remove_prefix(ByteOrderMark.size());
    // Blank lines and remarks are counted too, so that the number in an error matches the file.
    for (int number = 1; !file.empty(); ++number) {
        const std::size_t end = std::min(file.find('\n'), file.size());
        const std::string_view line = base::Trim(file.substr(0, end));
        file.remove_prefix(std::min(end + 1, file.size()));
        if (line.empty() || line[0] == '#') continue;
        entries.push_back(ParseLine(line, number));
        const std::string& key = entries.back().first;
        // The repeat has to be caught here, because emplace in Read would silently keep the first
        // text.
        if (!seen.insert(key).second) Fail(number, "'" + key + "' is given twice");
    }
    return entries;
}

LocaleTable LocaleTable::Read(std::string_view locale, std::string_view file) {
    LocaleTable table;
    for (auto& [key, text] : Parse(file)) {
        if (key == "@culture")
            table.Culture = presentation::Culture(text);
        else
            table.Texts.emplace(std::move(key), locale == "th" ? base::ThaiMarks(text) : Joined(locale, text));
    }
    return table;
}

std::optional<std::string> LocaleTable::FromDisk(std::string_view locale) {
    base::Files& files = base::Files::Current();
    std::error_code ignored;
    // A path that cannot be determined comes back empty and its search ends at once, without an
    // error.
    for (fs::path folder : {fs::current_path(ignored), fs::read_symlink("/proc/self/exe", ignored).parent_path()}) {
        // The parent of the root folder is the root itself, so the count is what ends the climb
        // there.
        for (int i = 0; i < FoldersToSearch && !folder.empty(); ++i, folder = folder.parent_path()) {
            const fs::path file = folder / ProjectFolder / (std::string(locale) + ".txt");
            // The CMakeLists.txt beside the assets marks the folder as a project; a table without
            // it is passed over.
            if (files.Exists(file) && files.Exists(folder / "CMakeLists.txt")) return files.Read(file);
        }
    }
    return std::nullopt;
}

} // namespace presentation
