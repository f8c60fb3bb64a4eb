#pragma once
#include "engine/input/PointerEvent.h"

class MarchingQueue;
class OvrenComponent;

// On the collider of a model of the world map: a tap on it opens its menu.
class OvrenEntityClick : public Component, public PointerHandler {
public:
    Handle<OvrenComponent> node;
    Handle<MarchingQueue> queue;  // set for a march instead of a node

    bool HandlesPress() const override { return true; }
    void OnPointerClick(const PointerEvent& event) override;

private:
    BOUND(OvrenEntityClick)
};
