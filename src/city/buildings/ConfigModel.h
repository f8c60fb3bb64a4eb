#pragma once
#include "net/BaseModel.h"

// What it costs to finish work at once, in diamonds.
class ConfigModel : public BaseModel {
public:
    // Of some kinds of work, the last minutes may be skipped for free.
    static int32_t TransformMoneyForTime(int32_t time, bool useFreeTime);
    // The same by fixed prices for days, eight hours, hours, five minutes and minutes, whatever the table says.
    static int32_t TransformMoneyForTime1(int32_t time, bool useFreeTime);

    void InitAddServerMsgHandler() override {}
};
