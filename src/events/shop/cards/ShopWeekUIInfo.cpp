/*
 * Lists the week cards and lets each cell sell its card or hand out the day's gift. ChangeData
 * joins the server's record, weekInfo, with the card's table row, weekData, and draws both. Later
 * changes arrive through UpdateWeekGift, which finds the cell by card id and redraws just the
 * parts that depend on the record. The status in weekInfo decides both what the button says and
 * what OnRecharge does.
 */
#include "events/shop/cards/ShopWeekUIInfo.h"

#include "city/bag/BagModel.h"
#include "city/bag/BuffModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "events/shop/ShopModel.h"
#include "gds/BuffState.h"
#include "gds/RechargeGift.h"
#include "net/ModelManager.h"
#include "platform/Store.h"
#include "rules/ItemId.h"
#include "rules/Offers.h"
#include "rules/RewardRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ShopWeekUIInfo, loopScrollRectWeek)
BIND(WeekGiftCell, nameText, desText, buffDesTime, moneyText, priceText, remainTimeText, icoImage, remainGo, newGo,
     OnRecharge)

static bool IsForSale(const Msg::WeekCardInfo& card) {
    return card.status == WeekCardStatus::NotHeld || card.status == WeekCardStatus::GiftTaken ||
           card.status == WeekCardStatus::RunOut;
}

// Returns the card's gift of a day for the player's present ship.
static std::vector<std::vector<int32_t>> GiftOf(const Ovren::GDS::WeeklyCard& card) {
    return RewardRules::ItemsFor(card.GetReward(), Model<BuildingInfoModel>()->GetShipLevel());
}

void ShopWeekUIInfo::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::UpdateWeekGift, this, &ShopWeekUIInfo::UpdateWeekGift);
}

void ShopWeekUIInfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    // Sorted before the list is filled, because the cells follow the order of WeekCards.
    Model<ShopModel>()->SortWeekCards();
    FillCells(loopScrollRectWeek, Model<ShopModel>()->WeekCards);
}

void ShopWeekUIInfo::UpdateWeekGift(const Value& card) {
    if (!card.Is<Ref<Msg::WeekCardInfo>>()) return;
    const auto info = card.As<Ref<Msg::WeekCardInfo>>();
    // Looks through the cells that exist now and compares ids, since a card's place in the sorted
    // list says nothing about its id.
    for (const auto& cell : loopScrollRectWeek->Owner().GetComponentsInChildren<WeekGiftCell>())
        if (cell->GetMyIndex() == info->id) cell->UpdateState(info);
}

// ---- A week card in the list

void WeekGiftCell::ChangeData(int /*index*/, const Value& item) {
    weekInfo = item.Maybe<Ref<Msg::WeekCardInfo>>();
    if (!weekInfo) return;
    // The card's id replaces the list position as the index, and UpdateWeekGift relies on this.
    mIndex = weekInfo->id;
    weekData = WeeklyCardManager::Instance()->GetDataByID(weekInfo->id);
    if (!weekData) return;
    ShowBuff();
    ShowOffer();
    UpdateState(weekInfo);
}

void WeekGiftCell::ShowBuff() {
    constexpr int kSecondsOfDay = 86400;
    const auto buff = BuffStateManager::Instance()->GetDataByID(weekData->GetBuffId());
    // A card without a buff row shows its plain description, with no values from a buff.
    desText->SetText(buff ? BuffModel::TextOf(*buff, weekData->Getdescribe()) : Word(weekData->Getdescribe()));
    int crystals = 0, speedUps = 0;  // in the gift of each day
    std::string length;
    // The text has room for the crystals and one other item. If the gift holds several others, the
    // last one with a row in the bag's table is named. A gift of 100 diamonds and 5 of another
    // item fills in 100, 5 and that item's label.
    for (const auto& gift : GiftOf(*weekData)) {
        if (gift.at(0) == ItemId::Diamonds) {
            crystals = gift.at(1);
        } else if (const auto item = BagModel::FindRow(gift.at(0))) {
            speedUps = gift.at(1);
            length = BagModel::GetItemLabel(*item);
        }
    }
    // The running time is stored in seconds, so 604800 becomes 7 days.
    buffDesTime->SetText(
        Word("UI.WeekSupplyBuyContent", {weekData->GetTime() / kSecondsOfDay, crystals, speedUps, length}));
}

void WeekGiftCell::ShowOffer() {
    const auto offer = RechargeGiftManager::Instance()->GetDataByID(weekData->GetRechargeGiftId());
    if (!offer) return;
    nameText->SetText(Word(offer->GetRechargeGiftName()));
    moneyText->SetText(std::to_string(offer->GetNormalDiamond() + offer->GetExtraDiamond()));
    icoImage->SetSprite(
        AssetManager::Instance()->LoadSprite(offer->GetBackgroup(), AssetManager::UISprite_Path_RechargeGiftPath));
}

void WeekGiftCell::UpdateState(const Ref<Msg::WeekCardInfo>& info) {
    if (!info) return;
    // Kept so that a later press acts on the same status that the cell shows.
    weekInfo = info;
    const bool isWaiting = info->status == WeekCardStatus::GiftWaits;
    newGo->SetActive(isWaiting);
    if (isWaiting) priceText->SetText(Word("Btn.Get"));
    if (IsForSale(*info) && weekData) priceText->SetText(Store::Current().PriceOf(weekData->GetRechargeGiftId()));
    // On less than one day the remaining time is hidden, although its text is still set.
    remainGo->SetActive(info->remainDay >= 1);
    remainTimeText->SetText(Word("UI.WeekSupplyTime", {info->remainDay}));
}

void WeekGiftCell::OnRecharge() {
    if (!weekInfo) return;
    // Uses the same test as the price in UpdateState, so the button buys in the states in which it
    // shows a price.
    if (IsForSale(*weekInfo) && weekData) Store::Current().Buy({.offer = weekData->GetRechargeGiftId()});
    if (weekInfo->status != WeekCardStatus::GiftWaits) return;
    if (!weekData) return;
    // The gift is worked out at the press, so the reward window shows the items for the ship's
    // level at that time.
    ShopModel::GetWeekGift(weekInfo->id,
                           [gift = GiftOf(*weekData)] { UIManager::OpenRewardsTips(ItemInfoEntity::OfPairs(gift)); });
}
