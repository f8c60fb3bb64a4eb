#pragma once
#include "alliance/territory/windows/TerritoryScreens.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/InfoUiBase.h"

class LoopScrollRect;

// The tab of the buildings of which an alliance has one each.
class AllianceTerritoryNormalBuilding : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(AllianceTerritoryNormalBuilding)
    Handle<LoopScrollRect> LoopScroll;
};

// A list cell that shows a building of the alliance: its place, the time until it can be placed again, or its
// requirements.
class AllianceTerritoryNormalBuildingItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a row of the table LeagueBuilding
    void BuildNow();
    void OpenBuildDetail();

private:
    BOUND(AllianceTerritoryNormalBuildingItem)
    void ShowRecord(const Ref<Msg::AllianceBuilding>& record);
    void ShowProspects();
    void ShowCondition();

    Handle<Image> Icon;
    Handle<Text> NameText, ValueText, InfoText;
    Handle<InlineText> TimeText;
    Handle<SceneObject> LockObj, InfoObj;
    Handle<Button> BuildBtn;
    TerritoryScreens::Building building;
    TerritoryScreens::Condition condition_;
};
