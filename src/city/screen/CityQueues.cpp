#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/screen/City.h"
#include "city/screen/CityQueue.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "events/shop/VipModel.h"
#include "events/tasks/TaskModel.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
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

    research->Owner().SetActive(IsLaboratoryOpen());
    const auto studies = Model<JobModel>()->GetJobOperationByType(JobType::Upgrading_Tech);
    research->ShowJob(studies.empty() ? nullptr : studies.front());
}

// It stands there from the beginning, but the main ship has to grow before it can be used.
bool City::IsLaboratoryOpen() {
    const auto buildings = Model<BuildingInfoModel>();
    return buildings->GetBuildCountForBuildType(BuildType::Library) > 0 &&
           buildings->GetUnlockStateByBuildType(BuildType::Library);
}

// It comes with a VIP level, or for as long as it has been hired.
void City::ShowSecondCrew(const Ref<JobOperation>& job) {
    const int level = ServerConfigManager::Instance()->GetActivationSecondQueueLv();
    if (Model<VipModel>()->GetVipLevel() >= level) VipLevel = true;
    const bool isHired = Model<BuildingInfoModel>()->GetSecondTeamTime() > OvrenUtils::GetCurrentSeverTime();
    job || VipLevel || isHired ? payBuild->ShowJob(job) : payBuild->ShowLocked(Word("UI.VIPLevel", {level}));
}

// While a story is told, it says what to build.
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
    else if (VipLevel)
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

// A free plot first, then the highest building that can grow.
void City::CheckBuildCanUpgrade() {
    const int block = Model<BuildingInfoModel>()->ChooseFreeBuildBlock();
    if (block < 1) return UIManager::ShowNoticeByLangueKey("Tips.NoNewBuilding");
    const auto city = CityManager::GetInstance();
    if (city && !city->GetMainPlainLandByBlockId(block))
        OvrenDebug::LogError(fmt::format("{}is not a mainpland", block));
    ClickJobBuildJobs(block);
}
