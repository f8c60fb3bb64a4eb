#pragma once

// What covers the screen while an answer is awaited. The window manager puts one in place.
class IBlockUI {
public:
    virtual ~IBlockUI() = default;
    virtual void ShowBlock() = 0;     // a sign of waiting, if it takes long
    virtual void ShowBlockNow() = 0;  // no touch goes through from now on
    virtual void Hide() = 0;
    virtual void ShowReconnect() = 0;  // asks the player to try again
    virtual bool IsShown() const = 0;
};
