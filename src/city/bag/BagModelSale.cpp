#include "city/bag/BagModel.h"
#include "core/OvrenUtils.h"
#include "events/shop/VipModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/Prices.h"
#include "rules/UselessItems.h"
#include "ui/text/LocalizationMgr.h"

Ref<Msg::ItemSellingInfo> BagModel::FindOffer(int id) const {
    for (const auto& offer : GMTRecoveryItem)
        if (offer->id == id && OvrenUtils::GetCurrentSeverTime() < offer->endTime) return offer;
    return nullptr;
}

int BagModel::GetGMTRecoveryPrice(int id) const {
    const auto offer = FindOffer(id);
    return offer ? offer->price : 0;
}

std::string BagModel::GetGMTRecoveryTypeName(int id) const {
    const auto offer = FindOffer(id);
    return offer ? GetRecoveryTypeName(offer->priceType) : "";
}

std::string BagModel::GetRecoveryTypeName(int type) {
    const ItemRow money = ItemNewManager::Instance()->GetDataByID(ItemOfPriceType(type));
    return money ? Word(money->GetName()) : "";
}

bool BagModel::CheckGdsRecovery(int id) {
    const ItemRow row = ItemNewManager::Instance()->GetDataByID(id);
    return row && row->GetIsRecovery() && row->GetRecoveryPrice().size() >= 2 &&
           IsUseless(row->GetRecoveryConditions(), Model<VipModel>()->GetVipLevel(),
                     Model<PlayerInfoModel>()->GetPlayerInfo()->level);
}
