#pragma once
#include "gds/ItemNew.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// An item with its picture, its name and how many there are: a Ref<ItemInfoEntity>.
class ItemInfoDataCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void UpdateItemCount(int number);
    void HideName();
    void ClickShowTips();  // tells what it is good for

protected:
    Handle<Image> icon;

private:
    BOUND(ItemInfoDataCell)
    Handle<Text> count, name, desText;
    Handle<Image> qulityIcon;
    Handle<SceneObject> tipGo;  // a label in the corner
    Handle<Text> tips;
    int shownItem_ = 0;
};
