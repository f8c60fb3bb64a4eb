#pragma once
#include "engine/input/PointerEvent.h"

class MarchingQueue;
class OvrenComponent;

// Handles taps on the collider of a model on the world map. A tap opens the menu of the node or march.
class OvrenEntityClick : public Component, public PointerHandler {
public:
    Handle<OvrenComponent> node;
    Handle<MarchingQueue> queue;  // set for a march instead of a node

    bool HandlesPress() const override { return true; }
    void OnPointerClick(const PointerEvent& event) override;

private:
    BOUND(OvrenEntityClick)
};
