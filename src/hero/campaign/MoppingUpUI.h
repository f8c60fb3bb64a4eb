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
    void GoOn();  // shows the next mission that can be won without a fight

private:
    BOUND(MoppingUpUI)
    void ShowMission(int id);
    // Returns the next mission with limited attempts that the player can win without a fight now; nothing if there is
    // none. After the last one the first follows.
    Ref<Ovren::GDS::ExpeditionMission> FindNext() const;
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
    Handle<SceneObject> onceTime;  // wins once; beside the button that wins several times
    Handle<SceneObject> nextBtn;   // leads to the next mission once this one has no attempts left
    Handle<Text> nextText;
    Handle<Text> Money;  // price of another attempt at the mission
    Handle<Button> selectButton;
    Handle<Text> tenTimeTxt, selectTimeText;
    Handle<AmountChooser> amount;  // chooses the number of victories; only for subscribers

    Ref<Ovren::GDS::ExpeditionMission> mission;
    int maxTimes = 0;
    std::pair<int, int> shownMeans_;
    bool isWaiting_ = false;  // true from a request until its response
};
