// The part of AllianceModel about supplies, which members open with each other's help.
#include "alliance/members/AllianceModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/AllianceSupply.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"

namespace {

// An unpublished supply has no start, so the first test keeps it from counting as finished
// although its computed end would lie far in the past.
bool IsFinished(const Msg::SupplyData& supply) {
    return supply.publishTime > 0 && OvrenUtils::GetCurrentSeverTime() >= AllianceModel::GetSupplyEnd(supply);
}
bool IsHelpedByPlayer(const Msg::SupplyData& supply) { return Model<PlayerInfoModel>()->IsMe(supply.helpId); }

// Sorts supplies by the number that `groupOf` returns, the lowest first. Supplies with the same number keep their
// order.
AllianceModel::Supplies Sorted(AllianceModel::Supplies supplies, int (*groupOf)(const Msg::SupplyData& supply)) {
    // The sort must be stable, because the groups are few and many supplies share a number.
    std::stable_sort(supplies.begin(), supplies.end(),
                     [groupOf](const auto& a, const auto& b) { return groupOf(*a) < groupOf(*b); });
    return supplies;
}

}  // namespace

// Replaces the whole list and only then sends the event, so that its handlers read the new
// supplies.
void AllianceModel::UpdateAllianceSupply(const Ref<Msg::AllianceSupplyList>& list) {
    AllianceSupply = list;
    OvrenEventManager::SendMessage(EventName::AllianceSupplyRefresh);
}

// Requests the supplies, which arrive as a push. Each window with the countdown to new supplies calls this when the
// countdown ends.
void AllianceModel::RefreshSupplyMessage() { FetchFromServer<Msg::Result>(Msg::LoadAllianceSupplyList{}, {}); }

// The table gives the duration. Without a row it counts as 0, so that a published supply ends at
// once.
int64_t AllianceModel::GetSupplyEnd(const Msg::SupplyData& supply) {
    const auto row = AllianceSupplyManager::Instance()->GetDataByID(supply.tempId);
    return supply.publishTime + (row ? row->GetTime() : 0);
}

// Puts the player's supplies in this order: helped and finished (0), helped and still running (1),
// published without a helper (2), not published (3). The test of publishTime comes first, so an
// unpublished supply is in group 3 whatever its helper.
AllianceModel::Supplies AllianceModel::SortMySupply(Supplies supplies) {
    return Sorted(std::move(supplies), [](const Msg::SupplyData& supply) {
        if (supply.publishTime < 1) return 3;
        if (supply.helpId < 1) return 2;
        return IsFinished(supply) ? 0 : 1;
    });
}

// Supplies that the player has helped with come first, the finished ones before those still
// running. The rest follow in their given order.
AllianceModel::Supplies AllianceModel::SortOtherSupply(Supplies supplies) {
    return Sorted(std::move(supplies), [](const Msg::SupplyData& supply) {
        if (!IsHelpedByPlayer(supply)) return 2;
        return IsFinished(supply) ? 0 : 1;
    });
}

// True if the time has run out without a helper. CheckMyReward requires a helper, so such a supply
// brings no reward there.
bool AllianceModel::HasSupplyLapsed(const Msg::SupplyData& supply) { return supply.helpId < 1 && IsFinished(supply); }

// Looks for a published supply of the player whose end has not passed, with or without a helper.
// The owner is compared too, not just taken from the list.
bool AllianceModel::CheckHaveInOpen() const {
    const auto& own = AllianceSupply->playerSupplyList;
    return std::any_of(own.begin(), own.end(), [](const Supply& supply) {
        return supply->publishTime > 0 && Model<PlayerInfoModel>()->IsMe(supply->ownerId) &&
               GetSupplyEnd(*supply) >= OvrenUtils::GetCurrentSeverTime();
    });
}

bool AllianceModel::CheckMyReward() const {
    const auto& own = AllianceSupply->playerSupplyList;
    return std::any_of(own.begin(), own.end(),
                       [](const Supply& supply) { return supply->helpId > 0 && IsFinished(*supply); });
}

// The counterpart of CheckMyReward for supplies of others: the helper must be the player, not just
// anyone.
bool AllianceModel::CheckOtherReward() const {
    const auto& others = AllianceSupply->helpSupplyList;
    return std::any_of(others.begin(), others.end(),
                       [](const Supply& supply) { return IsHelpedByPlayer(*supply) && IsFinished(*supply); });
}

// The limit itself is excluded: with a limit of 3, counts 0 to 2 pass.
bool AllianceModel::CanAskForSupply() const {
    return AllianceSupply->publishCount < ServerConfigManager::Instance()->GetAllianceTreasureNeedHelp();
}

// Returns the seconds until new supplies are due, and 0 or less once they are. With 8 hours, a
// last refresh at 1000 and the time 20000, that is 1000 + 28800 - 20000 = 9800.
int64_t AllianceModel::GetSupplyRenewal() const {
    const int hours = ServerConfigManager::Instance()->GetAllianceTreasureFreeRefresh();
    return AllianceSupply->lastRefreshTime + hours * 3600 - OvrenUtils::GetCurrentSeverTime();
}
