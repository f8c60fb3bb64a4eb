#pragma once
#include "gds/ItemNew.h"
#include "ui/widgets/BaseItemData.h"

struct ItemCellEntity;
namespace engine {
class Image;
class Text;
}  // namespace engine

// An item that can be used on the spot, or bought with diamonds and used: a Ref<ItemCellEntity>.
class UseItemCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    virtual void ClickUseBtn();
    void ClickBatchBtn();
    virtual void ClickBuyBtn();

private:
    BOUND(UseItemCell)
    enum class Mode { Use, Buy };
    void OpenBatchWindow(Mode mode);
    void BuyStamina();

    Handle<Image> icon, qulityIcon;
    Handle<Text> itemName, desc, count, price, tips;
    Handle<SceneObject> tipGo, useBtn, batchBtn, buyBtn;
    Ref<ItemCellEntity> entity;
};
