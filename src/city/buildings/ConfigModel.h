#pragma once
#include "net/BaseModel.h"

// Calculates the price in diamonds of finishing a job at once.
class ConfigModel : public BaseModel {
public:
    // With `useFreeTime`, the last minutes of the job are free.
    static int32_t TransformMoneyForTime(int32_t time, bool useFreeTime);
    // Uses fixed prices for days, eight hours, hours, five minutes and minutes instead of those in the table.
    static int32_t TransformMoneyForTime1(int32_t time, bool useFreeTime);

    void InitAddServerMsgHandler() override {}
};
