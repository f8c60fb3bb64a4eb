#pragma once
#include "ui/windows/UIMaskManager.h"

class CanGetHeroTip;
class CityEntry;
class FirstRechargeButton;

// The part of the main screen that shows gifts, offers, news, running buffs and approaching marches. A tap on each
// opens its window.
class CityEntries : public Component {
public:
    void ShowEntries();               // updates all entries
    Vector3 GetBuffPosition() const;  // position of the first buff icon

    void OpenActivityUI();
    void OpenActivityWealUI();
    void OpenNoticeUI();
    void OpenRadarUI();
    void OpenWarPass();
    void OpenBuff();
    void OpenBuffTips(Handle<SceneObject> go);  // opens the tip that lists the running buffs
    void OpenOnlineReward();
    void OpenShipGrowth();
    void FoldOffers();  // unfolds the entries of what there is to buy, or folds them up again
    // Called for a tap while a tip of this component is open. Returns the element under the finger whose button the tap
    // presses; nothing if the tap only closes the tip.
    UIMaskManager::OvrenUiClickEvent MaskClickEvent;

    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(CityEntries)
    void radarStateUI(const Value& newMarch);
    void RefreshBuff();

    void ShopGigtIco();
    void GiftCountDown();
    void CheckSecDayHero();
    void ShowSecTime();
    void RefreshOnlineReward();
    void RefreshOnlineRewardTime();

    void NoticeIco();
    void InitNewTipData();
    void InitActivityTips();
    void ShowActivityTips();
    void HideActivityTips();
    void ShowActivityWealTips();
    void HideActivityWealTips();
    void InitExpeditionTips();
    void RefreshShipGrowth();
    void UpdateShopNewTip();
    void ShowAlliance();
    void RefreshWarPassNewTips();
    void RefreshFold();
    bool IsTouchedBeside() const;
    void ShowCanGetHeroTip(const Value& item);

    // The buttons of the timed gifts, the current offer, the hero of the second day and news, in this order.
    Handle<CityEntry> onlineGo, Activity2, SecHeroNew, Activity4;
    Handle<CityEntry> shipGrowthBtn, btnWarPass, activity, activityWeal, skills, shop, alliance;
    Handle<FirstRechargeButton> firstPurchase;
    Handle<CityEntry> offersFold;  // unfolds `offers`, which has the entries of what there is to buy
    Handle<SceneObject> offers;
    Handle<SceneObject> shopNewTips, expeditionTips;  // red points at the shop and at the missions
    Handle<CanGetHeroTip> CanGetHeroArea;

    Handle<SceneObject> AttackWarnButton, ReinforceButton;
    std::vector<Handle<Image>> buffImgs;
    Handle<SceneObject> buffBg, buffMore;
    Handle<Text> buffMoreCount;  // number of buffs for which there is no icon
};
