/*
 * Keeps one Yoga node for an element and turns its style into calls on that node. Restyle writes
 * the flow settings each time, but lengths and borders only where they differ from the style
 * before. Content is measured through a callback, which sits on the node itself or, beside
 * children, on an extra node kept last. Arrange then computes the layout, and the box methods read
 * the results back.
 */
#include "engine/menu/LayoutNode.h"

#include <yoga/Yoga.h>

#include <algorithm>
#include <limits>

#include "engine/menu/style/Style.h"

namespace engine::menu {

namespace {

// By the enumerations of `Style`.
constexpr YGDisplay Displays[]{YGDisplayFlex, YGDisplayNone};
constexpr YGFlexDirection Directions[]{YGFlexDirectionColumn, YGFlexDirectionColumnReverse, YGFlexDirectionRow,
                                       YGFlexDirectionRowReverse};
constexpr YGWrap Wraps[]{YGWrapNoWrap, YGWrapWrap};
constexpr YGJustify Justifications[]{YGJustifyFlexStart, YGJustifyCenter, YGJustifyFlexEnd, YGJustifySpaceBetween,
                                     YGJustifySpaceAround};
// One table serves AlignItems, AlignSelf and AlignContent, so the three must number their values
// alike.
constexpr YGAlign Alignments[]{YGAlignAuto, YGAlignFlexStart, YGAlignCenter, YGAlignFlexEnd, YGAlignStretch};
constexpr YGPositionType Positions[]{YGPositionTypeRelative, YGPositionTypeAbsolute};
constexpr YGOverflow Overflows[]{YGOverflowVisible, YGOverflowHidden, YGOverflowScroll};
// SetSide uses one index for this table and for the style's four members, so both must run in the
// same order.
constexpr YGEdge Sides[]{YGEdgeTop, YGEdgeRight, YGEdgeBottom, YGEdgeLeft};

struct SizeSetters {
    Length Style::*Member;
    void (*Units)(YGNodeRef, float);
    void (*Percent)(YGNodeRef, float);
};
constexpr SizeSetters Sizes[]{{&Style::Basis, YGNodeStyleSetFlexBasis, YGNodeStyleSetFlexBasisPercent},
                              {&Style::Width, YGNodeStyleSetWidth, YGNodeStyleSetWidthPercent},
                              {&Style::Height, YGNodeStyleSetHeight, YGNodeStyleSetHeightPercent},
                              {&Style::MinWidth, YGNodeStyleSetMinWidth, YGNodeStyleSetMinWidthPercent},
                              {&Style::MinHeight, YGNodeStyleSetMinHeight, YGNodeStyleSetMinHeightPercent},
                              {&Style::MaxWidth, YGNodeStyleSetMaxWidth, YGNodeStyleSetMaxWidthPercent},
                              {&Style::MaxHeight, YGNodeStyleSetMaxHeight, YGNodeStyleSetMaxHeightPercent}};

struct SideSetters {
    Four<Length> Members;
    void (*Units)(YGNodeRef, YGEdge, float);
    void (*Percent)(YGNodeRef, YGEdge, float);
    /// Null where it is the same as no value.
    void (*Auto)(YGNodeRef, YGEdge);
};
constexpr SideSetters SideLengths[]{
    {AllEdges, YGNodeStyleSetPosition, YGNodeStyleSetPositionPercent, nullptr},
    {AllMargins, YGNodeStyleSetMargin, YGNodeStyleSetMarginPercent, YGNodeStyleSetMarginAuto},
    {AllPaddings, YGNodeStyleSetPadding, YGNodeStyleSetPaddingPercent, nullptr}};

// Yoga reads YGUndefined as not set. A width that goes from 100 to auto thus loses its old 100.
float ValueOf(Length length) { return length == Auto ? YGUndefined : length.Value; }

// Needs no comparison with the former style, because Yoga's setters leave a node clean when the
// value is the same.
void SetFlow(YGNodeRef node, const Style& style) {
    YGNodeStyleSetDisplay(node, Displays[static_cast<int>(style.Display)]);
    YGNodeStyleSetFlexDirection(node, Directions[static_cast<int>(style.Direction)]);
    YGNodeStyleSetFlexWrap(node, Wraps[style.FlexWrap]);
    YGNodeStyleSetJustifyContent(node, Justifications[static_cast<int>(style.Justify)]);
    YGNodeStyleSetAlignItems(node, Alignments[static_cast<int>(style.AlignItems)]);
    YGNodeStyleSetAlignSelf(node, Alignments[static_cast<int>(style.AlignSelf)]);
    YGNodeStyleSetAlignContent(node, Alignments[static_cast<int>(style.AlignContent)]);
    YGNodeStyleSetPositionType(node, Positions[static_cast<int>(style.Position)]);
    YGNodeStyleSetOverflow(node, Overflows[static_cast<int>(style.Overflow)]);
    YGNodeStyleSetFlexGrow(node, style.Grow);
    YGNodeStyleSetFlexShrink(node, style.Shrink);
}

// `before` must be the style that this node was last given. A length that is equal in both is
// skipped, so a wrong `before` would leave an old value in the node.
void SetSizes(YGNodeRef node, const Style& before, const Style& now) {
    for (const SizeSetters& set : Sizes)
        if (const Length length = now.*set.Member; length != before.*set.Member)
            (length.Unit == Length::Kind::Percent ? set.Percent : set.Units)(node, ValueOf(length));
}

void SetSide(YGNodeRef node, std::size_t side, const Style& before, const Style& now) {
    if (const auto border = AllBorders[side]; now.*border != before.*border)
        YGNodeStyleSetBorder(node, Sides[side], now.*border);
    for (const SideSetters& set : SideLengths) {
        const Length length = now.*set.Members[side];
        if (length == before.*set.Members[side]) continue;
        // Where there is no setter for auto, the call below passes an undefined value, which
        // clears the side.
        if (length == Auto && set.Auto)
            set.Auto(node, Sides[side]);
        else
            (length.Unit == Length::Kind::Percent ? set.Percent : set.Units)(node, Sides[side], ValueOf(length));
    }
}

// The configuration is made on the first call, shared by the nodes and kept for good, since each
// node goes on pointing to it.
YGNodeRef NewNode() {
    // Boxes are put on whole pixels when they are painted, so that every screen has the same layout.
    static const YGConfigRef unrounded = [] {
        const YGConfigRef config = YGConfigNew();
        YGConfigSetPointScaleFactor(config, 0.0f);
        return config;
    }();
    return YGNodeNewWithConfig(unrounded);
}

// The height limit is ignored, since the measure function works from the width alone. The context
// must point to a live Measure, which MeasureWith sees to.
YGSize MeasureNode(YGNodeConstRef node, float width, YGMeasureMode mode, float, YGMeasureMode) {
    const auto& measure = *static_cast<const LayoutNode::Measure*>(YGNodeGetContext(node));
    const Vec2 size = measure(mode == YGMeasureModeUndefined ? std::numeric_limits<float>::infinity() : width);
    return {size.X, size.Y};
}

/// A size that was never laid out is not a number; it becomes 0.
Rect BoxOf(YGNodeRef node) {
    // The 0 has to come first: std::max returns its first argument when a comparison with NaN
    // fails. With the arguments swapped the NaN would come through.
    return {YGNodeLayoutGetLeft(node), YGNodeLayoutGetTop(node), std::max(0.0f, YGNodeLayoutGetWidth(node)),
            std::max(0.0f, YGNodeLayoutGetHeight(node))};
}

} // namespace

LayoutNode::LayoutNode() : _node(NewNode()) {}

// YGNodeFree unlinks a node from its parent and children without freeing them. So `_content` is
// freed separately, and parents and children may go in either order.
LayoutNode::~LayoutNode() {
    YGNodeFree(_node);
    if (_content) YGNodeFree(_content);
}

void LayoutNode::Insert(std::size_t index, LayoutNode& child) {
    // Yoga allows no children in a node with a measure function, so content that sat on the node
    // moves to its own node first.
    if (YGNodeHasMeasureFunc(_node)) SetContentApart();
    YGNodeInsertChild(_node, child._node, index);
}

void LayoutNode::Remove(LayoutNode& child) { YGNodeRemoveChild(_node, child._node); }

void LayoutNode::Restyle(const Style& before, const Style& now) {
    SetFlow(_node, now);
    SetSizes(_node, before, now);
    for (std::size_t side = 0; side < 4; ++side) SetSide(_node, side, before, now);
}

void LayoutNode::SetContent(Measure measure, bool apart) {
    _measure = std::move(measure);
    // The first content picks its place; later content reuses `_content` once that exists. Without
    // children and without `apart`, the node measures the content itself.
    if (_measure && !_content) apart || YGNodeGetChildCount(_node) > 0 ? SetContentApart() : MeasureWith(_node);
    // Yoga can't see that `_measure` was replaced, so the node is marked dirty. This must come
    // before the function is taken off below, because only a node with one can be marked by hand.
    MeasureAgain();
    // The extra node stays for later content. While hidden it is not measured, so an empty
    // `_measure` is not called.
    if (_content) YGNodeStyleSetDisplay(_content, _measure ? YGDisplayFlex : YGDisplayNone);
    if (!_measure) YGNodeSetMeasureFunc(_node, nullptr);
}

void LayoutNode::SetContentApart() {
    YGNodeSetMeasureFunc(_node, nullptr);
    _content = NewNode();
    // Yoga's default is 0, with which a long text in a row would keep its full width and stick out
    // instead of wrapping.
    YGNodeStyleSetFlexShrink(_content, 1.0f);
    MeasureWith(_content);
    // Being last, it leaves the indices that Insert receives equal to those of the real children.
    YGNodeInsertChild(_node, _content, YGNodeGetChildCount(_node));
}

// The node keeps the address of `_measure`, so new content needs no new context, and the
// LayoutNode must stay where it is in memory.
void LayoutNode::MeasureWith(YGNode* node) {
    YGNodeSetContext(node, &_measure);
    YGNodeSetMeasureFunc(node, MeasureNode);
}

void LayoutNode::MeasureAgain() {
    if (const YGNodeRef measured = _content ? _content : _node; YGNodeHasMeasureFunc(measured))
        YGNodeMarkDirty(measured);
}

// Yoga passes dirtiness up to the ancestors, so asking the root answers for the whole tree.
bool LayoutNode::IsStale() const { return YGNodeIsDirty(_node); }

void LayoutNode::Arrange(Vec2 size) { YGNodeCalculateLayout(_node, size.X, size.Y, YGDirectionLTR); }

std::optional<Rect> LayoutNode::TakeNewBox() {
    if (!YGNodeGetHasNewLayout(_node)) return std::nullopt;
    YGNodeSetHasNewLayout(_node, false);
    return BoxOf(_node);
}

// With a width of 100, a border of 2 and a padding of 8 on both sides, left is 10 and the width
// 80. A box narrower than its rims gets 0, not a negative width.
Rect LayoutNode::ContentBox() const {
    const auto rim = [&](YGEdge side) {
        return YGNodeLayoutGetBorder(_node, side) + YGNodeLayoutGetPadding(_node, side);
    };
    const Rect box = BoxOf(_node);
    const float left = rim(YGEdgeLeft), top = rim(YGEdgeTop);
    return {left, top, std::max(0.0f, box.Width - left - rim(YGEdgeRight)),
            std::max(0.0f, box.Height - top - rim(YGEdgeBottom))};
}

Rect LayoutNode::PlaceOfContent() const { return _content && _measure ? BoxOf(_content) : ContentBox(); }

} // namespace engine::menu
