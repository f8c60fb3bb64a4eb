/*
 * Derives the state of each growth gift from the ship's level and the task model, and stores
 * nothing itself.
 */
#include "city/buildings/GrowthRoad.h"

#include "city/buildings/BuildingInfoModel.h"
#include "events/tasks/TaskModel.h"
#include "net/ModelManager.h"

GrowthRoad::State GrowthRoad::StateOf(const Ovren::GDS::WarshipGrowthReward& step) {
    // The level is tested first, so a missing red point means "taken" only for steps already
    // reached.
    if (Model<BuildingInfoModel>()->GetShipLevel() < step.GetLevel()) return State::ToCome;
    return Model<TaskModel>()->CheckGrowthRedPointById(step.GetId()) ? State::Waiting : State::Taken;
}

bool GrowthRoad::IsOver() {
    // A single gift to come or waiting makes this false; an empty table gives true.
    return std::ranges::all_of(WarshipGrowthRewardManager::Instance()->GetAllDataDict(),
                               [](const auto& step) { return StateOf(*step.second) == State::Taken; });
}
