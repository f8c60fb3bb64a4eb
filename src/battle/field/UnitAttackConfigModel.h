#pragma once
#include "net/BaseModel.h"
#include "tables/RowGroups.h"

namespace Ovren::GDS {
class UnitAttackConfig;
}

// The strikes of each unit: rows of UnitAttackConfig, grouped by unit.
class UnitAttackConfigModel : public BaseModel {
public:
    using Rows = std::vector<Ref<Ovren::GDS::UnitAttackConfig>>;
    void InitData();  // groups the rows by unit; called when the tables have been loaded
    const Rows& GetUnitAttackConfigsForId(int unitId) const { return attackConfigList.Of(unitId); }

    void OnTables() override { InitData(); }

private:
    RowGroups<Ovren::GDS::UnitAttackConfig> attackConfigList;
};
