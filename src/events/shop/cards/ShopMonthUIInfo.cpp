/*
 * Shows the month card in one of five states, which StateOf derives from the record in ShopModel.
 * Init registers UpdateMonthCard with the model and draws the page once, and from then on each
 * notification draws it again. UnRegister ends this: Hide calls it for the page, and OnDestroy
 * does so when the page has a window of its own. ReceiveItem shows the same items that ShowGift
 * has collected in entitys.
 */
#include "events/shop/cards/ShopMonthUIInfo.h"

#include "city/bag/ItemInfoDataCell.h"
#include "content/AssetManager.h"
#include "events/shop/ShopModel.h"
#include "gds/RechargeGift.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "platform/Store.h"
#include "rules/ItemId.h"
#include "rules/Offers.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(ShopMonthUIInfo, firstTipsGo, buyTipsGo, reBuyTipsGo, awardTipsGo, awardGetTipsGo, firstBuyGo, buyGo, getAwardGo,
     oldPriceText, nowPriceText, buyText, getAwardText, remainTimeText, parent, Recharege, ReceiveItem)
BIND(MonthCardUiInfo, MonthUIInfo)

namespace {

// If the month card runs for at most so many more days, the player can buy another month.
constexpr int kRenewalDays = 7;

enum class MonthCardState { NeverBought, RunOut, GiftWaits, EndsSoon, GiftTaken };

// The gift is tested before the days, so a renewal is offered after the day's gift has been taken.
// With 5 days left, an untaken gift gives GiftWaits and a taken one gives EndsSoon. With 8 days
// left, a taken gift gives GiftTaken.
MonthCardState StateOf(const Msg::MonthCardGiftInfo& card) {
    if (!card.isBuy) return MonthCardState::NeverBought;
    if (!card.isGet) return card.remainDay < 1 ? MonthCardState::RunOut : MonthCardState::GiftWaits;
    return card.remainDay <= kRenewalDays ? MonthCardState::EndsSoon : MonthCardState::GiftTaken;
}

// Fills in how many crystals the player gets as soon as this offer is bought.
void NameCrystals(SceneObject& text, const char* key, int offer) {
    // Adds both amounts of the offer, so 300 and 30 are shown as 330. If the offer has no row, the
    // text stays as it is.
    if (const auto row = RechargeGiftManager::Instance()->GetDataByID(offer))
        text.GetComponent<Text>()->SetText(Word(key, {row->GetNormalDiamond() + row->GetExtraDiamond()}));
}

}  // namespace

void ShopMonthUIInfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    Init();
}

void ShopMonthUIInfo::Hide() {
    InfoUiBase::Hide();
    UnRegister();
}

void ShopMonthUIInfo::Init() {
    // Init can run again each time the page opens. Removing the old registration first keeps the
    // page from being notified twice for one change.
    UnRegister();
    Model<ShopModel>()->RegisterDataNotify({this, &ShopMonthUIInfo::UpdateMonthCard});
    // The cells are created once per page. A second run would add the same items again, both under
    // parent and in entitys.
    if (!std::exchange(IsInitItem, true)) ShowGift();
    UpdateMonthCard();
}

void ShopMonthUIInfo::UnRegister() {
    if (const auto shop = Model<ShopModel>()) shop->UnRegisterDataNotify({this, &ShopMonthUIInfo::UpdateMonthCard});
}

void ShopMonthUIInfo::ShowGift() {
    const auto look = AssetManager::Instance()->LoadPrefab("ShowItemName_cell");
    for (const auto& entry : ServerConfigManager::Instance()->GetMonthlyCardReward()) {
        // An entry needs at least three numbers, because the item is read from the second and its
        // count from the third.
        if (entry.size() < 3) continue;
        // The gift table has its own number for diamonds, which is replaced by the usual item id.
        const auto item = ItemInfoEntity::Of(entry[1] == kDiamondsInMonthGift ? ItemId::Diamonds : entry[1], entry[2]);
        const auto cell = look->Instantiate(parent)->GetComponent<ItemInfoDataCell>();
        // The number of items collected so far serves as the index, so skipped entries leave no
        // gap.
        cell->SetItem(static_cast<int>(entitys.size()), item);
        cell->HideName();
        entitys.push_back(item);
    }
}

void ShopMonthUIInfo::UpdateMonthCard() {
    const auto card = Model<ShopModel>()->MonthCardInfo;
    if (!card) return;
    using enum MonthCardState;
    // Each state has exactly one tip and one button. NeverBought has the first purchase, RunOut
    // and EndsSoon share the normal purchase, and GiftWaits and GiftTaken share the button for the
    // gift.
    const MonthCardState state = StateOf(*card);
    firstTipsGo->SetActive(state == NeverBought);
    buyTipsGo->SetActive(state == RunOut);
    awardTipsGo->SetActive(state == GiftWaits);
    reBuyTipsGo->SetActive(state == EndsSoon);
    awardGetTipsGo->SetActive(state == GiftTaken);
    firstBuyGo->SetActive(state == NeverBought);
    buyGo->SetActive(state == RunOut || state == EndsSoon);
    getAwardGo->Owner().SetActive(state == GiftWaits || state == GiftTaken);

    const auto config = ServerConfigManager::Instance();
    NameCrystals(*firstTipsGo, "Card.First", config->GetMonthlyCardFirstId());
    NameCrystals(*buyTipsGo, "Card.RunOut", config->GetMonthlyCardId());
    NameCrystals(*reBuyTipsGo, "Card.EndsSoon", config->GetMonthlyCardId());
    nowPriceText->SetText(Store::Current().PriceOf(config->GetMonthlyCardFirstId()));
    oldPriceText->SetText(Store::Current().PriceOf(config->GetMonthlyCardId()));
    buyText->SetText(Store::Current().PriceOf(config->GetMonthlyCardId()));
    remainTimeText->SetText(card->remainDay >= 1 ? Word("UI.MonthCardTitleSurplus", {card->remainDay}) : "");
    getAwardText->SetText(Word(card->isGet ? "UI.TaskReceived" : "Btn.GetReward"));
    UIManager::SetButtonInteractableWithGray(getAwardGo, state == GiftTaken);
}

void ShopMonthUIInfo::Recharege() { Store::Current().Buy({.offer = Model<ShopModel>()->MonthCardOffer()}); }

// Takes the day's gift, and closes the window that shows this page. If few days are left, the window stays open to
// offer another month.
void ShopMonthUIInfo::ReceiveItem() {
    if (!Model<ShopModel>()->HasMonthCard()) return;
    // The page may be gone when the answer comes, so it is held by a handle that is tested first.
    // The gift is copied, and the rewards are shown even without the page.
    ShopModel::GetMonthCardItems([self = Handle(this), gift = entitys] {
        if (self && Model<ShopModel>()->MonthCardInfo->remainDay >= kRenewalDays)
            self->GetComponentInParents<BaseUI>()->CloseImmediate(false);
        UIManager::OpenRewardsTips(gift);
    });
}

// ---- The month card in a window of its own

void MonthCardUiInfo::InitUIData(const Values&) { MonthUIInfo->Init(); }

void MonthCardUiInfo::OnDestroy() {
    if (MonthUIInfo) MonthUIInfo->UnRegister();
    BaseUI::OnDestroy();
}
