#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// Lists the buffs that a city can have, in groups. Those that work when it opens stand first.
class CityBuffViewUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OpenHelpDetail();
    void OpenShopUI();

private:
    BOUND(CityBuffViewUI)
    void BuffData();

    Handle<LoopScrollRect> loop;
};
