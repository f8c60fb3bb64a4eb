/*
 * Keeps the marches that head for the player, fed by three server messages: a full list, a single
 * march and a removal. Each handler changes the list first and sends its events afterwards, so
 * that listeners who read the model see the new state. news_ keeps a march to be announced until
 * TakeNews collects it. IsIgnore mutes the warnings, and a removal that leaves raderUnIgnoreList
 * empty sets it. The remaining functions derive what windows display, such as the arrival, the
 * target's type and the army.
 */
#include "world/features/RaderModel.h"

#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/CastleDefense.h"
#include "gds/CollectPoint.h"
#include "gds/Effect.h"
#include "gds/LeagueBuilding.h"
#include "gds/MapBuildingType.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/BuildType.h"
#include "rules/MapRules.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/WorldDataManager.h"

static bool IsAttack(const Msg::RaderInfo& march) { return march.raderType == static_cast<int>(RaderType::Attack); }

void RaderModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&RaderModel::ReceiveRaderData);
    RegisterWebSocketHandler(&RaderModel::AddRaderMessage);
    RegisterWebSocketHandler(&RaderModel::ReduceRaderMessage);
}

void RaderModel::ReceiveRaderData(const Msg::RaderData& data) {
    // Taken before the list is replaced, because PlayerAttack must also be sent when the last
    // attack has vanished.
    const bool wasAttack = IsPlayerAttack();
    const auto before = std::exchange(raderList, {});
    raderUnIgnoreList.clear();
    for (const auto& march : data.raderList) {
        // If the message repeats an id, the first record is kept.
        if (raderList.Contains(march->marchId)) continue;
        raderList.Set(march->marchId, march);
        raderUnIgnoreList.insert(march->marchId);
    }
    // A full list ends any silence, and all its marches count as not silenced again.
    IsIgnore = false;
    // A hostile march that has set out while the connection was lost is announced, too; an attack rather than a scout.
    Ref<Msg::RaderInfo> newMarch;
    // The first new hostile march is chosen, but any later new attack replaces it: scout S, attack
    // A, scout T gives A, and a further attack B would give B.
    for (const auto& [id, march] : raderList)
        if (IsHostile(*march) && !before.Contains(id) && (!newMarch || IsAttack(*march))) newMarch = march;
    // Without a new march, an earlier one that is still waiting in news_ is left there.
    if (newMarch) news_ = newMarch;
    OvrenEventManager::SendMessage(EventName::Change_RaderData, newMarch);
    for (const auto& [id, march] : before)
        if (!raderList.Contains(id)) OvrenEventManager::SendMessage(EventName::Delete_RaderData, id);
    if (wasAttack || IsPlayerAttack()) OvrenEventManager::SendMessage(EventName::PlayerAttack);
}

void RaderModel::AddRaderMessage(const Ref<Msg::RaderInfo>& march) {
    // A known id only gets its record replaced, for example with new times. It is not announced
    // again and sends no Change_RaderData.
    const bool isNew = !raderList.Contains(march->marchId);
    raderList.Set(march->marchId, march);
    if (isNew) {
        raderUnIgnoreList.insert(march->marchId);
        // TakeNews drops a waiting march that has left the radar, so that it can't hold back this
        // one.
        const auto earlier = TakeNews();
        // A waiting attack A stays when scout S appears; a waiting scout S gives way to any newer
        // march.
        news_ = earlier && IsAttack(*earlier) ? earlier : march;
        OvrenEventManager::SendMessage(EventName::Change_RaderData, march);
    }
    if (IsAttack(*march)) OvrenEventManager::SendMessage(EventName::PlayerAttack);
}

// Removes a march from the radar, for example because it has arrived. If the player has silenced each march that is
// left, no warning is shown any more.
void RaderModel::ReduceRaderMessage(const Msg::RebarDel& gone) {
    const auto* found = raderList.Find(gone.marchid);
    if (!found) return;
    // Must be read before Remove, as `found` points into the list.
    const bool wasAttack = IsAttack(**found);
    raderList.Remove(gone.marchid);
    raderUnIgnoreList.erase(gone.marchid);
    // Example: of marches A and B the player has silenced B, so the set holds A. Once A is
    // removed, the set is empty and B stays silent.
    if (raderUnIgnoreList.empty()) IsIgnore = true;
    if (wasAttack) OvrenEventManager::SendMessage(EventName::PlayerAttack);
    OvrenEventManager::SendMessage(EventName::Change_RaderData);
    OvrenEventManager::SendMessage(EventName::Delete_RaderData, gone.marchid);
}

void RaderModel::RefreshData() {
    // Loops over a copy because Remove changes the list. A march that arrives in this very second
    // counts as arrived.
    for (const auto& [id, march] : Marches(raderList))
        if (ArrivalOf(*march) <= OvrenUtils::GetCurrentSeverTime()) raderList.Remove(id);
    OvrenEventManager::SendMessage(EventName::Change_RaderData);
}

void RaderModel::ResetIgnoreList() {
    // Undoes ClearIgnoreList for the marches now listed; ids already in the set are not doubled.
    for (const auto& [id, march] : raderList) raderUnIgnoreList.insert(id);
}

void RaderModel::InitRadarEffectData() {
    // Groups the rows by the value of GetObjectVaule, so that GetEffectListSoliderID can pick a
    // group without a search through the table.
    effectList.Sort(EffectManager::Instance()->GetAllDataDict(), &Ovren::GDS::Effect::GetObjectVaule);
}

std::string RaderModel::PlaceText(int x, int y) {
    // The backslashes keep the question marks and the bracket from being read as a trigraph by
    // compilers that still support those.
    return x == 0 && y == 0 ? "(?\?,?\?)" : OvrenUtils::GetPos({.x = x, .y = y});
}

bool RaderModel::IsPlayerAttack() const {
    return std::ranges::any_of(raderList, [](const auto& entry) { return IsAttack(*entry.second); });
}

bool RaderModel::IsHostile(const Msg::RaderInfo& march) {
    const auto type = static_cast<RaderType>(march.raderType);
    // Broader than IsAttack: scouts and rallies are hostile as well, but they don't trigger
    // PlayerAttack.
    return type == RaderType::Attack || type == RaderType::Detect || type == RaderType::Mass;
}

Ref<Msg::RaderInfo> RaderModel::Newest(const Ref<Msg::RaderInfo>& march) const {
    const auto* found = raderList.Find(march->marchId);
    // If the march has left the radar, the caller gets its own record back, so the result is not
    // null.
    return found ? *found : march;
}

Ref<Msg::RaderInfo> RaderModel::TakeNews() {
    // Emptied even if the march turns out to be gone, so a second call returns nothing until other
    // news comes.
    const auto news = std::exchange(news_, nullptr);
    return news && raderList.Contains(news->marchId) ? news : nullptr;
}

int64_t RaderModel::ArrivalOf(const Msg::RaderInfo& march) { return march.starTime + march.needTime; }

int RaderModel::GetRadarLevel() {
    const auto radar = Model<BuildingInfoModel>()->GetMaxBuildingLevelDataByType(BuildType::Radar);
    return radar ? radar->GetLevel() : 0;
}

// Returns the id of the target's type in the table MapBuildingType; -1 if it is unknown.
static int KindOfTarget(const Msg::RaderInfo& record) {
    constexpr int kOwnCity = 13;
    // A city has no row to look up, so its type is fixed; the other targets get theirs from the
    // table that matches mapType.
    if (record.mapType == MapRules::City) return kOwnCity;
    if (record.mapType == MapRules::Deposit || record.mapType == MapRules::SuperDeposit) {
        const auto deposit = CollectPointManager::Instance()->GetDataByID(record.targetId);
        return deposit ? deposit->GetType() : -1;
    }
    if (OvrenUtils::IsAllianceGameDataType(record.mapType)) {
        const auto building = LeagueBuildingManager::Instance()->GetDataByID(record.targetId);
        return building ? building->GetMapBuidlingType() : -1;
    }
    const bool isCastle = record.mapType == MapRules::Capital || record.mapType == MapRules::KingsCity ||
                          record.mapType == MapRules::Barrack;
    // Any other mapType skips the lookup and ends as -1, like a row that is missing.
    const auto castle = isCastle ? WorldDataManager::Instance()->GetCastleDefense(record.targetId) : nullptr;
    return castle ? castle->GetMapBuidlingType() : -1;
}

std::string RaderModel::AttackType(const Msg::RaderInfo& record) {
    const auto kind = MapBuildingTypeManager::Instance()->GetDataByID(KindOfTarget(record));
    // A target without a row in MapBuildingType gives an empty text.
    return kind ? LocalizationMgr::GetTextForKey(kind->GetKey()) : "";
}

void RaderModel::LookRebarArmyInfoData(const std::string& marchId, Delegate<void(const Msg::RebarArmyInfo&)> callback) {
    FetchFromServer<Msg::RebarArmyInfo>(Msg::LookRebarArmyInfo{.id = marchId},
                                        [callback](const Ref<Msg::RebarArmyInfo>& answer) {
                                            // Codes from 1 upwards are errors; only an answer
                                            // below that reaches the callback.
                                            answer->ErrorCode >= 1 ? OvrenUtils::ErrorCodeShow(answer->ErrorCode)
                                                                   : callback(*answer);
                                        });
}

void RaderModel::SilenceForBattle() {
    // Remembers whether the battle is the reason for the silence. If the warnings were already
    // silenced, IsOpenAttack becomes false, so that the end of the battle doesn't bring them back
    // against the player's wish.
    IsOpenAttack = !IsIgnore;
    if (!IsOpenAttack) return;
    IsIgnore = true;
    OvrenEventManager::SendMessage(EventName::Change_RaderData);
}
