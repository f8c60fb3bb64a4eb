/*
 * Answers questions about table rows and keeps two pieces of state for the map: the levels chosen
 * in the search, and the march in the speed-up window. Indexes from types to row ids are built at
 * the first lookup and kept. The overloads of InitMarchSpeedUp end in the one that takes a record;
 * it fills MarchSpeed and opens the window only if EnableShow agrees.
 */
#include "world/map/WorldDataManager.h"

#include "core/OvrenUtils.h"
#include "gds/Boss.h"
#include "gds/CastleDefense.h"
#include "gds/MapArea.h"
#include "gds/MapBuildingType.h"
#include "gds/MarchingState.h"
#include "net/ModelManager.h"
#include "rules/MapRules.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"
#include "world/model/WorldItemModel.h"

namespace {

constexpr int kIdsOfAMapSize = 100;
constexpr int kLoneBoss = 0;          // Type in the table Boss for bosses that a single march can attack
constexpr int kTooLateToSpeedUp = 3;  // seconds before its arrival from which no item can be used on a march any more

// Packs the three values into one key: type 3, state 2 in a rally gives 2 + 30 + 1000 = 1032. Keys
// stay distinct only while states are below 10 and types below 100; type 3 with state 12 would
// equal type 4 with state 2.
int MarchStateKey(int type, int state, bool isRally) { return state + type * 10 + (isRally ? 1000 : 0); }

int RowOfKey(const std::unordered_map<int, int>& rows, int key) {
    const auto found = rows.find(key);
    return found == rows.end() ? -1 : found->second;
}

}  // namespace

// MonsterServerLev and BossServerLev stay, because the server may not send them again after a login.
void WorldDataManager::Init() {
    InitQuickFind();
    MarchSpeed.Clear();
}

// ---- Rows ----

int WorldDataManager::GetMapBuildTypeId(int type) {
    // Built once, at the first call. If several rows share a type, try_emplace keeps the one that
    // comes first in the dictionary.
    if (mapBuildingTypeIds.empty())
        for (const auto& [id, row] : MapBuildingTypeManager::Instance()->GetAllDataDict())
            mapBuildingTypeIds.try_emplace(row->GetType(), id);
    return RowOfKey(mapBuildingTypeIds, type);
}

Ref<Ovren::GDS::MapBuildingType> WorldDataManager::GetMapBuildingTypeByType(int type) {
    return MapBuildingTypeManager::Instance()->GetDataByID(GetMapBuildTypeId(type));
}

int WorldDataManager::GetMapCastleDefenseID(int id) const {
    // The remainder drops the map size that the id was written for, then the current size is
    // added. On the small map, 5 and 205 both become 105.
    return id % kIdsOfAMapSize + static_cast<int>(MapGridManager::CurTileType()) * kIdsOfAMapSize;
}

Ref<Ovren::GDS::CastleDefense> WorldDataManager::GetCastleDefense(int id) const {
    return CastleDefenseManager::Instance()->GetDataByID(GetMapCastleDefenseID(id));
}

Ref<Ovren::GDS::MapArea> WorldDataManager::GetMapArea(int id) const {
    return MapRules::AreaOf(MapGridManager::GetMapSize(), id);
}

int WorldDataManager::GetMapMarchTypeId(Msg::MarchType marchType, Msg::MarchState marchState, bool isRally) {
    if (mapMarchTypeIds.empty())
        for (const auto& [id, row] : MarchingStateManager::Instance()->GetAllDataDict())
            mapMarchTypeIds.try_emplace(MarchStateKey(row->GetType(), row->GetState(), row->GetGather()), id);
    return RowOfKey(mapMarchTypeIds, MarchStateKey(static_cast<int>(marchType), static_cast<int>(marchState), isRally));
}

int WorldDataManager::GetMaxBossSelect(int monsterLev) const {
    int strongest = 1;
    // Looks at all rows, so their order doesn't matter. If rank 3 needs monster level 10 and rank
    // 4 needs 15, a player at 12 gets 3.
    for (const auto& [id, boss] : BossManager::Instance()->GetAllDataDict())
        if (boss->GetType() == kLoneBoss && boss->GetMonsterLv() <= monsterLev)
            strongest = std::max(strongest, boss->GetRank());
    return strongest;
}

Color WorldDataManager::HexToColor(const std::string& hex) {
    if (hex.empty()) return Color();
    const auto known = HexColorDic.find(hex);
    return known != HexColorDic.end() ? known->second : HexColorDic[hex] = OvrenUtils::HexToColor(hex);
}

// ---- The search ----

int WorldDataManager::GetQuickFindValue(QuickFindType type, int defaultIndex) {
    // All levels start at 0, which means that none was chosen.
    if (!quickFindSerialize) quickFindSerialize.emplace();
    int& level = quickFindSerialize->at(type);
    // The default is stored through the reference. If the first call passes 5, a later call with 8
    // still returns 5, and IsQuickFindTypeDefault is false from then on.
    if (level == 0) level = defaultIndex;
    return level;
}

bool WorldDataManager::IsQuickFindTypeDefault(QuickFindType type) const {
    return !quickFindSerialize || quickFindSerialize->at(type) == 0;
}

void WorldDataManager::SetQuickFindValue(QuickFindType type, int index) {
    if (quickFindSerialize) quickFindSerialize->at(type) = index;
}

void WorldDataManager::InitQuickFind() {
    quickFindSerialize.reset();
    LastSelectType = QuickFindType_Monster;  // the first tasks on the map ask for these
}

// ---- Speeding up ----

void WorldDataManager::InitMarchSpeedUp(const std::string& marchId, MarchSpeed_Item item) {
    InitMarchSpeedUp(marchId, Model<WorldItemModel>()->GetSelfWorldMarchRecord(marchId), item);
}

void WorldDataManager::InitMarchSpeedUp(const std::string& marchId, const Ref<Msg::MarchRecord>& record,
                                        MarchSpeed_Item item) {
    if (!record) return;
    // The id must be set first, because UPdateTime and UpdateState ignore marches with another id.
    MarchSpeed.marchId = marchId;
    MarchSpeed.marchType = record->march_type;
    UPdateTime(marchId, record->startTime, record->endTime, record->originalEndTime);
    UpdateState(marchId, record->march_state);
    // IsBackState compares the latest state with the one before. Both are the same at first, so that a march that was
    // already returning isn't taken for one that has just turned back.
    MarchSpeed.preMarchState = MarchSpeed.marchState;
    // The data is already filled in at this point, so it is cleared again if the window may not
    // open; otherwise IsMarchSpeedEnable would still return true.
    if (!EnableShow()) return RemoveMarch(marchId);
    UIManager::OpenMenuUI(UIName::UI_MarchSpeedUp, {item, marchId});
}

void WorldDataManager::InitMarchSpeedUp(const std::string& marchId, MarchSpeed_Item item, int64_t start, int64_t end,
                                        Msg::MarchType marchType, Msg::MarchState marchState) {
    const auto record = MakeRef<Msg::MarchRecord>();
    record->march_type = marchType;
    record->march_state = marchState;
    record->startTime = start;
    record->endTime = end;
    InitMarchSpeedUp(marchId, record, item);
}

void WorldDataManager::UPdateTime(const std::string& marchId, int64_t start, int64_t end, int64_t originEnd) {
    if (MarchSpeed.marchId != marchId) return;
    MarchSpeed.startTime = start;
    MarchSpeed.endTime = end;
    MarchSpeed.originEndTime = originEnd;
}

void WorldDataManager::UpdateState(const std::string& marchId, Msg::MarchState marchState) {
    // The old state moves to preMarchState. Reporting the same state twice makes both equal, so a
    // change can be seen only until the next update.
    if (MarchSpeed.marchId == marchId) MarchSpeed.preMarchState = std::exchange(MarchSpeed.marchState, marchState);
}

void WorldDataManager::RemoveMarch(const std::string& marchId) {
    if (MarchSpeed.marchId == marchId) MarchSpeed.Clear();
}

bool WorldDataManager::EnableShow() const {
    // An end time of 0 means that there is no arrival to wait for. At time 100, a march that ends
    // at 102 is refused and one that ends at 103 is accepted; one whose end has passed gives a
    // negative difference and is refused too.
    const bool isArriving =
        MarchSpeed.endTime != 0 && MarchSpeed.endTime - OvrenUtils::GetCurrentSeverTime() < kTooLateToSpeedUp;
    return !isArriving && MarchSpeed.marchState != Msg::MarchState::Occupy;
}
