#include "city/bag/BatchBuyUse.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemCellEntity.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "events/shop/VipModel.h"
#include "gds/Shop.h"
#include "gds/Vip.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"

BIND(BatchBuyUse, title, itemName, itemDesc, count, tips, tipsBg, moneyTxt, itemIcon, Quality, amount, canUse, canBuy,
     BatchUseItem, BuyAndUse)

void BatchBuyUse::InitUIData(const Values& parameters) {
    entity = parameters[0].As<Ref<ItemCellEntity>>();
    isEnough = parameters[1].As<bool>();
    itemNew = ItemNewManager::Instance()->GetDataByID(entity->bagInfo->id);
    shop = BagModel::GetShopByItemId(itemNew->GetId());

    title->SetText(LocalizationMgr::GetTextForKey(isEnough ? "Title.BatchUse" : "Title.BuyUse"));
    itemName->SetText(LocalizationMgr::GetTextForKey(itemNew->GetName()));
    count->SetText(LocalizationMgr::GetTextForKey("UI.HaveCount", {entity->bagInfo->count}));
    BagModel::SetItemIcon(itemIcon, *itemNew);
    BagModel::SetItemFrame(Quality, *itemNew);
    tipsBg->SetActive(!itemNew->GetAddWord().empty() && itemNew->GetAddWord() != "na");
    tips->SetText(Word(itemNew->GetAddWord()));
    canUse->SetActive(isEnough);
    canBuy->SetActive(!isEnough);

    ShowRange();
    amount->SetCount(std::min<int64_t>(needed_, entity->bagInfo->count));
    if (needed_ > 0) CallEvery(1, &BatchBuyUse::FollowNeed, 1);
}

void BatchBuyUse::ShowRange() {
    const auto narrow = [](int64_t number) { return static_cast<int>(std::min<int64_t>(number, INT32_MAX)); };
    needed_ = CountNeeded();
    amount->Init(1, narrow(FindMaxCount()), {this, &BatchBuyUse::ShowItemDesc});
    amount->SetEnough(narrow(needed_));
    ShowItemDesc();
}

// Updates the largest number that can be chosen, because the need shrinks as time passes and allies help. Closes the
// window when nothing is missing any more.
void BatchBuyUse::FollowNeed() {
    const int64_t needed = CountNeeded();
    if (needed < 1) return CloseImmediate(false);
    if (needed != needed_) ShowRange();
}

// Returns the largest number that the player can choose: the number needed, but at most as many as the player has, if
// the player has any. If the need is unknown, it is the number that the player has or, when buying, the number that the
// player can pay for.
int64_t BatchBuyUse::FindMaxCount() const {
    const int64_t held = entity->bagInfo->count, needed = CountNeeded();
    const int price = shop ? shop->GetDiscountPrice() : 0;
    int64_t most = isEnough ? held : price > 0 ? Model<ResourceModel>()->GameMoney / price : 0;
    if (needed > 0) most = held > 0 ? std::min(held, needed) : needed;
    most = std::max<int64_t>(1, most);
    return entity->useVipItem ? CalVipItemMaxCount(most) : most;
}

int64_t BatchBuyUse::CountNeeded() const {
    const int value = BagModel::GetItemEffectValue(*itemNew);
    return value > 0 ? (std::max<int64_t>(0, entity->needNum()) + value - 1) / value : 0;
}

// Returns how many VIP items the player can choose: `most`, or fewer if these reach the highest VIP level. More points
// would be lost.
int64_t BatchBuyUse::CalVipItemMaxCount(int64_t most) const {
    const auto vip = Model<VipModel>()->GetVipInfo();
    const auto rows = VipManager::Instance();
    const auto last = rows->GetDataByID(static_cast<int>(rows->GetAllDataDict().size()));
    const auto current = rows->GetDataByID(vip->vipLv);
    const int64_t missing = int64_t{last->GetTotalExp()} - (current ? current->GetTotalExp() : 0) - vip->vipExp;
    if (missing <= 0) return 0;
    int value = 0;
    for (const auto& effect : itemNew->GetEffect())
        if (effect.size() == 2) value = effect[1];
    return std::min(most, value > 0 ? (missing + value - 1) / value : 1);
}

int BatchBuyUse::Price() const {
    return static_cast<int>(std::min<int64_t>(int64_t{shop->GetDiscountPrice()} * amount->Count(), INT32_MAX));
}

void BatchBuyUse::ShowItemDesc() {
    itemDesc->SetText(BagModel::GetItemDesc(itemNew->GetId(), amount->Count()));
    moneyTxt->SetText(shop ? BagModel::GetNeddItemTxt_thou(Price(), Model<ResourceModel>()->GameMoney) : "");
}

void BatchBuyUse::BatchUseItem() { SendUseItemData(/*isBuy=*/false); }

void BatchBuyUse::BuyAndUse() {
    if (shop && FindMaxCount() > 0)
        Purchase{.price = {this, &BatchBuyUse::Price}, .buy = {this, &BatchBuyUse::SendUseOrBuy}}.Offer(Price());
}

void BatchBuyUse::SendUseItemData(bool isBuy) {
    if (FindMaxCount() < 1) return;
    const int id = itemNew->GetId(), number = amount->Count();
    const Msg::QuickUseItems request{
        .quickUseId = entity->quickUseItemId, .items = {{id, number}}, .targetId = entity->blockId, .IsBuy = isBuy};
    Model<BagModel>()->AskToUse(request, [self = Handle(this), part = canUse, id, number] {
        BagModel::TellUsed(id, number);
        OvrenEventManager::SendMessage(EventName::RefreshDisplayInterface, part);
        if (self) self->CloseImmediate(false);
        OvrenEventManager::SendMessage(EventName::Refresh_QuickUse);
    });
}
