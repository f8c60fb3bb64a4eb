#include "city/scene/props/PlotSign.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/MainPlainLand.h"
#include "content/AssetManager.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/opening/FirstNight.h"
#include "gds/MainTask.h"
#include "net/ModelManager.h"
#include "rules/BuildingRules.h"
#include "rules/TaskGoal.h"
#include "rules/TaskKindId.h"

BIND(PlotSign, uses, usual, wanted)

// Returns the plot to which the task on the main screen leads, or nothing if the task doesn't ask for a new building.
static std::optional<int> WantedPlot() {
    const auto buildings = Model<BuildingInfoModel>();
    const auto task = Model<TaskModel>()->GetCityTaskTips();
    const auto row =
        task && task->state == TaskState::Running ? MainTaskManager::Instance()->GetDataByID(task->taskId) : nullptr;
    if (row && row->GetTaskTarget() == TaskKindId::FillPlots) return buildings->GetEmptyBlockId();
    if (!row || row->GetTaskTarget() != TaskKindId::Build) return std::nullopt;
    const int typeId = TaskGoal(*row).parameters.at(0);
    const auto type = BuildingInfoModel::GetBuildingTypeForId(typeId);
    if (!type || !buildings->GetUnlockStateByBuildType(typeId)) return std::nullopt;
    // Without this check, GetUnlockBlockIdForBuildType would show a notice each time.
    if (BuildingRules::MostAt(buildings->GetShipLevel(), *type) <= 0) return std::nullopt;
    return buildings->GetUnlockBlockIdForBuildType(typeId);
}

void PlotSign::OnStart() {
    if (const auto land = GetComponentInParents<MainPlainLand>()) ShowUse(land->blockId);
    Refresh();
    CallEvery(1, &PlotSign::Refresh);
}

// Neighbouring plots have consecutive numbers, so each of them gets another use.
void PlotSign::ShowUse(int blockId) {
    const std::string& name = uses.at(static_cast<size_t>(blockId) % uses.size());
    const auto model = AssetManager::Instance()->LoadPrefab(name, AssetManager::BuildingTileModle_path);
    if (!model) return;
    const auto use = model->Instantiate(usual);
    if (!FirstNight::IsToCome()) return;
    // While the city awaits its first attack, nobody plays ball.
    for (SceneObject* part : use->Children())
        if (part->Name() == "Person") part->SetActive(false);
}

void PlotSign::Refresh() {
    const auto land = GetComponentInParents<MainPlainLand>();
    const bool isWanted = land && WantedPlot() == land->blockId;
    usual->SetActive(!isWanted);
    wanted->SetActive(isWanted);
}
