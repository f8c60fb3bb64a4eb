#include "city/buildings/GrowthRoad.h"

#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "events/tasks/TaskModel.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"

GrowthRoad::State GrowthRoad::StateOf(const Ovren::GDS::WarshipGrowthReward& step) {
    if (Model<BuildingInfoModel>()->GetShipLevel() < step.GetLevel()) return State::ToCome;
    const auto& taken = Model<TaskModel>()->GetShipGrowthGotIDs();
    return std::ranges::find(taken, step.GetId()) != taken.end() ? State::Taken : State::Waiting;
}

void GrowthRoad::GetShipGrowthReward(int stepId) {
    AskServer(RouteName::GetGrowthRoadReward, Msg::GetGrowthRoadReward{.Id = stepId},
              [] { OvrenEventManager::SendMessage(EventName::ShipGrowthGetReward); });
}
