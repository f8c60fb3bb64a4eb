#pragma once
#include "city/scene/CityScene.h"
#include "city/scene/MainPlainLand.h"
#include "gds/UnlockTable.h"

// The city as a scene: its blocks with what stands on them. It fills itself block by block, one in each frame, so that
// the game goes on while it grows.
class CityManager : public Component, public CityScene {
public:
    static CityManager* GetInstance() { return instance_.Get(); }

    Handle<MainPlainLand> GetMainPlainLandByBlockId(int blockId) const;
    Handle<BaseBuilding> GetBaseBuildForBlockId(int blockId) const;
    bool IsLoadCityFinish() const { return isHudReady_; }
    bool PlayCameraFlag = false;  // the camera shows something, and taps wait

    void OnLockedLand(int blockId);
    void OpenArea(const Ovren::GDS::UnlockTable& area);  // it has been unlocked

    void RefreshAllBuildTips();

    // Shows a block beside an open window; 0 ends it. Taps on the city wait meanwhile. (CityManagerRoutes.cpp)
    enum class Beside { RightWindow, LowerWindow };
    void SetFoucsBuilding(int blockId, Beside window = Beside::RightWindow);
    // Leads the player to where this level of a building can be reached, and opens the window for it.
    void GoToPreBuild(int buildLevelId);
    void GoToPlot(int blockId, int buildType);  // and shows how that type is built there

    // What the models ask of the scene.
    void CreateBuilding(int blockId, const BuildingRow& row, Look look = Look::Standing) override;
    bool HasLand(int blockId) const override { return bool(GetMainPlainLandByBlockId(blockId)); }
    bool HasBuilding(int blockId) const override { return bool(GetBaseBuildForBlockId(blockId)); }
    bool IsLandLocked(int blockId) const override;
    bool IsCanUpgradeNow(int blockId) const override;
    void RefreshUpgradeMark(int blockId) override;
    bool IsCollectByBlockId(int blockId) const override;
    void PlayResourceCollectAnimation(int blockId, int amount) override;
    void UpdateLockBlockStatus() override;
    void ShowLockIcon(int blockId) override { InitBuildTipsForBlockId(blockId); }
    void RemoveLockIcon(int blockId) override { InitBuildTipsForBlockId(blockId); }
    void RefreshPopHint() override;

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    BOUND(CityManager)
    void FillNext();
    void Finish();
    static void OpenMainScreen();
    void PlaceFirst(const Handle<MainPlainLand>& land);
    void CreateTileBlock(int blockId);
    void DestroyBuilding(const Value& blockId);
    void InitBuildTipsForBlockId(const Value& blockId);
    void RecycleBuildingTips(const Value& blockId);
    void ShowLocks();
    void HideLocks();
    static void OpenBarrier(const Handle<SceneObject>& barrier);
    static void NpcPatrolTeam();
    void ChangeCameraSpaceLimit();
    void SetPlayCameraFlag() { PlayCameraFlag = focused_ > 0; }
    void CelebrateShip();
    void RenewMainScreen();
    void OpenBlockUpgradeUI(int buildLevelId);
    void FlyTo(int blockId, std::function<void()> arrived);

    Handle<SceneObject> BoardGroup;  // holds the blocks

    static inline Handle<CityManager> instance_;
    std::vector<Handle<MainPlainLand>> lands_;
    std::unordered_map<int, Handle<MainPlainLand>> landOfBlock_;
    size_t nextLand_ = 0;
    int focused_ = 0;  // the block that is shown beside a window
    bool isHudReady_ = false, isFinished_ = false;
};
