#pragma once
#include "alliance/territory/windows/TerritoryScreens.h"
#include "ui/windows/BaseUI.h"

// The window of an alliance's building and its condition. Members of the alliance get buttons to place, repair and
// remove it.
class AllianceTerritoryBuildingDetailUi : public BaseUI {
public:
    // `parameters`: [the building's row of LeagueBuilding]. If the window is opened from the map, the building's tile
    // and the id of its alliance follow.
    void InitUIData(const Values& parameters) override;
    void BuildNow();
    void RecoveryNow();  // removes the building from the map
    void RepairNow();
    void ShowOtherAllianceInfo();
    void OpenWorldHelp();

    void OnDestroy() override;

private:
    BOUND(AllianceTerritoryBuildingDetailUi)
    bool IsBeacon() const;
    void ShowModel();
    void Show();
    void ShowKind();
    void ShowNotBuilt();
    void ShowRecovering();
    void ShowStanding();
    void ShowDurability();
    void ShowIntact();
    int ShowRepairCost();  // shows the price of a repair, and returns how many of the repair item the player has
    void Reload();

    // A function that updates the window each second. At most one of ShowCds, ShowDurabilityAddCd and ShowFireCd is
    // running.
    using Tick = void (AllianceTerritoryBuildingDetailUi::*)();
    void ShowCds();
    void ShowDurabilityAddCd();
    void ShowFireCd();
    void StartTimer(Tick tick);
    void StopTimers();

    Handle<Text> TitleText, NameText, DescText, ValueText, TimeText, SliderText, CostText;
    Handle<InlineText> PointText;
    Handle<Slider> DurabilitySlider;
    Handle<Graphic> SliderIcon;
    Handle<Image> CostIcon;
    Handle<Button> BuildBtn;
    Handle<SceneObject> RepairBtn, RecoveryBtn, OtherAllianceBtn, FireObj;

    Values lists;  // parameters with which this window was opened
    TerritoryScreens::Building building;
    Ref<Msg::AllianceBuilding> allianceBuilding;
    int64_t allianceID = 0;
    TerritoryScreens::Condition condition_;
};
