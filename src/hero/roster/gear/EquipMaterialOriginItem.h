#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"

// A cell that shows a material of a piece of equipment, with a mark if the player has enough of it.
class EquipMaterialOriginItem : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a Ref<ItemInfoEntity> with the id of a piece
    int GetEquipId() const { return equipId_; }
    void ShowOrigion();  // opens the sources of the material

private:
    BOUND(EquipMaterialOriginItem)
    Handle<Image> icon, qulityIcon;
    Handle<Text> count;
    Handle<SceneObject> tipGo;  // shown if the player has enough of the material
    int equipId_ = 0;
};
