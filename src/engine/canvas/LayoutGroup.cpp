/*
 * Supplies what the layout groups share: it picks the children that take part, counts them and
 * finds where they begin, and its setters mark the rectangle for the next layout.
 */
#include "engine/canvas/LayoutGroup.h"

#include "engine/canvas/LayoutElement.h"
#include "engine/canvas/UIRect.h"

namespace engine {

BIND(LayoutGroup, padding_, alignment_)

void LayoutGroup::SetPadding(const Padding& padding) {
    padding_ = {padding.left, padding.bottom, padding.right, padding.top};
    Changed();
}

void LayoutGroup::SetAlignment(Alignment alignment) {
    alignment_ = alignment;
    Changed();
}

UIRect& LayoutGroup::GetRect() const { return *Owner().Rect(); }

bool LayoutGroup::TakesPart(const SceneObject& child) {
    if (!child.IsActive() || !child.Rect()) return false;
    for (const Component* component : child.Components()) {
        if (component->GetClass()->canvasRole != CanvasRole::Layout || !component->IsActive()) continue;
        const auto* element = dynamic_cast<const LayoutElement*>(component);
        // A disabled LayoutElement was skipped above, so it can't exclude its child.
        if (element && element->IsLeftAlone()) return false;
    }
    return true;
}

int LayoutGroup::CountChildren() const {
    int count = 0;
    ForEachChild([&](const UIRect&) { ++count; });
    return count;
}

float LayoutGroup::StartFor(Axis axis, float room) const {
    const int i = IndexOf(axis);
    // Size 300, padding 10 on both sides and `room` 180 leave 100 free; a factor of 0.5 gives 10 +
    // 50 = 60.
    const float free = GetRect().Size()[i] - PaddingSize()[i] - room;
    return PaddingBefore(axis) + free * FreeSpaceBefore(alignment_)[i];
}

void LayoutGroup::Changed() { Layout::Mark(GetRect()); }

}  // namespace engine
