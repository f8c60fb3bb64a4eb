#include "battle/field/UnitAttackConfigModel.h"

#include "gds/UnitAttackConfig.h"

void UnitAttackConfigModel::InitData() {
    attackConfigList.clear();
    for (const auto& [id, row] : UnitAttackConfigManager::Instance()->GetAllDataDict())
        attackConfigList[row->GetNameID()].push_back(row);
}

const UnitAttackConfigModel::Rows& UnitAttackConfigModel::GetUnitAttackConfigsForId(int unitId) {
    return attackConfigList[unitId];
}
