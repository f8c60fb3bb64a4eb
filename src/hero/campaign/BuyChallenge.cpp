/*
 * Sells additional attempts at a mission, within the limit of the player's VIP level. BuyChallenge
 * compares that limit with the attempts already bought. If some are left, it offers a Purchase,
 * otherwise OfferVip suggests the next VIP level.
 */
#include "hero/campaign/BuyChallenge.h"

#include "city/screen/Purchase.h"
#include "core/OvrenEventManager.h"
#include "events/shop/VipModel.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "player/ResourceType.h"
#include "rules/EffectId.h"
#include "rules/Prices.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

// Returns how many attempts at each mission a player with this VIP level can buy a day; nothing if there is no such
// level.
std::optional<int> MaxBuyCount(int vipLevel) { return VipModel::EffectAt(vipLevel, EffectId::LimitBuyCount); }

void OfferVip(int challenges, int bought, int level, bool closesWindows) {
    const int most = MaxBuyCount(level).value_or(0);
    const auto next = MaxBuyCount(level + 1);
    // Without a next level, an upgrade can't raise the limit, so a notice replaces the offer.
    if (!next) return UIManager::ShowNoticeByLangueKey("Tips.PurchaseTimesLimit");
    // If level 3 allows 2 purchases and level 4 allows 5, the text gets 4 as the next level and 3
    // as the gain.
    const std::string offer =
        LocalizationMgr::GetTextForKey("UI.TipsForPurchaseTimes", {challenges, bought, most, level + 1, *next - most});
    UIManager::OpenConfirmPopupUI({offer, 0, LocalizationMgr::GetTextForKey("Btn.UpgradeVIP")}, [closesWindows] {
        if (closesWindows)
            UIManager::CloseAllUi(UIType::TypeWindow);
        else
            OvrenEventManager::SendMessage(EventName::RefreshDisplayInterface);
        OvrenUtils::OpenVipUpgrade();
    });
}

}  // namespace

int PriceOfChallenge(const Ovren::GDS::ExpeditionMission& mission) {
    return PriceOfAttempt(Model<ChapterModel>()->GetCurBuyCount(mission.GetID()));
}

void BuyChallenge(const Ovren::GDS::ExpeditionMission& mission, bool tellsHowMany, Delegate<void()> bought) {
    const int level = Model<VipModel>()->GetVipLevel(), id = mission.GetID();
    // A VIP level without an entry allows 0 purchases, and so leads to OfferVip.
    const int left = MaxBuyCount(level).value_or(0) - Model<ChapterModel>()->GetCurBuyCount(id);
    if (left < 1)
        return OfferVip(mission.GetChallengelimit(), Model<ChapterModel>()->GetCurBuyCount(id), level, !tellsHowMany);
    const auto buy = [id, bought] { Model<ChapterModel>()->BuySweepCount(id, bought); };
    // `mission` is a row of a table, and these never move. So the pointer to it stays valid.
    const auto price = [row = &mission] { return PriceOfChallenge(*row); };
    const std::string question = tellsHowMany ? Word("Tips.PurchaseExpeditionTimes", {left}) : "";
    Purchase{.price = price, .buy = buy, .texts = {.Desc = question}}.Offer(tellsHowMany ? 0 : price());
}
