#pragma once
#include "gds/ExpeditionMission.h"
#include "ui/windows/BaseUI.h"

class AmountChooser;
class DropItem;
class LoopScrollRect;
class UIMaskManager;

// The window that wins a mission again without a fight, once or several times, and lists the rewards of each victory.
class MoppingUpUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the mission]
    void OnResume() override;

    void ClickOnceTimeButton() { SendSweepPveData(1); }
    void ClickTenTimesButton() { SendSweepPveData(maxTimes); }
    void OnClickButton();  // wins the mission as often as the player has chosen
    void ClickBuyStrengthButton();

private:
    BOUND(MoppingUpUI)
    // Returns the player's stamina for missions, and the mission's remaining attempts.
    std::pair<int, int> GetMeans() const;
    void FollowPushes();
    void InitButtonStatus();
    void InitDropDatas();
    void UpdateSweepTxt();
    void SendSweepPveData(int times);
    void ShowResults(const Msg::SweepResult& result);

    Handle<Text> battleName, remainder, onceCost, strength;
    Handle<SceneObject> maybeDropGo;
    std::vector<Handle<DropItem>> dropItems;
    Handle<LoopScrollRect> scrollView;
    Handle<UIMaskManager> maskManager;
    // Only one of these is visible: the offer of another attempt, or the buttons for players without or with a
    // subscription.
    Handle<SceneObject> buyBtn, normalGo, subGo;
    Handle<Text> Money;  // price of another attempt at the mission
    Handle<Button> selectButton;
    Handle<Text> tenTimeTxt, selectTimeText;
    Handle<AmountChooser> amount;  // chooses the number of victories; only for subscribers

    Ref<Ovren::GDS::ExpeditionMission> mission;
    int maxTimes = 0;
    std::pair<int, int> shownMeans_;
};
