#pragma once
#include "engine/Component.h"

namespace engine {

// What happened to an element of a canvas under a finger.
struct PointerEvent {
    int finger = 0;
    Vector2 position{0}, pressPosition{0};  // screen pixels
    Vector2 delta{0};
    float scroll = 0;
    Handle<SceneObject> target;   // the topmost object under the finger
    Handle<SceneObject> pressed;  // the object that the press went to
    Handle<SceneObject> dragged;
    bool isDragging = false;
    double pressTime = 0;  // real time
};

// A component that wants the pointer events of its object derives from this and overrides what it needs.
// An event goes to the nearest object, from the touched one upwards, whose handler accepts its kind. On
// release the order is up, click, drop, end of drag; after a drag there is no click.
class PointerHandler {
public:
    virtual ~PointerHandler() = default;

    // Which kinds it takes; the others go on to the parents.
    virtual bool HandlesPress() const { return false; }  // down, up, click
    virtual bool HandlesDrag() const { return false; }
    virtual bool HandlesScroll() const { return false; }

    virtual void OnPointerEnter(const PointerEvent&) {}
    virtual void OnPointerExit(const PointerEvent&) {}
    virtual void OnPointerDown(const PointerEvent&) {}
    virtual void OnPointerUp(const PointerEvent&) {}
    virtual void OnPointerClick(const PointerEvent&) {}
    virtual void OnPotentialDrag(const PointerEvent&) {}
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnEndDrag(const PointerEvent&) {}
    virtual void OnDrop(const PointerEvent&) {}
    virtual void OnScroll(const PointerEvent&) {}
    virtual void OnSelect() {}  // it takes the keyboard
    virtual void OnDeselect() {}
};

}  // namespace engine
