#include "alliance/war/rally/GroupJoining.h"

#include "app/SceneName.h"
#include "city/scene/CityManager.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"
#include "world/model/WorldItemModel.h"

void GroupJoining::ToRally(const std::string& rallyId) {
    if (UIManager::IsScene(SceneName::MainPlain)) return CityManager::GetInstance()->ChangeWorldMap(rallyId);
    Model<WorldItemModel>()->GetRallyDetail(rallyId, /*joint=*/true, /*jUpdate=*/false);
}

void GroupJoining::ToGarrison(const Ref<Msg::WPoint>& point) {
    if (UIManager::IsScene(SceneName::MainPlain)) return CityManager::GetInstance()->ChangeWorldMap(point);
    Model<WorldItemModel>()->GetGarrisonDetail(point, /*joint=*/true, /*jUpdate=*/false);
}
