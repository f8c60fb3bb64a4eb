/*
 * Lets the player pick a number with a slider and then uses that many of an item, or has them paid
 * for first. InitUIData picks one of these two modes and takes the slider's upper end from
 * FindMaxCount. From then on the slider alone holds the chosen number: the buttons for more and
 * fewer move it, and Count reads it back for the texts, the price and the request.
 */
#include "city/BatchBuyUse.h"

#include "city/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "gds/Shop.h"
#include "net/ModelManager.h"
#include "player/BagModel.h"
#include "player/ItemCellEntity.h"
#include "ui/LocalizationMgr.h"

BIND(BatchBuyUse, title, itemName, itemDesc, count, itemSelectCount, moneyTxt, itemIcon, Quality, slider, canUse,
     canBuy, AddCount, ReduceCount, ValueChangeCheck, BatchUseItem, BuyAndUse)
TEMPLATES(BatchBuyUse, "BatchBuyUse_win")

void BatchBuyUse::InitUIData(const Values& parameters) {
    entity = parameters[0].As<Ref<ItemCellEntity>>();
    isEnough = parameters[1].As<bool>();
    itemNew = ItemNewManager::Instance()->GetDataByID(entity->bagInfo->id);
    const auto offer = ShopManager::Instance()->GetDataByID(itemNew->GetId());
    // Without an offer in the shop the price is 0, which is why FindMaxCount divides by at least
    // 1.
    price_ = offer ? offer->GetDiscountPrice() : 0;

    title->SetText(LocalizationMgr::GetTextForKey(isEnough ? "Title.BatchUse" : "Title.BuyUse"));
    itemName->SetText(LocalizationMgr::GetTextForKey(itemNew->GetName()));
    count->SetText(LocalizationMgr::GetTextForKey("UI.HaveCount", {entity->bagInfo->count}));
    BagModel::SetItemIcon(itemIcon, *itemNew);
    BagModel::SetItemFrame(Quality, *itemNew);
    canUse->SetActive(isEnough);
    canBuy->SetActive(!isEnough);

    const int most = FindMaxCount();
    slider->SetWholeNumbers(true);
    // If most is 1, the range is 0 to 1, and Count turns the 0 into 1. If most is 5, the range is
    // 1 to 5.
    slider->SetRange(std::min(1, most - 1), most);  // a range needs two ends
    // Starts at the top only if the player has the item and a need is known, otherwise at 1.
    slider->SetValue(entity->needNum > 0 || !isEnough ? (isEnough ? most : 1) : 1);
    ValueChangeCheck();
}

// As many as the player has or can pay, but not more than are needed.
int BatchBuyUse::FindMaxCount() const {
    int64_t most = isEnough ? entity->bagInfo->count : Model<ResourceModel>()->GameMoney / std::max(1, price_);
    const int value = BagModel::GetItemEffectValue(*itemNew);
    // Rounds up, so that the need is covered: 250 needed at 100 per item gives (250 + 99) / 100 =
    // 3. Without a need or an effect value there is no such cap.
    if (entity->needNum > 0 && value > 0) most = std::min(most, (entity->needNum + value - 1) / value);
    // Stays at 1 even if the player cannot pay for a single one, so the slider keeps a valid
    // range.
    return static_cast<int>(std::max<int64_t>(1, most));
}

int BatchBuyUse::Count() const { return std::max(1, static_cast<int>(slider->GetValue())); }

void BatchBuyUse::AddCount() { slider->SetValue(Count() + 1); }
void BatchBuyUse::ReduceCount() { slider->SetValue(std::max(1, Count() - 1)); }

void BatchBuyUse::ValueChangeCheck() {
    if (!itemNew) return;  // while it is being filled
    itemSelectCount->SetText(std::to_string(Count()));
    itemDesc->SetText(BagModel::GetItemDesc(itemNew->GetId(), Count()));
    moneyTxt->SetText(OvrenUtils::GetStrForNumber(int64_t{price_} * Count()));
}

void BatchBuyUse::BatchUseItem() { SendUseItemData(/*isBuy=*/false); }

void BatchBuyUse::BuyAndUse() {
    OvrenUtils::OpenPurchaseUi(price_ * Count(), {this, [this] { SendUseItemData(/*isBuy=*/true); }});
}

void BatchBuyUse::SendUseItemData(bool isBuy) {
    // The handle is tested in the callback, because the window may have been closed by the time it
    // runs.
    Model<BagModel>()->SendUseItemData(*entity, Count(), isBuy, [self = Handle(this)] {
        if (self) self->CloseImmediate(false);
    });
}
