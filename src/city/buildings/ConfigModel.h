#pragma once
#include "net/BaseModel.h"

// Calculates the price in diamonds of finishing a job at once.
class ConfigModel : public BaseModel {
public:
    // Returns the price of shortening a job by `time` seconds. With `useFreeTime`, the last minutes of the job are
    // free.
    static int32_t TransformMoneyForTime(int32_t time, bool useFreeTime);
    // Returns the price of shortening a job by `time` seconds, but by fixed rates for days, eight hours, hours, five
    // minutes and minutes instead of the table's rates.
    static int32_t TransformMoneyForTime1(int32_t time, bool useFreeTime);
};
