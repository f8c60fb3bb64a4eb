#pragma once
#include "city/bag/ItemCell.h"

struct ItemCellEntity;

// A list cell that offers an item: the player can use it at once, or buy it with diamonds and use it. The cell's value
// is a Ref<ItemCellEntity>.
class UseItemCell : public ItemCell {
public:
    void ChangeData(int index, const Value& item) override;
    void RefrehData();  // updates the number of items that the player has, and the buttons
    void ClickUseBtn();
    void ClickBatchBtn();
    void ClickBuyBtn();

private:
    BOUND(UseItemCell)
    enum class Mode { Use, Buy };
    void ShowButtons();
    void OpenBatchWindow(Mode mode);
    void SendUseItemData(const ItemCellEntity& item, bool isBuy);
    void RefreshItemData() { handlerItemData(this); }
    void BuyStamina();
    // Buys stamina. If the player has made all purchases of the day, closes the windows and opens the VIP levels
    // instead, because a higher one allows more purchases.
    void BatchUseItem(const ItemCellEntity& item);

    Handle<Text> desc, price;
    Handle<SceneObject> useBtn, batchBtn, buyBtn;
    Ref<ItemCellEntity> entity;
};
