#pragma once
#include "ui/tips/Tiptip.h"
#include "ui/windows/BaseUI.h"

class FastUseItem;
class ItemInfoDataCell;

// The window in which the player gives the titan experience. It shows what the next level brings.
class TitanLevelUpUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnTrigger(int itemId);
    void OnFastLevUp();  // uses as many items as the next level needs
    void xxxx();         // uses experience items until the titan has reached its highest level, but no item beyond that
    void OnOpenShop();
    void OnOpenPve();

private:
    BOUND(TitanLevelUpUIInfo)
    void InitQuickUse();
    void CheckItemEnough();
    void UpdateLev();
    void UpdateRight();
    void UpdateAttrTips(const std::vector<TipTipString>& lines);
    void RefreshScrollViewData(const Value& bagInfo);
    void UpdateTitanExp(const Value& isNewLevel);
    void ShowLevelUpEffect();
    void Feed(int64_t need, int surplus);

    Handle<Text> curLevText, levProText;
    Handle<Slider> levSlider;
    Handle<Tiptip> lev;
    std::vector<Handle<Tiptip>> attrs;
    // List of the player's items for experience; if there are none, the ways to get some are shown instead.
    Handle<SceneObject> materialGo, gotoGo;
    std::vector<Handle<FastUseItem>> quickUse;
    std::vector<Handle<ItemInfoDataCell>> itemInfos;  // cells that show the items of `quickUse`, in the same order
    Handle<SceneObject> flyParent;
    int preLev = 0;  // the level whose attributes are shown
    std::vector<int32_t> needItems;
    std::map<int, int> openUses_;  // by item id: uses that the server hasn't answered yet
};
