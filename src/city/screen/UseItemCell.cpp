#include "city/screen/UseItemCell.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemCellEntity.h"
#include "core/OvrenUtils.h"
#include "engine/input/TapJudge.h"
#include "events/shop/VipModel.h"
#include "gds/Shop.h"
#include "gds/Vip.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/EffectId.h"
#include "rules/QuickUseId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

BIND(UseItemCell, desc, price, useBtn, batchBtn, buyBtn, ClickUseBtn, ClickBatchBtn, ClickBuyBtn, RefrehData)

namespace {

constexpr int kCountsTime = 2;

std::optional<int> PurchasesAt(int vipLevel) { return VipModel::EffectAt(vipLevel, EffectId::StaminaPurchases); }

int StaminaBought() {
    const auto stamina = Model<PlayerInfoModel>()->GetStrengthData();
    return stamina ? stamina->buyCount : 0;
}

int StaminaAllowed() { return PurchasesAt(Model<VipModel>()->GetVipLevel()).value_or(0); }

}  // namespace

void UseItemCell::ChangeData(int, const Value& item) {
    entity = item.As<Ref<ItemCellEntity>>();
    if (!ShowItem(entity->bagInfo->id)) return;
    const bool isTime = itemNew->GetNumType() == kCountsTime;
    const std::string measure = isTime
                                    ? OvrenUtils::GetTime(BagModel::GetItemEffectValue(*itemNew), OvrenUtils::kAllUnits)
                                    : Word(itemNew->GetAddWord());
    desc->SetText(Word(itemNew->GetDes(), {measure}));
    ShowButtons();
}

void UseItemCell::RefrehData() {
    entity->bagInfo = Model<BagModel>()->GetBagInfoForId(entity->bagInfo->id);
    ShowButtons();
}

void UseItemCell::ShowButtons() {
    const int held = entity->bagInfo->count;
    count->SetText(held > 0 ? Word("UI.HaveCount", {held}) : "");
    useBtn->SetActive(held > 0);
    batchBtn->SetActive(held > 1 && itemNew->GetMultiUse());
    buyBtn->SetActive(held < 1);
    const auto shop = BagModel::GetShopByItemId(itemNew->GetId());
    price->SetText(shop ? OvrenUtils::GetStrForNumber(int64_t{shop->GetDiscountPrice()}) : "");
}

void UseItemCell::SendUseItemData(const ItemCellEntity& item, bool isBuy) {
    Model<BagModel>()->SendUseItemData(item, 1, isBuy, [self = Handle(this)] {
        if (self) self->RefreshItemData();
    });
}

void UseItemCell::ClickUseBtn() {
    SendUseItemData(*entity, /*isBuy=*/false);
    TapJudge::Current().AllowRepeat();
}

void UseItemCell::ClickBatchBtn() { OpenBatchWindow(Mode::Use); }
void UseItemCell::ClickBuyBtn() {
    entity->quickUseItemId == QuickUseId::MissionStamina ? BuyStamina() : OpenBatchWindow(Mode::Buy);
}

void UseItemCell::OpenBatchWindow(Mode mode) {
    UIManager::OpenMenuUI(UIName::UI_BuyAndUse, {entity, mode == Mode::Use});
}

// Offers to buy stamina, which is possible only a limited number of times a day. After that, names the VIP level that
// allows more purchases, if any.
void UseItemCell::BuyStamina() {
    const int bought = StaminaBought(), allowed = StaminaAllowed();
    // Remembers the item, because a push may give this cell another one before the player has confirmed.
    const OvrenUtils::Action goOn(this, [this, item = entity] { BatchUseItem(*item); });
    if (bought < allowed) {
        if (const auto shop = BagModel::GetShopByItemId(itemNew->GetId()))
            OvrenUtils::OpenPurchaseUi(shop->GetDiscountPrice(), goOn);
        return;
    }
    const int levels = static_cast<int>(VipManager::Instance()->GetAllDataDict().size());
    for (int level = Model<VipModel>()->GetVipLevel(); level < levels; ++level) {
        const auto purchases = PurchasesAt(level);
        if (!purchases) return UIManager::ShowNoticeByLangueKey("Tips.PurchaseTimesLimit");
        const int more = *purchases - allowed;
        if (more <= 0) continue;
        const std::string question =
            Word("UI.BuyPhysicalTips", {Word(itemNew->GetAddWord()), bought, allowed, level, more});
        return UIManager::OpenConfirmPopupUI({question, 0, Word("Btn.UpgradeVIP")}, goOn);
    }
    UIManager::ShowNoticeByLangueKey("Tips.PhysicalBuyNumberMax");
}

void UseItemCell::BatchUseItem(const ItemCellEntity& item) {
    if (StaminaBought() < StaminaAllowed()) return SendUseItemData(item, /*isBuy=*/true);
    UIManager::CloseAllUi(UIType::TypeWindow);
    OvrenUtils::OpenVipUpgrade();
}
