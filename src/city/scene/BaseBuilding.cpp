/*
 * Drives what a building shows apart from its bubble: the animator's state, the unlocking
 * animation, the scaffold, the level and the lock. A building job passes from
 * InitUpgradeBuildAnimation, which puts up the scaffold, to PlayWallAnimatorFall and DestoryWall,
 * and ends with CloseUpgradeEffect. The later steps are delayed calls, and a pending call doubles
 * as state: while DestoryWall is pending, the scaffold counts as falling.
 */
#include "city/scene/BaseBuilding.h"

#include "battle/field/looks/StateBehaviours.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BuildingLockIcon.h"
#include "city/scene/CityManager.h"
#include "city/scene/props/BuildWall.h"
#include "city/troops/TroopModel.h"
#include "content/AssetManager.h"
#include "core/OvrenConstant.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/content/Assets.h"
#include "engine/motion/Animator.h"
#include "gds/BuildingLevel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(BaseBuilding, isLandmark, animator, upgradeEffectGo, activeGo, deactiveGo, lockUIPosition, UnlockAnimation)

namespace {

// All in seconds. kLevelComes must stay shorter than kWallGoes, because CelebrateLevel needs a
// scaffold that still stands.
constexpr double kWallGoes = 1, kQuickWallGoes = 1.6, kUpgradeEffectTime = 1;
constexpr double kLevelComes = 0.1;  // seconds from the end of a job until the building's new level has arrived
// The parameter that switches the animator to a state, for each BuildStateName in order.
constexpr std::string_view kStateFlags[] = {"idle", "create", "upgrade", "instant",   "train",
                                            "tech", "enough", "idle",    "unlocking", "idle02"};
constexpr std::string_view kUnlocking = "unlocking";
// The materials that all buildings get with these levels, except landmarks. They make the colours quieter in two
// steps, so that the main ship stands out in a large city.
constexpr int kGetsQuiet = 6, kGetsDeep = 20;
constexpr const char *kQuietColors = "effects/QuietTown", *kDeepColors = "effects/DeepTown";

}  // namespace

void BaseBuilding::OnCreate() {
    parts_.Find(Owner());
    OvrenEventManager::RegisterMessage(EventName::Load_FinishCity, this, &BaseBuilding::ReceiveFinishCityNotify);
}

// blockId must be set before OnStart, which calls this; a preview stops at the first line. Blocks
// above the limit for the inner city don't listen to dragging, so dragging never shows their
// names.
void BaseBuilding::InitBuildData() {
    if (blockId < 1) return;
    if (blockId <= OvrenConstant::INSIDE_CITY_MAX_BlOCKID) {
        OvrenEventManager::RegisterMessage(EventName::StartDragScreen, this, &BaseBuilding::ShowBuildName);
        OvrenEventManager::RegisterMessage(EventName::EndDragScreen, this, &BaseBuilding::HideBuildName);
    }
    ShowLevelNum();
}

void BaseBuilding::OnFrame() {
    if (!isHalted_) parts_.Move(Clock::DeltaTime());
}

// Removes the lock and the bubble. The bubble belongs to the block, so it wouldn't disappear with the building.
void BaseBuilding::OnDestroy() {
    DestoryLockIconGo();
    if (buildingTips) buildingTips->Recycle();
}

int BaseBuilding::GetBuildType() const {
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    return row ? row->GetType() : 0;
}

// The land shows its number in any case, but the model changes only if the block has a row. The
// steps that end a job call this again, so that the building takes on its new look.
void BaseBuilding::ShowLevelNum() {
    const auto land = CityManager::FindLand(blockId);
    if (!land) return;
    land->ShowLevelNum(true);
    if (const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId)) ShowPartsOf(row->GetLevel());
}

void BaseBuilding::ShowPartsOf(int level) {
    parts_.ShowLevel(level);
    if (isLandmark) return;
    // Level 5 passes no material, levels 6 to 19 pass the quiet one, and from level 20 on the deep
    // one is used.
    const char* const colors = level < kGetsDeep ? kQuietColors : kDeepColors;
    parts_.Paint(Owner(), level < kGetsQuiet ? nullptr : Assets::Current().Get<Material>(colors));
}

void BaseBuilding::HideLevelNum() const {
    if (const auto land = CityManager::FindLand(blockId)) land->ShowLevelNum(false);
}

// ---- The animator

void BaseBuilding::SetAnimatorState(BuildStateName state, Delegate<void()> start, Delegate<void()> end) {
    const bool isUnlocking = state == BuildStateName::Unlocking;
    if (!animator || !animator->controller) return isUnlocking ? end() : void();
    // The enum counts from 0 in the order of kStateFlags. Locked is 7 and so sets "idle", the same
    // parameter as Idle, while Unlocked is 9 and sets "idle02".
    const auto index = static_cast<size_t>(state);
    if (index >= std::size(kStateFlags)) return;
    // The handlers must be in place before the parameter is set, or the start of the animation
    // could be missed.
    if (isUnlocking) BindUnlocking(std::move(start), std::move(end));
    animator->SetBool(kStateFlags[index], true);
    // Reads the parameter back. If it didn't take the value, no state will be entered or left, and
    // without this call isWaking_ would stay true and block the bubble for good.
    if (isUnlocking && !animator->GetBool(kUnlocking)) EndUnlocking();
}

void BaseBuilding::BindUnlocking(Delegate<void()> start, Delegate<void()> end) {
    isWaking_ = true;
    unlockStarts_ = std::move(start);
    unlockEnds_ = std::move(end);
    if (UnlockAnimation) UnlockAnimation->SetActive(true);
    // Both handlers compare the state's name, so that entering or leaving another state doesn't
    // trigger the callbacks of the unlocking.
    for (const auto& behaviour : animator->GetBehaviours<PlayEffectWhenAnimation>()) {
        behaviour->stateEnter = {this, [this](PlayEffectWhenAnimation& entered) {
                                     if (entered.State.name != kUnlocking) return;
                                     // Resets the parameter; otherwise the animation would start again.
                                     animator->SetBool(kUnlocking, false);
                                     SetAnimationEnter(entered);
                                     // Empties the member before the call, so that a delegate
                                     // which the callback itself stores there isn't lost.
                                     std::exchange(unlockStarts_, {})();
                                 }};
        behaviour->stateExit = {this, [this](PlayEffectWhenAnimation& left) {
                                    if (left.State.name != kUnlocking) return;
                                    SetAnimationExit();
                                    EndUnlocking();
                                }};
    }
}

// isWaking_ must be cleared before InitBuildTipsData, which returns at once while it is set. That
// last call catches up on the updates that were skipped during the animation.
void BaseBuilding::EndUnlocking() {
    isWaking_ = false;
    std::exchange(unlockEnds_, {})();
    if (UnlockAnimation) UnlockAnimation->SetActive(false);
    InitBuildTipsData();
}

// Leaves "unlocking" and "idle02" as they are, so a caller can't use this to end those two states.
void BaseBuilding::ClearAllState() {
    if (!animator) return;
    for (const char* flag : {"idle", "enough", "create", "upgrade", "instant", "train", "tech"})
        animator->SetBool(flag, false);
}

void BaseBuilding::SetAnimationEnter(const PlayEffectWhenAnimation& behaviour) {
    // The two lists run in parallel: entry i of rootNames is the path, below the animator, of the
    // object that effect i hangs on. rootNames therefore needs an entry for each prefab name.
    for (size_t i = 0; i < behaviour.prefabNames.size(); ++i) {
        const std::string& path = behaviour.rootNames.at(i);
        const auto root = animator->Owner().FindChild(path);
        if (!root) OvrenDebug::LogError(path + ":cannot find");
        const auto effect =
            AssetManager::Instance()->LoadPrefab(behaviour.prefabNames[i], AssetManager::Art_ModelEffect_Path);
        if (effect) effects.emplace_back(effect->Instantiate(root))->SetActive(true);
    }
}

void BaseBuilding::SetAnimationExit() {
    // Takes the list out of the member first, so `effects` is empty again for the next state. The
    // test skips effects that have already disappeared.
    for (const auto& effect : std::exchange(effects, {}))
        if (effect) effect->Destroy();
}

// ---- The scaffold

// Puts up the scaffold for this type of building. Returns false if the type has none.
bool BaseBuilding::PlaceWall(int buildType) {
    const auto type = BuildingInfoModel::GetBuildingTypeForId(buildType);
    const auto land = CityManager::FindLand(blockId);
    // An empty name and "na", in upper or lower case, both mean that the type has no scaffold.
    if (!type || !land || type->GetUpgrade().empty() || ToLower(type->GetUpgrade()) == "na") return false;
    // Reuses a scaffold that still stands, so that repeated calls don't put up a second one.
    if (!buildWall)
        if (const auto wall = land->Place(type->GetUpgrade(), AssetManager::BuildingModle_path))
            if ((buildWall = wall->GetComponent<BuildWall>())) buildWall->Surround(Owner());
    return bool(buildWall);
}

// The id of a building job is that of the row for the level being built. Type and level are thus
// known even for a first level, when the block has no row yet and GetBuildType() gives 0. Only a
// first level gets the Create state and a call of Raise.
void BaseBuilding::InitUpgradeBuildAnimation(int jobId) {
    const auto target = BuildingLevelManager::Instance()->GetDataByID(jobId);
    if (!target) return;
    ClearAllState();
    if (target->GetLevel() == 1) SetAnimatorState(BuildStateName::Create);
    if (!PlaceWall(target->GetType())) return;
    // If the end of the previous job has scheduled the removal of the scaffold, cancels this.
    CancelCall(&BaseBuilding::DestoryWall);
    buildWall->SetAnimatorUp();
    if (target->GetLevel() == 1) buildWall->Raise(Owner(), blockId);
    ShowLevelNum();
}

void BaseBuilding::InstantBuild(int buildType) {
    SetAnimatorState(BuildStateName::Instant);
    PlayWallInstantAnimation(buildType);
    InitBuildTipsData();
}

void BaseBuilding::PlayWallInstantAnimation(int buildType) {
    // Without a scaffold the level is shown at once; otherwise DestoryWall shows it 1.6 seconds
    // later.
    if (!PlaceWall(buildType)) return ShowLevelNum();
    buildWall->SetAnimatorInstant();
    DestoryWallImmdate(kQuickWallGoes);
}

void BaseBuilding::PlayWallAnimatorFall() {
    // InitBuildTipsData and RecycleTips can both call this for the same job. The pending removal
    // keeps the fall from starting twice, and lets an instant build keep its 1.6 seconds, since
    // InstantBuild updates the bubble right after scheduling them.
    if (!buildWall || IsCallPending(&BaseBuilding::DestoryWall)) return;
    buildWall->SetAnimatorFall();
    DestoryWallImmdate(kWallGoes);
    CallAfter(kLevelComes, &BaseBuilding::CelebrateLevel);
}

// Lets the builders cheer if the work is finished. A cancelled job leaves the level as it was.
void BaseBuilding::CelebrateLevel() {
    // Tests again after the delay, because a new job may have cancelled the removal and taken over
    // the scaffold in the meantime.
    const bool isFalling = buildWall && IsCallPending(&BaseBuilding::DestoryWall);
    if (isFalling && Model<BuildingInfoModel>()->IsUpgradePlot(blockId)) buildWall->Celebrate();
}

// Waits for `seconds`, in spite of its name, and replaces a removal that is already scheduled. If
// the effect of an earlier upgrade still plays, its end is carried out now and not just cancelled,
// because it also refreshes the level data.
void BaseBuilding::DestoryWallImmdate(double seconds) {
    CancelCall(&BaseBuilding::DestoryWall);
    if (IsCallPending(&BaseBuilding::CloseUpgradeEffect)) {
        CancelCall(&BaseBuilding::CloseUpgradeEffect);
        CloseUpgradeEffect();
    }
    CallAfter(seconds, &BaseBuilding::DestoryWall);
}

// After a normal fall at second 0, the builders may cheer at 0.1, the scaffold goes at 1, and the
// effect of a finished upgrade lasts until 2. A cancelled job skips the effect, but the level is
// shown in both cases.
void BaseBuilding::DestoryWall() {
    if (const auto wall = std::exchange(buildWall, nullptr)) wall->Owner().Destroy();
    if (Model<BuildingInfoModel>()->IsUpgradePlot(blockId)) {
        ShowEffectGo(true);
        CallAfter(kUpgradeEffectTime, &BaseBuilding::CloseUpgradeEffect);
    }
    ShowLevelNum();
}

void BaseBuilding::CloseUpgradeEffect() {
    ShowEffectGo(false);
    Model<BuildingInfoModel>()->RefreshLevelData(blockId);
}

void BaseBuilding::ShowEffectGo(bool isShown) {
    if (upgradeEffectGo) upgradeEffectGo->SetActive(isShown);
}

void BaseBuilding::ShowUpgradeEffectGo() {
    // Switches the effect off first, since activating an object that is already active wouldn't
    // start it again.
    ShowEffectGo(false);
    ShowEffectGo(true);
}

// ---- The lock

void BaseBuilding::ShowLockIcon() {
    const int typeId = GetBuildType();
    if (typeId == 0) return UnlockBuild();
    if (Model<BuildingInfoModel>()->GetUnlockStateByBuildType(typeId)) {
        SetAnimatorState(BuildStateName::Unlocked);
        return UnlockBuild();
    }
    // Each update of the bubble comes through here, so a lock that already exists must be kept and
    // not created again.
    if (lockIconGo) return;
    ClearLockAnchor();
    const auto type = BuildingInfoModel::GetBuildingTypeForId(typeId);
    // A type whose lock state is 0 or less gets no icon even while it is locked, and IsLocked()
    // then returns false for it.
    if (!type || type->GetLockState() <= 0 || !lockUIPosition) return;
    // The icon hangs under the HUD and not under the building, which is why OnDestroy has to
    // remove it separately.
    const auto icon = AssetManager::Instance()->LoadPrefab("CityLock_tips")->Instantiate(UIManager::GetHUDRoot());
    lockIconGo = icon->GetComponent<BuildingLockIcon>();
    lockIconGo->InitData(blockId, lockUIPosition->Position());
    SetAnimatorState(BuildStateName::Locked);
}

void BaseBuilding::UnlockBuild() {
    DestoryLockIconGo();
    ClearLockAnchor();
}

void BaseBuilding::ClearLockAnchor() {
    // Falls back on a child of that name if the field isn't bound. The loop takes child 0 again
    // and again, so it needs DestroyNow: with a delayed removal, child 0 would stay and the loop
    // wouldn't end.
    if (!lockUIPosition) lockUIPosition = Owner().FindChild("lockUIPosition");
    while (lockUIPosition && lockUIPosition->Child(0)) lockUIPosition->Child(0)->DestroyNow();
}

void BaseBuilding::DestoryLockIconGo() {
    if (const auto lock = std::exchange(lockIconGo, nullptr)) lock->Owner().Destroy();
}

bool BaseBuilding::IsLocked() {
    if (!lockIconGo) return false;
    lockIconGo->ClickLockIcon();
    return true;
}

// ---- Actions on finished or running work

void BaseBuilding::GainWoundedSoldiers(bool isFromTips) {
    if (!isFromTips) PlayClickPopSFX();
    // Collects the healed soldiers; if the server refuses, their job returns.
    Model<TroopModel>()->GainWoundedSoldiers(blockId);
}

void BaseBuilding::HealCancel() {
    const auto jobs = Model<JobModel>();
    // The job may already be gone, but the bubble is recycled either way.
    if (jobs->GetJobOperationByBlockId(blockId)) jobs->RemoveJobOperationByBlockId(blockId);
    RecycleTips();
}

void BaseBuilding::UpgradeBuildForFreeTime() { Model<BuildingInfoModel>()->InstantBuilding(blockId, nullptr); }
void BaseBuilding::PlayClickPopSFX() const { OvrenUtils::PlayClickPopSfx(blockId); }
