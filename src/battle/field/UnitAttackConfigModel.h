#pragma once
#include "net/BaseModel.h"
#include "tables/RowGroups.h"

namespace Ovren::GDS {
class UnitAttackConfig;
}

// How each unit strikes: the rows of the table, by the unit that they belong to.
class UnitAttackConfigModel : public BaseModel {
public:
    using Rows = std::vector<Ref<Ovren::GDS::UnitAttackConfig>>;
    void InitData();  // once the player has logged in
    const Rows& GetUnitAttackConfigsForId(int unitId) const { return attackConfigList.Of(unitId); }

    void OnTables() override { InitData(); }
    void InitAddServerMsgHandler() override {}  // receives nothing from the server

private:
    RowGroups<Ovren::GDS::UnitAttackConfig> attackConfigList;
};
