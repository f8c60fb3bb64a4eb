#include "city/buildings/ship/ShipUpgradeServices.h"

void ShipUpgradeResult::AppendNumberString(double baseValue, double endValue, const std::string& unit) {
    number = fmt::format("{}{}", baseValue, unit);
    // Appends the gain, if any, rounded to a whole number; a half is rounded to the even one.
    if (endValue > baseValue)
        number += fmt::format("<color=\"#00FF0F\">+{}{}</color>", std::nearbyint(endValue - baseValue), unit);
}

void ShipUpgradeServices::ClearListData() {
    conditionList.clear();
    resultList.clear();
}

Ref<ShipUpgradeCondition> ShipUpgradeServices::GetDataForIndex(size_t index) const {
    return index < conditionList.size() ? conditionList[index] : nullptr;
}
Ref<ShipUpgradeResult> ShipUpgradeServices::GetResultDataForIndex(size_t index) const {
    return index < resultList.size() ? resultList[index] : nullptr;
}
