#pragma once
#include "ui/widgets/BaseItemData.h"

// A cell that offers an item: the player can use it at once, or buy it with diamonds and then use it. The cell only
// calls its handler; the window does the rest.
class QuickItemCell : public BaseItemData {
public:
    void ChangeData(int itemId, const Value& item = {}) override;  // shows the item with this id; doesn't read `item`
    void UpdateDes(int itemId);
    void UpdateItemCount();  // shows how many of the item the player has, and the button to use or to buy it
    void OnClickUse();
    void OnClickUseMoney();

    bool IsQuickBuy = false;  // whether the last tap was on the button that buys the item before it is used
    // True: the window checks whether the player has enough diamonds; false: this cell does.
    bool IsNotCheckMoney = false;
    int costPrice = 0;

private:
    BOUND(QuickItemCell)
    Handle<Image> icon, qulityIcon;
    Handle<Text> itemName, desc, count, price;
    Handle<SceneObject> useBtn, buyBtn;
};
