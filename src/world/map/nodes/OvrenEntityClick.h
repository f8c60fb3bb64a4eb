#pragma once

class MarchingQueue;
class OvrenComponent;

// Handles taps on the collider of a model on the world map. A tap opens the menu of the node or march.
class OvrenEntityClick : public Component, public PointerHandler {
public:
    Handle<OvrenComponent> node;
    Handle<MarchingQueue> queue;  // the marching troop that the model belongs to; nothing for a node's model

    bool HandlesPress() const override { return true; }
    void OnPointerClick(const PointerEvent& event) override;

private:
    BOUND(OvrenEntityClick)
};
