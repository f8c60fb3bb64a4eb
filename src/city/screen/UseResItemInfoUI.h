#pragma once
#include "city/screen/QuickUseWindow.h"

namespace engine {
class Image;
class Text;
class Toggle;
}  // namespace engine

// The window with the items of each resource on a separate page. The pages have the ids of the lists that offer the
// items.
class UseResItemInfoUI : public QuickUseWindow {
public:
    void InitUIData(const Values& parameters) override;  // [page]
    void Metal(bool open);
    void Fule(bool open);
    void Gold(bool open);
    void Plasma(bool open);

private:
    BOUND(UseResItemInfoUI)
    void Refresh() override { OpenResourceDetails(resourceDetailsType); }
    void OpenResourceDetails(int type);

    Handle<Toggle> ToggleR1, ToggleR2, ToggleR3, ToggleR4;
    Handle<Image> resourceIcon;
    Handle<Text> value, protectedValue;
    int resourceDetailsType = 0;
};
