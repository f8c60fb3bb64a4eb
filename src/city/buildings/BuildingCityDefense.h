#pragma once
#include "ui/windows/BaseUI.h"

namespace Msg {
struct BridgeInfo;
}
namespace engine {
class Button;
class Graphic;
class Image;
class Slider;
class Text;
}  // namespace engine

// How strong the city's wall is. It is repaired here, and its fire put out.
class BuildingCityDefense : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [block]
    void OnDestroy() override;

    void PartRecover();  // a little, for nothing, every now and then
    void AllRecover();
    void Extinguishment();
    void OpenHelpDetail();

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
    Handle<Text> DefenseValue, DefenceValue;  // points; how long it will burn
    Handle<SceneObject> IsburnIcon, DefenseFullNode, DefenseNotFullNode, OutFireNode;
    Handle<Button> RepaireOnceBtn, RepaireAllBtn;
    Handle<Text> RepaireCDInfo, RepaireAllInfo, RepairMoney, OutFireCost;
    Handle<Image> ItemRepairIcon, ItemFireIcon;
    std::map<int, int> shownPrices_;  // in diamonds, by the item that is used before them
};
