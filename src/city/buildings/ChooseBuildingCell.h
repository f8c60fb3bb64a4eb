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
    void ChangeData(int index, const Value& item) override;  // of the menu that the model has made
    void ClickBuild() { OnClick(); }
    Ref<Ovren::GDS::BuildingType> GetBuildingData() const { return buildingType; }

private:
    BOUND(ChooseBuildingCell)
    Handle<Image> icon;
    Handle<Text> Name, Desc;
    Handle<Text> Number;    // how many of them there are
    Handle<Text> LockText;  // or when the first can be built
    Handle<SceneObject> buttonGo;
    Ref<Ovren::GDS::BuildingType> buildingType;
};
