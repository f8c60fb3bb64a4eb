#include "events/tasks/TaskModel.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/buildings/BuildQueue.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingUpgradeUI.h"
#include "city/scene/random/RandomEventModel.h"
#include "city/screen/CityEntry.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "city/troops/TroopModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "events/activities/ActivityModel.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/ActTask.h"
#include "gds/Army.h"
#include "gds/Boss.h"
#include "gds/BuildingLevel.h"
#include "gds/DailyTask.h"
#include "gds/DailyTaskBox.h"
#include "gds/Effect.h"
#include "gds/ExpeditionMission.h"
#include "gds/GuideType.h"
#include "gds/HeroQuality.h"
#include "gds/ItemNew.h"
#include "gds/LibiaryTech.h"
#include "gds/MainTask.h"
#include "gds/PlotTask.h"
#include "gds/ServerConfig.h"
#include "gds/TaskTypeNew.h"
#include "gds/UnitType.h"
#include "gds/WarshipGrowthReward.h"
#include "hero/campaign/ChapterChooseHero.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/Enemies.h"
#include "hero/recruit/GachaModel.h"
#include "hero/roster/HeroData.h"
#include "hero/roster/HeroInfoController.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/growth/ExpsItem.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "rules/GuideId.h"
#include "rules/ItemId.h"
#include "rules/MissionRules.h"
#include "rules/QuickUseId.h"
#include "rules/RewardRules.h"
#include "rules/TaskKindId.h"
#include "rules/Weekday.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/MainUiButton.h"
#include "ui/windows/UIManager.h"
#include "world/model/WorldItemModel.h"

namespace {

constexpr int kLongWork = 3;            // first chapter in which upgrades take longer than a few minutes
constexpr int kChapterOfSunrise = 4;    // chapter before the first evening's last one
constexpr int kFirstChapterOfDays = 6;  // first chapter that takes several days

template <class Manager, class Getter>
std::string NameIn(int id, Getter name) {
    const auto row = Manager::Instance()->GetDataByID(id);
    return row ? LocalizationMgr::GetTextForKey(std::invoke(name, *row)) : "";
}

// Returns a parameter of a task as text, for example the name of a building for its id. `description` is the kind of
// the parameter, from the column DescriptionType of the table TaskTypeNew.
std::string Shown(int parameter, int description) {
    using namespace Ovren::GDS;
    switch (description) {
        case 1: return LocalizationMgr::GetTextForKey("Resource.R" + std::to_string(parameter));
        case 2: return NameIn<BuildingTypeManager>(parameter, &BuildingType::GetName);
        case 3: return NameIn<LibiaryTechManager>(parameter, &LibiaryTech::GetLibiaryTechName);
        case 4: return NameIn<ExpeditionMissionManager>(parameter, &ExpeditionMission::GetBattleField);
        case 5: return NameIn<HeroQualityManager>(parameter, &HeroQuality::GetHeroQualityName);
        case 6: return NameIn<UnitTypeManager>(parameter, &UnitType::GetUnitTypeName);
        case 7: return NameIn<ArmyManager>(parameter, &Army::GetUnitName);
        case 8: return NameIn<ItemNewManager>(parameter, &ItemNew::GetName);
        case 9: return TitanModel::GetEquipType(parameter);
        case 10: return TitanModel::GetEquipPart(parameter);
        case 99: return NameIn<EffectManager>(parameter, &Effect::GetName);
        default: return std::to_string(parameter);
    }
}

// Returns whether soldiers of this type are being trained. Those who wait to be collected don't count.
bool IsTraining(int unitType) {
    return std::ranges::any_of(Model<JobModel>()->GetJobOperationByType(JobType::Training_Troop), [&](const auto& job) {
        const auto unit = ArmyManager::Instance()->GetDataByID(job->id);
        return job->TimeLeft() > 0 && job->subType == SubJobType::Training_Troop && unit &&
               unit->GetUnitType() == unitType;
    });
}

// Returns whether the player has soldiers at home and a free march for them.
bool IsMarchFree() {
    const auto world = Model<WorldItemModel>();
    const int marches = world->GetMarchTroopCount();
    return marches < Model<EffectModel>()->GetMaxMarchingQueue() && (marches == 0 || world->TotalSoldierCount > 0);
}

bool IsGathering() {
    const auto& marches = Model<WorldItemModel>()->GetRecords();
    return std::ranges::any_of(marches, [](const auto& march) { return march->march_type == Msg::MarchType::Collect; });
}

// Returns the level with which builders can begin now to bring this kind of building to its next level: that level, or
// one that it requires. Returns nothing if none can be begun, and a null row if the building has its highest level. If
// all builders are at work, only work that can be finished at once for free counts.
std::optional<Ref<Ovren::GDS::BuildingLevel>> FindWork(int type) {
    const auto buildings = Model<BuildingInfoModel>();
    const auto row = buildings->GetBuildingDataForType(type);
    const int next = OvrenUtils::GetBuldingLevelIdForBuildType(type, (row ? row->GetLevel() : 0) + 1);
    const auto work = BuildingLevelManager::Instance()->GetDataByID(next);
    if (!work) return work;
    if (BuildingUpgradeUI::FindPreBuildJob(next)) return std::nullopt;
    if (type == BuildType::Ship && !buildings->CheckShipCanUpdrade()) return std::nullopt;  // a milestone comes first
    auto missing = BuildingInfoModel::GetPreConditionsForLevelId(next);
    std::erase_if(missing, [&](int level) { return buildings->CanUpgradeForCondition({level}, {}); });
    for (const int level : missing)
        if (auto first = FindWork(BuildingLevelManager::Instance()->GetDataByID(level)->GetType())) return first;
    if (!missing.empty()) return std::nullopt;
    const int seconds = Model<EffectModel>()->GetBuildTime(work->GetCostTime_S());
    const bool isFree = seconds <= buildings->GetFreeSpeedUpTime() || FindBuildQueue(seconds) == BuildQueue::Free;
    return isFree ? std::optional(work) : std::nullopt;
}

// Returns whether the hero whose shards are this item hasn't joined yet. If the gift of the second day brings the hero
// now, that doesn't count: the player is about to collect it.
bool IsHeroStillAway(int shards) {
    const auto heroes = Model<HeroModel>();
    const auto isHere = [&](const auto& hero) { return hero.second->gdsHero->GetHeroFragment() == shards; };
    if (std::ranges::any_of(heroes->GetOwnHeroDatas(), isHere)) return false;
    const auto gift = heroes->SecDayReardInfo();
    const auto& brings = ServerConfigManager::Instance()->GetSecondDayLandingAward();
    return !gift || gift->got || gift->lefttime > 0 ||
           std::ranges::none_of(brings, [&](const auto& item) { return item.at(0) == shards; });
}

Ref<Ovren::GDS::ExpeditionMission> NextMission() {
    return ExpeditionMissionManager::Instance()->GetDataByID(Model<ChapterModel>()->GetCurrentExpeditionId());
}

bool CanAffordMission() {
    const auto next = NextMission();
    const auto& strength = Model<PlayerInfoModel>()->GetStrengthData();
    return !next || !strength || strength->curStrength >= next->GetCostStrength();
}

// Returns whether the player can call for a hero with a ticket or for free.
bool CanCall() {
    const auto has = [](int ticket) { return Model<BagModel>()->GetBagInfoForId(ticket)->count > 0; };
    return Model<HeroModel>()->IsCanDrawCardTips() || has(ItemId::Ticket) || has(ItemId::GoldenTicket);
}

// Returns whether the main ship is large enough for the titan's hangar. Opening the hangar wakes the titan.
bool CanTitanWake() {
    const auto hangar = BuildingInfoModel::GetBuildingTypeForId(BuildType::Assembly);
    return Model<BuildingInfoModel>()->GetShipLevel() >= hangar->GetUnlockLV();
}

// The first mission in which the titan can fight is hardly won without him.
bool IsTitanMissing() {
    const auto next = NextMission();
    return next && next->GetTitanInBattle() && !CanTitanWake();
}

// Returns whether even the best three heroes and the titan would hardly win the next mission. The story leads through
// the missions of the first evening anyway.
bool IsTeamTooWeak() {
    constexpr int kLastOfEvening = 202, kHopeful = 90;  // the latter: per cent of the recommended power
    const auto next = NextMission();
    if (!next || next->GetID() <= kLastOfEvening) return false;
    const int64_t power =
        ChapterChooseHero::PowerOfBestTeam() + (next->GetTitanInBattle() ? Model<TitanModel>()->GetTitanPower() : 0);
    return power * 100 < int64_t{next->GetNeedPower()} * kHopeful;
}

// Returns whether this mission needs a higher level of the main ship.
bool IsShipTooSmall(int missionId) {
    const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(missionId);
    return mission && Model<BuildingInfoModel>()->GetShipLevel() < mission->GetNeedCityLevel();
}

// Returns whether the player may attack a boss of this level.
bool CanFaceBoss(int level) {
    const auto boss = BossManager::Instance()->GetDataByID(level);
    return boss && Model<PlayerInfoModel>()->GetPlayerInfo()->monsterLv >= boss->GetMonsterLv();
}

// Returns whether the player has to grow before this mission.
bool IsMissionTooHard(int missionId) {
    return IsTitanMissing() || (IsRematch(missionId) ? IsShipTooSmall(missionId) : IsTeamTooWeak());
}

// Returns whether the goal has to wait for the second day, because it takes an army or many supplies, or because the
// evening has brought enough battles. Players who are still awake after the good night get one more mission. The
// research for the night begins before the good night.
bool IsForTomorrow(const TaskGoal& goal) {
    using namespace TaskKindId;
    constexpr int kLastOfEvening = 205, kLastForTheAwake = 208, kLargestHusk = 6;
    const int kind = goal.kind, first = goal.parameters.at(0);
    const auto player = Model<PlayerInfoModel>();
    if (!player->IsHaveGuide(GuideId::Sunrise) || !Model<HeroModel>()->IsFirstDay()) return false;
    const bool isAwake = player->IsHaveGuide(GuideId::GoodNight);
    if (kind == WinMission) return first > (isAwake ? kLastForTheAwake : kLastOfEvening);
    if (kind == BeatMonsters) return first > kLargestHusk;
    return kind == Gather || kind == BeatBosses || (kind == Research && isAwake);
}

// Returns the job in the highest building of this type, or nothing.
Ref<JobOperation> JobIn(int building) {
    return Model<JobModel>()->GetJobOperationByBlockId(Model<BuildingInfoModel>()->GetBlockIdByType(building));
}

// Returns whether the laboratory works on the technology that the goal asks for.
bool IsInLaboratory(const TaskGoal& goal) {
    const auto research = JobIn(BuildType::Library);
    return research && goal.kind == TaskKindId::Research && research->id == goal.parameters.at(0);
}

// Returns whether the player can do nothing for this goal now, for example because the upgrade that it demands is
// already running. Then the main screen prefers to show another task.
bool MustWait(const TaskGoal& goal) {
    if (goal.parameters.empty()) return false;
    const int kind = goal.kind, subject = goal.parameters[0];
    const auto isAnyOf = [kind](std::initializer_list<int> kinds) { return std::ranges::count(kinds, kind) > 0; };
    using namespace TaskKindId;
    if (kind == LogIn || IsForTomorrow(goal)) return true;  // only days help
    if (kind == Gather && IsGathering()) return true;
    if (kind == BeatBosses && !CanFaceBoss(subject)) return true;
    if (isAnyOf({Gather, BeatMonsters, BeatBosses, BeatWithOneType, Scout, FightInRally, Reinforce}))
        return !IsMarchFree();
    // Heroes learn from battle notes, which other tasks bring. A promotion takes none.
    if (kind == TeachHeroes) {
        const int level = goal.parameters.back();
        return !FindPupil(level) && !Model<HeroModel>()->FindForPromotion(level);
    }
    // Expeditions take hours. Meanwhile there may be none to begin, and no reward to collect.
    if (kind == Explore)
        return Model<HeroModel>()->IsShowCanHeroArchaeology() == 0 && !Model<HeroModel>()->CanFindOthersForFree();
    if (kind == HoldOffices) return !Model<HeroModel>()->IsShowCanAppointTips();
    if (kind == WinWithHero && IsHeroStillAway(subject)) return true;
    if (kind == WinMission && IsMissionTooHard(subject)) return true;
    if (isAnyOf({WinMission, WinAnyMissions, WinWithHero, WinWithoutTitan, WinInPairs, WinAllStars, WinAsCombo}))
        return !CanAffordMission();
    if (kind == Recruit) return !CanCall();
    if (kind == Heal) return !Model<TroopModel>()->IsHaveWoundedTroop();
    if (kind == MeetPeople) return !Model<RandomEventModel>()->IsWaiting();
    if (kind == FindTitanGear) return !CanTitanWake();
    if (kind == Train || kind == Muster) return IsTraining(subject);
    if (kind == Upgrade || kind == Build) return !FindWork(subject);
    if (kind == RaiseEffect) return !FindWork(BuildType::Monastery);
    if (kind == TrainAny) {
        const auto training = JobIn(BuildType::Assault);
        return training && training->TimeLeft() > 0;
    }
    return IsInLaboratory(goal) || (kind == ResearchAny && JobIn(BuildType::Library));
}

bool MustWait(const Msg::TaskInfo& task) {
    const auto row = MainTaskManager::Instance()->GetDataByID(task.TaskId);
    return row && MustWait(TaskGoal(*row));
}

// Returns the running work on the building that the task wants to grow; nothing if there is none.
Ref<JobOperation> FindJobFor(int taskId) {
    const auto row = MainTaskManager::Instance()->GetDataByID(taskId);
    if (!row || row->GetTaskTarget() != TaskKindId::Upgrade) return nullptr;
    const int block = Model<BuildingInfoModel>()->GetBlockIdByType(row->GetTaskTargetParameter().at(0));
    return Model<JobModel>()->GetJobOperationByBlockId(block);
}

// Returns the server time at which the player can go on with a task that must wait, if heroes or builders are busy
// until then; otherwise 0.
int64_t EndOfWait(const Msg::TaskInfo& task) {
    const auto row = MainTaskManager::Instance()->GetDataByID(task.TaskId);
    if (!row || !MustWait(task)) return 0;
    if (row->GetTaskTarget() == TaskKindId::Explore) return Model<HeroModel>()->NextReturn();
    const auto jobs = Model<JobModel>()->GetBuildJobOperations();
    if (row->GetTaskTarget() != TaskKindId::Upgrade || jobs.empty()) return 0;
    // The player can finish the last minutes of the task's own work for free.
    const auto own = FindJobFor(task.TaskId);
    const int free = Model<BuildingInfoModel>()->GetFreeSpeedUpTime();
    return std::ranges::min(
        jobs | std::views::transform([&](const auto& job) { return job->EndTime() - (job == own ? free : 0); }));
}

// Returns whether the task waits for work on its building that can be finished now, for free or with speed-ups. Players
// who have decided to save these aren't asked again until the rest of the work is free.
bool CanHurry(const TaskModel::Task& task) {
    const auto job = task->State == TaskState::Running ? FindJobFor(task->TaskId) : nullptr;
    if (!job) return false;
    const bool isFree = job->TimeLeft() <= Model<BuildingInfoModel>()->GetFreeSpeedUpTime();
    return isFree || (!job->isLeftToRun && TaskModel::CanSpeedUp(task->TaskId));
}

// Returns the mission that the task asks for; 0 if it asks for something else.
int MissionOf(const TaskModel::Task& task) {
    const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
    return row && row->GetTaskTarget() == TaskKindId::WinMission ? row->GetTaskTargetParameter().at(0) : 0;
}

// Returns whether the task asks for a later mission than the player's next one.
bool IsFarAhead(const TaskModel::Task& task) {
    return MissionOf(task) > Model<ChapterModel>()->GetCurrentExpeditionId();
}

// Returns whether the task is the first evening's last mission, for which the chapter's other tasks prepare.
bool IsFinale(const TaskModel::Task& task) {
    return task->State == TaskState::Running && MissionOf(task) > 0 &&
           MainTaskManager::Instance()->GetDataByID(task->TaskId)->GetRewardTrigger() == GuideId::Sunrise;
}

// Returns whether an idle crew of builders can begin now with what the task asks for, and the resources suffice for
// that. A task that is done counts, too, because the one after it may be for them.
bool IsForIdleBuilders(const TaskModel::Task& task) {
    const auto row = task ? MainTaskManager::Instance()->GetDataByID(task->TaskId) : nullptr;
    if (!row || FindBuildQueue(1) != BuildQueue::Free) return false;
    if (task->State != TaskState::Running) return task->State == TaskState::Done;
    if (row->GetTaskTarget() != TaskKindId::Upgrade && row->GetTaskTarget() != TaskKindId::Build) return false;
    const auto work = FindWork(row->GetTaskTargetParameter().at(0));
    return work && *work && Model<BuildingInfoModel>()->CanUpgradeForCondition({}, (*work)->GetCostRSS());
}

// Returns whether the player can complete the task today. Some tasks count actions of a week or more.
bool IsForToday(const Msg::TaskInfo& task) {
    const auto row = MainTaskManager::Instance()->GetDataByID(task.TaskId);
    if (!row || task.State != TaskState::Running) return false;
    const TaskGoal goal(*row);
    const int left = goal.Amount() - task.Value;
    switch (goal.kind) {
        using namespace TaskKindId;
        case Recruit:
        case HelpAllies:
        case LogIn: return false;
        case Explore:
        case BeatBosses: return left <= 2;
        case BeatMonsters:
        case WinAnyMissions: return left <= 20;
        default: return true;
    }
}

// Returns whether the mines hold at least a quarter of the resource that the task still lacks.
bool IsHarvestReady(const DailyTaskEntity& task) {
    const TaskGoal goal(*task.dailyTask);
    const float harvest = Model<ResourceModel>()->GeResTotalProduct().at(goal.parameters.at(0));
    return 4 * harvest >= static_cast<float>(goal.Amount() - task.val);
}

bool IsForLargeCity(const DailyTaskEntity& task) {
    constexpr int kLargeShip = 18;
    return task.dailyTask->GetNeedCityLevel() >= kLargeShip;
}

void Sort(std::vector<TaskModel::Task>& tasks) {
    std::ranges::stable_sort(tasks, {}, [](const auto& task) { return std::pair(-task->State, task->TaskId); });
}

// Returns whether this side task has to wait for the good night or for the evening's last missions: one husk is a
// change between two battles, but several keep the soldiers away for minutes, and the mission ends the evening.
bool IsForLateEvening(const TaskModel::Task& task) {
    constexpr int kQuietHours = 190;
    const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
    return MissionOf(task) == kQuietHours ||
           (row && row->GetTaskTarget() == TaskKindId::BeatMonsters && TaskGoal(*row).Amount() > 1);
}

// Returns whether the team should save its battle notes, which come a few at a time on the first evening, for one long
// lesson, because it doesn't need them for its next mission. A level that the hero can't reach that evening waits for
// another day.
bool IsShortLesson(const TaskModel::Task& task) {
    constexpr int kLongLesson = 5;  // levels
    const int level = TaskGoal(*MainTaskManager::Instance()->GetDataByID(task->TaskId)).parameters.back();
    const auto pupil = FindPupil(level);
    if (!pupil) return false;
    if (Model<HeroModel>()->IsFirstDay() && pupil->GetMaxLevel() < level) return true;
    return !IsTeamTooWeak() &&
           LevelWithAllNotes(*pupil) < std::min({level, pupil->level + kLongLesson, pupil->GetMaxLevel()});
}

bool IsDone(const TaskModel::Task& task) { return task && task->State == TaskState::Done; }

bool IsOpen(const TaskModel::Task& task) { return task && task->State >= TaskState::Running; }

// Returns whether the player can collect the task's reward or do something for the task now.
bool CanGoOn(const TaskModel::Task& task) { return IsDone(task) || (IsOpen(task) && !MustWait(*task)); }

// Returns whether the main screen may lead to the task now. While the player can still prepare for the finale, no task
// leads to it or to a mission behind it.
bool IsNext(const TaskModel::Task& task, const TaskModel::Task& finale) {
    return CanGoOn(task) && !(finale && !IsDone(task) && MissionOf(task) >= MissionOf(finale));
}

bool IsOfKind(const TaskModel::Task& task, std::initializer_list<int> kinds) {
    const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
    return row && std::ranges::count(kinds, row->GetTaskTarget()) > 0;
}

void Send(std::initializer_list<EventName> events) {
    for (const EventName event : events) OvrenEventManager::SendMessage(event);
}

}  // namespace

bool DailyTaskEntity::IsFight() const { return dailyTask->GetOrder() == 0; }

void TaskModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&TaskModel::ReceiveMainTaskData);
    RegisterWebSocketHandler(&TaskModel::ReceiveDailyTaskDatas);
    RegisterWebSocketHandler(&TaskModel::ReceiveStoryTaskDatas);
    RegisterWebSocketHandler(&TaskModel::ReceiveShipGrowthGotDatas);
    MainUiButton::SetCounter(MainButtonType::Task,
                             {this, [this] { return CityEntry::IsQuiet() ? 0 : GetTaskRedTip(); }});
    MainUiButton::SetAction(MainButtonType::StoryTak, {this, &TaskModel::OpenStorTask});
}

// ---- Updates from the server

void TaskModel::ReceiveMainTaskData(const Msg::MainTasks& push) {
    const Task before = std::exchange(mainTaskInfo, nullptr);
    branchList.clear();
    for (const auto& task : push.Tasks) {
        const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
        if (row && row->GetIsRecommend())
            mainTaskInfo = task;
        else if (row)
            branchList.push_back(task);
    }
    Sort(branchList);
    NotifyUI();
    Send({EventName::Refresh_MainTask, EventName::Refresh_CityTask, EventName::Refresh_UnGetRewards});
    if (before) StartGuideType();
}

void TaskModel::ReceiveDailyTaskDatas(const Msg::DailyTasks& push) {
    currentScore = push.Score;
    getRewardIds = push.ScoreRewardIds;
    if (std::exchange(nextRefreshTime, push.NextSec) != push.NextSec) {  // a plan lasts until midnight
        plannedTask_ = 0;
        isFightPlanned_ = false;
    }
    dailyTaskList.clear();
    for (const auto& task : push.Tasks)
        if (const auto row = DailyTaskManager::Instance()->GetDataByID(task->TaskId))
            dailyTaskList.push_back(
                MakeRef(DailyTaskEntity{.val = task->Value, .state = task->State, .dailyTask = row}));
    std::ranges::stable_sort(dailyTaskList, {},
                             [](const auto& task) { return std::pair(-task->state, task->dailyTask->GetOrder()); });
    NotifyUI();
    Send({EventName::Refresh_DailyTask, EventName::Refresh_UnGetRewards});
}

void TaskModel::ReceiveStoryTaskDatas(const Msg::StoryTasks& push) {
    getChapterReward = push.ChapterRewardGot;
    currentChapter = push.Chapter;
    isLevelOpen = push.IsLevelOpen;
    KeepAnnouncement();
    storyTaskList = push.Tasks;
    SortStory();
    NotifyUI();
    Send({EventName::Refresh_StoryTask, EventName::Refresh_CityTask, EventName::Refresh_UnGetRewards});
}

void TaskModel::ReceiveShipGrowthGotDatas(const Msg::GrowthRoadInfo& push) {
    ShipGrowthGotIDs = push.gotIds;
    NotifyUI();
    Send({EventName::ShipGrowthRefresh});
}

bool TaskModel::CheckGrowthRedPoint() const {
    for (const auto& [id, step] : WarshipGrowthRewardManager::Instance()->GetAllDataDict()) {
        if (step->GetLevel() > Model<BuildingInfoModel>()->GetShipLevel()) break;
        if (CheckGrowthRedPointById(id)) return true;
    }
    return false;
}

bool TaskModel::CheckGrowthRedPointById(int id) const {
    return Model<BuildingInfoModel>()->GetShipLevel() >= id && std::ranges::count(ShipGrowthGotIDs, id) == 0;
}

void TaskModel::GetShipGrowthReward(int id) {
    SendOrder(Msg::GetGrowthRoadReward{.Id = id},
              [] { OvrenEventManager::SendMessage(EventName::ShipGrowthGetReward); });
}

// Starts the guides that the tables attach to completed tasks. If the main screen is on top, the first guide starts
// now; the others are queued until the main screen is free. Each guide starts only once, because otherwise it would
// interrupt the player again and again while the task's reward waits.
void TaskModel::StartGuideType() {
    const auto player = Model<PlayerInfoModel>();
    if (player->GetFTE()) return;  // during the tutorial, nothing else may be shown
    std::vector<TaskParameterEntity> guides;
    std::vector<Task> tasks = {mainTaskInfo};
    tasks.insert(tasks.end(), branchList.begin(), branchList.end());
    for (const Task& task : tasks) {
        const auto row = IsDone(task) ? MainTaskManager::Instance()->GetDataByID(task->TaskId) : nullptr;
        const auto guide = row ? GuideTypeManager::Instance()->GetDataByID(row->GetCompleteTrigger()) : nullptr;
        if (!guide || guide->GetStepGroup().empty() || !player->IsDoGuide(guide->GetId())) continue;
        if (!guidedTasks_.insert(task->TaskId).second) continue;
        guides.push_back({.guideTypeId = guide->GetId(),
                          .id = task->TaskId,
                          .type = guide->GetStepGroup()[0],
                          .val = row->GetTaskTargetParameter()});
    }
    if (guides.empty()) return;
    for (size_t i = 1; i < guides.size(); ++i) player->AddGuideToStack(guides[i]);
    if (!UIManager::CurrentUI()) return player->AddGuideToStack(guides[0]);
    OvrenTaskManager::Instance()->StarGuideTask(guides[0].val, guides[0].type, guides[0].id);
}

// ---- The task for the main screen: the story's, as long as the player can do something for it

std::optional<CityTaskTipsEntity> TaskModel::GetCityTaskTips() const {
    if (auto hunt = FindFirstHunt()) return hunt;
    if (auto plan = FindPlan()) return plan;
    const Task finale = FindFinaleAhead();
    if (auto next = FindStoryStep(finale)) {
        const Task mission = FindMissionBefore(next->taskId);
        return mission ? BesideStory(mission) : next;
    }
    if (!storyTaskList.empty() && std::ranges::none_of(storyTaskList, IsOpen) && !getChapterReward)
        return CityTaskTipsEntity{storyTaskList[0]->TaskId, currentChapter, storyTaskList[0]->State, true};
    if (auto side = FindSideStep(finale)) return side;
    if (finale && CanGoOn(finale)) return OfStory(finale);
    const bool isAwake =
        Model<PlayerInfoModel>()->IsHaveGuide(GuideId::GoodNight) && currentChapter < kFirstChapterOfDays;
    if (const auto pastime = isAwake ? FindPastime() : FindFight())
        return CityTaskTipsEntity{.state = pastime->state, .value = pastime->val, .ofToday = pastime};
    // Nerin says good night once these missions are won, too. Until then, the player would only see a countdown.
    if (const auto mission = isAwake || IsEveningOver() ? FindLateMission() : std::nullopt) return mission;
    const auto isKnown = [](const Task& task) {
        if (!IsOpen(task) || IsHeroAwaited(*task)) return false;
        const auto row = MainTaskManager::Instance()->GetDataByID(task->TaskId);
        return !row || !IsInLaboratory(TaskGoal(*row));
    };
    if (const auto next = std::ranges::find_if(storyTaskList, isKnown); next != storyTaskList.end()) {
        auto task = OfStory(*next);
        task.waitsUntil = EndOfWait(**next);
        return task;
    }
    return IsOpen(mainTaskInfo) ? std::optional(BesideStory(mainTaskInfo)) : std::nullopt;
}

// Returns the task of the player's first hunt while the march is about to reach the husk and while it fights, so that
// no other task leads the player away from the fight on the map.
std::optional<CityTaskTipsEntity> TaskModel::FindFirstHunt() const {
    constexpr int kFirstChapter = 1, kSoon = 20;  // the latter in seconds
    if (currentChapter != kFirstChapter) return {};
    for (const Task& task : storyTaskList) {
        const auto march = task->State == TaskState::Running ? FindFightUnderWay(task->TaskId) : nullptr;
        const int64_t left = march ? march->endTime - OvrenUtils::GetCurrentSeverTime() : 0;
        if (left <= 0 || left > kSoon || march->march_state == Msg::MarchState::Return) continue;
        auto hunt = OfStory(task);
        hunt.waitsUntil = march->endTime;
        return hunt;
    }
    return {};
}

CityTaskTipsEntity TaskModel::OfStory(const Task& task) const {
    return {task->TaskId, currentChapter, task->State, false, task->Value};
}

CityTaskTipsEntity TaskModel::BesideStory(const Task& task) {
    return {task->TaskId, -1, task->State, false, task->Value};
}

// Returns the first evening's last mission while other tasks of the story can still prepare for it; otherwise nothing.
TaskModel::Task TaskModel::FindFinaleAhead() const {
    const auto finale = std::ranges::find_if(storyTaskList, IsFinale);
    return finale == storyTaskList.end() || finale == std::ranges::find_if(storyTaskList, IsOpen) ? nullptr : *finale;
}

// If the story's task asks for a mission, returns a side task that comes first: one for an earlier mission, whose
// reward waits, or one for the player's next mission if the story asks for a later one. Otherwise returns nothing.
TaskModel::Task TaskModel::FindMissionBefore(int storyTask) const {
    const auto goal = std::ranges::find(storyTaskList, storyTask, &Msg::TaskInfo::TaskId);
    if (goal == storyTaskList.end() || IsDone(*goal) || MissionOf(*goal) == 0) return nullptr;
    const auto before = std::ranges::find_if(branchList, [&](const Task& task) {
        return MissionOf(task) > 0 && (IsDone(task) || (IsOpen(task) && IsFarAhead(*goal) && !IsFarAhead(task)));
    });
    return before == branchList.end() ? nullptr : *before;
}

// Returns a task of the story whose work can be finished now. Work for a task behind the finale can wait for the night.
TaskModel::Task TaskModel::FindSlowWork() const {
    const auto finale = std::ranges::find_if(storyTaskList, IsFinale);
    const auto slow = std::find_if(storyTaskList.begin(), finale, CanHurry);
    return slow == finale ? nullptr : *slow;
}

// Returns the task of the story for which the player can do something now, or work for idle builders that comes before
// it. Returns nothing if the whole story has to wait.
std::optional<CityTaskTipsEntity> TaskModel::FindStoryStep(const Task& finale) const {
    const auto isNext = [&](const Task& task) {
        const bool isLesson = !IsDone(task) && IsOfKind(task, {TaskKindId::TeachHeroes});
        return IsNext(task, finale) && !(isLesson && IsEveningOver() && IsShortLesson(task));
    };
    const auto next = std::ranges::find_if(storyTaskList, isNext);
    if (next == storyTaskList.end()) return {};
    // In the first chapters, upgrades take minutes. Later, idle builders get work first, unless a reward waits or a
    // hero who has just joined. In the third chapter, the ship's next level wakes the titan, so the player's speed-ups
    // finish its work before the missions go on. Then the titan's first battle follows at once.
    const bool isForTitan = currentChapter == kLongWork && Model<TitanModel>()->TitanIsOpen() && MissionOf(*next) > 0;
    if (currentChapter < kLongWork || IsDone(*next) || isForTitan || IsOfKind(*next, {TaskKindId::WinWithHero}))
        return OfStory(*next);
    // If only slow work still keeps the player from the finale, speed-ups finish it before anything else is begun.
    if (finale && next > std::ranges::find(storyTaskList, finale))
        if (const Task last = FindSlowWork()) return OfStory(last);
    const auto isWork = [this](const Task& task) {
        return IsForIdleBuilders(task) || (currentChapter == kLongWork && CanHurry(task));
    };
    if (const auto work = std::ranges::find_if(storyTaskList, isWork); work != storyTaskList.end())
        return OfStory(*work);
    if (IsForIdleBuilders(mainTaskInfo)) return BesideStory(mainTaskInfo);
    const Task side = FindSideWork();
    return side ? BesideStory(side) : OfStory(*next);
}

// Returns a side task with work for the second crew, if the first one is busy and the resources suffice. Only for the
// chapters of the first days: later, the main task always has work for both.
TaskModel::Task TaskModel::FindSideWork() const {
    if (currentChapter < kLongWork || currentChapter >= kFirstChapterOfDays ||
        Model<JobModel>()->GetBuildJobOperations().empty() || FindBuildQueue(1) != BuildQueue::Free)
        return nullptr;
    const auto work = FindWork(BuildType::Monastery);
    if (!work || !*work || !Model<BuildingInfoModel>()->CanUpgradeForCondition({}, (*work)->GetCostRSS()))
        return nullptr;
    const auto isWork = [](const Task& task) {
        const TaskGoal goal(*MainTaskManager::Instance()->GetDataByID(task->TaskId));
        return task->State == TaskState::Running &&
               (goal.kind == TaskKindId::RaiseEffect ||
                (goal.kind == TaskKindId::Upgrade && goal.parameters.at(0) == BuildType::Monastery));
    };
    const auto side = std::ranges::find_if(branchList, isWork);
    return side == branchList.end() ? nullptr : *side;
}

// Returns what the main screen shows while the story's tasks have to wait, for example for an expedition: the main
// task. If that has to wait, too, it is work that speed-ups can finish, or a side task for which the player can do
// something. Two other tasks follow each battle, and then the next mission comes first. Hunts come last, because one
// hunt is like the next.
std::optional<CityTaskTipsEntity> TaskModel::FindSideStep(const Task& finale) const {
    const Task slow = FindSlowWork();
    const bool isUrgent = slow && !IsDone(mainTaskInfo) && (currentChapter == kLongWork || finale);
    if (CanGoOn(mainTaskInfo) && !isUrgent) return BesideStory(mainTaskInfo);
    if (slow) return OfStory(slow);
    using namespace TaskKindId;
    const auto isWon = [](const Task& task) { return IsDone(task) && IsOfKind(task, {WinMission}); };
    if (const auto won = std::ranges::find_if(branchList, isWon); won != branchList.end()) return BesideStory(*won);
    if (const Task work = FindSideWork()) return BesideStory(work);
    if (currentChapter < 1) return {};
    constexpr int kBetweenMissions = 2;
    std::vector kinds{TeachHeroes, Recruit, ResearchAny, RaiseEffect, TrainAny, WinMission, BeatMonsters, Upgrade};
    if (stepsSinceMission_ >= kBetweenMissions) kinds.insert(kinds.begin(), WinMission);
    for (const int kind : kinds) {
        // After the first chapters, players save their tickets for contests.
        if (kind == Recruit &&
            (currentChapter >= kFirstChapterOfDays || GachaModel::GetBestPool() != GachaModel::Golden))
            continue;
        if ((kind == BeatMonsters || kind == Upgrade) && currentChapter >= kFirstChapterOfDays) continue;
        // Players save their tickets for the next new hero if the task asks for many more calls.
        const auto isFar = [&](const Task& task) {
            constexpr int kFewCalls = 10;
            return kind == Recruit &&
                   TaskGoal(*MainTaskManager::Instance()->GetDataByID(task->TaskId)).Amount() - task->Value > kFewCalls;
        };
        const auto isPastime = [&](const Task& task) {
            return IsOfKind(task, {kind}) && IsNext(task, finale) && !IsFarAhead(task) && !isFar(task) &&
                   !(kind == TeachHeroes && currentChapter < kFirstChapterOfDays && IsShortLesson(task)) &&
                   !(kind == Upgrade && !IsDone(task) && !IsForIdleBuilders(task)) &&
                   !(IsEveningOver() && IsForLateEvening(task));
        };
        if (const auto side = std::ranges::find_if(branchList, isPastime); side != branchList.end())
            return BesideStory(*side);
    }
    return {};
}

void TaskModel::CountStep(const Ovren::GDS::MainTask& task) {
    stepsSinceMission_ = task.GetTaskTarget() == TaskKindId::WinMission ? 0 : stepsSinceMission_ + 1;
}

bool TaskModel::IsEveningOver() const {
    const auto player = Model<PlayerInfoModel>();
    return currentChapter > kChapterOfSunrise && player->IsHaveGuide(GuideId::Sunrise) &&
           !player->IsHaveGuide(GuideId::GoodNight) && Model<HeroModel>()->IsFirstDay();
}

// ---- Today's plan

// Returns the fight of the day if the player can fight it now, or has won it and can claim its reward.
Ref<DailyTaskEntity> TaskModel::FindFight() const {
    for (const auto& task : dailyTaskList) {
        if (!task->IsFight() || task->state < TaskState::Running) continue;
        if (task->state == TaskState::Done || !MustWait(TaskGoal(*task->dailyTask))) return task;
    }
    return nullptr;
}

// Returns a daily task for the time in which all other tasks have to wait: a completed one, or one for which the player
// can do something now.
Ref<DailyTaskEntity> TaskModel::FindPastime() const {
    const auto isPastime = [](const DailyTaskEntity& task) {
        using namespace TaskKindId;
        const int kind = task.dailyTask->GetTaskType();
        if (kind == Collect) return IsHarvestReady(task);
        return task.IsFight() || kind == Donate || kind == BeatMonsters || kind == Gather;
    };
    const auto isPossible = [&](const auto& task) {
        return task->state == TaskState::Done ||
               (task->state == TaskState::Running && isPastime(*task) && !MustWait(TaskGoal(*task->dailyTask)));
    };
    const auto found = std::ranges::find_if(dailyTaskList, isPossible);
    return found == dailyTaskList.end() ? nullptr : *found;
}

// Returns the task for one of the evening's last missions, if the team can win it now. The missions behind them are for
// the second day.
std::optional<CityTaskTipsEntity> TaskModel::FindLateMission() const {
    constexpr int kLastOfNight = 207;
    const auto isPossible = [](const Task& task) {
        const int mission = MissionOf(task);
        return task->State == TaskState::Running && mission > 0 && mission <= kLastOfNight && !IsFarAhead(task) &&
               !IsMissionTooHard(mission) && CanAffordMission();
    };
    if (const auto next = std::ranges::find_if(storyTaskList, isPossible); next != storyTaskList.end())
        return OfStory(*next);
    const auto side = std::ranges::find_if(branchList, isPossible);
    return side == branchList.end() ? std::nullopt : std::optional(BesideStory(*side));
}

TaskModel::Task TaskModel::FindLastWork() const {
    if (currentChapter < kFirstChapterOfDays || std::ranges::count_if(storyTaskList, IsOpen) != 1) return nullptr;
    const Task last = *std::ranges::find_if(storyTaskList, IsOpen);
    return last->State == TaskState::Running && IsOfKind(last, {TaskKindId::Upgrade}) ? last : nullptr;
}

// Returns today's goal for the main screen, until the player has completed it. In a large city, the other goals take
// days or weeks, so the fight of the day comes first there, unless builders can begin with the building that alone
// holds up the story. Rewards and new chapters of the story come before the plan.
std::optional<CityTaskTipsEntity> TaskModel::FindPlan() const {
    if (isLevelOpen || IsStoryTaskCanGetRewards() || (!storyTaskList.empty() && CanClaimChapter())) return {};
    const auto isPlanned = [this](const Task& task) {
        return task->TaskId == plannedTask_ && task->State == TaskState::Running && !MustWait(*task);
    };
    if (const auto plan = std::ranges::find_if(storyTaskList, isPlanned); plan != storyTaskList.end())
        return OfStory(*plan);
    if (mainTaskInfo && isPlanned(mainTaskInfo)) return BesideStory(mainTaskInfo);
    const auto fight = FindFight();
    if (!fight || !(isFightPlanned_ || IsForLargeCity(*fight))) return {};
    if (const auto work = FindLastWork(); work && !MustWait(*work)) return OfStory(work);
    return CityTaskTipsEntity{.state = fight->state, .value = fight->val, .ofToday = fight};
}

// Returns the mission of an event's task if it asks for the first victory over an enemy who is back; otherwise 0.
static int RematchIn(const Ovren::GDS::ActTask& task) {
    const auto& goal = task.GetParameter();
    const bool isRematch = task.GetTaskType() == TaskKindId::WinMission && IsRematch(goal.at(0)) && goal.at(1) == 1;
    return isRematch ? goal[0] : 0;
}

static std::string DescribeMission(int id) {
    return TaskModel::GetTaskDesc({TaskKindId::WinMission, {id, 1}}, "Task.1501.Once");
}

// Returns the texts of the missions that the team can win now, except one: the campaign's next one, then those against
// enemies who are back.
static std::vector<std::string> DescribeMissions(int except) {
    std::vector<std::string> missions;
    const auto next = NextMission();
    // The last mission of the campaign stays the current one after the victory.
    const bool isNew = next && Model<ChapterModel>()->CountStars(next->GetID()) == 0;
    if (isNew && next->GetID() != except && !IsTeamTooWeak() && !IsShipTooSmall(next->GetID()))
        missions.push_back(DescribeMission(next->GetID()));
    for (const auto& event : Model<ActivityModel>()->GetActivityInfosForType(ActivityType::OperatorTasks))
        for (const auto& task : event->Tasks) {
            const auto row = ActTaskManager::Instance()->GetDataByID(task->TaskId);
            if (const int rematch = row && task->State == TaskState::Running ? RematchIn(*row) : 0)
                missions.push_back(DescribeMission(rematch));
        }
    return missions;
}

std::string TaskModel::DescribeGoalOfWeek() const {
    for (const auto& event : Model<ActivityModel>()->GetActivityInfosForType(ActivityType::OperatorTasks)) {
        const auto first =
            event->Tasks.empty() ? nullptr : ActTaskManager::Instance()->GetDataByID(event->Tasks[0]->TaskId);
        if (!first) continue;
        Ref<Ovren::GDS::ActTask> last;
        for (const auto& [id, row] : ActTaskManager::Instance()->GetAllDataDict())
            if (row->GetActId() == event->id && row->GetGroupId() == first->GetGroupId() && RematchIn(*row) > 0 &&
                (!last || row->GetStartTime() >= last->GetStartTime()))
                last = row;
        const int64_t opens = last ? event->startTime + (last->GetStartTime() - 1) * ActivityModel::kDay : 0;
        const int64_t now = OvrenUtils::GetCurrentSeverTime();
        // If the fight is open, it is one of today's goals or won.
        if (opens <= now || opens > now + 6 * ActivityModel::kDay) continue;
        return Word("Notice.Plan.Fight", {DescribeMission(RematchIn(*last)), Word(WeekdayOf(opens))});
    }
    const auto chapter = PlotTaskManager::Instance()->GetDataByID(currentChapter);
    if (currentChapter < kFirstChapterOfDays || !chapter || IsGetRewardsStatus() != ChapterState::Running) return "";
    return Word("Notice.Plan.Chapter", {Word(chapter->GetName())});
}

std::string TaskModel::DescribeNextGoal() {
    plannedTask_ = 0;
    isFightPlanned_ = false;
    constexpr size_t kMostGoals = 3;
    std::vector<std::string> goals;
    const auto together = [&] { return fmt::format("{}", fmt::join(goals, "\n")); };
    const auto fight = FindFight();
    const int place = fight ? ChapterChooseHero::FindMissionForFight(TaskGoal(*fight->dailyTask)) : 0;
    if (fight && fight->state == TaskState::Running && IsForLargeCity(*fight)) {
        goals = DescribeMissions(place);
        goals.insert(goals.begin(), DescribeFight(*fight->dailyTask, place));
        goals.resize(std::min(goals.size(), kMostGoals));
        return together();
    }
    const auto shown = GetCityTaskTips();
    const auto text = [](const Msg::TaskInfo& task) {
        const auto row = MainTaskManager::Instance()->GetDataByID(task.TaskId);
        return GetTaskWithoutJoke(TaskGoal(*row), row->GetDescribe());
    };
    const auto add = [&](const Msg::TaskInfo& task) {
        if (goals.empty()) plannedTask_ = task.TaskId;
        if (goals.size() < kMostGoals) goals.push_back(text(task));
    };
    // If the night has completed the chapter, the goals are the first tasks of the next one.
    const auto chapter = PlotTaskManager::Instance()->GetDataByID(currentChapter + 1);
    if (IsGetRewardsStatus() == ChapterState::Done && chapter &&
        Model<BuildingInfoModel>()->GetShipLevel() >= chapter->GetCitylv()) {
        for (const int task : chapter->GetChapterTask()) add({.TaskId = task});
        return together();
    }
    std::vector<Task> tasks = storyTaskList;
    tasks.push_back(mainTaskInfo);
    std::ranges::stable_sort(tasks, {},
                             [&](const Task& task) { return !task || !shown || task->TaskId != shown->taskId; });
    for (const Task& task : tasks)
        if (task && IsForToday(*task) && !MustWait(*task)) add(*task);
    if (!goals.empty()) return together();
    if (fight && fight->state == TaskState::Running) {
        isFightPlanned_ = true;
        return DescribeFight(*fight->dailyTask, place);
    }
    const auto next = std::ranges::find_if(
        storyTaskList, [](const Task& task) { return task->State == TaskState::Running && !IsHeroAwaited(*task); });
    return next == storyTaskList.end() ? "" : text(**next);
}

std::string TaskModel::DescribeFight(const Ovren::GDS::DailyTask& fight, int mission) {
    const TaskGoal goal(fight);
    Values words = GetTaskDesc(goal.parameters, goal.kind);
    words.insert(words.begin(), Shown(mission, /*description=*/4));
    return Word(fmt::format("Task.{}.Place", goal.kind), words);
}

bool TaskModel::IsHeroAwaited(const Msg::TaskInfo& task) {
    const auto row = MainTaskManager::Instance()->GetDataByID(task.TaskId);
    return row && task.State == TaskState::Running && row->GetTaskTarget() == TaskKindId::WinWithHero &&
           Model<HeroModel>()->IsFirstDay() && IsHeroStillAway(row->GetTaskTargetParameter().at(0));
}

bool TaskModel::IsDebutOpen() const {
    constexpr int kNoLonger = 12;  // in later chapters, the story asks for victories with other heroes, too
    const auto gift = Model<HeroModel>()->SecDayReardInfo();
    if (!gift || Model<HeroModel>()->IsFirstDay() || CityEntry::HasComeWith(kNoLonger)) return false;
    const auto isDebut = [](int taskId) {
        const auto row = MainTaskManager::Instance()->GetDataByID(taskId);
        return row && row->GetTaskTarget() == TaskKindId::WinWithHero;
    };
    const auto isOpenDebut = [&](const Task& task) {
        return task->State == TaskState::Running && isDebut(task->TaskId);
    };
    if (!gift->got || std::ranges::any_of(storyTaskList, isOpenDebut)) return true;
    // After the first evening's last battle, the chapter ends by itself in the night. The next one begins with the
    // debut.
    const auto next = PlotTaskManager::Instance()->GetDataByID(currentChapter + 1);
    return Model<PlayerInfoModel>()->IsHaveGuide(GuideId::Sunrise) && next &&
           std::ranges::any_of(next->GetChapterTask(), isDebut);
}

Ref<Msg::MarchRecord> TaskModel::FindFightUnderWay(int taskId) {
    const auto row = MainTaskManager::Instance()->GetDataByID(taskId);
    const int kind = row ? row->GetTaskTarget() : 0;
    const auto world = Model<WorldItemModel>();
    if ((kind != TaskKindId::BeatMonsters && kind != TaskKindId::BeatBosses) ||
        world->GetMarchTroopCount() < Model<EffectModel>()->GetMaxMarchingQueue())
        return nullptr;
    const auto& marches = world->GetRecords();
    const auto fight = std::ranges::find_if(marches, [](const auto& march) {
        return march->march_type == Msg::MarchType::Battle && march->march_state != Msg::MarchState::Occupy;
    });
    return fight == marches.end() ? nullptr : *fight;
}

Ref<Ovren::GDS::BuildingLevel> TaskModel::FindWorkBefore(int buildingType) {
    const auto work = FindWork(buildingType);
    return work && *work && (*work)->GetType() != buildingType ? *work : nullptr;
}

bool TaskModel::CanSpeedUp(int taskId) {
    // After the first evening's last battle, the work is for the night.
    if (Model<PlayerInfoModel>()->IsHaveGuide(GuideId::Sunrise) && Model<HeroModel>()->IsFirstDay()) return false;
    const auto job = FindJobFor(taskId);
    const int64_t need = job ? job->TimeLeft() - Model<BuildingInfoModel>()->GetFreeSpeedUpTime() : 0;
    if (need <= 0) return false;
    const auto bag = Model<BagModel>();
    const auto speedUps = bag->SelectMethod(bag->GetQuickUseOffers(QuickUseId::SpeedUpBuilding), need);
    return BagModel::AllTimeForItemUse(speedUps) >= need;
}

void TaskModel::GetMainTaskReward(int taskId, List list, const Action& action) {
    Claim(taskId, list, action, {}, list == List::Story);
}

// Returns a completed main or side task whose reward the player gets together with that of `row`: the next one of its
// chain, or after a task of the story any. The player has done it while the story came first. A reward that is followed
// by a scene is claimed alone.
Ref<Ovren::GDS::MainTask> TaskModel::FindClaimWith(const Ovren::GDS::MainTask& row, bool isStory) const {
    const auto& following = row.GetNextTaskID();
    std::vector<Task> tasks = {mainTaskInfo};
    tasks.insert(tasks.end(), branchList.begin(), branchList.end());
    for (const Task& task : tasks) {
        if (!IsDone(task) || (!isStory && (following.empty() || task->TaskId != following[0]))) continue;
        const auto other = MainTaskManager::Instance()->GetDataByID(task->TaskId);
        if (other && other->GetRewardTrigger() == 0) return other;
    }
    return nullptr;
}

// Claims the task's reward, and those that the player gets with it. One popup shows them all, and those in `earlier`.
void TaskModel::Claim(int taskId, List list, const Action& action, const Rewards& earlier, bool isStory) {
    const auto row = MainTaskManager::Instance()->GetDataByID(taskId);
    if (!row) return;
    const auto orderFor = [](int task, List of) {
        return Msg::GetMainTaskReward{.TaskId = task, .TaskType = static_cast<int32_t>(of)};
    };
    const auto rewards = ItemInfoEntity::Joined(earlier, GetRewards(row->GetRewardShow()));
    const auto claimed = [=, this] {
        const auto next = row->GetRewardTrigger() == 0 ? FindClaimWith(*row, isStory) : nullptr;
        // After a second tap, the next reward may already have been claimed. Then each tap shows its own rewards.
        if (next && !IsAskedTwice(orderFor(next->GetID(), List::Main)) &&
            ItemInfoEntity::Joined(rewards, GetRewards(next->GetRewardShow())).size() <= ItemInfoEntity::kMostInPopup)
            return Claim(next->GetID(), List::Main, action, rewards, isStory);
        // As in the events of the city, a hero who joins is shown instead of the rewards.
        if (const int newcomer = HeroInfoController::FindHeroFor(rewards); newcomer > 0)
            HeroInfoController::CallAndWelcome(newcomer);
        else
            UIManager::OpenRewardsTips(
                rewards, [row] { OvrenTaskManager::Instance()->StartAfterRewardGuide(row); },
                /*isWait=*/row->GetRewardTrigger() > 0);
        action();
    };
    SendOrder(orderFor(taskId, list), claimed, [earlier] {
        if (!earlier.empty()) UIManager::OpenRewardsTips(earlier);
    });
}

// ---- Marks for rewards that can be claimed

bool TaskModel::IsGetRewardsForId(int boxId) const {
    return std::ranges::find(getRewardIds, boxId) != getRewardIds.end();
}

int TaskModel::CountFullBoxes() const {
    return static_cast<int>(std::ranges::count_if(DailyTaskBoxManager::Instance()->GetAllDataDict(), [&](auto& box) {
        return box.second->GetBoxScore() <= currentScore && !IsGetRewardsForId(box.first);
    }));
}

int TaskModel::CountRewardsOfDay() const {
    const auto tasks = std::ranges::count(dailyTaskList, int{TaskState::Done}, &DailyTaskEntity::state);
    return static_cast<int>(tasks) + CountFullBoxes();
}

void TaskModel::ClaimDay() {
    if (TellWithoutConnection()) return;  // shows one notice, not one for each request
    struct Claim {
        Rewards contents;
        int waiting = 0;  // number of tasks and chests whose response hasn't arrived
    };
    const auto claim = std::make_shared<Claim>();
    const auto finish = [claim] {
        if (--claim->waiting > 0 || claim->contents.empty()) return;
        // The popup has no room for the content of all chests, so the best things come first.
        std::ranges::stable_sort(claim->contents, std::greater(), [](const auto& item) {
            const auto row = ItemNewManager::Instance()->GetDataByID(item->id);
            return row ? row->GetQuality() : 0;
        });
        UIManager::OpenRewardsTips(claim->contents);
    };
    const auto take = [&](const RoutedRequest& request, const Rewards& rewards) {
        ++claim->waiting;
        const auto taken = [claim, finish, rewards] {
            claim->contents = ItemInfoEntity::Joined(claim->contents, rewards);
            finish();
        };
        SendOrder(request, taken, finish);
    };
    int score = currentScore;
    for (const auto& task : dailyTaskList) {
        if (task->state != TaskState::Done) continue;
        score += task->dailyTask->GetScore();
        take(Msg::GetDailyTaskReward{.TaskId = task->dailyTask->GetID()},
             ItemInfoEntity::OfPairs(task->dailyTask->GetRewardItem()));
    }
    bool opensLast = false;
    for (const auto& [id, box] : DailyTaskBoxManager::Instance()->GetAllDataDict()) {
        opensLast = box->GetBoxScore() <= score && !IsGetRewardsForId(id);
        if (opensLast) take(Msg::GetDailyScoreReward{.Id = id}, GetRewards(*box));
    }
    if (opensLast) Model<PlayerInfoModel>()->CheckRateNotice();  // as after a tap on the last chest
}

int TaskModel::GetTaskRedTip() const {
    const auto branches = std::ranges::count_if(branchList, IsDone);
    return static_cast<int>(IsDone(mainTaskInfo) + branches) + CountRewardsOfDay();
}

bool TaskModel::IsTaskDone(int taskId, const TaskGoal& goal) const {
    const auto isIt = [&](const Task& task) {
        const auto row = IsDone(task) ? MainTaskManager::Instance()->GetDataByID(taskId) : nullptr;
        return row && task->TaskId == taskId && TaskGoal(*row) == goal;
    };
    const auto isItToday = [&](const auto& task) {
        return task->state == TaskState::Done && task->dailyTask->GetID() == taskId &&
               TaskGoal(*task->dailyTask) == goal;
    };
    return isIt(mainTaskInfo) || std::ranges::any_of(branchList, isIt) || std::ranges::any_of(storyTaskList, isIt) ||
           std::ranges::any_of(dailyTaskList, isItToday);
}

bool TaskModel::IsMainTaskUngetRewards() const {
    return IsDone(mainTaskInfo) || std::ranges::any_of(branchList, IsDone);
}

bool TaskModel::IsDailyTaskUngetRewards() const { return CountRewardsOfDay() > 0; }

bool TaskModel::IsStoryTaskCanGetRewards() const { return std::ranges::any_of(storyTaskList, IsDone); }

// ---- Texts and rewards of tasks

Values TaskModel::GetTaskDesc(const std::vector<int32_t>& targetParameter, int taskTypeId) {
    const auto kind = TaskTypeNewManager::Instance()->GetDataByID(taskTypeId);
    Values shown;
    for (size_t i = 0; i < targetParameter.size(); ++i)
        shown.push_back(Shown(targetParameter[i],
                              kind && i < kind->GetDescriptionType().size() ? kind->GetDescriptionType()[i] : 0));
    return shown;
}

std::string TaskModel::GetTaskDesc(const TaskGoal& goal, const std::string& text) {
    return Word(text, GetTaskDesc(goal.parameters, goal.kind));
}

std::string TaskModel::GetTaskWithoutJoke(const TaskGoal& goal, const std::string& text) {
    const std::string description = GetTaskDesc(goal, text);
    return description.substr(0, description.find('\n'));
}

Ref<Sprite> TaskModel::GetTaskIcon(int taskTypeId) {
    return AssetManager::Instance()->LoadSpriteFromAtlas(fmt::format("task_{}", taskTypeId),
                                                         AssetManager::Atlas_EventIcon);
}

Ref<Sprite> TaskModel::GetEnemyIcon(const TaskGoal& goal) {
    if (goal.kind != TaskKindId::WinMission || goal.parameters.empty()) return nullptr;
    const auto mission = ExpeditionMissionManager::Instance()->GetDataByID(goal.parameters[0]);
    const auto enemies = mission ? Enemies::Of(*mission) : std::vector<UnitCellData>();
    // Missions of one chapter often have the same boss. So neighbouring missions show different enemies.
    return enemies.empty() ? nullptr : Enemies::IconOf(enemies[mission->GetID() % enemies.size()].id);
}

TaskModel::Rewards TaskModel::GetRewards(const Ovren::GDS::DailyTaskBox& box) {
    Rewards items;
    for (const auto& item : RewardRules::ItemsFor(box.GetBoxItem(), Model<BuildingInfoModel>()->GetShipLevel()))
        items.push_back(MakeRef<ItemInfoEntity>(item[0], item[1]));
    return items;
}

TaskModel::Rewards TaskModel::GetRewards(const std::vector<std::vector<int32_t>>& shown) {
    Rewards items;
    for (const auto& reward : shown)
        if (reward.size() > 2) items.push_back(MakeRef(ItemInfoEntity{.id = reward[1], .count = reward[2]}));
    return items;
}
