#pragma once
#include "engine/input/PointerEvent.h"

class BattleLander;
class OvrenRTSManager;

// Lets the player drag a card onto the battlefield. A mark follows the finger, and never leaves the part of the field
// where units can land. Whoever comes back to the card has changed his mind.
class DragUnit : public Component, public PointerHandler {
public:
    void Join(BattleLander& lander, const Handle<OvrenRTSManager>& manager);

    bool HandlesDrag() const override { return IsEnabled(); }
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override { SetCancel(event, true); }
    void OnPointerExit(const PointerEvent& event) override { SetCancel(event, false); }
    void OnDisable() override { Finish(); }

private:
    BOUND(DragUnit)
    void SetCancel(const PointerEvent& event, bool isBack);
    void SetDraggedPosition(Vector2 finger);
    Vector3 CalPosition(Vector3 point) const;
    void Finish();

    Handle<SceneObject> useTf;  // the card's face, which is lifted while the unit is on its way
    Handle<BattleLander> bl;
    Handle<OvrenRTSManager> rtsManager;
    Handle<SceneObject> dragIcon;
    bool isCancel = false;
};
