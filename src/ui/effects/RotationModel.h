#pragma once

// Lets the player turn the model in a window with a finger, and tap it. The component belongs on a touch area in front
// of the model.
class RotationModel : public Component, public PointerHandler {
public:
    bool HandlesPress() const override { return true; }
    bool HandlesDrag() const override { return true; }
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent&) override;

private:
    BOUND(RotationModel)
    float speed = 1;
};
