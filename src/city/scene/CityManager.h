#pragma once
#include "city/scene/BuildingTips.h"
#include "city/scene/MainPlainLand.h"
#include "engine/input/TouchHold.h"
#include "gds/BuildingType.h"
#include "gds/UnlockTable.h"
#include "ui/windows/SceneCover.h"

class BlockStatus;
class City;
class FanPopup;
class TopBar;
class TransportTroopShip;

// The city as a scene: its blocks with what stands on them. It loads in stages: first the screens over it, then a block
// in each frame, then the barriers before closed land, then the fleet.
class CityManager : public Component {
public:
    using BuildingRow = Ref<Ovren::GDS::BuildingLevel>;
    static CityManager* GetInstance() { return mInstance.Get(); }  // returns nothing unless the player is in the city
    // True until the player enters the city for the first time after a login. Visits during the tutorial don't count.
    static inline bool FirstEnterGame = true;

    // ---- Loading, and the screens (CityManager.cpp)

    // Returns whether the main screen and the top bar are open. Blocks may still be loading.
    bool IsLoadCityFinish() const { return isLoadCityFinish; }
    // Returns whether everything is loaded, including bubbles and locks.
    bool IsFilled() const { return isFilled_; }
    // Returns whether the window that the player chose when leaving the last battle still has to open.
    static bool IsShowMenu();
    Handle<FanPopup> GetFanPopup() const { return fanPopup; }
    Handle<TopBar> GetTopBarObject() const { return topBar; }
    Handle<City> GetCityObject(bool isSetNull = false);
    Handle<City> SetCityObject();  // opens the main screen
    void ChangeCameraSpaceLimit(const Value& needChange);
    Handle<SceneObject> GetArtResourceRoot() const { return ArtResourceRoot; }
    Handle<SceneObject> NpcPatrolTeam();
    Handle<SceneObject> NpcCombatTeam();
    // Loads the model `name` below `parent`, and gives it the variant of `material` for the device's graphics quality.
    static Handle<SceneObject> LoadShipBodyData(const std::string& name, const Handle<SceneObject>& parent,
                                                const std::string& material);

    // ---- Blocks and buildings (CityManagerBlocks.cpp)

    Handle<MainPlainLand> GetMainPlainLandByBlockId(int blockId) const;
    Handle<BaseBuilding> GetBaseBuildForBlockId(int blockId) const;
    // FindLand and FindBuilding return nothing if the player isn't in the city.
    static Handle<MainPlainLand> FindLand(int blockId);
    static Handle<BaseBuilding> FindBuilding(int blockId);
    Handle<SceneObject> GetBuildingObj(int blockId) const;
    void CreateBuilding(int blockId, const BuildingRow& row, bool isCreate = false, bool isInstant = false);
    void CreateTileBlock(int blockId);
    void DestroyBuilding(const Value& blockId);
    static void CheckExpandVisible(const Ovren::GDS::BuildingType& type, SceneObject& object);
    void HealCancel(int blockId);
    bool IsCollectByBlockId(int blockId) const;
    void PlayResourceCollectAnimation(int blockId, int amount);

    Handle<BlockStatus> GetBlockStatus(int blockId) const;
    void OpenAreas();  // removes the barriers of areas whose blocks are open now
    void CityBuildPedestal(int unlockId, const std::vector<int32_t>& blockIds);
    void UpdateLockBlockStatus();
    void ShowLockModel();
    void HideLockModel();

    Handle<BuildingTips> GetBlockTips(int blockId);  // returns the block's bubble; creates it if needed
    const std::map<int, Handle<BuildingTips>>& GetAllTips() const { return blockTips; }
    BuildTipsStatus GetBuildTipsStatusByBlockId(int blockId) const;
    void InitBuildTipsForBlockId(const Value& blockId);
    void InitBuildingTips(int buildType);
    void InitEventSquareTips();
    void RefreshAllBuildTips();
    void RecycleBuildingTips(const Value& blockId);
    void InitBuildTip(bool showCityUI);  // shows or hides all bubbles

    void CalTroopShipCount();  // adds or removes ships until their number fits the soldiers at home
    void InitTroopShipModel();
    // Returns the places of the fleet that have a ship, the last place first.
    std::vector<Handle<TransportTroopShip>> GetTransportTroopShips() const;
    Handle<TransportTroopShip> GetLastTransportTroopShip() const;

    // ---- Camera movements (CityManagerRoutes.cpp)

    // Moves the camera so that the block is visible beside an open window. If `block` is nothing, moves the camera
    // back.
    void SetFoucsBuilding(const Handle<SceneObject>& block);
    void SetBlendControllerActive(bool isActive);
    void CineTransferOnAlive();
    bool PlayCameraFlag = false;  // whether the camera moves by itself; taps on the city are then ignored
    bool CloseRing();             // closes the ring of buttons and moves the camera back; false if no ring is open

    // Leads the player to where this level of a building can be reached, and opens the window for it.
    void GoToPreBuild(int buildLevelId);
    void InvokeHandler(float delay, int buildLevelId);
    void GoToPlot(int blockId, int buildType);  // moves to the block and opens its menu at this type
    // Whether GoToPreBuild is leading the player to a building. Until it ends, guides about buildings don't start.
    bool IsGoPreBuildState = false;

    // Each of these functions opens the world map and continues there: with the garrison at `point`, with the action
    // `callBack`, or with the rally `marchId`.
    void ChangeWorldMap(const Ref<Msg::WPoint>& point);
    void ChangeWorldMap(Delegate<void()> callBack);
    void ChangeWorldMap(const std::string& marchId);
    void CityBottomTween(bool isShown);

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    BOUND(CityManager)
    enum class Stage { Bars, MainScreen, Touch, Blocks, Locks, Ships, Announce, Done };
    using Area = Ref<Ovren::GDS::UnlockTable>;

    void OpenBars();
    void ShowScreens();
    void RestBehindVeil();
    void LiftVeil();
    bool PlaceNextBlock();
    void FinishBlocks();
    bool PlaceNextLock();
    void PlaceGrowth(const Ovren::GDS::UnlockTable& area, SceneObject& barrier);
    Handle<SceneObject> AnchorOf(const Area& area) const;
    Routine ShowTips();
    Routine DoneLoad();
    void OnLeavingScene();
    void OnReconnect();
    Routine RefreshAfterReconnect();
    void CelebrateShip();
    void HideHudUnderModel();

    Routine PlayCameraAction(bool isStart);
    void SetPlayCameraFlag() { PlayCameraFlag = false; }
    void OpenBlockUpgradeUI();
    Routine OpenBuildingUpgradeUI(int blockId);
    Routine OpenBuildingCreateUI(int blockId, Handle<MainPlainLand> land, int buildType);
    void GiveTouches();
    void EndRoute();

    static inline Handle<CityManager> mInstance;

    Handle<SceneObject> BoardGroup, CineTransfer, ArtResourceRoot;
    std::vector<Handle<SceneObject>> lockBlockPosition;  // places of the barriers, indexed by the UnlockID of the area
    std::vector<Handle<TransportTroopShip>> troopShips;  // places of the fleet; ships fill them from the first one on
    float MoveRtsCameraWaitTime = 0.6f;

    Stage loadSceneDataIndex = Stage::Bars;
    bool isLoadCityFinish = false, isFilled_ = false, isUnderModel_ = false;
    size_t cityDataIndex = 0, lockModelIndex = 0, troopShipIndex = 0, totalTroopShipCount = 0;
    std::vector<Handle<MainPlainLand>> plainLands;
    std::unordered_map<int, Handle<MainPlainLand>> buildGoDict;
    std::vector<Area> lockTables;
    std::map<int, Handle<BlockStatus>> blockStatusDict;
    std::map<int, Handle<BuildingTips>> blockTips;

    Handle<TopBar> topBar;
    Handle<FanPopup> fanPopup;
    Handle<City> cityUIObject;
    Handle<SceneObject> NpcParol, NpcCombat;

    Handle<SceneObject> veil_;  // covers the city while it loads
    SceneCover behindVeil_;     // keeps the city from being drawn meanwhile
    Handle<SceneObject> _curFoucsBuilding;
    int cameraAction_ = 0;  // id of the routine that moves the camera
    int preBuildLevel = 0;
    std::optional<TouchHold> routeHold_;    // holds touches back while the camera moves
    std::optional<TouchHold> loadingHold_;  // holds touches back until the city can be used
};
