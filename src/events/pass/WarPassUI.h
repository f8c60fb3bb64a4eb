#pragma once
#include "events/pass/WarPassModel.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIMaskManager.h"

class LoopScrollRect;
class WarPassRewardUI;

// The window of the season's pass: a page with its track of boxes, and a page with its tasks. It fetches both when it
// opens, and follows the pushes.
class WarPassUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnDestroy() override;
    void RefreshAll();

    void OnValueChangeReward(bool on);
    void OnValueChangeTask(bool on) { OnValueChangeReward(!on); }
    void OnClickOneKey();
    void ClickBuy();
    // If the last reward of the track waits for the player, claims it. Otherwise shows a tip that describes it. This
    // reward needs the pass card.
    void ClickShowTips();

    UIMaskManager::OvrenUiClickEvent MaskClickEvent;

private:
    BOUND(WarPassUI)
    const Msg::PlayerWarPassInfo& Pass() const { return *warPassModel->warPassInfo; }
    void ShowReward();
    void RefreshTasks();
    void RefreshReward();
    void AddRows();
    void ShowRow(size_t row);
    void ShowFinalReward();
    bool IsFinalRewardWaiting() const;
    std::string WhatCardBrings() const;
    void RefreshBtn();
    void RefreshTime();

    // Starts the countdown to the end of the season. If the player has gained points since the last visit, animates the
    // bars of the track.
    void InitRefresh();
    void CheckEffect();
    void Tween();
    void StartTween(int row);
    void CheckAnim();
    std::string SeenScoreKey() const;

    std::vector<Handle<Toggle>> toggles;
    Handle<SceneObject> rewardState, taskState, btnOneKey, btnBuy;
    Handle<Text> score, timeLeft, buyMoney, finalText;
    Handle<LoopScrollRect> loopTasks;
    Handle<SceneObject> allTasksDone, scroll, rewardParent;
    Handle<Image> iconFinalReward;
    Handle<SceneObject> iconLock, pointTips, effectTrigger, effectMaintain, effectFinal;

    Ref<WarPassModel> warPassModel;
    int64_t uid = 0;
    std::vector<Handle<WarPassRewardUI>> li_reward;
    OrderedMap<int32_t, WarPassModel::Box> dic_box;  // the boxes that the track shows
    int maxScore = 0;
    bool lastHaveCard = true;
    bool isFirst = true;
};
