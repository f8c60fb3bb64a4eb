#pragma once

// Covers the screen while the game waits for a response. BlockLoading implements it.
class IBlockUI {
public:
    virtual ~IBlockUI() = default;
    virtual void ShowBlock() = 0;     // shows the overlay if the wait takes longer than a moment
    virtual void ShowBlockNow() = 0;  // blocks all touches at once
    virtual void Hide() = 0;
    virtual void ShowReconnect() = 0;  // asks the player whether to connect again
    virtual bool IsShown() const = 0;
};
