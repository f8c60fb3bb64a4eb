#pragma once
#include "city/scene/BuildingTips.h"
#include "city/scene/props/BuildingParts.h"

class BuildingLockIcon;
class BuildWall;
class PlayEffectWhenAnimation;
struct JobOperation;
namespace engine {
class Animator;
}

// A building in the city, with everything that is drawn on and over it: its bubble, its lock, and its scaffold during
// an upgrade. It stores no game data, but asks the models each time.
class BaseBuilding : public Component {
public:
    int blockId = 0;                    // id of the building's block; 0 for a mere preview
    Handle<BuildingTips> buildingTips;  // the building's bubble; nothing while there is nothing to show

    // ---- The building's states (BaseBuilding.cpp)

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
    // Plays the building's animation for this state. For Unlocking, `start` and `end` are called when the animation
    // starts and ends; without such an animation, `end` is called at once.
    void SetAnimatorState(BuildStateName state, Delegate<void()> start = {}, Delegate<void()> end = {});
    void ClearAllState();
    void SetAnimationEnter(const PlayEffectWhenAnimation& behaviour);
    void SetAnimationExit();

    void InitUpgradeBuildAnimation(int jobId);
    void InstantBuild(int buildType);  // plays the animations of a building that is finished at once
    void PlayWallInstantAnimation(int buildType);
    void PlayWallAnimatorFall();
    void ShowEffectGo(bool isShown);
    void ShowUpgradeEffectGo();
    void ShowLevelNum();
    void ShowPartsOf(int level);  // changes the model to how the building looks at this level

    void ShowLockIcon();  // shows the lock, or removes it if the building's type is unlocked
    void UnlockBuild();
    bool IsLocked();  // whether the building is locked; if so, also handles the tap on its lock
    bool IsLockedState() const { return bool(lockIconGo); }
    bool IsWaking() const { return isWaking_; }

    void GainWoundedSoldiers(bool isFromTips);
    void HealCancel();
    void UpgradeBuildForFreeTime();
    void PlayClickPopSFX() const;

    // ---- Bubble and markers (BaseBuildingTips.cpp)

    void InitBuildTipsData();  // updates the lock, the bubble and the look of the building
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
    // Each of these three functions shows the bubbles of special buildings, which override it: mines, the laboratory
    // and the plaza, and the landing place of the timed gifts.
    virtual void InitResTips() {}
    virtual BuildTipsStatus InitEventTips() { return BuildTipsStatus::None; }
    virtual BuildTipsStatus InitOnlineRewardTips() { return BuildTipsStatus::None; }
    // Resets what a derived class stores about its bubble. Called when the bubble has disappeared or begins to show a
    // job.
    virtual void ForgetTips() {}

    int GetBuildType() const;   // type of the building; 0 until its first level is finished
    bool IsGuidedMine() const;  // whether the tutorial wants the player to collect from this mine
    void HideLevelNum() const;

private:
    BOUND(BaseBuilding)
    void InitBuildData();
    void ReceiveFinishCityNotify() { InitBuildTipsData(); }
    void BindUnlocking(Delegate<void()> start, Delegate<void()> end);
    void EndUnlocking();
    bool PlaceWall(int buildType);
    void DestoryWallImmdate(double seconds);  // removes the scaffold once its animation has ended
    void CelebrateLevel();
    void DestoryWall();
    void CloseUpgradeEffect();
    void ClearLockAnchor();
    void DestoryLockIconGo();

    BuildTipsStatus ChooseForJob(const JobOperation& job, int type);
    BuildTipsStatus ChooseWithoutJob(int type);
    void DrawTips(BuildTipsStatus status);
    void ShowMarkers(bool isWorking, bool isIdle);
    void ShowName(bool isShown);

    bool isLandmark = false;  // whether the building keeps its bright colours at all levels
    Handle<Animator> animator;
    Handle<SceneObject> upgradeEffectGo, activeGo, deactiveGo, lockUIPosition, UnlockAnimation;

    Handle<BuildWall> buildWall;
    Handle<BuildingLockIcon> lockIconGo;
    std::vector<Handle<SceneObject>> effects;
    Delegate<void()> unlockStarts_, unlockEnds_;
    BuildingParts parts_;
    bool isHalted_ = false;  // whether the moving parts of the building's model stand still
    bool isWaking_ = false;  // whether the unlocking animation plays, during which no bubble is shown
};
