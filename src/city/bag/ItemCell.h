#pragma once
#include "city/bag/ShowItemTipsEntity.h"
#include "gds/ItemNew.h"
#include "ui/widgets/BaseItemData.h"

// The base class of cells that show an item: a picture in the frame of its quality, and a tip. The texts and the label
// in the corner are optional in the XML file.
class ItemCell : public BaseItemData {
public:
    // Called for a tap while this cell's tip is open. Returns the element under the finger whose button the tap
    // presses; nothing if the tap only closes the tip. Set automatically if the cell is inside a UIMaskManager.
    UIMaskManager::OvrenUiClickEvent MaskClickEvent;
    const Handle<Text>& CountText() const { return count; }

protected:
    bool ShowItem(int id);  // shows the item; changes nothing and returns false if the tables don't know it
    bool ShowItem(int id, int number);
    void ShowTips(const UIRect& anchor, ShowType rows, std::vector<Ref<ItemInfoEntity>> items) const;
    // Opens a tip that says what the item is good for and how many the player has.
    void ShowHeldTips(const UIRect& anchor) const;

    Handle<Image> icon, qulityIcon;
    Handle<Text> count, name;
    Ref<Ovren::GDS::ItemNew> itemNew;

private:
    BOUND(ItemCell)
    Handle<SceneObject> tipGo;
    Handle<Text> tips;
};
