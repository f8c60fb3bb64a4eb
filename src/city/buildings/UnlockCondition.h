#pragma once

// A condition for unlocking a block or a building.
struct LockCondition {
    std::string conditionName;
    int conditionValue = 0;
    bool isLock = false;  // true: the condition isn't fulfilled yet
};

// Reads the conditions of a table row. Their names and values are in two columns.
struct UnlockCondition {
    // Returns an unfulfilled condition for each name that has a value.
    static std::vector<LockCondition> GetUnlockConditionName(const std::vector<std::string>& conditions,
                                                             const std::vector<int>& conditionValue) {
        std::vector<LockCondition> records;
        for (size_t i = 0; i < std::min(conditions.size(), conditionValue.size()); ++i)
            records.push_back({conditions[i], conditionValue[i], true});
        return records;
    }
};
