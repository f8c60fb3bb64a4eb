#pragma once
#include "gds/ItemNew.h"
#include "ui/BaseUI.h"

struct ItemCellEntity;
namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// Uses several of an item at once, or buys them first.
class BatchBuyUse : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<ItemCellEntity>, whether the player has it]
    void AddCount();
    void ReduceCount();
    void ValueChangeCheck();  // the slider has been moved
    void BatchUseItem();
    void BuyAndUse();

private:
    BOUND(BatchBuyUse)
    int Count() const;
    int FindMaxCount() const;
    void SendUseItemData(bool isBuy);

    Handle<Text> title, itemName, itemDesc, count, itemSelectCount, moneyTxt;
    Handle<Image> itemIcon, Quality;
    Handle<Slider> slider;
    Handle<SceneObject> canUse, canBuy;

    Ref<ItemCellEntity> entity;
    Ref<Ovren::GDS::ItemNew> itemNew;
    bool isEnough = true;  // he uses what he has
    int price_ = 0;        // of one
};
