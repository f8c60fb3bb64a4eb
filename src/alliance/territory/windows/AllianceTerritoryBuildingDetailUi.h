#pragma once
#include "alliance/territory/windows/TerritoryScreens.h"
#include "ui/windows/BaseUI.h"

namespace engine {
class Button;
class Graphic;
class Slider;
class Text;
}  // namespace engine

// A building of an alliance: how it fares, and for its own members the buttons that place, repair and take it back.
class AllianceTerritoryBuildingDetailUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [its row], or from the map [row, tile, id of its alliance]
    void BuildNow();
    void RecoveryNow();  // takes it back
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
    int ShowRepairCost();  // and tells how many of the item the player has
    void Reload();

    // At most one of these runs, once a second.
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

    Values lists;  // what it was opened with
    TerritoryScreens::Building building;
    Ref<Msg::AllianceBuilding> allianceBuilding;
    int64_t allianceID = 0;
    TerritoryScreens::Condition condition_;
};
