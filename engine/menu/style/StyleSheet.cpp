/*
 * Turns the text of a sheet into a flat list of rules and an index that tells which of them to try
 * for a mark. The nested reader works on its own copy of the text: it blanks the comments, then
 * cuts one head and one body after another off the front until no opening brace is left. What it
 * cannot read becomes a mistake with a line number, and reading goes on behind it. The index is
 * built last, because it holds positions in the finished list.
 */
#include "engine/menu/style/StyleSheet.h"

#include <map>
#include <utility>

#include "engine/core/Log.h"
#include "engine/menu/style/SheetText.h"
#include "engine/menu/style/StyleProperties.h"
#include "engine/platform/Resources.h"

namespace engine::menu {

constexpr std::size_t Nowhere = std::string_view::npos;

class StyleSheet::Reader {
public:
    Reader(StyleSheet& sheet, std::string_view text) : _sheet(sheet), _text(text) {}

    void Read() {
        BlankComments();
        std::string_view rest = _text;
        while (rest.find('{') != Nowhere) ReadRule(rest);
        if (!Trimmed(rest).empty()) Complain("text outside a rule", Trimmed(rest));
        // An unfinished comment is reported before any rule is read, and a rule's declarations
        // before its selectors, so the mistakes do not arise in the order of the lines.
        std::ranges::stable_sort(_sheet._mistakes, {}, &Mistake::Line);
    }

private:
    void BlankComments() {
        for (std::size_t from = _text.find("/*"); from != Nowhere; from = _text.find("/*", from)) {
            const std::size_t end = _text.find("*/", from + 2);
            if (end == Nowhere) Complain("a comment does not end", std::string_view(_text).substr(from));
            // This loop moves `from` itself, so the next search starts behind the comment. Line
            // breaks stay and the length does not change, which keeps the line numbers right.
            for (const std::size_t to = end == Nowhere ? _text.size() : end + 2; from < to; ++from)
                if (_text[from] != '\n') _text[from] = ' ';
        }
    }

    void ReadRule(std::string_view& rest) {
        const std::string_view head = TakeHead(rest);
        // The body is taken even if no selector turns out to be known, or the next head would
        // begin inside it.
        const std::vector<Declaration> declarations = ReadDeclarations(TakeBody(rest, head));
        const auto selectors = Split(head, ",");
        if (selectors.empty()) Complain("a rule without a selector", head);
        for (const std::string_view text : selectors) {
            if (auto selector = Selector::Read(text))
                _sheet._rules.push_back({std::move(*selector), declarations});
            else
                Complain("selector not known", text);
        }
    }

    // Needs an opening brace in `rest`. From `color: red; } .a {` it reports `color: red; }` and
    // gives `.a`.
    std::string_view TakeHead(std::string_view& rest) {
        std::string_view head = rest.substr(0, rest.find('{'));
        rest.remove_prefix(head.size() + 1);
        if (const std::size_t stray = head.find_last_of("};"); stray != Nowhere) {
            Complain("text outside a rule", Trimmed(head.substr(0, stray + 1)));
            head.remove_prefix(stray + 1);
        }
        return Trimmed(head);
    }

    /// A rule that is not closed ends with its last whole declaration.
    std::string_view TakeBody(std::string_view& rest, std::string_view head) {
        std::string_view body = rest.substr(0, rest.find_first_of("{}"));
        const bool isClosed = body.size() < rest.size() && rest[body.size()] == '}';
        if (!isClosed) {
            Complain("a rule is not closed", head);
            // For `.a { top: 1px; .b {` this keeps `top: 1px;` and leaves `.b {` to be read as the
            // next rule. Without a semicolon, `rfind` gives `npos`, which plus one is 0, and the
            // body is empty.
            body = body.substr(0, body.rfind(';') + 1);
        }
        rest.remove_prefix(body.size() + isClosed);
        return body;
    }

    std::vector<Declaration> ReadDeclarations(std::string_view body) {
        std::vector<Declaration> all;
        for (const std::string_view text : Split(body, ";")) {
            const std::size_t colon = text.find(':');
            const PropertyReader* read = colon == Nowhere ? nullptr : FindProperty(Trimmed(text.substr(0, colon)));
            const auto declarations = read ? (*read)(Trimmed(text.substr(colon + 1))) : std::vector<Declaration>();
            if (declarations.empty()) Complain(read ? "value not known" : "property not known", text);
            all.insert(all.end(), declarations.begin(), declarations.end());
        }
        return all;
    }

    /// `part` lies within the text.
    void Complain(std::string_view what, std::string_view part) {
        // Counts the line breaks before `part`, which is why it must point into `_text` and not
        // into a copy.
        const auto line = static_cast<int>(std::count(std::as_const(_text).data(), part.data(), '\n')) + 1;
        _sheet._mistakes.push_back({line, std::string(what) + ": " + std::string(part.substr(0, part.find('\n')))});
    }

    StyleSheet& _sheet;
    std::string _text;
};

StyleSheet::StyleSheet(std::string_view text) {
    Reader(*this, text).Read();
    // The first step is the one the element itself must meet, so an element without its first mark
    // cannot match. Each list ends up in rising order.
    for (std::size_t rule = 0; rule < _rules.size(); ++rule)
        _rulesByMark[_rules[rule].Selector.Steps.front().front()].push_back(rule);
}

std::shared_ptr<const StyleSheet> StyleSheet::Load(std::string_view path) {
    static auto& loaded = *new std::map<std::string, std::shared_ptr<const StyleSheet>>;
    const std::string file = std::string(path) + ".css";
    // A missing file leaves its null entry in the map, so later calls return null without looking
    // again.
    const auto [entry, isNew] = loaded.try_emplace(file);
    if (const auto text = isNew ? Resources::ReadFile(file) : std::nullopt) {
        entry->second = std::make_shared<StyleSheet>(*text);
        for (const Mistake& mistake : entry->second->Mistakes())
            Log::Warning(file + ":" + std::to_string(mistake.Line) + ": " + mistake.Text);
    }
    return entry->second;
}

// The span points into the sheet and must not outlive it.
std::span<const std::size_t> StyleSheet::RulesFor(Mark mark) const {
    const auto found = _rulesByMark.find(mark);
    return found == _rulesByMark.end() ? std::span<const std::size_t>() : found->second;
}

} // namespace engine::menu
