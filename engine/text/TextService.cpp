/*
 * Turns a text, a style and a room into placed lines and textured quads, or into their size alone.
 * `Ask` answers from `Memory` when it can and otherwise calls the local `Lay`: there `Typesetter`
 * shapes, wraps and shortens the lines, and `AddLetters` makes quads of their glyphs with pictures
 * from `LetterCase`. Measuring and drawing part only once the size is known, so they agree. Drawn
 * letters and remembered answers are shared by the whole program without a lock, so calls must not
 * run at the same time.
 */
#include "engine/text/TextService.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <unordered_map>

#include "base/ThaiMarks.h"
#include "engine/render/Texture.h"
#include "engine/text/GlyphPage.h"
#include "engine/text/LineBreaks.h"
#include "engine/text/TextShaper.h"

namespace engine {

namespace {

constexpr int PageSize = 1024;
constexpr std::size_t MostPages = 16;
/// Larger letters are drawn at this size and stretched.
constexpr float LargestDrawn = 256.0f;
/// Smaller letters stand on quarters of a pixel, so that their distances look even.
constexpr float SmallestOnWholePixels = 40.0f;
/// Widths that differ by less are equal.
constexpr float Slack = 0.02f;

// --- lines ------------------------------------------------------------------------------------------------------

/// Letters side by side; distances in pixels from here on.
struct Line {
    std::vector<ShapedGlyph> Glyphs;
    std::uint32_t From = 0;
    std::uint32_t To = 0;
    float Width = 0.0f;
};

/// Turns a text into lines that fit a room.
class Typesetter {
public:
    Typesetter(const TextStyle& style, float size, Vec2 room) : _style(style), _size(size), _room(room) {}

    // Works once for each typesetter, since the lines are moved out at the end. There is at least
    // one line: an empty text gives an empty one, and "a\n" gives two.
    std::vector<Line> Set(std::string_view text, float lineHeight) {
        for (std::uint32_t from = 0;;) {
            const auto end = static_cast<std::uint32_t>(std::min(text.find('\n', from), text.size()));
            // The return is left out of the letters but still counted in `from`, so positions stay
            // bytes of the whole text.
            const bool hasReturn = end > from && end < text.size() && text[end - 1] == '\r';
            AddParagraph(text.substr(from, end - from - (hasReturn ? 1 : 0)), from);
            if (end == text.size()) break;
            from = end + 1;
        }
        if (_style.Ellipsis) Shorten(lineHeight);
        for (Line& line : _lines) line.Width = WidthOf(line.Glyphs, 0, line.Glyphs.size());
        return std::move(_lines);
    }

private:
    /// `from` is where the text begins in the whole.
    std::vector<ShapedGlyph> Letters(std::string_view text, std::uint32_t from) const {
        std::vector<ShapedGlyph> glyphs = Shape(text, _style);
        for (std::size_t i = 0; i < glyphs.size(); ++i) {
            ShapedGlyph& glyph = glyphs[i];
            glyph.Advance *= _size;
            glyph.X *= _size;
            glyph.Y *= _size;
            // Glyphs of one letter, such as a base and its mark, share `From`; the spacing goes to
            // the last of them and so counts once.
            const bool isLast = i + 1 == glyphs.size() || glyphs[i + 1].From != glyph.From;
            if (isLast) glyph.Advance += _style.LetterSpacing;
            glyph.From += from;
        }
        return glyphs;
    }

    /// Without the space at the end and what lies behind the last letter.
    float WidthOf(const std::vector<ShapedGlyph>& glyphs, std::size_t from, std::size_t to) const {
        while (to > from && glyphs[to - 1].IsSpace) --to;
        // Takes back the spacing behind the last letter: three letters of 10 with a spacing of 2
        // are 3 * 12 - 2 = 34 wide.
        float width = to > from ? -_style.LetterSpacing : 0.0f;
        for (std::size_t i = from; i < to; ++i) width += glyphs[i].Advance;
        return width;
    }

    bool Overflows(const std::vector<ShapedGlyph>& glyphs, std::size_t from, std::size_t to) const {
        return _room.X > 0.0f && WidthOf(glyphs, from, to) > _room.X + Slack;
    }

    /// A text without returns.
    struct Paragraph {
        std::string_view Text;
        /// Where it begins in the whole.
        std::uint32_t From;
        std::vector<ShapedGlyph> Glyphs;

        // An index behind the last glyph gives the end of the text, so ranges that reach the end
        // need no special case.
        std::uint32_t ByteOf(std::size_t glyph) const {
            return glyph < Glyphs.size() ? Glyphs[glyph].From - From : static_cast<std::uint32_t>(Text.size());
        }
        int LettersIn(std::size_t first, std::size_t last) const {
            return CountLetters(Text.substr(ByteOf(first), ByteOf(last) - ByteOf(first)));
        }
    };

    // Shapes the paragraph once as a whole and slices its glyphs into lines, whose byte ranges
    // meet without a gap.
    void AddParagraph(std::string_view text, std::uint32_t from) {
        const Paragraph all{text, from, Letters(text, from)};
        const std::size_t end = all.Glyphs.size();
        std::vector<std::size_t> starts{0};
        if (_style.Wraps && Overflows(all.Glyphs, 0, end)) starts = StartsOf(all);
        for (std::size_t i = 0; i < starts.size(); ++i) {
            const std::size_t to = i + 1 < starts.size() ? starts[i + 1] : end;
            const auto letters = all.Glyphs.begin();
            _lines.push_back(
                {{letters + static_cast<std::ptrdiff_t>(starts[i]), letters + static_cast<std::ptrdiff_t>(to)},
                 from + all.ByteOf(starts[i]),
                 from + all.ByteOf(to),
                 0.0f});
        }
    }

    /// The glyphs with which its lines begin.
    std::vector<std::size_t> StartsOf(const Paragraph& all) const {
        const std::size_t end = all.Glyphs.size();
        std::vector<std::size_t> starts{0}, words{0};
        for (const std::uint32_t stop : BreaksOf(all.Text)) {
            const std::size_t word = words.back();
            std::size_t to = word;
            while (to < end && all.ByteOf(to) < stop) ++to;
            // A word that overflows a line begun by another moves down whole; the loop below cuts
            // it only if it is also too wide for a line of its own.
            if (word > starts.back() && Overflows(all.Glyphs, starts.back(), to)) starts.push_back(word);
            while (Overflows(all.Glyphs, starts.back(), to)) {
                const std::size_t cut = CutOf(all, starts.back());
                // A lone letter wider than the room reaches `to` here. It is left to stick out,
                // which also ends the loop.
                if (cut >= to) break;
                starts.push_back(cut);
            }
            words.push_back(to);
        }
        if (starts.size() < 2 || all.LettersIn(starts.back(), end) > 1) return starts;

        // No letter stands alone on the last line while the one before can spare a word.
        const std::size_t before = starts[starts.size() - 2];
        // The last word that begins before the last line. With words at {0, 4, 8, 9} and lines at
        // {0, 8}, the search finds 8 and `spare` is 4, so the last line may begin at 4. `words`
        // holds 0 and the last start is above 0, so there is an element before.
        const std::size_t spare = *std::prev(std::ranges::lower_bound(words, starts.back()));
        if (spare > before && all.LettersIn(before, spare) > 1 && !Overflows(all.Glyphs, spare, end))
            starts.back() = spare;
        return starts;
    }

    /// Where a word that is too long for its line goes on in the next one.
    std::size_t CutOf(const Paragraph& all, std::size_t start) const {
        // Needs a glyph at `start`, which the caller's overflow proves. The longest fitting piece
        // that `MayCut` allows wins, then the longest that fits; a `best` of 0 means no such
        // place. One letter is taken even if it is too wide, so the caller gets ahead.
        std::size_t last = NextLetter(all.Glyphs, start), best = 0;
        for (std::size_t cut = last; cut < all.Glyphs.size() && !Overflows(all.Glyphs, start, cut);
             cut = NextLetter(all.Glyphs, cut)) {
            last = cut;
            if (MayCut(all.Text, all.ByteOf(cut))) best = cut;
        }
        return best > 0 ? best : last;
    }

    static std::size_t NextLetter(const std::vector<ShapedGlyph>& glyphs, std::size_t at) {
        const std::uint32_t from = glyphs[at].From;
        while (at < glyphs.size() && glyphs[at].From == from) ++at;
        return at;
    }

    void Shorten(float lineHeight) {
        // The slack forgives rounding: a room of 59.9 with lines of 20 gives 2.995 + 0.02, so
        // three lines. One line stays however low the room is.
        const auto fitting = static_cast<std::size_t>(std::max(_room.Y / lineHeight + Slack, 1.0f));
        const bool isCut = _room.Y > 0.0f && _lines.size() > fitting;
        if (isCut) _lines.resize(fitting);
        // The last line kept after a cut gets dots even when it fits, because text behind it is
        // missing.
        for (Line& line : _lines)
            if (Overflows(line.Glyphs, 0, line.Glyphs.size()) || (isCut && &line == &_lines.back())) EndWithDots(line);
    }

    void EndWithDots(Line& line) const {
        std::vector<ShapedGlyph>& glyphs = line.Glyphs;
        const std::vector<ShapedGlyph> dots = Letters("…", line.To);
        const auto fits = [&] {
            std::vector<ShapedGlyph> whole = glyphs;
            whole.insert(whole.end(), dots.begin(), dots.end());
            return !Overflows(whole, 0, whole.size());
        };
        // Removes whole letters, and spaces before the dots, until the dots fit; `To` moves back
        // to the end of the text still shown. Dots wider than the room stand alone and stick out.
        while (!glyphs.empty() && (glyphs.back().IsSpace || !fits())) {
            line.To = glyphs.back().From;
            while (!glyphs.empty() && glyphs.back().From == line.To) glyphs.pop_back();
        }
        glyphs.insert(glyphs.end(), dots.begin(), dots.end());
    }

    const TextStyle& _style;
    float _size;
    Vec2 _room;
    std::vector<Line> _lines;
};

// --- letters ----------------------------------------------------------------------------------------------------

struct GlyphKey {
    const Typeface* Face = nullptr;
    std::uint32_t Glyph = 0;
    /// 64ths of a pixel.
    std::int32_t Size = 0;
    /// Quarters of a pixel.
    std::int32_t Shift = 0;
    GlyphEffects Effects;

    friend bool operator==(const GlyphKey&, const GlyphKey&) = default;
};

// The product binds first, then the shift, and the xor between them comes last.
std::size_t Mix(std::size_t sum, std::size_t next) { return (sum ^ next) * 0x9E3779B97F4A7C15u ^ sum >> 29; }
std::size_t Bits(float value) { return std::bit_cast<std::uint32_t>(value); }

struct GlyphHash {
    std::size_t operator()(const GlyphKey& key) const {
        // `Shift` is 0 to 3 and fills bits 2 and 3, so the parts do not overlap: size 896, shift
        // 3, thick and upright give 14336 + 12 + 2 = 14350.
        const std::size_t looks = static_cast<std::size_t>(key.Size) << 4 | static_cast<std::size_t>(key.Shift) << 2 |
                                  static_cast<std::size_t>(key.Effects.Thick) << 1 |
                                  static_cast<std::size_t>(key.Effects.Slanted);
        return Mix(Mix(std::hash<const void*>()(key.Face), key.Glyph), looks);
    }
};

struct DrawnGlyph {
    /// From the pen, downwards.
    Rect Place;
    Rect Uv;
    // Null for a letter without a picture, such as a space.
    std::shared_ptr<Texture> Page;
};

/// Every letter on screen, at its size. Pages live as long as a layout shows them.
class LetterCase {
public:
    // The reference holds until `Clear`, since the map does not move its elements when it grows.
    // Letters without a picture are remembered too and not drawn again.
    const DrawnGlyph& Find(const GlyphKey& key) {
        const auto known = _drawn.find(key);
        return known != _drawn.end() ? known->second : _drawn.emplace(key, Draw(key)).first->second;
    }
    // Asked before a text is laid, not between its letters, so one text may go past the limit but
    // does not lose pages halfway.
    bool IsFull() const { return _pages.size() > MostPages; }
    void Clear() {
        _drawn.clear();
        _pages.clear();
    }

private:
    DrawnGlyph Draw(const GlyphKey& key) {
        const GlyphPicture picture = key.Face->Draw(key.Glyph, static_cast<float>(key.Size) / 64.0f,
                                                    static_cast<float>(key.Shift) * 0.25f, key.Effects);
        if (picture.Cover.empty()) return {};
        // Only the newest page is tried. A letter that even an empty page refuses is left without
        // a picture.
        auto place = _pages.empty() ? std::nullopt : _pages.back().Add(picture);
        if (!place) place = _pages.emplace_back(PageSize).Add(picture);
        if (!place) return {};
        // With a free pixel all round, edges stay smooth when the text is turned or scaled.
        const auto left = static_cast<float>(picture.Left), top = static_cast<float>(-picture.Top);
        const auto width = static_cast<float>(picture.Width), height = static_cast<float>(picture.Height);
        // One pixel of the place is one texel of the page, so both rectangles grow by the same
        // border and the picture keeps its scale.
        return {Rect{left, top, width, height}.Grown(1.0f), place->Grown(1.0f / static_cast<float>(PageSize)),
                _pages.back().Texture()};
    }

    std::unordered_map<GlyphKey, DrawnGlyph, GlyphHash> _drawn;
    std::vector<GlyphPage> _pages;
};

// Made at the first call and never destroyed, so it can still be used while other statics are torn
// down at exit.
LetterCase& Drawn() {
    static auto& letters = *new LetterCase;
    return letters;
}

std::uint32_t PageIn(TextLayout& layout, const std::shared_ptr<Texture>& page) {
    const auto known = std::find(layout.Pages.begin(), layout.Pages.end(), page);
    if (known == layout.Pages.end()) layout.Pages.push_back(page);
    return static_cast<std::uint32_t>(std::find(layout.Pages.begin(), layout.Pages.end(), page) - layout.Pages.begin());
}

/// The letters of a line whose baseline begins at the pen.
void AddLetters(TextLayout& layout, const Line& line, Vec2 pen, float size) {
    // A size of 512 is drawn at 256 with a stretch of 2; up to 256 the stretch is exactly 1, which
    // the comparison below relies on.
    const float drawn = std::min(size, LargestDrawn), stretch = size / drawn;
    const float steps = size < SmallestOnWholePixels ? 4.0f : 1.0f;
    for (const ShapedGlyph& glyph : line.Glyphs) {
        float x = pen.X + glyph.X, y = pen.Y - glyph.Y;
        // The pen keeps its fraction and only the letter's own place is rounded, so rounding
        // errors do not add up along the line.
        pen.X += glyph.Advance;
        GlyphKey key{glyph.Face, glyph.Glyph, static_cast<std::int32_t>(std::lround(drawn * 64.0f)), 0, glyph.Effects};
        if (stretch == 1.0f) {
            // In quarters, 10.3 becomes step 41, which is 10.25: `x` is 10 and `Shift` is 1. At
            // 10.9 the step is 44, so `x` is 11 and `Shift` is 0. Rounding down keeps `Shift` from
            // 0 to 3 left of zero as well.
            const float step = std::round(x * steps);
            x = std::floor(step / steps);
            key.Shift = static_cast<std::int32_t>((step / steps - x) * 4.0f);
            y = std::round(y);
        }
        const DrawnGlyph& letter = Drawn().Find(key);
        if (!letter.Page) continue;
        const Rect& place = letter.Place;
        layout.Quads.push_back(
            {{x + place.X * stretch, y + place.Y * stretch, place.Width * stretch, place.Height * stretch},
             letter.Uv,
             PageIn(layout, letter.Page)});
    }
}

// --- layouts ----------------------------------------------------------------------------------------------------

struct Query {
    // Borrows the caller's text and style for the length of a call; `Answer` holds copies, which
    // also keep a named font alive while remembered.
    std::string_view Text;
    const TextStyle& Style;
    Vec2 Room;
};

struct Answer {
    std::string Text;
    TextStyle Style;
    Vec2 Room;

    Vec2 Size;
    /// Null while the text was only measured.
    std::shared_ptr<const TextLayout> Layout;
};

/// What was asked lately. When there is too much, what was not asked again is forgotten.
class Memory {
public:
    Answer* Find(const Query& query, std::size_t hash) {
        if (Answer* answer = FindIn(_recent, query, hash)) return answer;
        Answer* old = FindIn(_older, query, hash);
        return old ? &Keep(hash, std::move(*old)) : nullptr;
    }
    // Takes the answer by value, because `Find` may pass one out of `_older`, which the exchange
    // then throws away. Each half holds at most 1024 answers.
    Answer& Keep(std::size_t hash, Answer answer) {
        if (_recent.size() >= Most) _older = std::exchange(_recent, {});
        return _recent.emplace(hash, std::move(answer))->second;
    }
    void Clear() {
        _recent.clear();
        _older.clear();
    }

private:
    using Answers = std::unordered_multimap<std::size_t, Answer>;
    static constexpr std::size_t Most = 1024;

    // The hash only narrows the search; the full comparison decides, so queries with equal hashes
    // can stand side by side.
    static Answer* FindIn(Answers& answers, const Query& query, std::size_t hash) {
        const auto [from, to] = answers.equal_range(hash);
        for (auto it = from; it != to; ++it)
            if (it->second.Text == query.Text && it->second.Room == query.Room && it->second.Style == query.Style)
                return &it->second;
        return nullptr;
    }

    Answers _recent, _older;
};

Memory& Known() {
    static auto& memory = *new Memory;
    return memory;
}

// Leaves out fields such as `Bold` and `Wraps`. Styles that differ only there share a hash and are
// told apart in `FindIn`.
std::size_t HashOf(const Query& query) {
    const TextStyle& style = query.Style;
    std::size_t hash = std::hash<std::string_view>()(query.Text);
    hash = Mix(hash, std::hash<const void*>()(style.Face.get()) ^ static_cast<std::size_t>(style.Anchor));
    hash = Mix(hash, Bits(style.Size) | Bits(query.Room.X) << 32);
    return Mix(hash, Bits(query.Room.Y) | Bits(style.LetterSpacing) << 32);
}

Answer Lay(const Query& query, bool draws) {
    const TextStyle& style = query.Style;
    Answer answer{std::string(query.Text), style, query.Room, {}, nullptr};
    const auto layout = draws ? std::make_shared<TextLayout>() : nullptr;
    answer.Layout = layout;
    const Font* font = (style.Face ? style.Face : Font::Default()).get();
    // Without a font the size is zero, and a drawing caller still gets a layout, an empty one.
    if (!font) return answer;

    // Written so that a size that is not a number fails the comparison and becomes 1.
    const float size = style.Size > 1.0f ? std::min(style.Size, 4096.0f) : 1.0f;
    const float height = font->Ascent(size) + font->Descent(size);
    // At least one pixel, since `Shorten` divides by it and lines must go downwards.
    const float step = std::max(std::round(font->LineHeight(size) * style.LineSpacing), 1.0f);
    // Thai marks may come as the characters of older fonts; each takes as many bytes as the plain one.
    const bool hasOldMarks = query.Text.find("\xEF\x9C") != std::string_view::npos;
    const std::string plain = hasOldMarks ? base::PlainThai(query.Text) : std::string();
    const std::vector<Line> lines =
        Typesetter(style, size, query.Room).Set(hasOldMarks ? std::string_view(plain) : query.Text, step);

    float widest = 0.0f;
    for (const Line& line : lines) widest = std::max(widest, line.Width);
    // `Set` returns at least one line, so the subtraction cannot wrap. A height of 16.4 and a step
    // of 17 give 50.4 for three lines.
    const float all = height + step * static_cast<float>(lines.size() - 1);
    // A width of 100.01 becomes 100, not 101. `Overflows` allows the same slack, so a text still
    // fits a room of its measured width.
    answer.Size = {std::ceil(widest - Slack), std::ceil(all - Slack)};
    if (!draws) return answer;

    layout->Size = answer.Size;
    const int anchor = static_cast<int>(style.Anchor);
    // The anchors run row by row: `MiddleRight` is 5, so `across` is 2 * 0.5 = 1 and `down` is 1 *
    // 0.5 = 0.5.
    const float across = static_cast<float>(anchor % 3) * 0.5f, down = static_cast<float>(anchor / 3) * 0.5f;
    float top = std::round((query.Room.Y - answer.Size.Y) * down);
    for (const Line& line : lines) {
        const float left = std::round((query.Room.X - line.Width) * across);
        layout->Lines.push_back({{left, top, line.Width, height}, line.From, line.To});
        AddLetters(*layout, line, {left, std::round(top + font->Ascent(size))}, size);
        top += step;
    }
    return answer;
}

Answer& Ask(const Query& query, bool draws) {
    const std::size_t hash = HashOf(query);
    Answer* known = Known().Find(query, hash);
    // An answer that was only measured does not serve for drawing; it is laid again and replaced
    // in place below.
    if (known && (known->Layout || !draws)) return *known;
    if (Drawn().IsFull()) {
        // Both go together, since remembered layouts would hold on to the old pages. `known`
        // pointed into the memory and has to be dropped with it.
        Drawn().Clear();
        Known().Clear();
        known = nullptr;
    }
    Answer fresh = Lay(query, draws);
    return known ? *known = std::move(fresh) : Known().Keep(hash, std::move(fresh));
}

} // namespace

std::shared_ptr<const TextLayout> TextService::Lay(std::string_view text, const TextStyle& style, Vec2 room) {
    return Ask({text, style, room}, true).Layout;
}

// Without a height `Ellipsis` shortens by width alone, and the size tells how high the text grows
// at that width.
Vec2 TextService::Measure(std::string_view text, const TextStyle& style, float width) {
    return Ask({text, style, {width, 0.0f}}, false).Size;
}

float TextService::WidestWord(std::string_view text, const TextStyle& style) {
    float widest = 0.0f;
    std::uint32_t from = 0;
    for (const std::uint32_t stop : BreaksOf(text)) {
        // Each word is shaped on its own and its width rounded up to a whole pixel; the space
        // behind it does not count.
        widest = std::max(widest, Measure(text.substr(from, stop - from), style).X);
        from = stop;
    }
    return widest;
}

void TextService::SetFallbacks(std::vector<std::shared_ptr<Font>> fonts) {
    FallbackFonts() = std::move(fonts);
    // Remembered answers were shaped with the former fonts. Layouts already handed out stay as
    // they are.
    Known().Clear();
}

void TextService::SetLineRules(std::string_view leading, std::string_view following, std::string_view language) {
    SetLineBreaks(leading, following, language);
    Known().Clear();
}

// The layout is thrown away, but its letters stay drawn. Below 40 pixels they are ready just at
// the quarters on which they fall here.
void TextService::Warm(std::string_view characters, const TextStyle& style) { Lay(characters, style); }

} // namespace engine
