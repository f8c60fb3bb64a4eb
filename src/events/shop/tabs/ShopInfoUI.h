#pragma once
#include "ui/windows/BaseUI.h"

class InfoUiBase;
class RedPointToggle;

// The window of the shop. Each of its tabs has a panel, which is filled again whenever it is shown.
class ShopInfoUI : public BaseUI {
public:
    // `parameters`: [ShopType, id of an item in the hot shop, count to buy], all optional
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
    // Whether the window has opened. While it opens, code switches its first tab on, which must not fill the panel a
    // second time.
    bool IsFirstInit = false;
};
