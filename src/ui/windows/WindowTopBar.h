#pragma once

enum class UIPopupObjType : int32_t;

// The functions that windows need from the bar at the top of the screen.
class IWindowTopBar {
public:
    static inline Handle<IWindowTopBar> shown;
    // Shows or hides the back button and the resources as a window wants it, but only in the city and on the world map.
    static void Arrange(UIPopupObjType backButton, UIPopupObjType resources);

    virtual ~IWindowTopBar() = default;
    virtual void ShowBackButton() = 0;
    virtual void HideBackButton() = 0;
    virtual void ShowResources() = 0;
    virtual void HideResources() = 0;
};
