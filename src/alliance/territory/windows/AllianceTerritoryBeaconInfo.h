#pragma once
#include "alliance/territory/windows/TerritoryScreens.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/InfoUiBase.h"

class AllianceLogoImageGroup;
class LoopScrollRect;

// The tab of the beacons: their number, the price of the next one, and the members who have placed them.
class AllianceTerritoryBeaconInfo : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;
    void BuildNow();
    void ShowBeaconDetailInfo();

private:
    BOUND(AllianceTerritoryBeaconInfo)
    void ShowRanking();

    Handle<Text> CostText, CountText;
    Handle<Image> Icon;
    Handle<AllianceLogoImageGroup> Logo;
    Handle<SceneObject> LoopObj, TitleObj;
    Handle<LoopScrollRect> LoopScroll;
    TerritoryScreens::Building building;
};

// A member who has placed beacons, and how many.
struct BeaconPlacer {
    std::string name;
    int count = 0;
};

// A row in the ranking of members who have placed beacons.
class AllianceTerritoryBeaconInfoItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a BeaconPlacer

private:
    BOUND(AllianceTerritoryBeaconInfoItem)
    Handle<Image> RankImage;
    Handle<Text> RankText, NameText, CountText;
};
