#pragma once
#include "gds/BuildingType.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A kind of building in the menu of an empty block.
class ChooseBuildingCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // finds its entry in the model's menu by the index
    void ClickBuild() { OnClick(); }
    Ref<Ovren::GDS::BuildingType> GetBuildingData() const { return buildingType; }

private:
    BOUND(ChooseBuildingCell)
    Handle<Image> icon;
    Handle<Text> Name, Desc;
    Handle<Text> Number;    // how many buildings of this type there are
    Handle<Text> LockText;  // shown if the type is locked: when the first one can be built
    Handle<SceneObject> buttonGo;
    Ref<Ovren::GDS::BuildingType> buildingType;
};
