#pragma once

#include <string>
#include <string_view>

#include "engine/menu/Element.h"
#include "engine/menu/RichText.h"

namespace engine {
struct TextLayout;
struct TextStyle;
} // namespace engine

namespace engine::menu {

/// A text; `label` in a sheet. It wraps at its parent's width. Beside children, the text comes after them.
class Label : public Element {
public:
    explicit Label(std::string_view text = {}) : Label("label", text, false) {}

    /// As it was given, with its tags.
    const std::string& Text() const { return _text; }
    Label& SetText(std::string_view text);
    /// On, `<u>`, `<s>` and `<nobr>` are tags. Off, as at first, they are shown like any other text.
    Label& SetRich(bool isRich);
    bool IsRich() const { return _isRich; }

    /// In units, with this label's letters and without a limit to the width.
    Vec2 MeasureText() const { return MeasureText(_text); }
    Vec2 MeasureText(std::string_view text) const;
    /// The room of the text, from the element's top left; of a label without children, its `ContentBox`.
    Rect TextBox() const { return _layout.PlaceOfContent(); }

protected:
    /// Text that is `apart` is placed as a child would be.
    Label(std::string_view type, std::string_view text, bool apart);

private:
    void PaintContent(const Surface& surface) const override;
    void OnRestyled(const Style& before) override;

    void ReadText();
    std::string_view Shown() const { return _isRich ? _rich.Plain : _text; }
    float PixelsPerUnit() const;
    TextStyle Letters() const;
    Vec2 Measure(std::string_view plain, float width) const;
    void PaintLetters(const Surface& surface, const TextLayout& layout, Vec2 at) const;
    void PaintStrokes(const Surface& surface, const TextLayout& layout, Vec2 at) const;

    std::string _text;
    RichText _rich;
    bool _isRich = false;
    bool _isApart;
};

} // namespace engine::menu
