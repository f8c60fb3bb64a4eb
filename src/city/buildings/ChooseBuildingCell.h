#pragma once
#include "gds/BuildingType.h"
#include "ui/widgets/BaseItemData.h"

// A kind of building in the menu of an empty block.
class ChooseBuildingCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows entry `index` of BuildingInfoModel's menu
    void ClickBuild() { OnClick(); }
    Ref<Ovren::GDS::BuildingType> GetBuildingData() const { return buildingType; }

private:
    BOUND(ChooseBuildingCell)
    Handle<Image> icon;
    Handle<Text> Name, Desc;
    Handle<Text> Number;    // number of the player's buildings of this kind, and the allowed maximum
    Handle<Text> LockText;  // for a locked kind: the main ship's level that allows the first building
    Handle<SceneObject> buttonGo;
    Ref<Ovren::GDS::BuildingType> buildingType;
};
