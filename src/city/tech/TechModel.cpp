/*
 * Keeps the levels of the technologies and the running research as the server last sent them, and
 * derives from them what can be researched, the tree of a group and the ways to speed up.
 * ReceiveTechnologyInfo replaces the stored state and turns the running research into a job of the
 * laboratory through InitTrainList. Requests change no levels here: their callbacks only notify
 * the views and, after an instant finish, remove the job. The tree takes two steps: InitTechTree
 * builds it, and GetAllLibiaryTechesCurrentType copies it into the list that the functions with a
 * column index read.
 */
#include "city/tech/TechModel.h"

#include "alliance/members/AllianceModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/JobModel.h"
#include "city/screen/EffectModel.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/EffectId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

void TechModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&TechModel::ReceiveTechInfo);
    RegisterWebSocketHandler(&TechModel::ReceiveTechnologyInfo);
    RegisterWebSocketHandler(&TechModel::ReceiveTalentInfo);
    RegisterWebSocketHandler(&TechModel::ReceiveActiveSkillCdInfo);
    // When JobModel finishes a research job, only the job and the views are updated. The new level
    // arrives separately with the server's message.
    Model<JobModel>()->SetFinisher(JobType::Upgrading_Tech,
                                   [](const JobModel::Job& job) { NotifyFinishUpgradingTech(job->blockId, job->id); });
    // After a new login, plans whose changes are still kept here are handed to SaveTalentPages.
    OvrenEventManager::RegisterMessage(EventName::ReConnect_Login, this, &TechModel::SaveTalentPages);
}

void TechModel::ReceiveTechInfo(const Msg::TechInfo& info) { allBuff = info.techs; }

// ---- The running research is a job of the laboratory

// Stores the new levels and notifies the cells of all changed technologies. The timer and the answers may have notified
// them before the levels arrived.
void TechModel::ReceiveTechnologyInfo(const Ref<Msg::TechnologyInfo>& info) {
    // Holds the research that ran before and the one that runs now, since the cells of both change
    // even if no level does. Example: 7 goes from level 2 to 3 and 9 starts, so 7 and 9 are
    // notified, each once.
    std::set<int> changed{CurrentStudyTechId(), info->StudyTechId};
    for (const auto& [id, level] : info->TechnologyLvls) {
        const int before = GetCurrentTechLevelById(id);
        if (level != before) changed.insert(id);
        // The first message after the start has no older state to compare with, so it plays no
        // sound for levels the player already had.
        if (technology && level > before) AudioManager::PlayNews("research_finished");
    }
    // 0 stands for no research and isn't the id of a cell.
    changed.erase(0);
    // Must come after the loop, which compares with the old levels, and before InitTrainList and
    // the events, whose receivers read the new ones.
    technology = info;
    InitTrainList();
    for (const int id : changed) OvrenEventManager::SendMessage(EventName::Refresh_TechItem, id);
    OvrenEventManager::SendMessage(EventName::Refresh_MainUI_Timer);
}

// Needs `technology` to be set. Brings the laboratory's job in line with it: a running research
// adds a job, and without one a remaining research job is ended.
void TechModel::InitTrainList() const {
    const int block = GetLibraryBlock();
    if (LibiaryTechManager::Instance()->GetDataByID(technology->StudyTechId)) {
        const int start = technology->studyStartSec;
        Model<JobModel>()->AddJobOperation(MakeRef(JobOperation{.blockId = block,
                                                                .count = 1,
                                                                .HelpId = technology->helpId,
                                                                .id = technology->StudyTechId,
                                                                .jobType = JobType::Upgrading_Tech,
                                                                .needTime = technology->StudyEndSec - start,
                                                                .preNeedTime = technology->PreEndSec - start,
                                                                .starTime = start}));
        OvrenEventManager::SendMessage(EventName::Refresh_CityProgress);
        if (GetStudyTimeLeft() >= 1) OvrenEventManager::SendMessage(EventName::RefreshBuildTips, block);
    } else if (const auto job = GetLibraryJob(); job && job->jobType == JobType::Upgrading_Tech) {
        // The id comes from the job, because the server's data no longer names the finished
        // technology. Jobs of other types on the block are left alone.
        NotifyFinishUpgradingTech(job->blockId, job->id);
    } else if (block != -1) {
        OvrenDebug::Log(fmt::format("no job  in block :{}", block));
    }
}

void TechModel::NotifyFinishUpgradingTech(int blockId, int techid) {
    // The job is removed before the events are sent, so that receivers who ask for the
    // laboratory's job don't find the finished one.
    Model<JobModel>()->RemoveJobOperationByBlockId(blockId);
    OvrenEventManager::SendMessage(EventName::RecycleTips, blockId);
    OvrenEventManager::SendMessage(EventName::Refresh_TechItem, techid);
    OvrenEventManager::SendMessage(EventName::Refresh_CityProgress);
}

int TechModel::CurrentStudyTechId() const { return technology ? technology->StudyTechId : 0; }
int TechModel::CurrentStudyStudyEndSec() const { return technology ? technology->StudyEndSec : 0; }

int TechModel::GetStudyTimeLeft() const {
    if (CurrentStudyTechId() < 1) return 0;
    // Falls to 0 and below when the end has passed but the server hasn't yet sent the new state.
    // Callers therefore test for less than 1 and not for 0.
    return static_cast<int>(CurrentStudyStudyEndSec() - OvrenUtils::GetCurrentSeverTime());
}

int TechModel::GetNextLevelTime(const Ovren::GDS::LibiaryTech& tech) const {
    const auto& times = tech.GetResearchTime();
    const auto level = static_cast<size_t>(GetCurrentTechLevelById(tech.GetID()));
    // The current level is also the index of the next one: at level 2, times[2] is the time for
    // level 3. At the highest level there is no such entry, and the result is 0.
    return level < times.size() ? Model<EffectModel>()->GetResearchTime(times[level]) : 0;
}

// ---- Speeding up the running research

TechModel::SpeedUp TechModel::GetSpeedUp() const {
    const int left = GetStudyTimeLeft();
    // Both are checked, because the job can be gone while the server's data still names the
    // research, and SpeedUpResearch uses the job without testing it.
    if (left < 1 || !GetLibraryJob()) return SpeedUp::Nothing;
    // Free comes before the alliance's help. With 300 free seconds, 300 seconds left count as
    // free, and 301 don't.
    if (left - Model<BuildingInfoModel>()->GetFreeSpeedUpTime() < 1) return SpeedUp::Free;
    return Model<AllianceModel>()->IsJobCanCallHelp(GetLibraryBlock()) ? SpeedUp::Allies : SpeedUp::Items;
}

std::string TechModel::GetSpeedUpName() const {
    const SpeedUp way = GetSpeedUp();
    return Word(way == SpeedUp::Items ? "Btn.SpeedUp" : way == SpeedUp::Allies ? "Btn.SendAllianceHelp" : "UI.Free");
}

TechModel::SpeedUp TechModel::SpeedUpResearch() {
    // The way is determined once, before acting, so the returned value tells what was done even if
    // the action changes the state.
    const SpeedUp way = GetSpeedUp();
    const int block = GetLibraryBlock();
    if (way == SpeedUp::Free) InstantUpgradingTech(GetLibraryJob()->id, block);
    if (way == SpeedUp::Allies) AllianceModel::CallHelpForJob(block);
    if (way == SpeedUp::Items) UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {block});
    return way;
}

// ---- Levels

int TechModel::GetCurrentTechLevelById(int id) const {
    const int32_t* level = technology ? technology->TechnologyLvls.Find(id) : nullptr;
    return level ? *level : 0;
}

int TechModel::GetMaxLevel(const Ovren::GDS::LibiaryTech& tech) {
    // The table holds one required laboratory level for each level of the technology, so the
    // length of the list is the highest level.
    return static_cast<int>(tech.GetTechLockLevel().size());
}

int TechModel::GetLibraryBlock() { return Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::Library); }

int TechModel::GetLibraryLevel() {
    const auto library = Model<BuildingInfoModel>()->GetBuildingDataForType(BuildType::Library);
    return library ? library->GetLevel() : 0;
}

Ref<JobOperation> TechModel::GetLibraryJob() { return Model<JobModel>()->GetJobOperationByBlockId(GetLibraryBlock()); }

bool TechModel::IsResearchable(const Ovren::GDS::LibiaryTech& tech) const {
    const int level = GetCurrentTechLevelById(tech.GetID());
    // The first test protects the access to the list. With required levels {1, 3, 5} and a
    // technology at level 2, the laboratory must have level 5; at level 3 the list isn't read. One
    // level of the preceding technology is enough.
    return level < GetMaxLevel(tech) && tech.GetTechLockLevel()[level] <= GetLibraryLevel() &&
           (tech.GetPreTech() == 0 || GetCurrentTechLevelById(tech.GetPreTech()) > 0);
}

TechState TechModel::GetState(const Ovren::GDS::LibiaryTech& tech) const {
    const int level = GetCurrentTechLevelById(tech.GetID());
    // The order matters: a running technology usually also meets the conditions of IsResearchable,
    // so Running must be tested before Open. A research whose time is up no longer counts as
    // running.
    if (level >= GetMaxLevel(tech)) return TechState::Complete;
    if (CurrentStudyTechId() == tech.GetID() && GetStudyTimeLeft() > 0) return TechState::Running;
    if (IsResearchable(tech)) return TechState::Open;
    return level > 0 ? TechState::Learned : TechState::Locked;
}

bool TechModel::IsAllResearched() const {
    return std::ranges::all_of(LibiaryTechManager::Instance()->GetAllDataDict(),
                               [this](const auto& row) { return GetState(*row.second) == TechState::Complete; });
}

// ---- The tree of a group

void TechModel::InitTechTree(int type) {
    // `currentTeches` isn't touched here and keeps the columns of the former group until
    // GetAllLibiaryTechesCurrentType is called.
    Teches.clear();
    for (const auto& [id, tech] : LibiaryTechManager::Instance()->GetAllDataDict())
        if (tech->GetType() == type) Teches[tech->GetBibiaryLevel()].push_back(tech);
    SortColumns(Teches);
}

const TechModel::Tree<TechModel::Tech>& TechModel::GetAllLibiaryTechesCurrentType() {
    // Copies the columns into a vector, so that they can be reached by position and not only by
    // laboratory level. The returned reference shows the next group after another InitTechTree.
    currentTeches.assign(Teches.begin(), Teches.end());
    return Teches;
}

TechModel::Column<TechModel::Tech> TechModel::GetTechListByIndex(int index) const {
    // The cast turns a negative index into a huge number, so one comparison covers both ends.
    // Outside the tree the result is an empty column.
    return static_cast<size_t>(index) < currentTeches.size() ? currentTeches[index] : Column<Tech>();
}

std::vector<TechModel::Tech> TechModel::GetTechListByLevel(int level) const {
    const auto column = Teches.find(level);
    return column == Teches.end() ? std::vector<Tech>() : column->second;
}

bool TechModel::IsNextLibiaryOpen(int index) const {
    // IsResearchable is asked directly, because GetState reports a technology that is being
    // researched as Running. After the last column the list is empty, and the result is false.
    return std::ranges::any_of(GetTechListByIndex(index + 1).second, [this](const Tech& tech) {
        return GetState(*tech) == TechState::Complete || IsResearchable(*tech);
    });
}

std::string TechModel::GetTechGroupName(int group) {
    static constexpr const char* kNames[] = {"Title.ResourceProduction",      "Title.MilitaryScienceTechnology",
                                             "Title.BaseDevelopment",         "Title.BaseDefense",
                                             "Title.HeroicScienceTechnology", "Title.AdvancedMilitary"};
    // Groups count from 1: group 2 takes kNames[1]. Numbers outside the list give an empty name.
    return group < 1 || group > static_cast<int>(std::size(kNames)) ? "" : Word(kNames[group - 1]);
}

// ---- The next possible research

void TechModel::CalculationCanUpgrade() {
    ints.clear();
    for (const auto& [id, tech] : LibiaryTechManager::Instance()->GetAllDataDict())
        if (IsResearchable(*tech)) ints.push_back(id);
    // Stable, so technologies of equal level keep the order in which the table listed them. Levels
    // 2, 0 and 2 for ids 11, 12 and 13 give 12, 11, 13.
    std::ranges::stable_sort(ints, {}, [this](int id) { return GetCurrentTechLevelById(id); });
}

int TechModel::IsCanGetMoreQueueCount() const {
    std::set<std::pair<int, int>> missing;
    for (const auto& [id, tech] : LibiaryTechManager::Instance()->GetAllDataDict())
        if (tech->GetEffectId() == EffectId::MarchQueue && !tech->GetEffectValue().empty() &&
            GetCurrentTechLevelById(id) < 1)
            missing.emplace(tech->GetType(), id);
    // The set orders the pairs by group and then by id, so (1, 90) comes before (2, 40) and 90 is
    // returned. Whether that technology can be researched now isn't checked.
    return missing.empty() ? 0 : missing.begin()->second;
}

// ---- Requests

void TechModel::ResearchTech(int techId, bool usemoney, bool isFree) {
    const auto begun = [techId, usemoney] {
        if (!usemoney) AudioManager::PlayFrequent("building_Laboratory");  // otherwise it is finished already
        OvrenEventManager::SendMessage(EventName::Refresh_TechItem, techId);
        OvrenEventManager::SendMessage(EventName::Refresh_CityProgress);
    };
    SendOrder(Msg::Research{.techId = techId, .useMoney = usemoney}, begun, {}, isFree);
}

void TechModel::CancelResearchTech(Action action) const {
    // The id is copied when the request is made. By the time the callback runs, a message from the
    // server may have cleared the running research.
    const auto cancelled = [techId = CurrentStudyTechId(), action] {
        OvrenEventManager::SendMessage(EventName::Refresh_TechItem, techId);
        OvrenEventManager::SendMessage(EventName::Refresh_MainUI_Timer);
        OvrenEventManager::SendMessage(EventName::Refresh_CityProgress);
        action();
    };
    SendUnlessPending(Msg::CancelResearch{}, IfAgreed(cancelled), /*isBlock=*/false);
}

void TechModel::InstantUpgradingTech(int techId, int blockId, Action action) {
    // The request names no technology, so both ids serve only the callbacks. The caller's action
    // runs while the job still exists, and the job is removed after it. The other callback only
    // refreshes the cell and leaves the job in place.
    const Action finished{this, [=] {
                              action();
                              NotifyFinishUpgradingTech(blockId, techId);
                          }};
    SendOrder(Msg::InstantFinishResearch{}, finished,
              [techId] { OvrenEventManager::SendMessage(EventName::Refresh_TechItem, techId); });
}
