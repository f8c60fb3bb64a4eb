#include "city/troops/TroopModel.h"

#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

// Converts the server's kind of job to the client's two values. For the server, a promotion is a kind of its own; for
// the client, it is a variety of training.
std::pair<JobType::Id, SubJobType> KindOf(int serverKind) {
    if (serverKind == JobType::Promotion) return {JobType::Training_Troop, SubJobType::Upgrading_Army};
    const auto type = static_cast<JobType::Id>(serverKind);
    return {type, type == JobType::Training_Troop ? SubJobType::Training_Troop : SubJobType::Idle};
}

TroopModel::Troops BestFirst(const TroopModel::Troops& troops) {
    std::vector<std::pair<int32_t, int32_t>> sorted(troops.begin(), troops.end());
    std::sort(sorted.rbegin(), sorted.rend());
    TroopModel::Troops result;
    for (const auto& [kind, count] : sorted) result.Set(kind, count);
    return result;
}

int CountIn(const TroopModel::Troops& troops, int troopId) {
    const int32_t* count = troops.Find(troopId);
    return count ? *count : 0;
}

void RefreshTips(int blockId) { OvrenEventManager::SendMessage(EventName::RefreshBuildTips, blockId); }

int HospitalBlock() { return Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::Hospital); }

void AddJob(JobOperation job) {
    const int block = job.blockId;
    Model<JobModel>()->AddJobOperation(MakeRef<JobOperation>(std::move(job)));
    OvrenEventManager::SendMessage(EventName::Refresh_MainUI_Timer);
    RefreshTips(block);
}

void EndJob(int block) {
    Model<JobModel>()->RemoveJobOperationByBlockId(block);
    RefreshTips(block);
}

void TellCollected(const JobOperation& job) {
    const auto kind = ArmyManager::Instance()->GetDataByID(job.id);
    UIManager::ShowNoticeByLangueKey(
        job.subType == SubJobType::Training_Troop ? "Tips.CompletionTraining" : "Tips.TroopUnitPromotion",
        {job.count, kind ? LocalizationMgr::GetTextForKey(kind->GetUnitName()) : ""});
}

}  // namespace

void TroopModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&TroopModel::ReceiveServerTroopData);
    RegisterWebSocketHandler(&TroopModel::InitTrainList);
    RegisterWebSocketHandler(&TroopModel::ReceiveServerInjuredSoldierInfo);
    OvrenEventManager::RegisterMessage(EventName::Refresh_CityProgress, this, &TroopModel::FollowHospital);

    const auto jobs = Model<JobModel>();
    jobs->SetFinisher(JobType::Training_Troop, [](const Ref<JobOperation>& job) { TrainFinishTroop(job->blockId); });
    jobs->SetFinisher(JobType::Treatment, [](const Ref<JobOperation>& job) { FinishHealing(job->blockId); });
}

// ---- How many there are

int TroopModel::CountOf(const Troops& troops) {
    int all = 0;
    for (const auto& [kind, count] : troops) all += count;
    return all;
}

int TroopModel::GetAllTroops() const { return CountOf(troopsDic); }
int TroopModel::GetOwnTroopCountById(int troopId) const { return CountIn(troopsDic, troopId); }
int TroopModel::GetTotalTroopById(int troopId) const {
    return CountIn(troopsDic, troopId) + CountIn(marchTroopDic, troopId);
}

void TroopModel::ReduceTroopCount(int troopId, int count) {
    int32_t* held = troopsDic.Find(troopId);
    if (held && (*held -= count) < 1) troopsDic.Remove(troopId);
}

// ---- Pushes

void TroopModel::ReceiveServerTroopData(const Msg::SoldierList& list) {
    troopsDic = BestFirst(list.soldiers);
    _woundedTroopsDic = BestFirst(list.WoundedSoldiers);
    marchTroopDic = list.marchSoldiers;
    OvrenEventManager::SendMessage(EventName::RefreshSoldierInfo, IsHaveWoundedTroop());
    RefreshHospitalTips();
    if (const auto city = CityManager::GetInstance()) city->CalTroopShipCount();
    NotifyUI();
}

// Updates the training jobs. A list may contain only some barracks, unless it is empty or the first after a login. In
// these two cases, jobs that are missing in the list have ended.
void TroopModel::InitTrainList(const Msg::TrainingTroopList& list) {
    const bool isWhole = list.jobList.empty() || App::isFirstGetMsg;
    const auto isListed = [&](int block) {
        return std::ranges::any_of(list.jobList, [block](const auto& job) { return job->blockId == block; });
    };
    for (const auto& job : Model<JobModel>()->GetJobOperationByType(JobType::Training_Troop))
        if (isWhole && !isListed(job->blockId)) EndJob(job->blockId);
    Model<BuildingInfoModel>()->ResetSwapingJobs();
    for (const auto& job : list.jobList) {
        const auto [type, subType] = KindOf(job->jobType);
        AddJob({.blockId = job->blockId,
                .count = job->count,
                .id = job->id,
                .jobType = type,
                .needTime = job->needTime,
                .preNeedTime = job->preNeedTime,
                .starTime = job->starTimeTS,
                .subType = subType});
    }
}

void TroopModel::ReceiveServerInjuredSoldierInfo(const Ref<Msg::InjuredSoldierInfo>& info) {
    _injuredSoldierInfo = info;
    const int count = CountOf(info->soldiers);
    // If no wounded are being healed, nothing is left to do, except after a login: during the game, the request that
    // ends the healing also removes its job.
    if (count < 1 && !App::isFirstGetMsg) return;
    if (count > 0) Model<BuildingInfoModel>()->ResetSwapingJobs();
    // The healing continues in the highest hospital. After an upgrade or a demolition, this may be another one than
    // before.
    for (const auto& job : Model<JobModel>()->GetJobOperationByType(JobType::Treatment))
        if (count < 1 || job->blockId != HospitalBlock()) EndJob(job->blockId);
    if (count < 1) return;
    AddJob({.blockId = HospitalBlock(),
            .count = count,
            .HelpId = info->helpId,
            .id = -1,
            .jobType = JobType::Treatment,
            .needTime = info->NeedTime,
            .starTime = info->StartTime});
}

// Moves the running healing to the highest hospital, which may be another one after an upgrade or a demolition. It
// waits until no job is running there.
void TroopModel::FollowHospital() {
    const auto jobs = Model<JobModel>();
    const int block = HospitalBlock();
    if (block < 1) return;
    for (const auto& job : jobs->GetJobOperationByType(JobType::Treatment)) {
        if (job->blockId == block || jobs->GetJobOperationByBlockId(block)) continue;
        EndJob(job->blockId);
        job->blockId = block;
        AddJob(*job);
    }
}

// ---- Training

// TrainFinishTroop and FinishHealing only update the building's bubble, because the soldiers stay in the job until the
// player collects them.
void TroopModel::TrainFinishTroop(int blockId) { RefreshTips(blockId); }
void TroopModel::FinishHealing(int blockId) { RefreshTips(blockId); }

// Updates the bubbles of all hospitals. The highest one is first, because the others take their state from it.
void TroopModel::RefreshHospitalTips() {
    const int first = HospitalBlock();
    RefreshTips(first);
    for (const auto& [block, row] : Model<BuildingInfoModel>()->GetBuildingDatasByTyoe(BuildType::Hospital))
        if (block != first) RefreshTips(block);
}

void TroopModel::GetNewTroops(int blockId) {
    const auto jobs = Model<JobModel>();
    const auto job = jobs->GetJobOperationByBlockId(blockId);
    if (job && job->jobType == JobType::Training_Troop && job->TimeLeft() <= 0) {
        jobs->RemoveJobOperationByBlockId(blockId);
        SendOrder(
            Msg::GainTroops{.blockId = blockId}, [job] { TellCollected(*job); },
            [job] { AddJob(*job); });  // if the request is refused, the job returns with its soldiers
    }
    RefreshTips(blockId);
}

void TroopModel::InstantTraining(int blockId, Action action) {
    SendOrder(Msg::InstantTraining{.blockId = blockId, .isNewPlayerGuid = Model<PlayerInfoModel>()->GetFTE()},
              std::move(action));
}

void TroopModel::CancelTraining(int blockId, Action action) {
    SendOrder(Msg::CancelTraining{.blockId = blockId}, [blockId, action] {
        Model<JobModel>()->RemoveJobOperationByBlockId(blockId);
        OvrenEventManager::SendMessage(EventName::RecycleTips, blockId);
        action();
    });
}
