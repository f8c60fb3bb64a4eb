/*
 * Fills the parts that item cells share and opens their tips. Derived cells call ShowItem with an
 * id, which stores the table row in itemNew; ShowHeldTips later reads the item from there, so it
 * does nothing until an item has been shown.
 */
#include "city/bag/ItemCell.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ShowItemInfoTips.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(ItemCell, icon, qulityIcon, count, name, tipGo, tips)

bool ItemCell::ShowItem(int id) {
    const auto row = BagModel::FindRow(id);
    if (!row) return false;
    itemNew = row;
    if (const auto mask = GetComponentInParents<UIMaskManager>()) {
        mask->AddClickArea(Owner().Rect());
        // A delegate that the cell's owner has set before stays in force; the mask's own only
        // fills the gap.
        if (!MaskClickEvent) MaskClickEvent = mask->GetClickEvent();
    }
    BagModel::SetItemIcon(icon, *row);
    BagModel::SetItemFrame(qulityIcon, *row);
    if (name) name->SetText(Word(row->GetName()));
    const std::string label = BagModel::GetItemLabel(*row);
    // Switched both ways, because a cell may show another item later, whose label is empty.
    if (tipGo) tipGo->SetActive(!label.empty());
    if (tips) tips->SetText(label);
    return true;
}

bool ItemCell::ShowItem(int id, int number) {
    if (!ShowItem(id)) return false;
    if (count) count->SetText(std::to_string(number));
    return true;
}

void ItemCell::ShowTips(const UIRect& anchor, ShowType rows, std::vector<Ref<ItemInfoEntity>> items) const {
    const auto request = ShowItemTipsEntity::At(anchor, std::move(items));
    request->ShowType = rows;
    // Lets a tap on another element reach it while this tip is open.
    request->clickEvent = MaskClickEvent;
    ShowItemInfoTips::Show(request);
}

void ItemCell::ShowHeldTips(const UIRect& anchor) const {
    if (!itemNew) return;
    const auto held = Model<BagModel>()->GetBagInfoForId(itemNew->GetId());
    ShowTips(anchor, ShowType::NoItemIcon, {ItemInfoEntity::Of(held->id, held->count)});
}
