#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// One of the things that a piece is made of, and whether there are enough of it.
class EquipMaterialOriginItem : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;  // a Ref<ItemInfoEntity> with the id of a piece
    int GetEquipId() const { return equipId_; }
    void ShowOrigion();  // where it comes from

private:
    BOUND(EquipMaterialOriginItem)
    Handle<Image> icon, qulityIcon;
    Handle<Text> count;
    Handle<SceneObject> tipGo;  // there are enough
    int equipId_ = 0;
};
