#pragma once

// The bar at the top of the screen, as far as the windows over it have a say about it.
class IWindowTopBar {
public:
    static inline Handle<IWindowTopBar> shown;

    virtual ~IWindowTopBar() = default;
    virtual void ShowBackButton() = 0;
    virtual void HideBackButton() = 0;
    virtual void ShowResources() = 0;
    virtual void HideResources() = 0;
};
