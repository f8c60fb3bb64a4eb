#include "alliance/war/rally/GroupJoining.h"

#include "city/scene/CityManager.h"
#include "net/ModelManager.h"
#include "world/model/WorldItemModel.h"

void GroupJoining::ToRally(const std::string& rallyId) {
    if (const auto city = CityManager::GetInstance()) return city->ChangeWorldMap(rallyId);
    Model<WorldItemModel>()->GetRallyDetail(rallyId, /*joint=*/true, /*jUpdate=*/false);
}

void GroupJoining::ToGarrison(const Ref<Msg::WPoint>& point) {
    if (const auto city = CityManager::GetInstance()) return city->ChangeWorldMap(point);
    Model<WorldItemModel>()->GetGarrisonDetail(point, /*joint=*/true, /*jUpdate=*/false);
}
