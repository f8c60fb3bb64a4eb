#pragma once
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/InfoUiBase.h"

class InlineText;
class LoopScrollRect;

// The tab of the deposits on the alliance's land.
class AllianceTerritoryResourceInfo : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(AllianceTerritoryResourceInfo)
    Handle<LoopScrollRect> LoopScroll;
    Handle<SceneObject> Noitem;
};

// A list cell that shows a deposit. A tap moves the map's camera to the deposit.
class AllianceTerritoryResourceInfoItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a Msg::AllianceResource
    void OnClick() override;

private:
    BOUND(AllianceTerritoryResourceInfoItem)
    Handle<Image> Icon, CountIcon;
    Handle<Text> NameText, LevelText, CountText;
    Handle<InlineText> PointText;
    Handle<SceneObject> CountObj;
    Ref<Msg::AllianceResource> resource;
};
