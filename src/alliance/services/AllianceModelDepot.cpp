// The part of AllianceModel about the depot, in which an alliance keeps its taxes until they are handed out.
#include "alliance/members/AllianceModel.h"
#include "city/screen/ResourceModel.h"
#include "core/PlayerPreferenceData.h"
#include "net/ServerRequests.h"
#include "rules/DropType.h"
#include "ui/windows/UIManager.h"

// Fetches the depot's contents and stores them before `arrived` runs, so that the callback can
// already read the new amounts through GetWarehouseRes.
void AllianceModel::GetAllianceWarehouse(Action arrived) {
    const auto take = [this, arrived](const Ref<Msg::AllianceWarehouseInfo>& info) {
        warehouseInfo = info;
        depotPause_ = Countdown::In(info->time);
        arrived();
    };
    FetchFromServer<Msg::AllianceWarehouseInfo>(Msg::GetAllianceWarehouse{}, {this, take});
}

// Returns 0 both for a type that the depot doesn't hold and before the first answer has arrived.
int AllianceModel::GetWarehouseRes(int resourcesType) const {
    const int32_t* amount = warehouseInfo ? warehouseInfo->resource.Find(resourcesType) : nullptr;
    return amount ? *amount : 0;
}

// Types below 1 stand for money, which has its own object type; the others are passed on as
// resource types.
std::string AllianceModel::GetWarehouseResName(int resourcesType) {
    return resourcesType < 1 ? ResourceModel::GetResourceName(ObjectTypeMoney, 1)
                             : ResourceModel::GetResourceName(ObjectTypeResource, resourcesType);
}

// Sends the chosen resources only if at least one is chosen and the depot holds at least 1 of
// each. The first type that fails is named in the notice, and then nothing is sent and `done` is
// not called. The targets come from PlayerPreferenceData, not from the caller.
void AllianceModel::SetOutResourceNow(const std::vector<int>& resourceTypes, Action done) {
    if (resourceTypes.empty()) return UIManager::ShowNoticeByLangueKey("Tips.UnselectedTaxResources");
    for (const int type : resourceTypes)
        if (GetWarehouseRes(type) < 1)
            return UIManager::ShowNoticeByLangueKey("Tips.InsufficientTaxResources", {GetWarehouseResName(type)});
    const Msg::SetOutResource request{.target = PlayerPreferenceData::GetAllianceWarehousePosInts(),
                                      .resource = resourceTypes};
    SendOrder(request, std::move(done));
}
