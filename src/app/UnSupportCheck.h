#pragma once

// Whether the game can run well on this device.
class UnSupportCheck {
public:
    static bool CheckSupport();
};
