#pragma once
#include "core/OvrenUtils.h"
#include "gds/ItemQuickUse.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

class ItemInfoDataCell;

// An item that activates a skin, with the button that uses it.
class TitanSkinActiveCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& itemId) override;
    void UpdateItemCount(int count);
    int GetItemId() const { return itemId_; }

private:
    BOUND(TitanSkinActiveCell)
    Handle<ItemInfoDataCell> item;
    Handle<Button> activeButton;
    int itemId_ = 0;
};

// The popup with the items that activate a skin. Parameter: the Ref<TitanSkin>. It closes when the bag reports a change
// of one of these items.
class TitanSkinActive : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(TitanSkinActive)
    void OnItemHandler(Handle<BaseItemData> cell);
    void RefreshScrollViewData(const Value& bagInfo);

    Handle<SceneObject> parentTransform;
    OvrenUtils::Cells items;
    Ref<Ovren::GDS::ItemQuickUse> activation_;
};
