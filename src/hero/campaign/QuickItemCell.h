#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A cell that offers an item: the player can use it at once, or buy it with diamonds and then use it. The cell only
// calls its handler; the window does the rest.
class QuickItemCell : public BaseItemData {
public:
    void ChangeData(int itemId, const Value& item = {}) override;  // doesn't read `item`
    void UpdateDes(int itemId);
    void UpdateItemCount();  // call this when the bag has changed
    void OnClickUse();
    void OnClickUseMoney();

    bool IsQuickBuy = false;       // the last tap was on the price
    bool IsNotCheckMoney = false;  // the window checks whether there are enough diamonds, not this cell
    int costPrice = 0;

private:
    BOUND(QuickItemCell)
    Handle<Image> icon, qulityIcon;
    Handle<Text> itemName, desc, count, price;
    Handle<SceneObject> useBtn, buyBtn;
};
