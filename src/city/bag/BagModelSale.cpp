#include "city/bag/BagModel.h"
#include "core/OvrenUtils.h"
#include "events/shop/VipModel.h"
#include "gds/PlayerLevel.h"
#include "gds/ServerConfig.h"
#include "gds/Vip.h"
#include "msg/dataModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/Prices.h"
#include "ui/text/LocalizationMgr.h"

namespace {

enum Condition { kHighestVip = 1, kHighestLevel = 2, kHasSecondBuilders = 3 };  // the player needs it no more

bool IsUseless(int condition) {
    const int vip = Model<VipModel>()->GetVipLevel();
    switch (condition) {
        case kHighestVip: return !VipManager::Instance()->GetDataByID(vip + 1);
        case kHighestLevel:
            return !PlayerLevelManager::Instance()->GetDataByID(Model<PlayerInfoModel>()->GetPlayerInfo()->level + 1);
        case kHasSecondBuilders: return vip >= ServerConfigManager::Instance()->GetActivationSecondQueueLv();
        default: return false;
    }
}

}  // namespace

std::string BagModel::Sale::GetRecoveryTypeName() const {
    const ItemRow money = ItemNewManager::Instance()->GetDataByID(ItemOfPriceType(priceType));
    return money ? LocalizationMgr::GetTextForKey(money->GetName()) : "";
}

// An offer counts before what the table says.
std::optional<BagModel::Sale> BagModel::FindSale(int itemId) const {
    for (const auto& offer : GMTRecoveryItem)
        if (offer->id == itemId && OvrenUtils::GetCurrentSeverTime() < offer->endTime)
            return Sale{offer->priceType, offer->price};
    const ItemRow row = ItemNewManager::Instance()->GetDataByID(itemId);
    if (!row || !row->GetIsRecovery() || row->GetRecoveryPrice().size() < 2) return std::nullopt;
    if (!IsUseless(row->GetRecoveryConditions())) return std::nullopt;
    return Sale{row->GetRecoveryPrice()[0], row->GetRecoveryPrice()[1]};
}
