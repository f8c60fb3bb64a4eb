#pragma once
#include "ui/windows/UIMaskManager.h"

class CanGetHeroTip;
class CityEntry;
class FirstRechargeButton;
namespace engine {
class Image;
class Text;
}  // namespace engine

// What the main screen tells beside its panels: the gifts, offers and news that wait, what helps the player at the
// moment, and who is coming to him. Each leads to its window.
class CityEntries : public Component {
public:
    void ShowEntries();               // all of it, as it is now
    Vector3 GetBuffPosition() const;  // of the first

    void OpenActivityUI();
    void OpenActivityWealUI();
    void OpenNoticeUI();
    void OpenRadarUI();
    void OpenWarPass();
    void OpenBuff();
    void OpenBuffTips(Handle<SceneObject> go);  // what the icons of the buffs mean
    void OpenOnlineReward();
    void OpenShipGrowth();
    UIMaskManager::OvrenUiClickEvent MaskClickEvent;  // for the tips that it opens

    void OnCreate() override;

private:
    BOUND(CityEntries)
    void radarStateUI(const Value& isNew);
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
    void RefreshWarPassNewTips();
    void ShowCanGetHeroTip(const Value& item);

    Handle<CityEntry> onlineGo, Activity2, SecHeroNew, Activity4;  // supplies, an offer, the second day, news
    Handle<CityEntry> shipGrowthBtn, btnWarPass, activity, activityWeal, skills;
    Handle<FirstRechargeButton> firstPurchase;
    Handle<SceneObject> shopNewTips, expeditionTips;  // something waits there
    Handle<CanGetHeroTip> CanGetHeroArea;

    Handle<SceneObject> AttackWarnButton, ReinforceButton;
    std::vector<Handle<Image>> buffImgs;
    Handle<SceneObject> buffBg, buffMore;
    Handle<Text> buffMoreCount;  // how many have no icon
};
