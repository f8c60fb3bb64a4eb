/*
 * Sends the orders that start, speed up, cancel or collect healing, and works out how many wounded
 * the player can pay for. Whether healing is running or over isn't stored: it follows from
 * _injuredSoldierInfo and the server's time. The orders leave the lists of soldiers in this model
 * alone. Only GainWoundedSoldiers acts before the answer, by removing the job of the building.
 */
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/ResourceModel.h"
#include "city/troops/TroopModel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/Shares.h"

namespace {

constexpr size_t kResources = 5;  // size of a list of resources; its first entry isn't used

// Sends an order to the hospital without blocking the screen. Does nothing while the same order is pending.
void AskHospital(const RoutedRequest& request, Delegate<void()> done, Delegate<void()> refused = {}) {
    SendUnlessPending(request, IfAgreed(std::move(done), std::move(refused)), /*isBlock=*/false);
}

// Seconds until the healing ends, negative once it is past: a start at 1000 with 300 needed leaves
// 200 at time 1100. The sum is made in 64 bits.
int64_t TimeLeftOf(const Msg::InjuredSoldierInfo& healing) {
    return int64_t{healing.StartTime} + healing.NeedTime - OvrenUtils::GetCurrentSeverTime();
}

}  // namespace

bool TroopModel::IsInjured() const { return _injuredSoldierInfo && !_injuredSoldierInfo->soldiers.empty(); }

// IsInjured comes first because it also rules out a null record, which TimeLeftOf would
// dereference.
bool TroopModel::IsInjuring() const { return IsInjured() && TimeLeftOf(*_injuredSoldierInfo) >= 0; }
bool TroopModel::IsInjuredFinish() const { return IsInjured() && TimeLeftOf(*_injuredSoldierInfo) <= 0; }

TroopModel::Troops TroopModel::RecommendedSolution(RecommendedSolutionType kind) const {
    if (kind != RecommendedSolutionType::Heal) return {};
    const float ratio = static_cast<float>(ServerConfigManager::Instance()->GetHealResRatio()) / kWholeShare;
    // Debts count as 0, so a negative amount can't lead to a negative number of soldiers.
    std::array<int64_t, kResources> budget{};
    for (size_t type = 1; type < kResources; ++type)
        budget[type] = std::max<int64_t>(0, Model<ResourceModel>()->GetResourceForType(static_cast<int>(type)));

    Troops solution;
    // All kinds draw on the same budget, so the order of _woundedTroopsDic decides which of them
    // is paid for first.
    for (const auto& [id, wounded] : _woundedTroopsDic) {
        const Unit unit = ArmyManager::Instance()->GetDataByID(id);
        if (!unit) continue;
        const auto costOfOne = [&](size_t type) {
            return ratio * static_cast<float>(std::max<int64_t>(0, unit->GetCostRSS()[type]));
        };
        int64_t count = wounded;
        // The scarcest resource sets the limit. Resources that cost nothing are passed over, which
        // also avoids a division by zero.
        for (size_t type = 1; type < kResources; ++type)
            if (const float cost = costOfOne(type); cost > 0)
                count = std::min(count, static_cast<int64_t>(static_cast<float>(budget[type]) / cost));
        if (count < 1) continue;
        // Rounded up, so that fractions never leave too much in the budget: at 1.5 for each
        // soldier, a budget of 8 pays for 5, who cost 7.5, and 0 remains.
        for (size_t type = 1; type < kResources; ++type)
            budget[type] -= static_cast<int64_t>(std::ceil(costOfOne(type) * static_cast<float>(count)));
        solution.Set(id, static_cast<int32_t>(count));
    }
    return solution;
}

void TroopModel::InjuredSoldiers(const Troops& soldiers, bool fastbuy, Action action) {
    AskHospital(Msg::InjuredSoldiers{.soldiers = soldiers, .usemoney = fastbuy}, std::move(action));
}

void TroopModel::ImmediatelyFinishCure(Action action) { SendOrder(Msg::InstantInjuredSoldiers{}, std::move(action)); }

void TroopModel::CancelInjuredSoldiers(Action action) {
    AskHospital(Msg::Cancelinjure{}, [action] {
        action();
        RefreshHospitalTips();
    });
}

void TroopModel::GainWoundedSoldiers(int blockId) {
    // Fetch the job before removing it; the handler for a refusal needs it to restore the entry.
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    Model<JobModel>()->RemoveJobOperationByBlockId(blockId);
    AskHospital(Msg::GainWoundedSoldiers{}, &RefreshHospitalTips, [job] {
        // The server has refused, so the job returns with its soldiers.
        if (job) Model<JobModel>()->AddJobOperation(job);
        RefreshHospitalTips();
    });
}

void TroopModel::DismissTroops(int troopId, int count, Action action) {
    SendOrder(Msg::DismissTroops{.id = troopId, .count = count}, std::move(action));
}

void TroopModel::DismissWoundedSoldiers(int troopId, int count, Action action) {
    OvrenDebug::Log(fmt::format("id:{} | count:{}", troopId, count));
    // The screens are told to refresh only after the server has agreed and the caller's action has
    // run.
    AskHospital(Msg::DismissWoundedSoldiers{.id = troopId, .count = count}, [action] {
        action();
        OvrenEventManager::SendMessage(EventName::RefreshDisplayInterface);
    });
}
