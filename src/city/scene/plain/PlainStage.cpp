/*
 * Works out how far the plain has grown from two numbers: the main ship's level, checked against
 * the table's rows, and the last stage saved in the player's preferences. A stage is open only
 * when both have got that far.
 */
#include "city/scene/plain/PlainStage.h"

#include "city/buildings/BuildingInfoModel.h"
#include "core/PlayerPreferenceData.h"
#include "net/ModelManager.h"

namespace PlainStage {

Ref<Ovren::GDS::MainPlainExpand> Row(int stage) { return MainPlainExpandManager::Instance()->GetDataByID(stage); }

int Reached() {
    const auto isReached = [ship = Model<BuildingInfoModel>()->GetShipLevel()](int stage) {
        const auto row = Row(stage);
        return row && row->GetShipLevel() <= ship;
    };
    // Stops at the first stage that fails, so a later stage can't be reached before an earlier
    // one.
    int stage = 0;
    while (stage < kCount && isReached(stage + 1)) ++stage;
    return stage;
}

bool BeginsWith(int shipLevel) {
    for (const auto& [id, stage] : MainPlainExpandManager::Instance()->GetAllDataDict())
        if (stage->GetIsOpen() && stage->GetShipLevel() == shipLevel) return true;
    return false;
}

int Seen() { return PlayerPreferenceData::GetIntFromPref(PlayerPreferenceData::MainPlainExpand); }
void SaveSeen(int stage) { PlayerPreferenceData::SaveIntToPref(PlayerPreferenceData::MainPlainExpand, stage); }
bool IsOpen(int stage) { return std::min(Reached(), Seen()) >= stage; }

bool IsNextDue() {
    // A negative saved value counts as 0, so stage 1 is next.
    const auto next = Row(std::max(Seen(), 0) + 1);
    return next && next->GetIsOpen() && Model<BuildingInfoModel>()->GetShipLevel() >= next->GetShipLevel();
}

}  // namespace PlainStage
