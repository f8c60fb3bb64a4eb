#pragma once
#include "rules/QuickUseId.h"

// The lists of items that the speed-up window can offer, as ids in the table ItemQuickUse.
enum MarchSpeed_Item : int32_t {
    MarchSpeed_Item_Marching = QuickUseId::SpeedUpMarch,
    MarchSpeed_Item_Retreat = QuickUseId::RecallMarch,
    MarchSpeed_Item_Disband = QuickUseId::DisbandRally,
};

// The march that the speed-up window shows. Times are the server's.
struct MarchSpeedUpData {
    int64_t endTime = 0;
    int64_t originEndTime = 0;  // time of the arrival without any speed-up
    std::string marchId;        // empty if the window shows no march
    Msg::MarchState marchState = Msg::MarchState::Wait, preMarchState = Msg::MarchState::Wait;
    Msg::MarchType marchType = Msg::MarchType::Battle;
    int64_t startTime = 0;

    void Clear();
    int64_t GetMarchTime() const;  // returns the duration in seconds without any speed-up
    // Returns how many seconds of GetMarchTime() have passed. Time that speed-ups have saved counts as passed.
    int64_t GetStartMarchTime() const;
    bool IsBackState() const;  // returns whether the march has turned back with its latest change of state
};
