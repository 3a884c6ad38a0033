#pragma once

#include <cstddef>
#include <functional>
#include <optional>

#include "engine/core/Rect.h"

struct YGNode;

namespace engine::menu {

struct Style;

/// An element's part in the flexbox layout. Content of its own, a text, comes after the children.
class LayoutNode {
public:
    /// The size of the content within a width that may be infinite.
    using Measure = std::function<Vec2(float width)>;

    LayoutNode();
    ~LayoutNode();
    LayoutNode(const LayoutNode&) = delete;
    LayoutNode& operator=(const LayoutNode&) = delete;

    void Insert(std::size_t index, LayoutNode& child);
    void Remove(LayoutNode& child);
    void Restyle(const Style& before, const Style& now);

    /// Null means no content. Content that is `apart` is placed as a child would be; so is any beside children.
    void SetContent(Measure measure, bool apart);
    void MeasureAgain();

    /// Something in or below it has changed since the last layout.
    bool IsStale() const;
    /// Lays out the tree of which this is the root.
    void Arrange(Vec2 size);
    /// From the parent's top left; nothing when neither it nor anything below it was laid out since the last call.
    std::optional<Rect> TakeNewBox();
    /// Within border and padding, from its own top left.
    Rect ContentBox() const;
    /// Where its own content lies, from its own top left.
    Rect PlaceOfContent() const;

private:
    void SetContentApart();
    void MeasureWith(YGNode* node);

    YGNode* _node;
    YGNode* _content = nullptr;
    Measure _measure;
};

} // namespace engine::menu
