/*
 * Fits a rectangle to a ratio of width to height, either from its own other side or from its
 * parent's size, and marks the layout when a setting changes.
 */
#include "engine/canvas/AspectFitter.h"

#include "engine/canvas/UIRect.h"

namespace engine {

BIND(AspectFitter, mode_, ratio_)

void AspectFitter::SetMode(Mode mode) {
    mode_ = mode;
    Layout::Mark(*Owner().Rect());
}

void AspectFitter::SetRatio(float ratio) {
    ratio_ = ratio;
    Layout::Mark(*Owner().Rect());
}

void AspectFitter::FitItself(Axis axis) {
    if (ratio_ <= 0) return;
    UIRect& rect = *Owner().Rect();
    if (mode_ == Mode::HeightFollowsWidth && axis == Axis::Vertical) rect.SetHeight(rect.Width() / ratio_);
    if (mode_ == Mode::WidthFollowsHeight && axis == Axis::Horizontal) rect.SetWidth(rect.Height() * ratio_);
    if (mode_ != Mode::InsideParent && mode_ != Mode::CoversParent) return;
    const auto parent = Owner().Parent();
    if (!parent || !parent->Rect()) return;
    const Vector2 around = parent->Rect()->Size();
    // For a parent of 200 x 100 and ratio 1, the parent is wider: InsideParent takes its height
    // and gives 100 x 100, CoversParent takes its width and gives 200 x 200.
    const bool isParentWider = around.x > around.y * ratio_;
    const bool takesHeight = isParentWider == (mode_ == Mode::InsideParent);
    const Vector2 size = takesHeight ? Vector2(around.y * ratio_, around.y) : Vector2(around.x, around.x / ratio_);
    // Anchors the rectangle to all edges of its parent, so that it notices when the parent's size changes, and is
    // fitted again.
    rect.SetAnchors(Vector2(0), Vector2(1));
    // In that example the offsets are (50, 0) and (-50, 0) inside the parent, which centres the
    // rectangle.
    rect.SetOffsets((around - size) * 0.5f, (size - around) * 0.5f);
}

}  // namespace engine
