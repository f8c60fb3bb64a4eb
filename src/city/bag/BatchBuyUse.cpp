#include "city/bag/BatchBuyUse.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemCellEntity.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "events/shop/VipModel.h"
#include "gds/Shop.h"
#include "gds/Vip.h"
#include "msg/dataModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"

BIND(BatchBuyUse, title, itemName, itemDesc, count, moneyTxt, itemIcon, Quality, amount, canUse, canBuy, BatchUseItem,
     BuyAndUse)
TEMPLATES(BatchBuyUse, "BatchBuyUse_win")

void BatchBuyUse::InitUIData(const Values& parameters) {
    entity = parameters[0].As<Ref<ItemCellEntity>>();
    isEnough = parameters[1].As<bool>();
    itemNew = ItemNewManager::Instance()->GetDataByID(entity->bagInfo->id);
    const auto offer = ShopManager::Instance()->GetDataByID(itemNew->GetId());
    price_ = offer ? offer->GetDiscountPrice() : 0;

    title->SetText(LocalizationMgr::GetTextForKey(isEnough ? "Title.BatchUse" : "Title.BuyUse"));
    itemName->SetText(LocalizationMgr::GetTextForKey(itemNew->GetName()));
    count->SetText(LocalizationMgr::GetTextForKey("UI.HaveCount", {entity->bagInfo->count}));
    BagModel::SetItemIcon(itemIcon, *itemNew);
    BagModel::SetItemFrame(Quality, *itemNew);
    canUse->SetActive(isEnough);
    canBuy->SetActive(!isEnough);

    amount->Init(1, static_cast<int>(FindMaxCount()), {this, &BatchBuyUse::ShowItemDesc});
    if (isEnough && entity->needNum > 0) {
        amount->SetCount(CountNeeded());
        amount->SetEnough(static_cast<int>(std::min<int64_t>(CountNeeded(), INT32_MAX)));
    } else {
        amount->SetCount(1);
    }
    ShowItemDesc();
}

// As many as the player has or can pay, but not more than are needed.
int64_t BatchBuyUse::FindMaxCount() const {
    int64_t most = isEnough ? entity->bagInfo->count : Model<ResourceModel>()->GameMoney / std::max(1, price_);
    if (entity->needNum > 0) most = std::min(most, CountNeeded());
    if (entity->useVipItem) most = std::min(most, CalVipItemMaxCount());
    return std::max<int64_t>(1, most);
}

int64_t BatchBuyUse::CountNeeded() const {
    const int value = BagModel::GetItemEffectValue(*itemNew);
    return value > 0 ? (entity->needNum + value - 1) / value : 1;
}

// Points beyond the highest level would be lost.
int64_t BatchBuyUse::CalVipItemMaxCount() const {
    const auto vip = Model<VipModel>()->GetVipInfo();
    const auto rows = VipManager::Instance();
    const auto last = rows->GetDataByID(static_cast<int>(rows->GetAllDataDict().size()));
    const auto current = rows->GetDataByID(vip->vipLv);
    const int value = BagModel::GetItemEffectValue(*itemNew);
    if (!last || !current || value < 1) return 1;
    const int64_t missing = int64_t{last->GetTotalExp()} - current->GetTotalExp() - vip->vipExp;
    return (missing + value - 1) / value;
}

void BatchBuyUse::ShowItemDesc() {
    itemDesc->SetText(BagModel::GetItemDesc(itemNew->GetId(), amount->Count()));
    const std::string price = OvrenUtils::GetStrForNumber(int64_t{price_} * amount->Count());
    const bool canPay = Model<ResourceModel>()->IsEnoughMoney(static_cast<double>(price_) * amount->Count());
    moneyTxt->SetText(canPay ? price : OvrenUtils::GetStringWithSpecialColor(price, "#FF0000"));
}

void BatchBuyUse::BatchUseItem() { SendUseItemData(/*isBuy=*/false); }

void BatchBuyUse::BuyAndUse() {
    OvrenUtils::OpenPurchaseUi(price_ * amount->Count(), {this, [this] { SendUseItemData(/*isBuy=*/true); }});
}

void BatchBuyUse::SendUseItemData(bool isBuy) {
    Model<BagModel>()->SendUseItemData(*entity, amount->Count(), isBuy, [self = Handle(this)] {
        if (self) self->CloseImmediate(false);
    });
}
