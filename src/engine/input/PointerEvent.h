#pragma once

namespace engine {

// A touch event for an object below the finger.
struct PointerEvent {
    int finger = 0;
    Vector2 position{0}, pressPosition{0};  // pixels on the screen; the finger went down at `pressPosition`
    Vector2 delta{0};                       // pixels that the finger has moved since the previous frame
    float scroll = 0;                       // steps of the mouse wheel; positive if it turns away from the player
    Handle<SceneObject> target;             // the topmost object under the finger
    Handle<SceneObject> pressed;            // the object that has received the press
    Handle<SceneObject> dragged;
    bool isDragging = false;
    bool isCancelled = false;  // whether the press ends without the finger lifting, so that it must have no effect
};

// Interface for components that receive the touch events of their object. They override what they need.
// An event goes to the nearest object with a handler for its kind, searched from the touched object upwards. When the
// finger lifts, the order is: up, click, drop, end of drag. After a drag there is no click, and an object of the 3D
// scene gets one only for a tap (`Touch::IsTap`). A component that is disabled or hidden gets no events, even if that
// happens during a gesture.
class PointerHandler {
public:
    virtual ~PointerHandler() = default;

    // The kinds of events that the component takes. Other events go to the parents.
    virtual bool HandlesPress() const { return false; }  // true: the component takes down, up and click
    virtual bool HandlesDrag() const { return false; }
    virtual bool HandlesDrop() const { return false; }
    virtual bool HandlesScroll() const { return false; }
    // If true, a press selects the object, which then gets the keys that the player presses.
    virtual bool HandlesKeys() const { return false; }
    // If true, a drag begins with the first movement. Otherwise it begins when the finger has moved further than
    // `FarthestRoll()`.
    virtual bool DragsAtOnce() const { return false; }
    // Returns whether the component's content still moves after a flick. A finger that goes down then only stops the
    // content, and presses nothing inside.
    virtual bool IsGliding() const { return false; }
    // Returns whether the component takes drags in this direction. If not, the drag goes to the nearest parent that
    // does. If there is none, the component gets it anyway.
    virtual bool DragsAlong(Vector2 /*way*/) const { return true; }

    // Called when the finger comes over the object or one inside it, and when it leaves both; also during a drag.
    virtual void OnPointerEnter(const PointerEvent&) {}
    virtual void OnPointerExit(const PointerEvent&) {}

    virtual void OnPointerDown(const PointerEvent&) {}
    // Called when the finger that has pressed the object lifts, even if it is elsewhere by then, or when it begins to
    // drag another object. Also called when another finger comes down after something else has taken the object's
    // place.
    virtual void OnPointerUp(const PointerEvent&) {}
    virtual void OnPointerClick(const PointerEvent&) {}

    // Called when the finger goes down on something that can be dragged.
    virtual void OnInitializePotentialDrag(const PointerEvent&) {}
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnEndDrag(const PointerEvent&) {}
    virtual void OnDrop(const PointerEvent&) {}  // another object was dragged onto this one and released
    virtual void OnScroll(const PointerEvent&) {}

    // Events of the selected object, which gets the keys that the player presses.
    virtual void OnSelect() {}
    virtual void OnDeselect() {}
    virtual void OnUpdateSelected() {}             // called in every frame while the object is selected
    virtual void OnMove(Vector2 /*direction*/) {}  // an arrow key has been pressed
    virtual void OnSubmit() {}
    virtual void OnCancel() {}
};

}  // namespace engine
