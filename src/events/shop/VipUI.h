#pragma once
#include "gds/RechargeGift.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
class OvrenButton;
class SmallItemInfoDataCell;
class UIMaskManager;

// The window of the player's VIP level. It has a page for each level, with the level's effects, its pack, and its gift
// for every day.
class VipUI : public BaseUI {
public:
    // `parameters`: [level whose page opens]; without it, the player's own level.
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void ShowIndexData(int Level);
    // Updates the window after the player's VIP record has changed. If another window covers this one, the update waits
    // until this one is on top again.
    void RefreshVipInfo();

    void ClickNextLevel() { TurnPage(1); }
    void ClickPreviousLevel() { TurnPage(-1); }
    void AddVipPoint();
    void GrayVipPointBtn();
    void BuyGift();
    void GetDailyGift();
    void ClickBuyBox();
    void ClickDailyBox();

private:
    BOUND(VipUI)
    void ShowTitle();
    void ShowPack();
    void ShowDailyGift();
    void CountDown();
    void TurnPage(int step);
    void ShowContents(const SceneObject& box, const std::vector<std::vector<int32_t>>& items, std::string title);

    Handle<Text> vipLv, progress;
    Handle<Slider> slider;
    Handle<OvrenButton> vipBtn;
    Handle<SceneObject> win, leftPoint, rightPoint;  // the page; the places to which it moves when it is turned
    Handle<SceneObject> previousLevelGo, nextLevelGo;
    Handle<Text> vipName, vipGiftName, price, dailyGiftTime;
    Handle<LoopScrollRect> scrollRect;
    Handle<SceneObject> buyBoxGo, buyGiftTxtGo, buyGo, buyEffect;
    std::vector<Handle<SmallItemInfoDataCell>> packContents;
    Handle<SceneObject> giftBoxGo, getGiftGo, dailyEffect;
    Handle<UIMaskManager> maskManager;

    Ref<Msg::VipInfo> vipInfo;
    Ref<Ovren::GDS::RechargeGift> rechargeGift;
    int lv = 0;  // level of the shown page
    bool inTween = false;
    Vector3 defaultPosition{0};  // position of the page while it isn't being turned
};
