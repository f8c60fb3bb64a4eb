#pragma once
#include "engine/input/PointerEvent.h"
#include "gds/ModelShowParameter.h"

// Shows the soldier that its window is about, and lets a finger turn him. The window says who it is with the event
// Display_Model.
class TroopView : public Component, public PointerHandler {
public:
    void OnCreate() override;
    void OnDestroy() override;
    void OnFrame() override;

    bool HandlesDrag() const override { return true; }
    void OnDrag(const PointerEvent& event) override;

private:
    BOUND(TroopView)
    void DisplayModel(const Value& unit);
    void DestroyModel();
    void PlaySFXSound();
    void Turn(float degrees);

    Ref<Ovren::GDS::ModelShowParameter> shown_;
    float direction_ = 0;    // in which he looks, in degrees
    double turnsAgain_ = 0;  // after a finger has left him
};
