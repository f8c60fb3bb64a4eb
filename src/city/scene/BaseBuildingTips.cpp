/*
 * Chooses the bubble over a building and keeps its scaffold, markers and moving parts in step with
 * it. InitBuildTipsData is the centre: it looks up the block's job, has ChooseForJob or
 * ChooseWithoutJob pick a status, and then draws the bubble, reduces it or gives it back.
 * InitBuildingTips fetches the bubble from the CityManager, and the status stored in the bubble
 * tells the next update what is already shown.
 */
#include "alliance/members/AllianceModel.h"
#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BaseBuilding.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/screen/ResourceModel.h"
#include "city/troops/TroopModel.h"
#include "events/tutorial/GuideManager.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/UIManager.h"

namespace {

using Tips = BuildTipsStatus;

bool IsNeedAllianceHelp(const JobOperation& job) {
    const auto alliance = Model<AllianceModel>();
    return alliance && alliance->IsInAlliance() && JobModel::IsJobCanCallHelp(job);
}

const char* TimerIconOf(JobType::Id job) {
    if (job == JobType::Training_Troop || job == JobType::Treatment) return "Small_queuerecruit";
    return job == JobType::Upgrading_Tech ? "Small_queueResearch" : "Small_queueupgrade";
}

// If the free span is 300, a building job with 301 left gives NeedHelp or TimeProgress, with 300
// left FreeTime, and with 0 left None. Training and healing have no free span, but a finished
// state that waits for a tap.
Tips TipsOfJob(const JobOperation& job, int type) {
    const int64_t left = job.TimeLeft();
    if (job.IsGrowth() || job.jobType == JobType::Upgrading_Tech) {
        if (left < 1) return Tips::None;
        if (left <= Model<BuildingInfoModel>()->GetFreeSpeedUpTime())
            return job.IsGrowth() ? Tips::FreeTime : Tips::FreeResearch;
    } else if (left < 1) {
        if (BuildType::IsBarracks(type)) return Tips::FinishTrain;
        if (type == BuildType::Hospital) return Tips::FinishHealing;
    }
    return IsNeedAllianceHelp(job) ? Tips::NeedHelp : Tips::TimeProgress;
}

bool IsInFirstSteps() {
    const auto player = Model<PlayerInfoModel>();
    return player && player->GetPlayerInfo() && player->GetFTE();
}

}  // namespace

void BaseBuilding::InitBuildTipsData() {
    if (blockId < 1 || isWaking_) return;
    const int type = GetBuildType();
    // Type 0 skips the lock but still goes on to the job, because a first level under construction
    // has a job and no type yet.
    if (type != 0) {
        ShowLockIcon();
        isHalted_ = !Model<BuildingInfoModel>()->GetUnlockStateByBuildType(type);
        // A locked building stops here: its parts stand still, and no bubble is chosen for it.
        if (isHalted_) return;
    }
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    const Tips status = job ? ChooseForJob(*job, type) : ChooseWithoutJob(type);
    // TimeProgress offers nothing to tap, so only the bubble's picture is hidden and its timer
    // stays.
    if (status == Tips::None)
        RecycleTips();
    else if (status == Tips::TimeProgress)
        RecycleTipsImage();
    else
        DrawTips(status);
    // Removes the scaffold of a finished job. RecycleTips also does this, but it isn't called if another bubble
    // replaces that of the job.
    if (!job || !job->IsGrowth()) PlayWallAnimatorFall();

    const bool isBusy = status == Tips::TimeProgress || status == Tips::FreeTime;
    const bool isBarracks = BuildType::IsBarracks(type);
    // Must come after RecycleTips, which sets isHalted_ and the markers to values that hold only
    // for an idle building. For example, a mine with a full store stands still without a marker,
    // while one with CollectResource keeps moving and shows the active marker. The parts of an
    // unlocked barracks never stop; only its markers change, and with NeedHelp it shows neither.
    isHalted_ = !isBarracks && (type == 0 || isBusy || status == Tips::NeedHelp || status == Tips::FullCollectResource);
    if (isBarracks)
        ShowMarkers(isBusy, status == Tips::None);
    else
        isHalted_ ? ShowNoneStatus() : ShowActiveStatus();
}

BuildTipsStatus BaseBuilding::ChooseForJob(const JobOperation& job, int type) {
    const Tips status = TipsOfJob(job, type);
    // These two need no timer; DrawTips draws them from scratch.
    if (status == Tips::FinishTrain || status == Tips::FinishHealing) return status;
    if (buildingTips && buildingTips->TipsStatus == status) return status;
    InitTimeProgress();
    // DrawTips isn't called for TimeProgress, so its status has to be stored here. Without it, the
    // comparison above would fail and each update would go through InitTimeProgress again.
    if (buildingTips) buildingTips->TipsStatus = status;
    return status;
}

bool BaseBuilding::IsGuidedMine() const {
    return IsInFirstSteps() && UIManager::GetGuideManager()->CutBlockId == blockId;
}

BuildTipsStatus BaseBuilding::ChooseWithoutJob(int type) {
    const auto when = [](bool isSo, Tips status) { return isSo ? status : Tips::None; };
    // Must come before the general rule for mines: in the first steps, the mine that the tutorial
    // points to offers its resources whatever it holds, and the other mines show nothing.
    if (BuildType::IsMine(type) && IsInFirstSteps()) return when(IsGuidedMine(), Tips::CollectResource);
    if (BuildType::IsMine(type)) return Model<ResourceModel>()->GetResourceBuildTipsStatus(blockId);
    switch (type) {
        case BuildType::Bridge: return when(Model<BuildingInfoModel>()->IsShowBridgeFire(), Tips::Burning);
        case BuildType::Library:
        case BuildType::EventSquare: return InitEventTips();
        case BuildType::OnlineReward: return InitOnlineRewardTips();
        case BuildType::WarShip:
            // Only one bubble fits, so the order decides: aid events go before requests for help,
            // and below, drawing a hero goes before appointing one.
            if (Model<AllianceModel>()->HasAidEvents()) return Tips::AidEventHelp;
            return when(Model<AllianceModel>()->GetShowHelpOtherTips(), Tips::HelpOther);
        case BuildType::Hospital: return when(Model<TroopModel>()->IsHaveWoundedTroop(), Tips::WoundedSolider);
        case BuildType::AdventurerBase:
            if (IsInFirstSteps()) return Tips::None;
            if (Model<HeroModel>()->IsCanDrawCardTips()) return Tips::HeroRecall;
            return when(Model<HeroModel>()->IsShowCanAppointTips(), Tips::HeroOfficial);
        default: return Tips::None;
    }
}

void BaseBuilding::DrawTips(BuildTipsStatus status) {
    InitBuildingTips();
    if (!buildingTips) return;
    BuildingTips& tips = *buildingTips;
    const Vector3 position = Owner().Position();
    // Has to be set before the switch: InitResTips gets no argument, so an override can tell the
    // two states of a mine apart only by GetTipsStatus().
    tips.TipsStatus = status;
    switch (status) {
        case Tips::FreeTime:
        case Tips::FreeResearch: return tips.ShowFreeUpTips();
        case Tips::FinishTrain: return tips.ShowFinishTraining(blockId, position);
        case Tips::CollectResource:
        case Tips::FullCollectResource: return InitResTips();
        case Tips::FinishHealing: return tips.ShowFinishHealing(blockId, position);
        case Tips::HelpOther: return tips.ShowAllianceHelpOtherTips(blockId, position);
        case Tips::NeedHelp: return tips.ShowAllianceNeedHelpTips(blockId, position);
        case Tips::WoundedSolider: return tips.ShowWoundSolider(blockId, position);
        case Tips::HeroArchaeology: return tips.ShowHeroArchaeology(blockId, position);
        case Tips::HeroOfficial: return tips.ShowHeroOfficial(blockId, position);
        case Tips::HeroRecall: return tips.ShowDrawCard(blockId, position);
        case Tips::AidEventHelp: return tips.ShowAllianceEventHelpTips(blockId, position);
        case Tips::Burning: return tips.ShowBurning(blockId, position);
        default: return;  // for other values, the derived class has already drawn the bubble
    }
}

void BaseBuilding::InitTimeProgress() {
    const Tips shown = GetTipsStatus();
    // With these three, the bubble already runs a timer. A change between them, as from
    // TimeProgress to FreeTime when the time runs down, must not set up the timer and the scaffold
    // again.
    if (shown == Tips::FreeTime || shown == Tips::FreeResearch || shown == Tips::TimeProgress) return;
    InitBuildingTips();
    ForgetTips();
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    if (!job) return;
    // Doesn't depend on the bubble, so the scaffold goes up even if the block has none.
    if (job->IsGrowth()) InitUpgradeBuildAnimation(job->id);
    if (buildingTips)
        buildingTips->InitProgressData(blockId, Owner().Position(), TimerIconOf(job->jobType), job->needTime);
}

void BaseBuilding::InitBuildingTips() {
    CityManager* city = CityManager::GetInstance();
    // Outside the city the handle keeps its value, which may be empty, so callers test
    // buildingTips afterwards.
    if (!city || App::GetGameMode() != GameMode::City) return;
    buildingTips = city->GetBlockTips(blockId);
    if (buildingTips) buildingTips->Owner().SetActive(true);
}

void BaseBuilding::RecycleTips() {
    // Keeps the bubble with the collected amount until all flying icons have arrived.
    if (buildingTips && buildingTips->IsShowingAmount()) return;
    isHalted_ = false;
    ShowDeactiveStatus();
    ShowLevelNum();
    // Empties the handle before recycling, so that GetTipsStatus() gives None from here on.
    if (const auto tips = std::exchange(buildingTips, nullptr)) tips->Recycle();
    ForgetTips();
    PlayWallAnimatorFall();
}

void BaseBuilding::RecycleTipsImage() {
    if (buildingTips) buildingTips->HideTipsImage();
}

void BaseBuilding::ShowMarkers(bool isWorking, bool isIdle) {
    if (activeGo) activeGo->SetActive(isWorking);
    if (deactiveGo) deactiveGo->SetActive(isIdle);
}

// Shows or hides the building's name. It isn't shown beside the open ring of buttons, which contains it, or before the
// building's first level is finished.
void BaseBuilding::ShowName(bool isShown) {
    const CityManager* city = CityManager::GetInstance();
    if (!city || (isShown && (GetBuildType() == 0 || city->GetFanPopup()->IsShownAround(blockId)))) return;
    // Hiding a name must not fetch a bubble for a building that has none.
    if (!isShown && !buildingTips) return;
    InitBuildingTips();
    if (buildingTips) buildingTips->ShowBuildName(isShown, blockId, Owner().Position());
}
