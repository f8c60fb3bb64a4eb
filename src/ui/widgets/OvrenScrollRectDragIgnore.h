#pragma once

class LoopScrollRect;

// For a list inside another one: passes the drags of one direction to the outer list.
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
    // The outer list: the nearest one above, unless the template names another.
    Handle<LoopScrollRect> anotherScrollRect;
    bool isValid = true;  // whether the present drag belongs to the inner list
};
