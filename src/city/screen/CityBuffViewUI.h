#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window that lists the buffs of the city in groups. Buffs that are running when it opens come first in their
// group.
class CityBuffViewUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OpenShopUI();

private:
    BOUND(CityBuffViewUI)
    void BuffData();

    Handle<LoopScrollRect> loop;
};
