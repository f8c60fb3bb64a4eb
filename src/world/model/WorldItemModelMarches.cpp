/*
 * Keeps the list of the player's own marches and the soldiers at home, and answers questions about
 * both. A fetched or pushed list replaces WorldMarchRecords as a whole, while pushes about one
 * march merge into its record, add it or remove it. Until the first list has arrived, such single
 * changes are ignored, and the questions run on the empty list from GetRecords. Changes are also
 * passed to the map's data, and events then tell the windows.
 */
#include "city/screen/EffectModel.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/WorldMapManager.h"
#include "world/menus/MapCityMenuManager.h"
#include "world/model/WorldItemModel.h"
#include "world/roads/MarchingQueue.h"

namespace {

// Limits only the marches added one by one in UpdateSelfWorldMarchRecord; a complete list from the
// server is stored whatever its length.
constexpr size_t kMaxPushedRecords = 6;

// A march without a target matches no tile.
bool GoesTo(const Msg::MarchRecord& march, const Msg::WPoint& point) {
    return march.toPoint && *march.toPoint == point;
}

// Accepts any range, so that LastMarch can pass a reversed view. The result refers to the record
// in the list, not to a copy, so changing it changes the list; AddMarchRecord relies on this.
template <class Condition>
WorldItemModel::Record FirstMarch(auto&& marches, Condition condition) {
    for (const auto& march : marches)
        if (condition(*march)) return march;
    return nullptr;
}

// Prefers the march added last, since new ones are appended. If A and then B go to the same tile,
// FirstMarch finds A and this finds B.
template <class Condition>
WorldItemModel::Record LastMarch(const std::vector<WorldItemModel::Record>& marches, Condition condition) {
    return FirstMarch(marches | std::views::reverse, condition);
}

}  // namespace

// ---- Keeping the list ----

void WorldItemModel::OnRequestMarchRecord() {
    FetchFromServer<Msg::S2CWorldMarchRecords>({RouteName::WorldMarchRecords, Msg::C2SWorldMarchRecords{}},
                                               {this, &WorldItemModel::WorldMarchRecordsInfo}, /*isBlock=*/false);
}

// Serves both the answer to OnRequestMarchRecord and the push of a whole list. Nothing is merged:
// a march missing from the new list is gone. The list is stored before the event, so that
// listeners find it.
void WorldItemModel::WorldMarchRecordsInfo(const Ref<Msg::S2CWorldMarchRecords>& records) {
    WorldMarchRecords = records;
    OvrenEventManager::SendMessage(EventName::MarchTroop_Init);
}

void WorldItemModel::OnPushMarchRecord(const Ref<Msg::S2CWorldMarchRecords>& records) {
    WorldMarchRecordsInfo(records);
}

void WorldItemModel::MarchRecordUpdate(const Record& record) {
    UpdateSelfWorldMarchRecord(record);
    // IsShownAsGathering has already checked that WorldGetDetail and its point exist, so they can
    // be read here.
    if (IsShownAsGathering(record->id)) SetGetWorldDetail(WorldGetDetail->point->x, WorldGetDetail->point->y);
}

// Returns whether an open gathering window shows this march. The simple window knows a single
// march, so one id is compared; the other lists several gatherers, and one match is enough.
bool WorldItemModel::IsShownAsGathering(const std::string& marchId) const {
    if (!WorldGetDetail || !WorldGetDetail->point) return false;
    if (UIManager::IsHasBaseUi(UIName::UI_GatherDetail)) return WorldGetDetail->marchId == marchId;
    return UIManager::IsHasBaseUi(UIName::UI_SuperGatherDetail) &&
           std::ranges::any_of(WorldGetDetail->march, [&](const auto& gatherer) {
               return gatherer->marchBase && gatherer->marchBase->marchId == marchId;
           });
}

void WorldItemModel::UpdateSelfWorldMarchRecord(const Record& record) {
    // Without a list there is nothing to update; the complete list brings this march along when it
    // arrives.
    if (!record || !WorldMarchRecords) return;
    // Stays false for a march that is new to the list, so the map button below isn't refreshed for
    // it.
    bool stateChange = false;
    if (!AddMarchRecord(*record, stateChange)) {
        // With 5 marches a sixth is still added; with 6 the push is dropped, and neither the map's
        // data nor the windows hear of it.
        if (GetRecords().size() >= kMaxPushedRecords) return OvrenDebug::LogWarning("add recod error!!!!!!!!!");
        // Cloned, because AddMarchRecord later merges into the stored record and would otherwise
        // change the pushed object as well.
        WorldMarchRecords->records.push_back(Msg::Clone(*record));
        AudioManager::PlayNews("march_leaves");
    }
    // Redraws the button only if the followed troop is this march and its state has changed. A
    // push that only brings new times leaves it alone.
    if (const auto troop = MapCityMenuManager::Instance()->FollowQueueTarget();
        stateChange && troop && troop->Road->marchId == record->id)
        WorldMapManager::Instance()->ShowQueueMapButton(troop, /*Click=*/false);
    // In a rally, the times and the state belong to the leading march. If march 7 follows march 3,
    // the data is updated under 3, but the event below still names 7, the player's own march.
    const std::string marchId = RefreshGroupOf(*record);
    WorldDataManager::Instance()->UPdateTime(marchId, record->startTime, record->endTime, record->originalEndTime);
    WorldDataManager::Instance()->UpdateState(marchId, record->march_state);
    OvrenEventManager::SendMessage(EventName::MarchTroop_Update, record->id);
}

// Updates one of the player's marches, and outputs whether its state has changed. Fields that are 0 in the push keep
// their old value. Returns false if the march is unknown.
bool WorldItemModel::AddMarchRecord(const Msg::MarchRecord& record, bool& stateChange) {
    const Record held = FirstMarch(GetRecords(), [&](const auto& march) { return march.id == record.id; });
    if (!held) return false;
    // Must be compared before the merge, which writes the new state into `held` and would hide the
    // difference.
    stateChange = held->march_state != record.march_state;
    Msg::MergeFrom(*held, record);
    return true;
}

// If the march belongs to a rally or a garrison, open windows about such groups fetch their data again. Returns the id
// of the rally's leading march if this march follows it, otherwise this march's own id.
std::string WorldItemModel::RefreshGroupOf(const Msg::MarchRecord& record) {
    using enum Msg::MarchType;
    // A rally member counts as following only in the Follow state; before that, it has its own way
    // and times, and its own id is returned.
    const bool follows = record.march_type == Union && record.march_state == Msg::MarchState::Follow;
    if (follows || record.march_type == YuanSolider || (record.march_type == Battle && record.isRally))
        OvrenEventManager::SendMessage(EventName::MarchRally_NeedUpdate);
    return follows ? record.captainMarchId : record.id;
}

void WorldItemModel::DelSelfMarchRecord(const Msg::DelMarchRecord& push) {
    if (push.id.empty()) return OvrenDebug::LogWarning("delete self record error!!!");
    // Ends here if the march isn't in the list, so a repeated push doesn't announce the same
    // return twice.
    if (!RemoveTroopRecord(push.id)) return;
    // The record is already out of the list at this point, so listeners to the event below count
    // one march fewer.
    WorldDataManager::Instance()->RemoveMarch(push.id);
    OvrenEventManager::SendMessage(EventName::MarchTroop_Update, push.id);
    UIManager::ShowNoticeByLangueKey("Tips.ArmyReturn");
    AudioManager::PlayNews("march_returns");
}

// Only takes the record out of the list. The map's data, the event and the notice are left to the
// caller, as in DelSelfMarchRecord.
bool WorldItemModel::RemoveTroopRecord(const std::string& marchId) {
    if (!WorldMarchRecords) return false;
    auto& records = WorldMarchRecords->records;
    const auto found = std::ranges::find_if(records, [&](const Record& march) { return march->id == marchId; });
    if (found == records.end()) return false;
    records.erase(found);
    return true;
}

// ---- Soldiers at home ----

void WorldItemModel::SoldierListInfo(const Ref<Msg::SoldierList>& soldiers) {
    // Cloned, because the model of the troops gets the same push and changes it.
    testSoldierList = Msg::Clone(*soldiers);
    // Each push holds the complete list, so the old kinds are dropped. A kind that is sent with a
    // count of 0 is listed too.
    solierList.clear();
    for (const auto& [id, count] : soldiers->soldiers) solierList.push_back(id);
    CalcSoldier();
    OvrenEventManager::SendMessage(EventName::MarchSoldier_Update);
}

void WorldItemModel::CalcSoldier() {
    // Adds in 64 bits and then caps the result: two kinds with 1,500,000,000 soldiers each make
    // 3,000,000,000, which doesn't fit in an int, so the total becomes 2,147,483,647.
    int64_t total = 0;
    for (const auto& [id, count] : testSoldierList->soldiers) total += count;
    TotalSoldierCount = static_cast<int>(std::min<int64_t>(total, INT32_MAX));
}

int WorldItemModel::GetSoldiersAtHome(int id) const {
    // An unknown kind and a list that hasn't arrived both give 0.
    const int* count = testSoldierList ? testSoldierList->soldiers.Find(id) : nullptr;
    return count ? *count : 0;
}

// ---- Questions ----

const std::vector<WorldItemModel::Record>& WorldItemModel::GetRecords() const {
    // Static, because the function returns a reference, which would dangle if it referred to a
    // local list.
    static const std::vector<Record> none;
    return WorldMarchRecords ? WorldMarchRecords->records : none;
}

bool WorldItemModel::IsSelfMarchTroop(const std::string& marchId) const {
    return !marchId.empty() && FirstMarch(GetRecords(), [&](const auto& march) { return march.id == marchId; });
}

WorldItemModel::Record WorldItemModel::GetSelfWorldMarchRecord(const std::string& marchId) const {
    if (marchId.empty()) return nullptr;
    return LastMarch(GetRecords(),
                     [&](const auto& march) { return march.id == marchId || march.captainMarchId == marchId; });
}

WorldItemModel::Record WorldItemModel::GetSelfWorldMarchRecord(const Msg::WPoint& point) const {
    return LastMarch(GetRecords(), [&](const auto& march) { return GoesTo(march, point); });
}

std::string WorldItemModel::GetSelfRallyIdByPoint(const Msg::WPoint& point) const {
    // Takes the first match, while GetSelfWorldMarchRecord for a tile takes the last. The id
    // returned is that of the march record.
    const Record joining = FirstMarch(GetRecords(), [&](const auto& march) {
        return march.march_type == Msg::MarchType::Union && GoesTo(march, point);
    });
    return joining ? joining->id : "";
}

bool WorldItemModel::IsSelfMarchInPoint(const Msg::WPoint& point) const {
    return GetSelfWorldMarchRecord(point) != nullptr;
}

bool WorldItemModel::IsSelfYuanSoliderIdByPoint(const Msg::WPoint& point) const {
    return std::ranges::any_of(GetRecords(), [&](const Record& march) {
        return march->march_type == Msg::MarchType::YuanSolider && GoesTo(*march, point);
    });
}

bool WorldItemModel::IsAlreadRally() const {
    // Both conditions are needed: a record marked as a rally but belonging to another player
    // doesn't count.
    return std::ranges::any_of(
        GetRecords(), [](const Record& march) { return march->isRally && Model<PlayerInfoModel>()->IsMe(march->cid); });
}

bool WorldItemModel::IsUseTitan() const {
    return std::ranges::any_of(GetRecords(), [](const Record& march) { return march->titanType == 1; });
}

// Scouts are left out because they have their own limit. With 4 records, one of them a scout, the
// result is 3.
int WorldItemModel::GetMarchTroopCount() const { return static_cast<int>(GetRecords().size()) - GetScoutMarch(); }

int WorldItemModel::GetScoutMarch() const {
    return static_cast<int>(std::ranges::count_if(
        GetRecords(), [](const Record& march) { return march->march_type == Msg::MarchType::Scout; }));
}

bool WorldItemModel::IsScoutFull() const { return GetScoutMarch() == 1; }

// Any record is enough, including a scout's, whatever its state.
bool WorldItemModel::IsCanCallBackMarch() const { return !GetRecords().empty(); }

bool WorldItemModel::IsEmptyTroop() const {
    // Doesn't hold the player back while the list is still unknown.
    if (!WorldMarchRecords) return true;
    const int marches = GetMarchTroopCount();
    // The general maximum is checked first, because more queues wouldn't help there. With 5
    // marches, a maximum of 5 and 4 queues, the player sees only this notice; with 4 marches, the
    // window about queues opens; with 3, the march may leave.
    if (marches >= ServerConfigManager::Instance()->GetArmyQueueMax()) {
        UIManager::ShowNoticeByLangueKey("March.LassTroop");
        return false;
    }
    if (marches >= Model<EffectModel>()->GetMaxMarchingQueue()) {
        UIManager::OpenMenuUI(UIName::UI_QueueNotEnoughConfirm_Win);
        return false;
    }
    return true;
}
