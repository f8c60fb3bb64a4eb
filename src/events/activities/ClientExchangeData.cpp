/*
 * Tells whether the player can trade an offer of an exchange activity, and when that changes.
 * Every method but GetIsCheck and SetIsCheck reads serverData, so it has to be set first.
 * InitItemList collects the ids of the costs and InitIsCheck loads the player's choice about the
 * reminder. Check then uses both to decide whether a changed item is worth a full CheckAll, which
 * compares the new result with the stored IsCouldExchange.
 */
#include "events/activities/ClientExchangeData.h"

#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "core/PlayerPreferenceData.h"
#include "engine/device/Preferences.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"

void ClientExchangeData::InitItemList() {
    for (const auto& offer : serverData->exchangeList)
        for (const auto& cost : offer->items)
            if (cost->id != 0) itemIds.insert(cost->id);
}

void ClientExchangeData::InitIsCheck() {
    IsCheckKey = fmt::format("{}{}{}", Model<PlayerInfoModel>()->GetPlayerInfo()->uid,
                             PlayerPreferenceData::SaveExchangeData, serverData->actId);
    // The key exists only while the reminder is off, so without a stored choice the reminder is
    // on.
    IsCheck = !GetIsCheck();
}

bool ClientExchangeData::GetIsCheck() const { return Preferences::Has(IsCheckKey); }

// Changes the stored preference but not IsCheck, which InitIsCheck derives from it.
void ClientExchangeData::SetIsCheck(bool isCheck) const {
    isCheck ? Preferences::Delete(IsCheckKey) : Preferences::SetInt(IsCheckKey, 1);
}

bool ClientExchangeData::CheckAllData() const {
    const int level = Model<BuildingInfoModel>()->GetShipLevel();
    const auto isHeld = [](const auto& cost) {
        // A cost with id 0 counts as paid, matching InitItemList, which leaves that id out.
        return cost->id == 0 || Model<BagModel>()->GetBagInfoForId(cost->id)->count >= cost->count;
    };
    return std::ranges::any_of(serverData->exchangeList, [&](const auto& offer) {
        return offer->exchangeCount >= 1 && offer->needShipLv <= level && std::ranges::all_of(offer->items, isHeld);
    });
}

bool ClientExchangeData::IsOffering(const std::vector<int32_t>& itemIds) const {
    const int level = Model<BuildingInfoModel>()->GetShipLevel();
    return std::ranges::any_of(serverData->exchangeList, [&](const auto& offer) {
        return offer->exchangeCount >= 1 && offer->needShipLv <= level &&
               std::ranges::count(itemIds, offer->targetItem->id) > 0;
    });
}

bool ClientExchangeData::CheckAll() {
    if (!IsCheck) return false;
    const bool isPossible = CheckAllData();
    // Stores the new result and compares it with the old one. The first affordable offer returns
    // true; a second call with the same bag returns false.
    return std::exchange(IsCouldExchange, isPossible) != isPossible;
}

bool ClientExchangeData::Check(int itemId) {
    // CheckAll returns early when the reminder is off and would leave an earlier true in place.
    if (!IsCheck) IsCouldExchange = false;
    return itemIds.contains(itemId) && CheckAll();
}

void ClientExchangeData::PlusExchangeData(int exchangeId) {
    // The count stops at 0. IsCouldExchange keeps its value until the next CheckAll.
    for (const auto& offer : serverData->exchangeList)
        if (offer->id == exchangeId && offer->exchangeCount > 0) --offer->exchangeCount;
}

Ref<Msg::ActExchangeItem> ClientExchangeData::GetExchangeItems(int exchangeId) const {
    for (const auto& offer : serverData->exchangeList)
        if (offer->id == exchangeId) return offer->targetItem;
    return nullptr;
}
