/*
 * Adapts the shared item cell to several kinds of list value. Each ChangeData unpacks its value,
 * an ItemInfoEntity, a BagInfo or a bare id, and shows the item; the ClickShowTips methods then
 * work from the itemNew stored there. ItemIconShow isn't an ItemCell, so it looks up the row and
 * builds its tip request itself.
 */
#include "city/bag/ItemCells.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ItemInfoTips.h"
#include "city/bag/ShowItemInfoTips.h"
#include "content/AssetManager.h"
#include "net/ModelManager.h"

BIND(SmallItemInfoDataCell, ClickShowTips)
BIND(DropItemInfoCell, ClickShowTips)
BIND(DisplayDropItemCell)
BIND(DropItem, ClickShowTips)
BIND(ItemIconShow, bg, icon, ShowType, ClickShowTips)
BIND(ChanceItem, icon)
BIND(RewardConfirmItem, icon, production)

void SmallItemInfoDataCell::ChangeData(int, const Value& item) {
    const auto entity = item.As<Ref<ItemInfoEntity>>();
    ShowItem(entity->id, entity->count);
}

void SmallItemInfoDataCell::ClickShowTips() { ShowHeldTips(*icon->Owner().Rect()); }

// ---- Chests

void DropItemInfoCell::ChangeData(int, const Value& item) {
    const auto entity = item.As<Ref<ItemInfoEntity>>();
    // An id without a row in ItemNew leaves the cell as it was. In a new cell itemNew is then
    // still empty, and a tap opens no tip.
    if (ItemNewManager::Instance()->GetDataByID(entity->id)) ShowItem(entity->id, entity->count);
}

void DropItemInfoCell::ClickShowTips() {
    if (itemNew) ShowTips(*Owner().Rect(), ShowType::ShowItemIcon, BagModel::GetContents(itemNew->GetId()));
}

void DisplayDropItemCell::ChangeData(int, const Value& item) {
    const auto stack = item.As<Ref<Msg::BagInfo>>();
    ShowItem(stack->id, stack->count);
}

void DropItem::ChangeData(int, const Value& item) { InitData(*item.As<Ref<Msg::BagInfo>>()); }

void DropItem::InitData(const Msg::BagInfo& stack) { ShowItem(stack.id, stack.count); }

void DropItem::ClickShowTips() {
    if (itemNew) ItemInfoTips::Show(itemNew->GetId(), Owner().Rect(), MaskClickEvent);
}

// ---- A picture alone

void ItemIconShow::ChangeData(int, const Value& item) {
    ShowItemIcon(item.As<int>());
    HandlerItemData();
}

void ItemIconShow::ShowItemIcon(int id) {
    const auto row = ItemNewManager::Instance()->GetDataByID(id);
    if (!row) return;
    itemNew = row;
    BagModel::SetItemIcon(icon, *row);
    BagModel::GetQualityIcon(row->GetQuality(), bg);
}

// Changes the picture alone. itemNew keeps its value, so a cell that has shown no item by id has
// no tip.
void ItemIconShow::ShowItemIcon(const std::string& iconName) {
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(iconName, AssetManager::Atlas_Item));
}

// Opens the item's tip. It passes no taps to other cells: any tap closes it.
void ItemIconShow::ClickShowTips() {
    if (!itemNew) return;
    const auto held = Model<BagModel>()->GetBagInfoForId(itemNew->GetId());
    const auto request = ShowItemTipsEntity::At(*Owner().Rect(), {ItemInfoEntity::Of(held->id, held->count)});
    request->ShowType = ShowType;
    // The contents replace the held item only if the cell is set to list them and there are some.
    // A chest with three possible items gives three entries; an item without contents keeps the
    // single entry with the player's count. The leading :: is needed because the member ShowType
    // hides the enum of the same name.
    if (auto contents = BagModel::GetContents(held->id); ShowType == ::ShowType::ShowItemIcon && !contents.empty())
        request->dataList = std::move(contents);
    ShowItemInfoTips::Show(request);
}
