#pragma once
#include "ui/windows/BaseUI.h"

// The window of the city's wall. Here the player repairs it and puts out its fire.
class BuildingCityDefense : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the wall's block]
    void OnDestroy() override;

    void PartRecover();  // repairs a few of the wall's points for free; possible again after a cooldown
    void AllRecover();
    void Extinguishment();

private:
    BOUND(BuildingCityDefense)
    void FlushInfoPage();
    void ShowPrice(const Handle<Image>& icon, const Handle<Text>& text, int item, int diamonds);
    void Pay(int item, int diamonds, bool (*isNeeded)(const Msg::BridgeInfo& wall),
             void (BuildingCityDefense::*action)());
    void AllRepair();
    void OutfireInfo();

    Handle<Slider> DefenseProgressBar;
    Handle<Graphic> ProgressBarImage;
    // DefenseValue shows the wall's points, DefenceValue the time until its fire goes out.
    Handle<Text> DefenseValue, DefenceValue;
    Handle<SceneObject> IsburnIcon, DefenseFullNode, DefenseNotFullNode, OutFireNode;
    Handle<Button> RepaireOnceBtn, RepaireAllBtn;
    Handle<Text> RepaireCDInfo, RepaireAllInfo, RepairMoney, OutFireCost;
    Handle<Image> ItemRepairIcon, ItemFireIcon, picture;
    // The prices in diamonds that the buttons show, by the id of the item that can pay for the same action. If the
    // player has the item, the price is 0.
    std::map<int, int> shownPrices_;
};
