#pragma once

class OvrenRTSManager;

// Lets the player drag a card onto the battlefield. A mark follows the finger, but stays in the part of the field where
// units can land. Dragging back to the card cancels.
class DragUnit : public Component, public PointerHandler {
public:
    Handle<SceneObject> useTf;  // the card's face, which is lifted off the card during a drag
    Handle<OvrenRTSManager> rtsManager;
    Delegate<void(Vector3)> DragHandler;  // called with the place that the player has chosen

    // Ends the touch. If the mark stands on the field, calls DragHandler with the mark's place.
    void EndGesture(const PointerEvent& event = {});

    bool HandlesPress() const override { return true; }
    bool HandlesDrag() const override { return true; }
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override { EndGesture(event); }
    void OnEndDrag(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override { SetCancel(event, true); }
    void OnPointerExit(const PointerEvent& event) override { SetCancel(event, false); }

    void OnCreate() override;
    void OnDisable() override { OnDragEnd(); }  // ends the drag, because a disabled component gets no more events

private:
    BOUND(DragUnit)
    void SetCancel(const PointerEvent& event, bool isBack);
    void SetDraggedPosition(const PointerEvent& event);
    Vector3 CalPosition(Vector3 point) const;
    void DragUnitFinish();
    void OnDragEnd();

    Handle<SceneObject> dragIcon;  // the mark that follows the finger
    bool isCancel = false;
};
