/*
 * Lets the player choose how long a rally waits before it marches. InitUIData takes the target and
 * fills in the waiting times, OnValueChange stores the choice, and OnMarch closes the window and
 * passes target and choice on to the march window.
 */
#include "alliance/war/rally/AssemblyTimeUiInfo.h"

#include "core/OvrenUtils.h"
#include "rules/MarchRules.h"
#include "ui/windows/UIManager.h"
#include "world/marches/dispatch/WorldMarchContainer.h"

BIND(AssemblyTimeUiInfo, timeSelect, OnValueChange, OnMarch, OpenWorldHelp)

void AssemblyTimeUiInfo::InitUIData(const Values& parameters) {
    nodeData = parameters[0].Maybe<Ref<Msg::WorldNodeData>>();
    if (nodeData) InitTime();
    // Starts with the first choice, whatever was selected before.
    OnValueChange(0);
}

void AssemblyTimeUiInfo::InitTime() {
    const GameDataType kind = OvrenUtils::GetGameDataTypeById(nodeData->type);
    const bool isBoss = kind == GameDataType::World_GroupBoss_Smaller || kind == GameDataType::World_GroupBoss;
    // Group bosses of both sizes have their own row of waiting times.
    assembling =
        AssemblingTimeManager::Instance()->GetDataByID(isBoss ? MarchRules::kGroupBossWaits : MarchRules::kUsualWaits);
    if (!assembling) return;
    const auto& times = assembling->GetTime1();
    // Stops at the shorter list: three times and four texts fill three texts.
    for (size_t choice = 0; choice < std::min(times.size(), timeSelect.size()); ++choice)
        timeSelect[choice]->SetText(OvrenUtils::GetTime(times[choice], OvrenUtils::kAllUnits));
}

void AssemblyTimeUiInfo::OnValueChange(int type) { selectTimeType = type; }

void AssemblyTimeUiInfo::OnMarch() {
    CloseImmediate(false);
    // Choices count from 0 here but from 1 in the march's parameters, so the first is sent as 1.
    if (assembling) WorldMarchContainer::OnOpenWorldMarch({Msg::MarchType::Battle, nodeData, selectTimeType + 1});
}

void AssemblyTimeUiInfo::OpenWorldHelp() {
    static constexpr int kRallyTimeHelp = 49;
    UIManager::OpenMenuUI(UIName::UI_WorldHelp_win, {kRallyTimeHelp});
}
