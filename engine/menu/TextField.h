#pragma once

#include "engine/menu/Label.h"

namespace engine::menu {

/// One line of plain text that the player types while it has the focus; `field` in a sheet, with ".field-caret" in it.
/// `SetText` tells nobody.
class TextField : public Label {
public:
    /// `longest` counts UTF-16 units, of which an emoji has two. `changed` is its first listener for
    /// `EventKind::Changed`.
    TextField(std::string_view text, std::size_t longest, std::function<void(const std::string&)> changed = {});

protected:
    void Handle(Event& event) override;

private:
    void BeginTyping();
    void EndTyping();
    bool HandleKey(Key key);
    void Enter(char32_t character);
    void Replace(std::size_t from, std::size_t to, std::string_view text);
    std::size_t Cursor() const;
    std::size_t CursorAt(Vec2 position) const;
    float PlaceOf(std::size_t byte) const;
    void MoveCursor(std::size_t byte);

    std::size_t _longest;
    /// A byte of the text, which code may have changed since.
    std::size_t _cursor;
    std::shared_ptr<Element> _caret;
    Scheduled _blink;
};

} // namespace engine::menu
