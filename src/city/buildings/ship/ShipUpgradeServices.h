#pragma once
#include "core/Singleton.h"

// Something that the next level of the main ship needs.
struct ShipUpgradeCondition {
    std::string conditionName, iconName, resourceNum;
    bool isEnough = false;
    Delegate<void(const Values&)> NotEnoughAction;  // leads the player to ways to get what is missing
};

// A result of the next level of the main ship.
struct ShipUpgradeResult {
    std::string iconName, name, number;
    bool isNew = false;
    int level = 0;

    // Writes `baseValue` to `number`, followed by the gain up to `endValue` in green, each with the unit.
    void AppendNumberString(double baseValue, double endValue, const std::string& unit);
};

// Holds the conditions and results of the main ship's next level. The cells that show them find their entries by index.
// Nothing fills these lists at present.
class ShipUpgradeServices : public Single<ShipUpgradeServices> {
public:
    void Init() override { ClearListData(); }
    static ShipUpgradeServices* GetInstance() { return &*Instance(); }

    std::vector<Ref<ShipUpgradeCondition>> conditionList;
    std::vector<Ref<ShipUpgradeResult>> resultList;

    void ClearListData();
    // These two functions return nothing if the index is beyond the list.
    Ref<ShipUpgradeCondition> GetDataForIndex(size_t index) const;
    Ref<ShipUpgradeResult> GetResultDataForIndex(size_t index) const;
};
