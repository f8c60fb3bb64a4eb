#include "events/shop/offers/WarDamageUiInfo.h"

#include "city/bag/ItemInfoEntity.h"
#include "events/shop/ShopModel.h"
#include "net/ModelManager.h"
#include "platform/Store.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(WarDamageUiInfo, scroll, rechageText, nameText, desText, OnRecharege)
BIND(WarDamageButton)

void WarDamageUiInfo::InitUIData(const Values&) {
    const auto shop = Model<ShopModel>();
    if (shop->DamageGift()) recharge = RechargeGiftManager::Instance()->GetDataByID(shop->DamageGift()->giftId);
    if (recharge) {
        constexpr int kDay = 24 * 3600, kTexts = 4;
        const int text = 1 + shop->DamageGift()->expire / kDay % kTexts;  // another one each day
        FillCells(scroll, ItemInfoEntity::OfPairs(recharge->GetDropShow()));
        rechageText->SetText(Store::Current().PriceOf(recharge->GetID()));
        nameText->SetText(Word(recharge->GetRechargeGiftName()));
        desText->SetText(Word(fmt::format("UI.DamagepackageDesc.{}", text)));
    }
    shop->RegisterDataNotify({this, &WarDamageUiInfo::CloseIfWithdrawn});
}

// Closes the window if the server has withdrawn the offer. It closes this window instead of the top one, because the
// store's dialog may still lie over it.
void WarDamageUiInfo::CloseIfWithdrawn() {
    const auto offer = Model<ShopModel>()->DamageGift();
    if (offer && offer->giftId == 0) CloseImmediate(false);
}

void WarDamageUiInfo::OnRecharege() {
    if (recharge) Store::Current().Buy({.offer = recharge->GetID()});
}

// ---- The button on the main screen

void WarDamageButton::UpdateButtonState() {
    const auto offer = Model<ShopModel>()->DamageGift();
    offer_ = offer && offer->giftId != 0 ? Countdown::Until(offer->expire) : Countdown();
    Owner().SetActive(!offer_.IsOver());
    if (offer_.IsOver())
        OvrenTimeManager::Instance()->RemoveListener(this);
    else
        OvrenTimeManager::Instance()->AddListener(this);
}

void WarDamageButton::OvrenUpdate(float /*delta*/) {
    if (offer_.IsOver()) UpdateButtonState();
}
