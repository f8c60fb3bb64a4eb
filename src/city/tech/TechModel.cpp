#include "city/tech/TechModel.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "msg/tech.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kMoreMarches = 3001;  // an effect

int LibraryBlock() { return Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::Library); }

}  // namespace

void TechModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&TechModel::ReceiveTechnologyInfo);
    RegisterWebSocketHandler(&TechModel::ReceiveTalentInfo);
    RegisterWebSocketHandler(&TechModel::ReceiveActiveSkillCdInfo);
    Model<JobModel>()->SetFinisher(JobType::Upgrading_Tech, {this, &TechModel::NotifyFinishUpgradingTech});
}

// ---- The running research is a job of the laboratory

void TechModel::ReceiveTechnologyInfo(const Ref<Msg::TechnologyInfo>& info) {
    const int before = CurrentStudyTechId(), block = LibraryBlock();
    const auto known = std::exchange(technology, info);
    if (known) TellProgress(*known);
    const auto jobs = Model<JobModel>();
    if (LibiaryTechManager::Instance()->GetDataByID(info->StudyTechId)) {
        jobs->AddJobOperation(MakeRef<JobOperation>(JobOperation{.blockId = block,
                                                                 .count = 1,
                                                                 .HelpId = info->helpId,
                                                                 .id = info->StudyTechId,
                                                                 .jobType = JobType::Upgrading_Tech,
                                                                 .needTime = info->StudyEndSec - info->studyStartSec,
                                                                 .preNeedTime = info->PreEndSec - info->studyStartSec,
                                                                 .starTime = info->studyStartSec}));
        OvrenEventManager::SendMessage(EventName::RefreshBuildTips, block);
    } else if (const auto job = jobs->GetJobOperationByBlockId(block); job && job->jobType == JobType::Upgrading_Tech) {
        jobs->RemoveJobOperationByBlockId(block);
        OvrenEventManager::SendMessage(EventName::RecycleTips, block);
    }
    OvrenEventManager::SendMessage(EventName::Refresh_TechItem, std::max(before, info->StudyTechId));
    OvrenEventManager::SendMessage(EventName::Refresh_MainUI_Timer);
    OvrenEventManager::SendMessage(EventName::Refresh_CityProgress);
    NotifyUI();
}

void TechModel::TellProgress(const Msg::TechnologyInfo& before) const {
    for (const auto& [id, level] : technology->TechnologyLvls) {
        const int32_t* old = before.TechnologyLvls.Find(id);
        const auto tech = LibiaryTechManager::Instance()->GetDataByID(id);
        if (tech && level > (old ? *old : 0))
            UIManager::ShowNoticeByLangueKey("Tips.Researched",
                                             {LocalizationMgr::GetTextForKey(tech->GetLibiaryTechName()), level});
    }
}

// Its time is up. What has been learned comes with the next push.
void TechModel::NotifyFinishUpgradingTech(const Ref<JobOperation>& job) {
    OvrenEventManager::SendMessage(EventName::RecycleTips, job->blockId);
    OvrenEventManager::SendMessage(EventName::Refresh_TechItem, job->id);
    OvrenEventManager::SendMessage(EventName::Refresh_CityProgress);
}

// ---- Getting done earlier

static bool CanAskAllies() {
    const auto alliance = Model<AllianceModel>();
    return alliance && alliance->IsJobCanCallHelp(LibraryBlock());
}

std::string TechModel::GetSpeedUpName() {
    const bool isFree = Model<JobModel>()->IsFreeJob(LibraryBlock());
    return LocalizationMgr::GetTextForKey(isFree ? "UI.Free" : CanAskAllies() ? "Btn.SendAllianceHelp" : "Btn.SpeedUp");
}

void TechModel::SpeedUpResearch() {
    if (Model<JobModel>()->IsFreeJob(LibraryBlock())) return InstantUpgradingTech();
    if (CanAskAllies()) return AllianceModel::AddAllianceHelp(LibraryBlock());
    UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {LibraryBlock()});
}

int TechModel::CurrentStudyTechId() const { return technology ? technology->StudyTechId : 0; }
int TechModel::CurrentStudyStudyEndSec() const { return technology ? technology->StudyEndSec : 0; }

// ---- Levels

int TechModel::GetCurrentTechLevelById(int id) const {
    const int32_t* level = technology ? technology->TechnologyLvls.Find(id) : nullptr;
    return level ? *level : 0;
}

int TechModel::GetMaxLevel(const Ovren::GDS::LibiaryTech& tech) {
    return static_cast<int>(tech.GetTechLockLevel().size());
}

int TechModel::GetLibraryLevel() {
    const auto library = Model<BuildingInfoModel>()->GetBuildingDataForType(BuildType::Library);
    return library ? library->GetLevel() : 0;
}

TechState TechModel::GetState(const Ovren::GDS::LibiaryTech& tech) const {
    const int level = GetCurrentTechLevelById(tech.GetID());
    if (CurrentStudyTechId() == tech.GetID()) return TechState::Running;
    if (level >= GetMaxLevel(tech)) return TechState::Complete;
    const bool isOpen = tech.GetTechLockLevel()[level] <= GetLibraryLevel() && IsStudied(tech.GetPreTech());
    if (isOpen) return TechState::Open;
    return level > 0 ? TechState::Learned : TechState::Locked;
}

// ---- Groups, and what to do next

std::vector<TechModel::Tech> TechModel::GetTeches(int group) {
    std::vector<Tech> teches;
    for (const auto& [id, tech] : LibiaryTechManager::Instance()->GetAllDataDict())
        if (tech->GetType() == group) teches.push_back(tech);
    return teches;
}

std::vector<TechModel::Tech> TechModel::GetCanUpgrade() const {
    std::vector<Tech> open;
    for (const auto& [id, tech] : LibiaryTechManager::Instance()->GetAllDataDict())
        if (IsGroupOpen(tech->GetType()) && GetState(*tech) == TechState::Open) open.push_back(tech);
    std::ranges::stable_sort(open, {}, [this](const Tech& tech) { return GetCurrentTechLevelById(tech->GetID()); });
    return open;
}

int TechModel::IsCanGetMoreQueueCount() const {
    for (const auto& [id, tech] : LibiaryTechManager::Instance()->GetAllDataDict())
        if (tech->GetEffectId() == kMoreMarches && GetCurrentTechLevelById(id) < 1) return id;
    return 0;
}

std::string TechModel::GetTechGroupName(int group) {
    static constexpr const char* kNames[] = {"Title.ResourceProduction",      "Title.MilitaryScienceTechnology",
                                             "Title.BaseDevelopment",         "Title.BaseDefense",
                                             "Title.HeroicScienceTechnology", "Title.AdvancedMilitary"};
    if (group < 1 || group > static_cast<int>(std::size(kNames))) return "";
    return LocalizationMgr::GetTextForKey(kNames[group - 1]);
}

bool TechModel::IsGroupOpen(int group) {
    const auto config = ServerConfigManager::Instance();
    const auto &closed = config->GetBuildingTechLock(), &levels = config->GetBuildingTechOpenLevel();
    const auto index = static_cast<size_t>(group - 1);
    return index < closed.size() && index < levels.size() && closed[index] != 1 && GetLibraryLevel() >= levels[index];
}

// ---- Requests

void TechModel::ResearchTech(int techId, bool usemoney, Action action) {
    AskServer(RouteName::Research, Msg::Research{.techId = techId, .useMoney = usemoney}, std::move(action));
}

void TechModel::CancelResearchTech(Action action) {
    AskServer(RouteName::CancelResearch, Msg::CancelResearch{}, std::move(action));
}

void TechModel::InstantUpgradingTech(Action action) {
    AskServer(RouteName::InstantFinishResearch, Msg::InstantFinishResearch{}, std::move(action));
}
