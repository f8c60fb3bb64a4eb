/*
 * Gives a rectangle the smallest or preferred size that its advisors ask for, one axis at a time.
 */
#include "engine/canvas/SizeFitter.h"

#include "engine/canvas/UIRect.h"

namespace engine {

BIND(SizeFitter, horizontal_, vertical_)

void SizeFitter::SetFit(Axis axis, Fit fit) {
    (axis == Axis::Horizontal ? horizontal_ : vertical_) = fit;
    Layout::Mark(*Owner().Rect());
}

void SizeFitter::FitItself(Axis axis) {
    const Fit fit = GetFit(axis);
    if (fit == Fit::Free) return;
    UIRect& rect = *Owner().Rect();
    // Starts from the current size, so that the other axis stays as it is.
    Vector2 size = rect.Size();
    size[IndexOf(axis)] = fit == Fit::Min ? Layout::MinSize(rect, axis) : Layout::PreferredSize(rect, axis);
    rect.SetSize(size);
}

}  // namespace engine
