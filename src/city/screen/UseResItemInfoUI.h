#pragma once
#include "city/screen/QuickUseWindow.h"

// The window with the items of the resources, a page for each resource. The number of a page is the id of the row of
// ItemQuickUse that offers its items.
class UseResItemInfoUI : public QuickUseWindow {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [page, a value of ResourceDetailsType]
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
    Handle<Text> value, eaten, protectedValue;
    int resourceDetailsType = 0;
};
