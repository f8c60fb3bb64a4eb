/*
 * Resets the march's data and works out its progress from its start, its end and the server's
 * time.
 */
#include "world/marches/MarchSpeedUpData.h"

#include "core/OvrenUtils.h"

void MarchSpeedUpData::Clear() {
    endTime = startTime = 0;
    marchState = preMarchState = Msg::MarchState::Wait;
    marchId.clear();
}

int64_t MarchSpeedUpData::GetMarchTime() const { return originEndTime - startTime; }

int64_t MarchSpeedUpData::GetStartMarchTime() const {
    // If 200 of 600 seconds were saved, then 100 seconds after the start 300 remain, and 600 - 300
    // = 300 have passed.
    return GetMarchTime() - (endTime - OvrenUtils::GetCurrentSeverTime());
}

bool MarchSpeedUpData::IsBackState() const {
    return marchState == Msg::MarchState::Return && marchState != preMarchState;
}
