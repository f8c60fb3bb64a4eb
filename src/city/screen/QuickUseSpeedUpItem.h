#pragma once
#include "city/buildings/JobModel.h"
#include "city/screen/QuickUseWindow.h"

// The window in which the player shortens the job of a block: with single items, with the best combination of items, or
// with diamonds.
class QuickUseSpeedUpItem : public QuickUseWindow {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the block that has the job]
    void OnClosedByPlayer() override;
    void ClickSpeedUp();
    void UseMoneyForSpeedUp();
    void OpenUseItemDetails();

private:
    BOUND(QuickUseSpeedUpItem)
    void Refresh() override { RefreshScrollViewData(); }
    void RefreshScrollViewData();
    void Tick();
    void CalTime();
    void CalOneClickItem();
    int64_t TimeLeft() const;
    int64_t Need() const;  // seconds that items have to cover, without last minutes that are free
    bool IsFree() const { return useFreeTime && Need() <= 0; }
    void UseBest(const BagModel::Items& items);
    void FreeSpeed() { FinishRequest()(); }
    int GetMoney() const;  // diamonds for finishing the job now; below 0 if the job has ended
    Delegate<void()> FinishRequest();
    void End();

    Handle<Image> buildingIcon;
    Handle<Text> title, timeTxt, tipsTxt, speedTxt, moneyTxt;
    Handle<Button> speedBtn;
    Handle<SceneObject> RightFinishiBtn, SpeedDetailBtn;

    int blockId = 0;
    JobModel::Job jobOperation;
    int quickUseId = 0;
    bool useFreeTime = false;
    int shownPrice_ = 0;
};
