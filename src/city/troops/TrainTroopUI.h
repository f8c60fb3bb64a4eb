#pragma once
#include "city/buildings/JobModel.h"
#include "city/troops/TroopModel.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/ModelViewer.h"

class LoopScrollRect;
class TrainOrder;
class TrainTroopItem;
class TroopTraits;
namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// A barracks: the kinds of soldiers that it trains, what they are good at, and one of four things: an order for more of
// them, the training or promotion that goes on, the upgrade of the barracks, or what it takes to unlock the kind.
class TrainTroopUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [building type, block]
    void OnResume() override;
    void OnDestroy() override;

    void InstantTraining();  // what goes on is finished for diamonds
    void CancelTraining();
    void ClickUseItem();  // or shortened with items
    void Upgrade();       // promotes soldiers of this kind
    void OpenDetailUI();
    void OpenHelpDetail();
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
    Handle<TrainTroopItem> troopItem;  // that shows it
    StagedModel staged_;
    JobModel::Job job_;                // of the barracks, if any
    int shownPrice_ = 0;               // to end the training that goes on
};
