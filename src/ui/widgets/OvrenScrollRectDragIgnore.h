#pragma once
#include "engine/input/PointerEvent.h"

class LoopScrollRect;

// Stands on a list inside another one, and hands that the drags of one direction.
class OvrenScrollRectDragIgnore : public Component, public PointerHandler {
public:
    bool HandlesDrag() const override { return true; }
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

    void OnStart() override;

private:
    BOUND(OvrenScrollRectDragIgnore)
    bool IsIgnored(Vector2 delta) const;

    bool ignoreVertical = false, ignoreHorizontal = false;
    Handle<LoopScrollRect> scrollRect;
    Handle<LoopScrollRect> anotherScrollRect;  // the nearest around it, unless the template names another
    bool isValid = true;                       // the drag is its own list's
};
