#include "city/bag/BagItem.h"

#include "city/bag/BagModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"

BIND(BagItem, icon, qulityIcon, count, itemTips, tipsBg)
TEMPLATES(BagItem, "Bag_cell")

void BagItem::ChangeData(int index, const Value& item) {
    baginfo = item.As<Ref<Msg::BagInfo>>();
    const auto row = ItemNewManager::Instance()->GetDataByID(baginfo->id);
    BagModel::SetItemIcon(icon, *row);
    BagModel::SetItemFrame(qulityIcon, *row);
    count->SetText(OvrenUtils::GetSymbolForNumber(int64_t{baginfo->count}));
    const std::string label = BagModel::GetItemLabel(*row);
    tipsBg->SetActive(!label.empty());
    itemTips->SetText(label);
    ShowOrHideTip(Model<BagModel>()->IsShowNewItemTips(static_cast<BagType>(row->GetItemType()), baginfo->id));
    BaseItemDataCanSelect::ChangeData(index, item);
}

// The player has seen it now.
void BagItem::OnClick() {
    Model<BagModel>()->RemoveEachitemAddCount(baginfo->id);
    OvrenEventManager::SendMessage(EventName::Refresh_ItemAwardSum);
    ShowOrHideTip(false);
    if (IsSelected) return HandlerItemData();
    BaseItemDataCanSelect::OnClick();
}
