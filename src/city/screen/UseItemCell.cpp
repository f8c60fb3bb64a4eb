#include "city/screen/UseItemCell.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemCellEntity.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "events/shop/VipModel.h"
#include "gds/Shop.h"
#include "gds/Vip.h"
#include "msg/dataModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

BIND(UseItemCell, icon, qulityIcon, itemName, desc, count, price, tips, tipGo, useBtn, batchBtn, buyBtn, ClickUseBtn,
     ClickBatchBtn, ClickBuyBtn)
TEMPLATES(UseItemCell, "UseItem_cell")

namespace {

constexpr int kResourceItem = 3;
constexpr int kStamina = 13;             // the list of items for missions
constexpr int kStaminaPurchases = 4801;  // the effect that says how often they can be bought in a day

// Below 0: there is no such level.
int PurchasesAt(int vipLevel) {
    const auto row = VipManager::Instance()->GetDataByID(vipLevel);
    if (!row) return -1;
    for (const auto& effect : row->GetEffect())
        if (effect.size() > 1 && effect[0] == kStaminaPurchases) return effect[1];
    return 0;
}

}  // namespace

void UseItemCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    entity = item.As<Ref<ItemCellEntity>>();
    const auto row = ItemNewManager::Instance()->GetDataByID(entity->bagInfo->id);
    BagModel::SetItemIcon(icon, *row);
    BagModel::SetItemFrame(qulityIcon, *row);
    itemName->SetText(LocalizationMgr::GetTextForKey(row->GetName()));
    desc->SetText(BagModel::GetItemTipsDesc(row->GetId()));
    const std::string label = BagModel::GetItemLabel(*row);
    tipGo->SetActive(!label.empty());
    tips->SetText(label);

    const int held = entity->bagInfo->count;
    count->SetText(held > 0 ? LocalizationMgr::GetTextForKey("UI.HaveCount", {held}) : "");
    useBtn->SetActive(held > 0);
    batchBtn->SetActive(held > 1 && row->GetMultiUse());
    buyBtn->SetActive(held < 1);
    const auto offer = ShopManager::Instance()->GetDataByID(row->GetId());
    if (held < 1 && offer) price->SetText(OvrenUtils::GetStrForNumber(int64_t{offer->GetDiscountPrice()}));
}

void UseItemCell::ClickUseBtn() {
    const auto row = ItemNewManager::Instance()->GetDataByID(entity->bagInfo->id);
    Model<BagModel>()->SendUseItemData(*entity, 1, /*isBuy=*/false, [self = Handle(this), row] {
        if (!self) return;
        if (row->GetItemType() == kResourceItem)
            OvrenUtils::ShowIconTween(row->GetId(), BagModel::GetItemEffectValue(*row), self->icon->Owner().Position());
        self->handlerItemData(self);
    });
}

void UseItemCell::ClickBatchBtn() { OpenBatchWindow(Mode::Use); }
void UseItemCell::ClickBuyBtn() { entity->quickUseItemId == kStamina ? BuyStamina() : OpenBatchWindow(Mode::Buy); }

void UseItemCell::OpenBatchWindow(Mode mode) {
    // Time has gone by since the list was filled.
    if (entity->totalTime > 0) entity->needNum = entity->totalTime - OvrenUtils::GetCurrentSeverTime();
    UIManager::OpenMenuUI(UIName::UI_BuyAndUse, {entity, mode == Mode::Use});
}

// It can only be bought some times a day. A higher VIP level allows more.
void UseItemCell::BuyStamina() {
    const int id = entity->bagInfo->id, level = Model<VipModel>()->GetVipLevel();
    const auto stamina = Model<PlayerInfoModel>()->GetStrengthData();
    const int bought = stamina ? stamina->buyCount : 0, allowed = std::max(0, PurchasesAt(level));
    if (bought < allowed) {
        const auto offer = ShopManager::Instance()->GetDataByID(id);
        const auto buy = [this] { Model<BagModel>()->SendUseItemData(*entity, 1, /*isBuy=*/true); };
        return OvrenUtils::OpenPurchaseUi(offer ? offer->GetDiscountPrice() : 0, {this, buy});
    }
    int higher = level + 1;
    while (PurchasesAt(higher) >= 0 && PurchasesAt(higher) <= allowed) ++higher;
    if (PurchasesAt(higher) < 0) return UIManager::ShowNoticeByLangueKey("Tips.PhysicalBuyNumberMax");
    const auto item = ItemNewManager::Instance()->GetDataByID(id);
    const std::string question = LocalizationMgr::GetTextForKey(
        "UI.BuyPhysicalTips",
        {LocalizationMgr::GetTextForKey(item->GetName()), bought, allowed, higher, PurchasesAt(higher) - allowed});
    UIManager::OpenConfirmPopupUI({question, 0, LocalizationMgr::GetTextForKey("Btn.UpgradeVIP")}, [] {
        UIManager::CloseAllUi(UIType::TypeWindow);
        OvrenUtils::OpenVipUpgrade();
    });
}
