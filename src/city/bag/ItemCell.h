#pragma once
#include "city/bag/ShowItemTipsEntity.h"
#include "gds/ItemNew.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// What the cells of items have in common: a picture in the frame of its quality, and the way to a tip. The texts and
// the label in the corner may be left out of a template.
class ItemCell : public BaseItemData {
public:
    // Lets a tap on its tip go on to another cell. A cell inside a UIMaskManager finds it by itself.
    UIMaskManager::OvrenUiClickEvent MaskClickEvent;
    const Handle<Text>& CountText() const { return count; }

protected:
    bool ShowItem(int id);  // false, and the cell stays as it was, for one that the tables do not know
    bool ShowItem(int id, int number);
    void ShowTips(const UIRect& anchor, ShowType rows, std::vector<Ref<ItemInfoEntity>> items) const;
    void ShowHeldTips(const UIRect& anchor) const;  // what the item is good for, and how many the player has

    Handle<Image> icon, qulityIcon;
    Handle<Text> count, name;
    Ref<Ovren::GDS::ItemNew> itemNew;

private:
    BOUND(ItemCell)
    Handle<SceneObject> tipGo;
    Handle<Text> tips;
};
