#pragma once
#include "city/buildings/JobModel.h"
#include "city/troops/TroopModel.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/ModelViewer.h"

class LoopScrollRect;
class TrainOrder;
class TrainTroopItem;
class TroopTraits;

// The window of a barracks: the kinds of soldiers that it trains and their abilities. Below, it shows one of four
// things:
// - an order for more soldiers
// - the running training or promotion
// - the running upgrade of the barracks
// - the condition that unlocks the kind
class TrainTroopUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [type of the barracks, id of its block]
    void OnResume() override;
    void OnDestroy() override;

    void InstantTraining();  // finishes the running training for diamonds
    void CancelTraining();
    void ClickUseItem();  // opens the window with items that shorten the running training
    void Upgrade();       // opens the window in which soldiers of this kind are promoted
    void OpenDetailUI();
    void OpenBuildUpgradeUI();

private:
    BOUND(TrainTroopUI)
    int FindFirstIndex() const;
    void SelectItem(Handle<BaseItemData> cell);
    void ShowModelAnimation();
    void ShowArmyDetailInfo();

    JobModel::Job GetBuildingStatus() const;
    void InitBuildingStatus();
    void ShowWork();
    void ShowLockData();
    void ShowOrder();
    void OnOrdered(const Msg::TrainTroops& ordered);
    void CalTime();
    void ShowTimeLeft();

    void RefreshNow();
    void InitBuildTipsForBlockId(const Value& changedBlock);

    Handle<LoopScrollRect> loop;
    Handle<Text> unitName, ownCount, power, desc;
    Handle<Image> levelImg;
    Handle<TroopTraits> traits;
    Handle<SceneObject> CanUpgrade;

    Handle<TrainOrder> order;
    Handle<SceneObject> workGo, trainingButtons;
    Handle<Text> workName, workTips, workTime, workMoney;
    Handle<Slider> workSlider;
    Handle<SceneObject> lockGo;
    Handle<Text> lockTxt;

    int buildType = 0, blockId = 0;
    std::vector<TroopModel::Unit> troopList;
    TroopModel::Unit currentSelect;
    Handle<TrainTroopItem> troopItem;  // the cell that shows currentSelect
    StagedModel staged_;
    JobModel::Job job_;   // the job that prevents a new order, if any
    int shownPrice_ = 0;  // diamonds for finishing the running training, as shown on the button
};
