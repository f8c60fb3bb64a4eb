#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/screen/City.h"
#include "city/screen/CityEntry.h"
#include "city/screen/CityQueue.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "events/shop/VipModel.h"
#include "events/tasks/TaskModel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "rules/BuildType.h"
#include "rules/BuildingRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/RedTipShow.h"
#include "ui/windows/UIManager.h"

void City::ShowJobData() {
    ShowPlayer();
    Ref<JobOperation> first, second;
    for (const auto& job : Model<JobModel>()->GetBuildJobOperations()) (job->isVip ? second : first) = job;
    freeBuild->ShowJob(first);
    ShowSecondCrew(second);
    InitCanBuildJobNum();

    const auto studies = Model<JobModel>()->GetJobOperationByType(JobType::Upgrading_Tech);
    research->Owner().SetActive(IsLaboratoryOpen() && (!studies.empty() || !CityEntry::IsPlayerNew()));
    research->ShowJob(studies.empty() ? nullptr : studies.front());
}

// Returns whether the laboratory is unlocked. It exists from the beginning, but is locked until the main ship has
// grown.
bool City::IsLaboratoryOpen() {
    const auto buildings = Model<BuildingInfoModel>();
    return buildings->GetBuildCountForBuildType(BuildType::Library) > 0 &&
           buildings->GetUnlockStateByBuildType(BuildType::Library);
}

static bool IsSecondCrewHired() {
    return Model<BuildingInfoModel>()->GetSecondTeamTime() > OvrenUtils::GetCurrentSeverTime();
}

// Shows the second crew. It is available from a VIP level on, or as long as it is hired. A newcomer sees it only while
// the first crew works.
void City::ShowSecondCrew(const Ref<JobOperation>& job) {
    const int level = ServerConfigManager::Instance()->GetActivationSecondQueueLv();
    if (Model<VipModel>()->GetVipLevel() >= level) VipLevel = true;
    const bool isAvailable = job || VipLevel || IsSecondCrewHired();
    isAvailable ? payBuild->ShowJob(job) : payBuild->ShowLocked(Word("Crew.Locked"));
    payBuild->Owner().SetActive(!CityEntry::IsPlayerNew() || job || (isAvailable && freeBuild->IsBusy()));
}

// Shows how many buildings the player can place. The number is hidden while the first crew works, and during the story,
// whose tasks say what to build.
void City::InitCanBuildJobNum() {
    const auto tasks = Model<TaskModel>();
    const bool isFree = !freeBuild->IsBusy() && (!tasks || tasks->IsAllStoryTaskDone());
    buildJobGo->ShowTips(isFree ? Model<BuildingInfoModel>()->GetCreateBuildingNum() : 0);
}

// ---- Taps ----

void City::ClickBuildJob() {
    if (freeBuild->IsBusy())
        ClickJobBuildJobs(freeBuild->BlockId());
    else
        CheckBuildCanUpgrade();
}

void City::ClickVIPBuildJob() {
    if (payBuild->IsBusy())
        ClickJobBuildJobs(payBuild->BlockId());
    else if (VipLevel || IsSecondCrewHired())
        CheckBuildCanUpgrade();
    else
        UIManager::OpenMenuUI(UIName::UI_OpenVipBuildingQueue_win);
}

void City::ClickTechJob() {
    const int library = Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::Library);
    if (research->IsBusy()) return ClickJobBuildJobs(library);
    UIManager::OpenMenuUI(UIName::UI_TechlabResearching);
}

void City::ClickJobBuildJobs(int blockId) {
    const auto city = CityManager::GetInstance();
    const auto land = city ? city->GetMainPlainLandByBlockId(blockId) : nullptr;
    if (land) land->ClickBlockBuild();
}

// Leads to a free block, or else to the highest building that can be upgraded. If there is none, it leads to the main
// ship: the other buildings have to wait for it, and its window shows what it lacks. Once the ship is complete, it
// leads to the building that isn't.
void City::CheckBuildCanUpgrade() {
    const int block = Model<BuildingInfoModel>()->ChooseFreeBuildBlock();
    const auto city = CityManager::GetInstance();
    if (block < 1) {
        const auto buildings = Model<BuildingInfoModel>();
        const int next = buildings->GetNextGoal();
        UIManager::ShowNoticeByLangueKey(next > 0 ? "Tips.NoNewBuilding" : "Tips.CityComplete");
        const int nextBlock = buildings->GetBlockIdByType(BuildingRules::TypeOf(next));
        if (city && next > 0 && !Model<JobModel>()->GetJobOperationByBlockId(nextBlock)) city->GoToPreBuild(next);
        return;
    }
    if (city && !city->GetMainPlainLandByBlockId(block))
        OvrenDebug::LogError(fmt::format("{}is not a mainpland", block));
    ClickJobBuildJobs(block);
}
