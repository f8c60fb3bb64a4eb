#include "city/GrowthRoad.h"

#include "city/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "events/TaskModel.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"

GrowthRoad::State GrowthRoad::StateOf(const Ovren::GDS::WarshipGrowthReward& step) {
    if (Model<BuildingInfoModel>()->GetShipLevel() < step.GetLevel()) return State::ToCome;
    const auto road = Model<TaskModel>()->Get<Msg::GrowthRoadInfo>();
    const bool isTaken =
        road && std::find(road->gotIds.begin(), road->gotIds.end(), step.GetId()) != road->gotIds.end();
    return isTaken ? State::Taken : State::Waiting;
}

void GrowthRoad::GetShipGrowthReward(int stepId) {
    AskServer(RouteName::GetGrowthRoadReward, Msg::GetGrowthRoadReward{.Id = stepId},
              [] { OvrenEventManager::SendMessage(EventName::ShipGrowthGetReward); });
}
