#pragma once
#include "city/scene/BuildingTips.h"
#include "city/scene/props/BuildingParts.h"
#include "gds/BuildingLevel.h"

class BuildingLockIcon;
class BuildWall;
class PlayEffectWhenAnimation;
struct JobOperation;
namespace engine {
class Animator;
}

// A building in the city, with all that is drawn on and over it: its bubble, its lock, and the scaffold while it grows.
// It keeps nothing of the game; it asks the models each time.
class BaseBuilding : public Component {
public:
    int blockId = 0;                    // 0: it is only on show
    Handle<BuildingTips> buildingTips;  // nothing while it has nothing to say

    // ---- Its states (BaseBuilding.cpp)

    enum class BuildStateName : int32_t {
        Idle,
        Create,
        Upgrade,
        Instant,
        Train,
        Tech,
        Enough,
        Locked,
        Unlocking,
        Unlocked
    };
    // Only Unlocking tells when it starts and ends. A building that cannot play it ends at once.
    void SetAnimatorState(BuildStateName state, Delegate<void()> start = {}, Delegate<void()> end = {});
    void ClearAllState();
    void SetAnimationEnter(const PlayEffectWhenAnimation& behaviour);
    void SetAnimationExit();

    void InitUpgradeBuildAnimation(int jobId);
    void InstantBuild(int buildType);  // it has been finished this moment
    void PlayWallInstantAnimation(int buildType);
    void PlayWallAnimatorFall();
    void ShowEffectGo(bool isShown);
    void ShowUpgradeEffectGo();
    void ShowLevelNum();
    void ShowStagesOf(const Ovren::GDS::BuildingLevel& row);

    void ShowLockIcon();  // or takes it away, when its type is open
    void UnlockBuild();
    bool IsLocked();  // also taps the lock
    bool IsLockedState() const { return bool(lockIconGo); }
    bool IsWaking() const { return isWaking_; }

    void GainWoundedSoldiers(bool isFromTips);
    void HealCancel();
    void UpgradeBuildForFreeTime();
    void PlayClickPopSFX() const;

    // ---- Its bubble and its markers (BaseBuildingTips.cpp)

    void InitBuildTipsData();  // looks again at what they should say
    void InitTimeProgress();
    void InitBuildingTips();
    void RecycleTips();
    void RecycleTipsImage();
    BuildTipsStatus GetTipsStatus() const { return buildingTips ? buildingTips->TipsStatus : BuildTipsStatus::None; }
    void ShowActiveStatus() { ShowMarkers(true, false); }
    void ShowDeactiveStatus() { ShowMarkers(false, true); }
    void ShowNoneStatus() { ShowMarkers(false, false); }
    void ShowBuildName() { ShowName(true); }
    void HideBuildName() { ShowName(false); }

    void OnCreate() override;
    void OnStart() override { InitBuildData(); }
    void OnFrame() override;
    void OnDestroy() override;

protected:
    // What the kinds of buildings draw themselves.
    virtual void InitResTips() {}
    virtual BuildTipsStatus InitEventTips() { return BuildTipsStatus::None; }
    virtual BuildTipsStatus InitOnlineRewardTips() { return BuildTipsStatus::None; }
    virtual void ForgetTips() {}  // and it is no longer seen

    int GetBuildType() const;   // 0 until it is finished
    bool IsGuidedMine() const;  // the tutorial wants the player to collect here
    void HideLevelNum() const;

private:
    BOUND(BaseBuilding)
    void InitBuildData();
    void ReceiveFinishCityNotify() { InitBuildTipsData(); }
    void BindUnlocking(Delegate<void()> start, Delegate<void()> end);
    void EndUnlocking();
    bool PlaceWall(int buildType);
    void DestoryWallImmdate();
    void DestoryWall();
    void CloseUpgradeEffect();
    void ClearLockAnchor();
    void DestoryLockIconGo();

    BuildTipsStatus ChooseForJob(const JobOperation& job, int type);
    BuildTipsStatus ChooseWithoutJob(int type);
    void DrawTips(BuildTipsStatus status);
    void ShowMarkers(bool isWorking, bool isIdle);
    void ShowName(bool isShown);

    Handle<Animator> animator;
    Handle<SceneObject> upgradeEffectGo, activeGo, deactiveGo, lockUIPosition, UnlockAnimation;

    Handle<BuildWall> buildWall;
    Handle<BuildingLockIcon> lockIconGo;
    std::vector<Handle<SceneObject>> effects;
    Delegate<void()> unlockStarts_, unlockEnds_;
    BuildingParts parts_;
    bool isHalted_ = false;  // its parts stand still
    bool isWaking_ = false;  // it shows that it has been opened, and tells nothing yet
};
