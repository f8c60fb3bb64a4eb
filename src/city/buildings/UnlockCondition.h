#pragma once
#include <string>
#include <vector>

// Something that has to be so before a plot or a building opens.
struct LockCondition {
    std::string conditionName;
    int conditionValue = 0;
    bool isLock = false;  // it is not so yet
};

// Reads the conditions of a row, whose names and values stand in two columns.
struct UnlockCondition {
    // One record for each name that has a value; all of them still to be met.
    static std::vector<LockCondition> GetUnlockConditionName(const std::vector<std::string>& conditions,
                                                             const std::vector<int>& conditionValue) {
        std::vector<LockCondition> records;
        for (size_t i = 0; i < std::min(conditions.size(), conditionValue.size()); ++i)
            records.push_back({conditions[i], conditionValue[i], true});
        return records;
    }
};
