#include "app/VideoViewBase.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/input/TapJudge.h"
#include "gds/VideoAnimation.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/ConfirmPopup.h"
#include "ui/windows/UIManager.h"

namespace {

enum ButtonType { kPlain = 0, kMoney = 1 };  // button types of a ConfirmPopup

void HidePaymentTips() {
    if (const auto popup = Cast<ConfirmPopup>(UIManager::GetCurrentUI())) popup->HidePaymentTipsToggle();
}

bool CanPay(int price) { return price < 1 || Model<ResourceModel>()->IsEnoughMoney(price); }

// Offers to open the shop. This popup doesn't change, even if the player gets enough diamonds meanwhile.
void LeadToShop(const Purchase& purchase) {
    Values parameters = {LocalizationMgr::GetTextForKey("Tips.NoMoneyPleaseRecharge"), kPlain,
                         LocalizationMgr::GetTextForKey("Btn.go")};
    if (!purchase.texts.title.empty()) parameters.push_back(purchase.texts.title);
    const auto go = [cancelled = purchase.cancelled] {
        cancelled();
        UIManager::CloseAllUi(UIType::TypeWindow);
        if (UIManager::GetCurrentUIName() == UIName::UI_Shop) UIManager::CloseWithOutTime(/*closeNow=*/true);
        UIManager::OpenMenuUI(UIName::UI_Shop);  // the shop opens at its page of diamonds
    };
    UIManager::OpenConfirmPopupUI(parameters, go, purchase.cancelled);
}

struct Payment {
    int price = 0;
    double time = 0;  // real time at which the purchase's order was sent
};
Payment lastPayment;  // the last purchase that needed no confirmation

constexpr double kTimeToNotice = 1;  // seconds that a player needs to notice a new price
struct LastRise : engine::Module {
    // Real time at which a price on the screen was last much higher than the player had read.
    double time = std::numeric_limits<double>::lowest();
};
bool HasJustRisen() { return Clock::RealTime() - Engine::Get<LastRise>().time < kTimeToNotice; }

void Buy(const Purchase& purchase, int price) {
    purchase.buy();
    lastPayment = {price, TapJudge::Current().LastOrder()};
}

// Returns whether the player has had enough time to read the price. If a free or cheaper order has just been carried
// out at the tapped place, the new price is noticed late by a player who taps repeatedly.
bool MayHaveRead(int price) {
    if (HasJustRisen()) return false;
    const TapJudge& taps = TapJudge::Current();
    const bool isKnown = price <= lastPayment.price && lastPayment.time == taps.LastOrder();
    return isKnown || Clock::RealTime() - taps.LastAnswer() >= kTimeToNotice;
}

void Confirm(const Purchase& purchase, int read);

// Asks the player to confirm the price. While the popup is open, the shown price follows it as far as ReadPrice allows.
// A larger rise needs a new confirmation.
void Ask(const Purchase& purchase, int price, bool mayBeTheLast) {
    if (!CanPay(price)) return LeadToShop(purchase);
    const auto read = std::make_shared<int>(price);
    const auto follow = [purchase, read, changing = std::make_shared<ReadPrice>()] {
        const int now = purchase.GetPrice();
        *read = changing->Follow(*read, now);
        return now;
    };
    const auto question = [texts = purchase.texts, read] {
        return Values{texts.Desc, kMoney, *read, "", texts.confirmName, texts.title};
    };
    const OvrenUtils::Action confirm = [purchase, follow, read] {
        follow();
        Confirm(purchase, *read);
    };
    UIManager::OpenConfirmPopupUI(question(), confirm, purchase.cancelled);
    const auto popup = Cast<ConfirmPopup>(UIManager::GetCurrentUI());
    // If another window is on top, the popup couldn't be opened.
    if (!popup || popup->confirmCallback != confirm) return;
    if (!mayBeTheLast) popup->HidePaymentTipsToggle();
    popup->Follow([follow, question] { return follow() < 1 ? Values() : question(); });
}

void AskAnew(Purchase purchase, int price) {
    purchase.texts.Desc = LocalizationMgr::GetTextForKey("Tips.PriceHasRisen");
    Ask(purchase, price, /*mayBeTheLast=*/false);
}

void Confirm(const Purchase& purchase, int read) {
    const int price = purchase.GetPrice();
    if (price < 0) return purchase.cancelled();
    if (price > read) return AskAnew(purchase, price);
    CanPay(price) ? purchase.buy() : LeadToShop(purchase);
}

}  // namespace

int ReadPrice::Follow(int read, int now) {
    lowest_ = std::min(read == last_ ? lowest_ : read, now);
    const int smallRise = lowest_ > 0 ? std::max(1, lowest_ / 100) : 0;
    const bool isAsRead = now <= lowest_ + smallRise;
    if (!isAsRead) Engine::Get<LastRise>().time = Clock::RealTime();
    return last_ = isAsRead ? now : read;
}

int Purchase::GetPrice() const { return price && buy ? price() : -1; }

void Purchase::Offer(int shown) const {
    const int now = GetPrice();
    if (now < 0) return cancelled();
    const bool isAsRead = now <= shown;
    const bool isSettled = isAsRead && MayHaveRead(now) && (!isAsked || PlayerPreferenceData::IsOpenPaymentTips.Get());
    if (now == 0 || (isSettled && CanPay(now))) return Buy(*this, now);
    isAsRead || shown < 1 ? Ask(*this, now, isAsRead) : AskAnew(*this, now);
}

static Purchase ForFixedPrice(int money, OvrenUtils::Action buy, const OvrenUtils::PurchaseTexts& texts,
                              OvrenUtils::Action cancelled) {
    return {
        .price = [money] { return money; }, .buy = std::move(buy), .cancelled = std::move(cancelled), .texts = texts};
}

void OvrenUtils::OpenPurchaseUi(int money, Action action, const PurchaseTexts& texts, Action cancle) {
    ForFixedPrice(money, std::move(action), texts, std::move(cancle)).Offer(money);
}

void OvrenUtils::OpenPurchaseUiNotWithPaymentTips(int money, Action action, const PurchaseTexts& texts, Action cancle) {
    ForFixedPrice(money, std::move(action), texts, std::move(cancle)).Offer(/*shown=*/0);
}

void OvrenUtils::OpenSureToUseItemUi(const Values& parameters, Action callback, Action cancle) {
    UIManager::OpenConfirmPopupUI(parameters, std::move(callback), std::move(cancle));
    HidePaymentTips();
}

void OvrenUtils::OpenQuickBuyResourceUi(int needCount, int resourceType, const PurchaseTexts& texts) {
    UIManager::OpenPopupByName(UIName::UI_QuickPuchaseResource,
                               {texts.Desc, needCount, resourceType, texts.confirmName, texts.title});
}

void OvrenUtils::OpenVipUpgrade() { UIManager::OpenPopupByName(UIName::UI_VIP); }

bool OvrenUtils::OpenVideo(int videoId, Action action, int armyid) {
    const auto video = videoId < 1 ? nullptr : VideoAnimationManager::Instance()->GetDataByID(videoId);
    if (videoId < 1) OvrenDebug::LogError(fmt::format("没有视频,直接下一步,videoId ={}", videoId));
    if (videoId >= 1 && !video) OvrenDebug::LogError(fmt::format("{}is not in VideoAnimation", videoId));
    const auto entity = MakeRef<VideoViewEntity>();
    entity->TypeId = armyid;
    entity->Video = video;
    const auto window =
        video ? Cast<VideoViewBase>(UIManager::OpenMenuUI(video->GetType(), {entity})) : Handle<VideoViewBase>();
    if (!window) {
        action();
        return false;
    }
    OvrenDebug::Log(fmt::format("播放视频,视频结束然后下一步,videoId ={}", videoId));
    window->DialogFinishHandler = std::move(action);
    return true;
}
