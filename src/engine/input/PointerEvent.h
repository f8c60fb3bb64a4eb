#pragma once
#include "engine/Component.h"

namespace engine {

// What happened to an object under a finger.
struct PointerEvent {
    int finger = 0;
    Vector2 position{0}, pressPosition{0};  // screen pixels
    Vector2 delta{0};                       // since the previous frame
    float scroll = 0;                       // steps of the wheel, above 0 away from the player
    Handle<SceneObject> target;             // the topmost object under the finger
    Handle<SceneObject> pressed;            // the object that the press went to
    Handle<SceneObject> dragged;
    bool isDragging = false;
    bool isTap = false;        // what lies in space takes only taps; see Touch
    bool isCancelled = false;  // the system has taken the finger away: its end must not do anything
    double pressTime = 0;      // real time
};

// A component that wants the pointer events of its object derives from this and overrides what it needs.
// An event goes to the nearest object, from the touched one upwards, that has a handler for its kind. On
// release the order is up, click, drop, end of drag; after a drag there is no click. A component that is
// switched off or hidden gets nothing, also in the middle of a gesture.
class PointerHandler {
public:
    virtual ~PointerHandler() = default;

    // Which kinds it takes; the others go on to the parents.
    virtual bool HandlesPress() const { return false; }  // down, up, click
    virtual bool HandlesDrag() const { return false; }
    virtual bool HandlesDrop() const { return false; }
    virtual bool HandlesScroll() const { return false; }
    virtual bool HandlesKeys() const { return false; }  // a press selects the object
    // A drag begins with the first movement, rather than when the finger has clearly left its place.
    virtual bool DragsAtOnce() const { return false; }
    // A finger that comes down only stops it, and presses nothing inside.
    virtual bool IsGliding() const { return false; }
    // Whether it wants drags in this direction; if not, an object further up that does comes first.
    virtual bool DragsAlong(Vector2 /*way*/) const { return true; }

    // The finger comes over the object or one inside it, and leaves both; also during a drag.
    virtual void OnPointerEnter(const PointerEvent&) {}
    virtual void OnPointerExit(const PointerEvent&) {}

    virtual void OnPointerDown(const PointerEvent&) {}
    virtual void OnPointerUp(const PointerEvent&) {}  // wherever the finger is; also when another object's drag begins
    virtual void OnPointerClick(const PointerEvent&) {}

    virtual void OnInitializePotentialDrag(const PointerEvent&) {}  // down, on something that can be dragged
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnEndDrag(const PointerEvent&) {}
    virtual void OnDrop(const PointerEvent&) {}  // something else was dragged here
    virtual void OnScroll(const PointerEvent&) {}

    // The selected object gets the keys.
    virtual void OnSelect() {}
    virtual void OnDeselect() {}
    virtual void OnUpdateSelected() {}             // in every frame
    virtual void OnMove(Vector2 /*direction*/) {}  // an arrow key
    virtual void OnSubmit() {}
    virtual void OnCancel() {}
};

}  // namespace engine
