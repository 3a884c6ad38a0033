/*
 * Edits a line of UTF-8 text at a cursor, which is a byte index that should stand where a
 * character begins. Gaining the focus shows the keyboard and a blinking caret, and losing it hides
 * both. Typed characters and the deleting keys go through `Replace`, which sets the text, tells
 * the listeners and then places the caret anew. Since other code may change the text at any time,
 * `_cursor` is read through `Cursor`, which mends it first.
 */
#include "engine/menu/TextField.h"

#include <algorithm>

#include "base/Text.h"
#include "engine/menu/Panel.h"
#include "engine/text/Characters.h"

namespace engine::menu {

namespace {

constexpr double BlinkMilliseconds = 530.0;
/// As a share of the font size.
constexpr float CaretHeight = 1.2f;

bool BeginsCharacter(std::string_view text, std::size_t byte) {
    return byte >= text.size() || !U8_IS_TRAIL(text[byte]);
}

std::size_t NextStop(std::string_view text, std::size_t byte) {
    // Goes on over trail bytes, so a character of three bytes at 0 leads to 3. At the end of the
    // text it stays there.
    while (byte < text.size() && !BeginsCharacter(text, ++byte)) {
    }
    return byte;
}

std::size_t PreviousStop(std::string_view text, std::size_t byte) {
    while (byte > 0 && !BeginsCharacter(text, --byte)) {
    }
    return byte;
}

void ShowKeyboard(bool isShown) {
    if (Application::Exists()) Application::Current().ShowKeyboard(isShown);
}

} // namespace

TextField::TextField(std::string_view text, std::size_t longest, std::function<void(const std::string&)> changed)
    : Label("field", text, true), _longest(longest), _cursor(text.size()), _caret(Hold(Add(".field-caret"))) {
    SetFocusable(true);
    _caret->SetPickable(false).SetShown(false);
    // With a copy, since the listener may set another text.
    if (changed) On(EventKind::Changed, [this, changed = std::move(changed)] { changed(std::string(Text())); });
}

void TextField::Handle(Event& event) {
    switch (event.Kind) {
        case EventKind::FocusGained:
            return BeginTyping();
        case EventKind::FocusLost:
            return EndTyping();
        case EventKind::PointerDown:
            return MoveCursor(CursorAt(event.Position));
        case EventKind::Click:
            // The player may have put the keyboard away.
            return ShowKeyboard(HasFocus());
        case EventKind::Geometry:
            return MoveCursor(Cursor());
        case EventKind::Key:
            if (HandleKey(event.Pressed)) event.Stop();
            return;
        case EventKind::Text:
            event.Stop();
            return Enter(event.Character);
        default:
            return;
    }
}

void TextField::BeginTyping() {
    ShowKeyboard(true);
    _caret->SetShown(true);
    _blink = Every(BlinkMilliseconds, [this] { _caret->Set(&Style::Opacity, 1.0f - _caret->Resolved().Opacity); });
    // The blinking has to exist by now, since this call restarts its wait.
    MoveCursor(Text().size());
}

void TextField::EndTyping() {
    ShowKeyboard(false);
    _caret->SetShown(false);
    _blink.Stop();
}

bool TextField::HandleKey(Key key) {
    // At either end a stop equals the cursor, so deleting there becomes an empty `Replace`, which
    // tells nobody.
    const std::size_t cursor = Cursor(), previous = PreviousStop(Text(), cursor), next = NextStop(Text(), cursor);
    if (key == Key::Backspace)
        Replace(previous, cursor, {});
    else if (key == Key::Delete)
        Replace(cursor, next, {});
    else if (key == Key::Left)
        MoveCursor(previous);
    else if (key == Key::Right)
        MoveCursor(next);
    else if (key == Key::Home)
        MoveCursor(0);
    else if (key == Key::End)
        MoveCursor(Text().size());
    else if (key == Key::Enter || key == Key::Back)
        Blur();
    else
        return false;
    return true;
}

void TextField::Enter(char32_t character) {
    const bool isControl = character < 0x20 || (character >= 0x7F && character < 0xA0);
    // Refuses surrogates and noncharacters too. `U8_APPEND_UNSAFE` checks nothing, so this has to
    // come before it.
    if (isControl || !U_IS_UNICODE_CHAR(character)) return;
    // With 9 of 10 units used, a letter still fits, but an emoji of two units is refused.
    if (base::Units(Text()) + U16_LENGTH(character) > _longest) return;
    char bytes[U8_MAX_LENGTH];
    std::size_t count = 0;
    U8_APPEND_UNSAFE(bytes, count, character);
    Replace(Cursor(), Cursor(), {bytes, count});
}

void TextField::Replace(std::size_t from, std::size_t to, std::string_view text) {
    if (from == to && text.empty()) return;
    SetText(std::string(Text()).replace(from, to - from, text));
    // Set before the listeners run, as they may change the text again; the last line then takes
    // the mended cursor.
    _cursor = from + text.size();
    Tell(EventKind::Changed);
    MoveCursor(Cursor());
}

std::size_t TextField::Cursor() const {
    const std::size_t byte = std::min(_cursor, Text().size());
    return BeginsCharacter(Text(), byte) ? byte : PreviousStop(Text(), byte);
}

std::size_t TextField::CursorAt(Vec2 position) const {
    const float x = ToWorld().Inverse().Point(position).X;
    std::size_t byte = 0;
    // Compares with the middle of each character, without halving the sum: between edges at 10 and
    // 18 the middle is 14, so 15 lands behind the character and 13 before it.
    while (byte < Text().size() && PlaceOf(byte) + PlaceOf(NextStop(Text(), byte)) < 2.0f * x)
        byte = NextStop(Text(), byte);
    return byte;
}

float TextField::PlaceOf(std::size_t byte) const {
    const Rect room = TextBox();
    // The free room is shared out by the alignment: a value of 1 puts half of it before the text,
    // 2 all of it.
    const float start = room.X + (room.Width - MeasureText().X) * static_cast<float>(Resolved().TextAcross) * 0.5f;
    // Spaces at the end of a text have no width.
    return start + MeasureText(Text().substr(0, byte) + "|").X - MeasureText("|").X;
}

void TextField::MoveCursor(std::size_t byte) {
    _cursor = byte;
    if (!HasFocus()) return;
    // The text may have just changed, and the measures below need the new layout.
    Panel()->Arrange();
    const Style& style = Resolved();
    // The borders are taken off because the caret's Left and Top count from within them.
    const float height = style.FontSize * CaretHeight, left = PlaceOf(byte) - style.BorderLeft;
    _caret->Set(&Style::Left, left)
        .Set(&Style::Top, TextBox().Center().Y - height * 0.5f - style.BorderTop)
        .Set(&Style::Height, height)
        .Set(&Style::BackgroundColor, style.TextColor)
        .Set(&Style::Opacity, 1.0f);
    // Each move shows the caret in full and starts the wait again, so it doesn't vanish while the
    // player types.
    _blink.StartingIn(BlinkMilliseconds);
}

} // namespace engine::menu
