#include "city/bag/BagItem.h"

#include "city/bag/BagModel.h"
#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"

BIND(BagItem, icon, qulityIcon, count, itemTips, tipsBg)

void BagItem::ChangeData(int index, const Value& item) {
    baginfo = item.Or(Ref<Msg::BagInfo>());
    const auto group = Owner().GetOrAddComponent<CanvasGroup>();
    group->SetAlpha(baginfo ? 1 : 0);
    group->SetInteractable(bool(baginfo));
    if (!baginfo) return CancleSelectItem();
    itemNew = ItemNewManager::Instance()->GetDataByID(bagID());
    BagModel::SetItemIcon(icon, *itemNew);
    BagModel::SetItemFrame(qulityIcon, *itemNew);
    const std::string label = BagModel::GetItemLabel(*itemNew);
    tipsBg->SetActive(!label.empty());
    itemTips->SetText(label);
    ShowOrHideTip(Model<BagModel>()->IsShowNewItemTips(static_cast<BagType>(itemNew->GetItemType()), bagID()));
    BaseItemDataCanSelect::ChangeData(index, item);
    Refresh();
}

int BagItem::bagID() const { return baginfo ? baginfo->id : 0; }

void BagItem::Refresh() {
    if (!baginfo) return;
    baginfo = Model<BagModel>()->GetBagInfoForId(bagID());
    count->SetText(std::to_string(baginfo->count));
}

void BagItem::ScrollCellIndex(int) {
    Refresh();
    if (IsSelected) HandlerItemData();
}

// Removes the item's red point, because the player has seen the item, and selects the cell.
void BagItem::OnClick() {
    if (!baginfo) return;
    Model<BagModel>()->RemoveEachitemAddCount(itemNew->GetItemType(), bagID(), 0);
    OvrenEventManager::SendMessage(EventName::Refresh_ItemAwardSum);
    ShowOrHideTip(false);
    IsSelected ? HandlerItemData() : BaseItemDataCanSelect::OnClick();
}
