#include "hero/campaign/ChapterModel.h"

#include "net/ModelManager.h"
#include "platform/DataStatisticsManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"

static constexpr int kSecondChapter = 201;

void ChapterModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&ChapterModel::ReceiveExpeditionListDatas);
    RegisterWebSocketHandler(&ChapterModel::ReceiveExpeditionData);
}

void ChapterModel::ReceiveExpeditionListDatas(const Msg::ExpeditionList& list) {
    expeditionDict.clear();
    for (const auto& record : list.expeditions) expeditionDict[record->id] = record;
    currentExpeditionId = list.curExpeditionId;
    DataStatisticsManager::StartChapter(currentExpeditionId);
    if (currentExpeditionId == kSecondChapter) Model<PlayerInfoModel>()->CheckRateNotice();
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
    for (size_t goal = 0; record && goal < std::min(stars.size(), record->star.size()); ++goal)
        stars[goal] = record->star[goal] > 0;
    return stars;
}

int ChapterModel::CountStars(int id) const {
    const auto stars = GetStars(id);
    return static_cast<int>(std::count(stars.begin(), stars.end(), true));
}

int ChapterModel::GetMissionChallengeCount(const Ovren::GDS::ExpeditionMission& mission) const {
    const auto record = GetExpeditionById(mission.GetID());
    return record ? record->count : mission.GetChallengelimit();
}

int ChapterModel::GetCurBuyCount(int id) const {
    const auto record = GetExpeditionById(id);
    return record ? record->buyCount : 0;
}

bool ChapterModel::IsShowDetailUI(int id) const {
    const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(id);
    return mission && (MissionType(mission->GetType()) != MissionType::Once || CountStars(id) == 0);
}

bool ChapterModel::IsOpenHeroExploreObj() const {
    const auto& missions = ExpeditionMissionManager::Instance()->GetAllDataDict();
    return std::any_of(missions.begin(), missions.end(), [this](const auto& entry) {
        const auto& mission = *entry.second;
        return MissionType(mission.GetType()) == MissionType::Exploration &&
               currentExpeditionId >= mission.GetNextChapter();
    });
}

std::array<std::string, ChapterModel::kGoals> ChapterModel::DescribeGoals(
    const Ovren::GDS::ExpeditionMission& mission) {
    const int losses = mission.GetMissionHeroDead();
    return {LocalizationMgr::GetTextForKey("UI.MissionVictoryStar1",
                                           {LocalizationMgr::GetTextForKey(mission.GetBattleField())}),
            losses < 1 ? LocalizationMgr::GetTextForKey("Tips.NoHeroDead")
                       : LocalizationMgr::GetTextForKey("UI.LessHeroDead", {losses}),
            LocalizationMgr::GetTextForKey("UI.MissionVictoryTime", {mission.GetMissionLessTime()})};
}

// ---- The team ----

void ChapterModel::UnSelectByHeroId(int heroId) {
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
