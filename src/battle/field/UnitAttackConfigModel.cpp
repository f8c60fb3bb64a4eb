/*
 * Groups the rows of UnitAttackConfig by NameID, the key by which GetUnitAttackConfigsForId finds
 * them.
 */
#include "battle/field/UnitAttackConfigModel.h"

#include "gds/UnitAttackConfig.h"

void UnitAttackConfigModel::InitData() {
    attackConfigList.Sort(UnitAttackConfigManager::Instance()->GetAllDataDict(),
                          &Ovren::GDS::UnitAttackConfig::GetNameID);
}
