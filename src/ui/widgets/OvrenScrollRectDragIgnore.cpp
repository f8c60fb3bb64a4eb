/*
 * Chooses at the start of a drag whether the inner or the outer list gets it, and keeps that
 * choice in isValid until the drag ends.
 */
#include "ui/widgets/OvrenScrollRectDragIgnore.h"

#include "core/extensions/CommonExtensions.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(OvrenScrollRectDragIgnore, ignoreVertical, ignoreHorizontal, anotherScrollRect)

void OvrenScrollRectDragIgnore::OnStart() {
    scrollRect = GetComponent<LoopScrollRect>();
    if (!anotherScrollRect) anotherScrollRect = CommonExtensions::GetComponentInParent<LoopScrollRect>(&Owner());
}

bool OvrenScrollRectDragIgnore::IsIgnored(Vector2 delta) const {
    const Vector2 way = glm::abs(delta);
    // With ignoreVertical, a step of (3, -8) goes to the outer list. An exact diagonal is never
    // ignored.
    return (ignoreVertical && way.x < way.y) || (ignoreHorizontal && way.x > way.y);
}

void OvrenScrollRectDragIgnore::OnBeginDrag(const PointerEvent& event) {
    isValid = !IsIgnored(event.delta);
    if (!isValid) anotherScrollRect->OnBeginDrag(event);
}

void OvrenScrollRectDragIgnore::OnDrag(const PointerEvent& event) {
    if (isValid || !IsIgnored(event.delta)) return;
    anotherScrollRect->OnDrag(event);
    // Otherwise both lists would move at once. OnEndDrag() switches the inner one on again.
    scrollRect->SetEnabled(false);
}

void OvrenScrollRectDragIgnore::OnEndDrag(const PointerEvent& event) {
    isValid = true;
    anotherScrollRect->OnEndDrag(event);
    scrollRect->SetEnabled(true);
}
