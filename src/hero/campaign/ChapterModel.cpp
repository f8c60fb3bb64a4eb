/*
 * Keeps the player's campaign progress as the server reports it, and answers questions about
 * missions and the chosen team. Two message handlers write `expeditionDict`: a full list replaces
 * it and sets `currentExpeditionId`, while a single record overwrites only its own entry, and both
 * then notify the UI. Queries about stars and attempts combine these records with the static rows
 * of ExpeditionMissionManager, where a mission can exist without a record here. The team is a
 * plain list of ids whose order the battle setup later turns into card positions.
 */
#include "hero/campaign/ChapterModel.h"

#include "battle/field/BattleData.h"
#include "core/OvrenUtils.h"
#include "events/activities/ActivityModel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "platform/DataStatisticsManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/TaskKindId.h"
#include "ui/text/LocalizationMgr.h"

// Compared with mission ids, not with chapter numbers.
static constexpr int kSecondChapter = 201;

void ChapterModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&ChapterModel::ReceiveExpeditionListDatas);
    RegisterWebSocketHandler(&ChapterModel::ReceiveExpeditionData);
}

void ChapterModel::ReceiveExpeditionListDatas(const Msg::ExpeditionList& list) {
    expeditionDict.clear();
    for (const auto& record : list.expeditions) expeditionDict[record->id] = record;
    // The first list comes with the login. A later one with another mission means a victory: a good moment to ask for a
    // rating.
    const int before = std::exchange(currentExpeditionId, list.curExpeditionId);
    DataStatisticsManager::StartChapter(currentExpeditionId);
    // `before` is 0 until a list has arrived, so the login itself doesn't ask. Moving from 103 to
    // 104 doesn't ask either, because 104 is below 201, but moving from 201 to 202 does.
    if (before > 0 && before < currentExpeditionId && currentExpeditionId >= kSecondChapter)
        Model<PlayerInfoModel>()->CheckRateNotice();
    NotifyUI();
}

void ChapterModel::ReceiveExpeditionData(const Ref<Msg::Expedition>& record) {
    expeditionDict[record->id] = record;
    NotifyUI();
}

// ---- Missions ----

Ref<Msg::Expedition> ChapterModel::GetExpeditionById(int id) const {
    const auto found = expeditionDict.find(id);
    return found == expeditionDict.end() ? nullptr : found->second;
}

std::array<bool, ChapterModel::kGoals> ChapterModel::GetStars(int id) const {
    std::array<bool, kGoals> stars{};
    const auto record = GetExpeditionById(id);
    // The null check comes first, so a mission without a record keeps three false entries. The
    // shorter of the two lengths limits the loop, because the server's list sets its own size.
    for (size_t goal = 0; record && goal < std::min(stars.size(), record->star.size()); ++goal)
        stars[goal] = record->star[goal] > 0;
    return stars;
}

int ChapterModel::CountStars(int id) const {
    const auto stars = GetStars(id);
    return static_cast<int>(std::count(stars.begin(), stars.end(), true));
}

int ChapterModel::GetMissionChallengeCount(int id, int defaultCount) const {
    const auto record = GetExpeditionById(id);
    return record ? record->count : defaultCount;
}

void ChapterModel::UpdateExpeditionCount(int id, int useCount) {
    // Changes the stored record itself, so the new count lasts until the server's next message
    // replaces that record.
    if (const auto record = GetExpeditionById(id)) record->count -= useCount;
}

// Scans the tasks of the listed events for rematches in this chapter. `wanted` is returned as soon
// as it turns up, even if its task is no longer running. Otherwise the running task whose mission
// needs the least power decides: of 500 and 300, the one with 300. `last` is the fallback if no
// running task has a mission row.
int ChapterModel::GetRematch(int chapterId, int wanted) {
    int last = 0;
    Mission easiest;  // an enemy can be back for two events at once, one of them for players who have just begun
    for (const auto& event : Model<ActivityModel>()->GetActivityInfoList())
        for (const auto& task : event->Tasks) {
            const int mission = task->taskType == TaskKindId::WinMission ? task->param.at(0) : 0;
            if (!IsRematch(mission) || OvrenUtils::GetExpeditionChapterId(mission) != chapterId) continue;
            if (mission == wanted) return wanted;
            // Updated before the state check, so that finished tasks count too and the map still
            // has a mission to show after the last victory.
            last = std::max(last, mission);
            if (task->State != TaskState::Running) continue;
            const auto row = ExpeditionMissionManager::Instance()->GetDataByID(mission);
            if (row && (!easiest || row->GetNeedPower() < easiest->GetNeedPower())) easiest = row;
        }
    return easiest ? easiest->GetID() : last;
}

ChapterModel::Mission ChapterModel::GetPartForChapterId(int chapterId, int partId) {
    return ExpeditionMissionManager::Instance()->GetDataByID(OvrenUtils::GetExpeditionIdForChapter(chapterId, partId));
}

void ChapterModel::UpgradeToNextExpedition() {
    // Must be read before the increment below, which can leave an id that belongs to no mission.
    // In that case progress moves on to part 1 of this next chapter.
    const int nextChapter = OvrenUtils::GetExpeditionChapterId(currentExpeditionId) + 1;
    if (!ExpeditionMissionManager::Instance()->GetDataByID(++currentExpeditionId))
        currentExpeditionId = OvrenUtils::GetExpeditionIdForChapter(nextChapter, 1);
}

int ChapterModel::GetBattleNum() {
    const int cost = ServerConfigManager::Instance()->GetExpeditionStrength();
    // Integer division drops the remainder: 25 stamina at a cost of 6 gives 4 battles. A cost of 0
    // would divide by zero, so it yields 0.
    return cost == 0 ? 0 : Model<PlayerInfoModel>()->GetStrengthData()->curStrength / cost;
}

int ChapterModel::GetCurBuyCount(int id) {
    if (const auto record = GetExpeditionById(id)) BuyCount = record->buyCount;
    return BuyCount;
}

void ChapterModel::BuySweepCount(int id, Delegate<void()> bought) {
    SendOrder(Msg::BuyPveCount{.expeditionId = id}, std::move(bought));
}

bool ChapterModel::IsShowDetailUI(int chapterId, int partId) const {
    const auto mission = GetPartForChapterId(chapterId, partId);
    // Having no stars stands for not having won. A part that isn't configured has no details
    // either.
    return mission && (mission->GetType() != ExpeditionMissionType::Once || CountStars(mission->GetID()) == 0);
}

bool ChapterModel::CanCompleteChapter(const Ovren::GDS::ExpeditionMission& mission) const {
    // The last part of a chapter is recognised by the lack of a row for the next number, so parts
    // must be numbered without gaps.
    return mission.GetID() == currentExpeditionId && CountStars(mission.GetID()) == 0 &&
           !GetPartForChapterId(mission.GetChapter(), mission.GetPart() + 1);
}

bool ChapterModel::IsOpenHeroExploreObj() const {
    const auto& missions = ExpeditionMissionManager::Instance()->GetAllDataDict();
    return std::any_of(missions.begin(), missions.end(), [this](const auto& entry) {
        const auto& mission = *entry.second;
        // Despite its name, GetNextChapter is compared with a mission id here.
        return mission.GetType() == ExpeditionMissionType::HeroArchaeology &&
               currentExpeditionId >= mission.GetNextChapter();
    });
}

std::array<std::string, ChapterModel::kGoals> ChapterModel::DescribeGoals(const Ovren::GDS::ExpeditionMission& mission,
                                                                          const std::string& place) {
    const int losses = mission.GetMissionHeroDead();
    const bool mustHoldOut = mission.GetWinType() == BattleData::kHoldOut;
    // The order matters, because InitBattleData assigns the entries to its three tasks by index.
    // `place` is used only if the mission isn't won by holding out.
    return {mustHoldOut ? Word(mission.GetBattleFieldName() + ".HoldOut") : Word("UI.MissionVictoryStar1", {place}),
            losses < 1 ? LocalizationMgr::GetTextForKey("Tips.NoHeroDead")
                       : LocalizationMgr::GetTextForKey("UI.LessHeroDead", {losses}),
            LocalizationMgr::GetTextForKey("UI.MissionVictoryTime", {mission.GetMissionLessTime()})};
}

// ---- The team ----

void ChapterModel::UnSelectByHeroId(int heroId) {
    // Removes the first match and ignores an id that isn't in the team. The others keep their
    // order, which matters because InitAttackTroopDatas numbers the heroes' cards by it.
    const auto found = std::find(currentSelectIds.begin(), currentSelectIds.end(), heroId);
    if (found != currentSelectIds.end()) currentSelectIds.erase(found);
}

bool ChapterModel::IsSelectedForHeroId(int heroId) const {
    return std::find(currentSelectIds.begin(), currentSelectIds.end(), heroId) != currentSelectIds.end();
}

void ChapterModel::SetGuideData(Ref<Msg::StartPve> request, Mission mission) {
    spGuide = std::move(request);
    missionGuide = std::move(mission);
}
