/*
 * Shows the subscription plans and leads the player through the terms to the store. UpdateSubInfo
 * draws the page and, for a subscription that isn't free, adds it as a time listener, so that
 * OvrenUpdate can rewrite the time left until it has run out. Subscribe writes the terms and hands
 * the purchase as a callback to SubscribeTipUIInfo, which runs it when the player agrees.
 */
#include "events/shop/cards/ShopSubUIInfo.h"

#include "core/OvrenUtils.h"
#include "events/shop/ShopModel.h"
#include "net/ModelManager.h"
#include "platform/Store.h"
#include "rules/Offers.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(ShopSubUIInfo, subs, btnText, subDesText, OnSub7, OnSub35, OnSub90, OnGoTo)
BIND(SubscribeTipUIInfo, terms, OnConfirm)

static bool CanTry(int plan) {
    const auto info = Model<ShopModel>()->SubInfo();
    return plan == 0 && info && info->free;
}

void ShopSubUIInfo::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::UpdateSubInfo, this, &ShopSubUIInfo::UpdateSubInfo);
}

void ShopSubUIInfo::OnDisable() { StopCounting(); }

void ShopSubUIInfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    UpdateSubInfo();
}

int ShopSubUIInfo::GetSubIndex(int index) {
    // An index past the end gives the last plan. So does a negative one, because it becomes a huge
    // number as size_t.
    return kSubscriptionPlans[std::min<size_t>(index, kSubscriptionPlans.size() - 1)].offer;
}

void ShopSubUIInfo::UpdateSubInfo() {
    const auto shop = Model<ShopModel>();
    const auto info = shop->SubInfo();
    for (int plan = 0; const auto& mark : subs) {
        const int offer = GetSubIndex(plan++);
        mark->SetActive(shop->IsSubscribed() && info->rechargeid == offer);
    }
    ShowButtons();

    // Counting is stopped before the new record is judged, so the page isn't added twice and an
    // ended subscription doesn't keep it running.
    StopCounting();
    subDesText->SetText(CanTry(0) ? Word("Tips.FirstBuySubscribe",
                                         {kSubscriptionPlans[0].days, Store::Current().PriceOf(GetSubIndex(0))})
                                  : Word("Tips.BuySubscribe"));
    // A time that has already passed is accepted too: the first OvrenUpdate then finds it negative
    // and stops.
    if (info && !info->free && info->subscribeExpire > 0 && Owner().IsActive())
        OvrenTimeManager::Instance()->AddListener(this);
}

void ShopSubUIInfo::ShowButtons() {
    constexpr std::array kLabels{"Pay.7DSubscribe", "Pay.30DSubscribe", "Pay.90DSubscribe"};
    // Stops at the shorter of the two lists, so a layout with fewer buttons works as well.
    for (int plan = 0; plan < std::min(std::ssize(btnText), std::ssize(kLabels)); ++plan)
        btnText[plan]->SetText(CanTry(plan) ? Word("Pay.1stSubscribe")
                                            : Word(kLabels[plan], {Store::Current().PriceOf(GetSubIndex(plan))}));
}

void ShopSubUIInfo::OvrenUpdate(float /*delta*/) {
    const int64_t left = Model<ShopModel>()->GetSubscribeExpire() - OvrenUtils::GetCurrentSeverTime();
    if (left >= 0) return subDesText->SetText(Word("Tips.ContinuityBuySubscribe", {left}));
    ShowButtons();
    subDesText->SetText(Word("Tips.BuySubscribe"));
    StopCounting();
}

void ShopSubUIInfo::StopCounting() {
    if (const auto clock = OvrenTimeManager::Instance()) clock->RemoveListener(this);
}

// ---- Buying a subscription

void ShopSubUIInfo::Subscribe(int plan) {
    constexpr int64_t kDay = 24 * 3600;
    const auto [offer, days] = kSubscriptionPlans[plan];
    // A plan bought early starts when the present one ends, so no paid days are lost in the date
    // shown.
    const int64_t begin =
        std::max<int64_t>(OvrenUtils::GetCurrentSeverTime(), Model<ShopModel>()->GetSubscribeExpire());
    // Whole days are counted: 15:00 on day 100 plus 7 days gives the start of day 107.
    const int64_t lastDay = (begin / kDay + days) * kDay;  // without the time of day, so that only the date is shown
    // CanTry is asked again when the player agrees, so the order uses the trial state of that
    // moment.
    OnOpenConfirm([plan] { Store::Current().Buy({.offer = GetSubIndex(plan), .isTrial = CanTry(plan)}); },
                  Word(CanTry(plan) ? "Subscription.Trial" : "Subscription.Price",
                       {lastDay, Store::Current().PriceOf(offer), days}));
}

void ShopSubUIInfo::OnOpenConfirm(Delegate<void()> cb, const std::string& terms) {
    const auto window = Cast<SubscribeTipUIInfo>(UIManager::OpenMenuUI(UIName::UI_SubscribeTips_win));
    // Without the window the callback is dropped, so nothing is bought without agreement.
    if (!window) return;
    window->Confirm = std::move(cb);
    window->terms->SetText(terms);
}

void ShopSubUIInfo::OnGoTo() { Store::Current().ManageSubscriptions(); }

void SubscribeTipUIInfo::OnConfirm() {
    CloseUI();
    std::exchange(Confirm, nullptr)();
}
