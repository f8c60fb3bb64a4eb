#include "city/scene/BaseBuilding.h"

#include "alliance/members/AllianceModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BuildingLockIcon.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenObjectPool.h"
#include "core/OvrenUtils.h"
#include "engine/content/Template.h"
#include "engine/motion/ClipPlayer.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(BaseBuilding)

namespace {

constexpr float kTipsHeight = 6.5f, kSpinSpeed = 40;  // degrees a second
constexpr double kSettleTime = 0.5, kDustTime = 2, kScaffoldFalls = 1, kUnlocking = 2.5;

using Choosers = std::map<int, BaseBuilding::Chooser>;  // by their order
std::map<int, Choosers>& ChoosersOfTypes() {
    static std::map<int, Choosers> choosers = [] {
        std::map<int, Choosers> first;
        for (int type = BuildType::Refined; type <= BuildType::PowerPlant; ++type)
            first[type][0] = [](int block) {
                const auto resources = Model<ResourceModel>();
                if (!resources->IsWorthCollecting(block)) return BuildTipsStatus::None;
                const bool isFull =
                    resources->GetProductionByBlockId(block) >= static_cast<float>(resources->GetMaxProduction(block));
                return isFull ? BuildTipsStatus::FullCollectResource : BuildTipsStatus::CollectResource;
            };
        first[BuildType::Bridge][0] = [](int) {
            return Model<BuildingInfoModel>()->IsShowBridgeFire() ? BuildTipsStatus::Burning : BuildTipsStatus::None;
        };
        return first;
    }();
    return choosers;
}

bool IsBarracks(int type) { return type >= BuildType::Assault && type <= BuildType::Auxiliary; }

bool IsGrowing(const Ref<JobOperation>& job) {
    return job && (job->jobType == JobType::Create_Build || job->jobType == JobType::Upgrading_Build) &&
           job->EndTime() > OvrenUtils::GetCurrentSeverTime();
}

}  // namespace

void BaseBuilding::SetTipsOfType(int buildType, Chooser chooser, int order) {
    ChoosersOfTypes()[buildType][order] = std::move(chooser);
}

void BaseBuilding::Init(int blockId, const Row& row) {
    blockId_ = blockId;
    row_ = row;
    workTime_ = static_cast<float>(blockId);  // not all move alike
    for (const auto& transform : Owner().GetComponentsInChildren<Component>(true)) {
        SceneObject& part = transform->Owner();
        const std::string& name = part.Name();
        auto* parts = name == "spin" ? &spinning_ : name == "hover" ? &hovering_ : name == "sway" ? &swaying_ : nullptr;
        if (parts) parts->push_back({&part, part.LocalPosition()});
    }
    const auto type = BuildingInfoModel::GetBuildingTypeForId(row->GetType());
    ShowStages(row->GetLevel(), type ? type->GetMaxLevel() : 1);
    InitBuildTipsData();
}

// A third of the way to the highest level brings the next stage.
void BaseBuilding::ShowStages(int level, int maxLevel) {
    for (const int stage : {2, 3})
        if (const auto part = Owner().FindChild("stage" + std::to_string(stage)))
            part->SetActive(maxLevel <= 1 || level * 3 > maxLevel * (stage - 1));
}

// ---- While it is being built

void BaseBuilding::ShowScaffold() {
    const bool isShown = IsGrowing(Model<JobModel>()->GetJobOperationByBlockId(blockId_));
    if (isShown == bool(scaffold_)) return;
    if (isShown) {
        scaffold_ = PlaceScaffold("up");
        return;
    }
    scaffold_->Destroy();
    scaffold_ = nullptr;
    if (const auto falling = PlaceScaffold("fall")) falling->DestroyAfter(kScaffoldFalls);
}

Handle<SceneObject> BaseBuilding::PlaceScaffold(const char* clip) {
    const auto type = BuildingInfoModel::GetBuildingTypeForId(row_->GetType());
    const std::string name = type ? type->GetUpgrade() : "";
    if (name.empty() || name == "na") return nullptr;
    const auto model = AssetManager::Instance()->LoadPrefab(name, AssetManager::BuildingModle_path);
    const auto scaffold = model ? model->Instantiate(&Owner()) : nullptr;
    if (const auto clips = scaffold ? scaffold->GetComponentInChildren<ClipPlayer>() : nullptr) clips->Play(clip);
    return scaffold;
}

// Its scaffold went with the building that stood here before.
void BaseBuilding::InstantBuild() {
    Settle();
    if (const auto falling = PlaceScaffold("fall")) falling->DestroyAfter(kScaffoldFalls);
    const auto dust = AssetManager::Instance()->LoadPrefab("ef_BuildingFinished", AssetManager::Art_ModelEffect_Path);
    if (dust) dust->Instantiate(&Owner())->DestroyAfter(kDustTime);
}

bool BaseBuilding::IsLockedState() const {
    return row_ && !Model<BuildingInfoModel>()->GetUnlockStateByBuildType(row_->GetType());
}

void BaseBuilding::OnFrame() {
    if (works_) workTime_ += Clock::DeltaTime();
    const float time = workTime_;
    for (const MovingPart& part : spinning_) part.object->SetLocalAngles({0, time * kSpinSpeed, 0});
    for (const MovingPart& part : hovering_)
        part.object->SetLocalPosition(part.rest + Vector3(0, 0.25f * std::sin(time * 1.7f), 0));
    for (const MovingPart& part : swaying_) part.object->SetLocalAngles({0, 0, 3 * std::sin(time)});
    if (grown_ < 0) return;
    const double part = (Clock::GameTime() - grown_) / kSettleTime;
    const float stretch =
        part >= 1 ? 1 : 1 + 0.25f * std::sin(static_cast<float>(part) * 9.42f) * static_cast<float>(1 - part);
    Owner().SetLocalScale({1, stretch, 1});
    if (part >= 1) grown_ = -1;
}

// ---- The bubble

// Allies can shorten some work, once.
static BuildTipsStatus WorkTips(const JobOperation& job) {
    const auto alliance = Model<AllianceModel>();
    const bool canHelp = alliance && alliance->IsInAlliance() && JobModel::IsJobCanCallHelp(job);
    return canHelp && BuildingTips::HasAction(BuildTipsStatus::NeedHelp) ? BuildTipsStatus::NeedHelp
                                                                         : BuildTipsStatus::TimeProgress;
}

BuildTipsStatus BaseBuilding::ChooseTips() const {
    const auto buildings = Model<BuildingInfoModel>();
    if (const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId_)) {
        const int64_t left = job->EndTime() - OvrenUtils::GetCurrentSeverTime();
        const bool isFree = left <= buildings->GetFreeSpeedUpTime();
        switch (job->jobType) {
            case JobType::Create_Build:
            case JobType::Upgrading_Build:
                if (left < 1) return BuildTipsStatus::None;
                return isFree ? BuildTipsStatus::FreeTime : WorkTips(*job);
            case JobType::Upgrading_Tech:
                if (left < 1) return BuildTipsStatus::None;
                return isFree ? BuildTipsStatus::FreeResearch : WorkTips(*job);
            case JobType::Training_Troop:
                if (left < 1 && IsBarracks(row_->GetType())) return BuildTipsStatus::FinishTrain;
                return BuildTipsStatus::TimeProgress;
            case JobType::Treatment: return left < 1 ? BuildTipsStatus::FinishHealing : WorkTips(*job);
            default: return BuildTipsStatus::TimeProgress;
        }
    }
    for (const auto& [order, choose] : ChoosersOfTypes()[row_->GetType()])
        if (const BuildTipsStatus status = choose(blockId_); status != BuildTipsStatus::None) return status;
    return BuildTipsStatus::None;
}

void BaseBuilding::InitBuildTipsData() {
    if (tips_ && tips_->IsShowingAmount()) return;  // until all of it has arrived
    // Of a building on several blocks, the lowest speaks for all.
    const auto buildings = Model<BuildingInfoModel>();
    const bool speaks = buildings->GetDefultSameBuildId(blockId_) == blockId_;
    ShowLock(speaks && IsLockedState());
    ShowScaffold();
    const BuildTipsStatus status = !speaks || IsLockedState() ? BuildTipsStatus::None : ChooseTips();
    ShowMarks(status);
    if (status == BuildTipsStatus::None) return RecycleTips();
    if (!tips_) {
        tips_ = OvrenObjectPool::Spawn<BuildingTips>("BuildingBubble", "Prefab2/", UIManager::GetHUDRoot());
        if (!tips_) return;
        tips_->Init(blockId_, Owner().Position() + Vector3(0, kTipsHeight, 0));
    }
    tips_->Show(status);
}

// A mine whose store is full has come to a halt, and barracks without recruits are asleep.
void BaseBuilding::ShowMarks(BuildTipsStatus tips) {
    const bool isBusy = tips == BuildTipsStatus::TimeProgress || tips == BuildTipsStatus::FreeTime;
    const bool isBarracks = IsBarracks(row_->GetType());
    const bool isStanding = bool(Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId_));
    const bool isStopped = isBusy || tips == BuildTipsStatus::NeedHelp || tips == BuildTipsStatus::FullCollectResource;
    works_ = isBarracks || !isStopped;
    if (const auto active = Owner().FindChild("active")) active->SetActive(isBarracks ? isBusy : works_);
    if (const auto idle = Owner().FindChild("idle"))
        idle->SetActive(isBarracks && isStanding && tips == BuildTipsStatus::None);
}

void BaseBuilding::RecycleTips() {
    if (tips_) OvrenObjectPool::Recycle(tips_);
    tips_ = nullptr;
}

void BaseBuilding::ShowLock(bool isShown) {
    if (!isShown) {
        if (!lock_) return;
        lock_->Owner().Destroy();
        lock_ = nullptr;
        ShowUnlocking();
    } else if (!lock_) {
        const auto icon = AssetManager::Instance()->LoadPrefab("CityLock_tips")->Instantiate(UIManager::GetHUDRoot());
        lock_ = icon->GetComponent<BuildingLockIcon>();
        lock_->InitData(blockId_, Owner().Position() + Vector3(0, kTipsHeight, 0));
    }
}

// The player has opened the type. It is worth a look.
void BaseBuilding::ShowUnlocking() {
    const auto show = IsLockedState() ? nullptr : Owner().FindChild("UnlockAnimation");
    if (!show) return;
    show->SetActive(true);
    CallAfter(kUnlocking, [show] {
        if (show) show->SetActive(false);
    });
}

void BaseBuilding::TapLock() {
    if (lock_) lock_->ClickLockIcon();
}

void BaseBuilding::OnDestroy() {
    RecycleTips();
    if (lock_) lock_->Owner().Destroy();
}
