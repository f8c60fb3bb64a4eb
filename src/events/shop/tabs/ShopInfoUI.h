#pragma once
#include "ui/windows/BaseUI.h"

class InfoUiBase;
class RedPointToggle;

// The window of the shop. Each of its tabs has a panel, which is filled again whenever it is shown.
class ShopInfoUI : public BaseUI {
public:
    // [ShopType, id of an item in the hot shop, count to buy], all optional
    void InitUIData(const Values& parameters) override;
    void OnToggle(bool IsOn, int selectIndex);
    void OnShowInfo(int selectIndex, const Values& parameters);
    void OnDestroy() override;

private:
    BOUND(ShopInfoUI)
    void HandlerRecharge();
    void UpdateMonthCardRed();

    std::vector<Handle<InfoUiBase>> infos;
    std::vector<Handle<RedPointToggle>> points;
    // Whether the first panel has been shown; from then on, a switch between tabs changes the panel.
    bool IsFirstInit = false;
};
