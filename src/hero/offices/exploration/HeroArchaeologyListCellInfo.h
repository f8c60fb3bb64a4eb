#pragma once
#include "gds/HeroArchaeology.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

class ItemInfoDataCell;

// Returns the progress of an exploration, from 0 to 1. It refers to the usual duration; the time that a buff saves
// counts as already passed.
double ProgressOf(const Msg::ArchaeologysTask& task);

// A list cell that shows an exploration, or a placeholder for one that a mission will unlock.
class HeroArchaeologyListCellInfo : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;
    void OnClick() override;
    void SpeedUp();

private:
    BOUND(HeroArchaeologyListCellInfo)
    void ResetInfo();
    void ShowLocked(int missionId);
    void ShowState();
    void ShowRewards();
    void ShowCd();
    void CanGetState();
    void Hurry();
    void SpeedUpValue();
    void StartTask();
    void ProgressLogic();
    void GetReward();
    void ShowCollected();

    Handle<Image> Icon;
    Handle<Text> TaskName, NoOpenText, CdText, mSliderCdText, SpeedUpText;
    std::vector<Handle<Image>> StarObjs;
    Handle<SceneObject> DetiailObj, SpeedUpBtn, GetRewardBtn, GetText, CheckBtn;
    Handle<SceneObject> ConditionSure;  // shown if the player's free heroes can meet the exploration's conditions
    Handle<Slider> mSlider;
    std::vector<Handle<ItemInfoDataCell>> ItemDatas;
    Ref<Msg::ArchaeologysTask> data;
    Ref<Ovren::GDS::HeroArchaeology> heroArchaeology;
    Delegate<void()> action;  // called on a tap; depends on the state of the exploration
    int money = 0;
    bool isInSpeedUp = false;
    Tweener hurrying_;
};
