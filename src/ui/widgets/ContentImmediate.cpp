/*
 * Measures an object before the regular layout has run, and copies another element's size once at
 * the start.
 */
#include "ui/widgets/ContentImmediate.h"

#include "engine/canvas/SizeFitter.h"

BIND(ContentImmediate)
BIND(SameSizeWithOtherRect, OtherRect)

Vector2 ContentImmediate::GetPreferredSize() {
    // Must come first, because both sizes are read from the layout that this updates.
    Layout::Rebuild(Owner());
    return {HandleSelfFittingAlongAxis(Axis::Horizontal), HandleSelfFittingAlongAxis(Axis::Vertical)};
}

float ContentImmediate::HandleSelfFittingAlongAxis(Axis axis) const {
    // The object must have a SizeFitter.
    const bool isLeast = GetComponent<SizeFitter>()->GetFit(axis) == SizeFitter::Fit::Min;
    return isLeast ? Layout::MinSize(*Owner().Rect(), axis) : Layout::PreferredSize(*Owner().Rect(), axis);
}

void SameSizeWithOtherRect::OnStart() {
    if (Owner().Rect() && OtherRect) Owner().Rect()->SetSizeDelta(OtherRect->Size());
}
