#pragma once
#include <string>

#include "core/Singleton.h"

// Something that the next level of the main ship needs.
struct ShipUpgradeCondition {
    std::string conditionName, iconName, resourceNum;
    bool isEnough = false;
    Delegate<void(const Values&)> NotEnoughAction;  // leads to more of it
};

// Something that it brings.
struct ShipUpgradeResult {
    std::string iconName, name, number;
    bool isNew = false;
    int level = 0;

    void AppendNumberString(double baseValue, double endValue, const std::string& unit);  // the gain in green
};

// Holds both lists for the cells that show them, which find their entry by its index.
class ShipUpgradeServices : public Single<ShipUpgradeServices> {
public:
    void Init() override { ClearListData(); }
    static ShipUpgradeServices* GetInstance() { return &*Instance(); }

    std::vector<Ref<ShipUpgradeCondition>> conditionList;
    std::vector<Ref<ShipUpgradeResult>> resultList;

    void ClearListData();
    // Nothing past the end.
    Ref<ShipUpgradeCondition> GetDataForIndex(size_t index) const;
    Ref<ShipUpgradeResult> GetResultDataForIndex(size_t index) const;
};
