#pragma once
#include "core/OvrenEntityRep.h"

// The ground around the blocks. A tap on it closes the ring of buttons, and the camera goes back.
class MainGround : public OvrenEntityRep {
public:
    bool OnTouch(const ZNGestureEvent& gesture) override;
    void HandleTap();

private:
    BOUND(MainGround)
};
