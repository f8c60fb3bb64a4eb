#pragma once

enum class UIPopupObjType : int32_t;

// The bar at the top of the screen, as far as the windows over it have a say about it.
class IWindowTopBar {
public:
    static inline Handle<IWindowTopBar> shown;
    // In the city and on the world map: each part as a window wants it.
    static void Arrange(UIPopupObjType backButton, UIPopupObjType resources);

    virtual ~IWindowTopBar() = default;
    virtual void ShowBackButton() = 0;
    virtual void HideBackButton() = 0;
    virtual void ShowResources() = 0;
    virtual void HideResources() = 0;
};
