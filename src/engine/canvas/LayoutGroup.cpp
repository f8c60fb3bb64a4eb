#include "engine/canvas/LayoutGroup.h"

#include "engine/canvas/LayoutElement.h"
#include "engine/canvas/UIRect.h"

namespace engine {

BIND(LayoutGroup, padding_, alignment_)

namespace {

bool IsLeftAlone(const SceneObject& object) {
    for (const Component* component : object.Components()) {
        if (component->GetClass()->canvasRole != CanvasRole::Layout || !component->IsActive()) continue;
        const auto* element = dynamic_cast<const LayoutElement*>(component);
        if (element && element->IsLeftAlone()) return true;
    }
    return false;
}

}  // namespace

void LayoutGroup::SetPadding(const Padding& padding) {
    padding_ = {padding.left, padding.bottom, padding.right, padding.top};
    Changed();
}

void LayoutGroup::SetAlignment(Alignment alignment) {
    alignment_ = alignment;
    Changed();
}

UIRect& LayoutGroup::GetRect() const { return *Owner().Rect(); }

std::vector<UIRect*> LayoutGroup::Children() const {
    std::vector<UIRect*> children;
    for (const SceneObject* child : Owner().Children())
        if (child->IsActive() && child->Rect() && !IsLeftAlone(*child)) children.push_back(child->Rect());
    return children;
}

float LayoutGroup::StartFor(Axis axis, float room) const {
    const int i = IndexOf(axis);
    const float free = GetRect().Size()[i] - PaddingSize()[i] - room;
    return PaddingBefore(axis) + free * FreeSpaceBefore(alignment_)[i];
}

void LayoutGroup::Changed() { Layout::Mark(GetRect()); }

}  // namespace engine
