#pragma once
#include "city/buildings/JobModel.h"
#include "city/screen/PricedOrder.h"
#include "city/troops/TroopModel.h"
#include "ui/windows/BaseUI.h"

class BuildingHospitalResCell;
class LoopScrollRect;

// The hospital's window. The player chooses the wounded to heal and sees the price. While a healing or an upgrade of
// the hospital is running, the window shows the time that is left.
class BuildingHospitalUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the hospital's block]
    void OnResume() override;

    void ClickSelectAll();
    void ClickSelectCancel();
    void ClickStartCure();
    void ClickFastCure();  // heals the selected soldiers at once; if a healing is running, finishes that
    void ClickHealCancel();
    void ClickSpeedUp();

private:
    BOUND(BuildingHospitalUI)
    void TakeInHealed();
    void InitTreatmentScroll(const TroopModel::Troops& selection);
    TroopModel::Troops GetSelection() const;
    void ItemDataChanged() { CalNeedInfo(); }
    void CalNeedInfo();
    bool IsOffering() const { return !job; }
    void Pay(bool isInstant);
    void CancelMedical();

    void RefreshUI();
    JobModel::Job FindJob() const;
    void ShowWork();
    void RefreshTime();
    void RefreshSoldierInfo();

    Handle<LoopScrollRect> TreatmentList;
    Handle<Text> WoundedTroopsText;
    Handle<SceneObject> NoSoliders, SelectAllBtn, SelectCancelBtn;

    Handle<SceneObject> UnCuringNode;
    std::vector<Handle<BuildingHospitalResCell>> NeedResource;  // costs of the healing, for the resource types 1 to 4
    Handle<SceneObject> NotUseResources;
    Handle<Text> StartCureText, FastCureText;
    Handle<SceneObject> CommonFinishBtn, RightFinishBtn;

    Handle<SceneObject> InCuringNode, healingButtons;
    Handle<Text> HealingSoldierNumber, BuildUpgradeDesc, HealingSoldierTime, HealingMoney;
    Handle<Slider> HealingSoldierSilder;

    int _blockId = 0;
    TroopModel::Troops listed_;  // wounded soldiers in the list, from whom the player chooses
    std::vector<Ref<TreatmentSoldier>> _selectSoldiers;
    int _needTime = 0;
    int _fastBuyNeedMoney = 0;  // diamonds for healing the selected soldiers at once, as the button says
    int jobMoney_ = 0;          // diamonds for finishing the running healing at once
    JobModel::Job job;          // the healing or upgrade that is running, if any
};
