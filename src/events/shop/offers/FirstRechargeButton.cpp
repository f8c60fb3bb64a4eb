/*
 * Chooses which purchase reward the button offers, or hides it. UpdateRechargeState runs at the
 * start and on each UpdateCumulativeInfo event, and reads the records in ShopModel. It passes the
 * choice to Show, which stores it in showType, and OnClick opens the window that belongs to it.
 */
#include "events/shop/offers/FirstRechargeButton.h"

#include "city/screen/CityEntry.h"
#include "content/AssetManager.h"
#include "events/shop/ShopModel.h"
#include "events/shop/offers/RechargeThanksUI.h"
#include "net/ModelManager.h"
#include "rules/Offers.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(FirstRechargeButton, defaultTextKey, defaultBg, fromShip, untilShip, titleText, bgImage, tipsGo, OnClick)

void FirstRechargeButton::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::UpdateCumulativeInfo, this,
                                       &FirstRechargeButton::UpdateRechargeState);
}

void FirstRechargeButton::UpdateRechargeState() {
    const auto shop = Model<ShopModel>();
    if (!shop) return;
    const auto first = shop->FirstRechargeInfo();
    const auto all = shop->CumulativeInfo();
    // After the first purchase a gift waits, so the button is shown whatever the ship's level is.
    const bool hasBought = first && first->recharged;
    // Before a purchase the button is shown from fromShip until untilShip is reached. The reward
    // for the first purchase then comes first, and the cumulative one follows once that has been
    // taken. kNoTier in either count means that there is nothing to offer.
    if (!hasBought && (!CityEntry::HasComeWith(fromShip) || CityEntry::HasComeWith(untilShip)))
        Owner().SetActive(false);
    else if (first && !first->IsFirstRechargeGet)
        Show(Offer::First, first->recharged);
    else if (first && all && all->curRechargeCount != kNoTier && all->needCount != kNoTier)
        Show(Offer::Cumulative, all->curRechargeCount >= all->needCount);
    else
        Owner().SetActive(false);
}

void FirstRechargeButton::Show(Offer offer, bool isWaiting) {
    tipsGo->SetActive(isWaiting);
    Owner().SetActive(true);
    // The mark is updated each time, but text and picture are loaded when the offer changes. The
    // first call gets past this because showType starts as None.
    if (std::exchange(showType, offer) == offer) return;
    if (offer == Offer::First) return ShowLook(defaultTextKey, defaultBg);
    if (const auto tier = CumulativeRechargeUI::CurrentTier())
        ShowLook(tier->GetChargePackageName(), tier->GetChargePackageIcon());
}

void FirstRechargeButton::ShowLook(const std::string& title, const std::string& picture) {
    titleText->SetText(Word(title));
    bgImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(picture, AssetManager::Atlas_Main));
}

void FirstRechargeButton::OnClick() {
    if (showType == Offer::First) UIManager::OpenMenuUI(UIName::UI_Chargepackage_win);
    if (showType == Offer::Cumulative) UIManager::OpenMenuUI(UIName::UI_RechargeResource);
}
