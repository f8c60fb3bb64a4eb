#pragma once

// Checks whether the game can run well on this device.
class UnSupportCheck {
public:
    static bool CheckSupport();
};
