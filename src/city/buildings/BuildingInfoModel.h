#pragma once
#include "city/buildings/JobModel.h"
#include "core/OvrenTimeManager.h"
#include "gds/BuildingLevel.h"
#include "gds/BuildingType.h"
#include "net/BaseModel.h"
#include "rules/BuildType.h"
#include "rules/BuildingRules.h"

// The state of a block, which determines its menu and its bubble.
enum class BuildStatusType : int32_t {
    Normal = 1,
    Remove = 2,
    Updating = 3,
    Recruiting = 4,
    Researching = 5,
    Healing = 6,
    Collect = 7,
};

// A kind of building in the menu of an empty block.
struct CreateBuildingEntity {
    Ref<Ovren::GDS::BuildingType> buildingType;
    bool isLock = false;
    int maxCount = 0;  // number of buildings of this type that the main ship's level allows
    int needLv = 0;    // the main ship's level that allows the first building of this type
};

// A building's values at one level, as texts.
struct BuildInfoDesc {
    int currentLevel = 0;
    std::vector<std::string> infoList;
};

// The player's city as the server sends it: the open blocks, the buildings on them, and the running jobs.
//
// `blockIdDatas` maps each open block to the building on it, or to nothing if the block is empty. A building is a row
// of the table BuildingLevel, whose id is the building's type × 100 + its level. A large building covers several
// blocks, which all contain it. The block with the lowest number represents it.
class BuildingInfoModel : public BaseModel, public IOvrenTimeListener {
public:
    using BuildingRow = Ref<Ovren::GDS::BuildingLevel>;
    using TypeRow = Ref<Ovren::GDS::BuildingType>;
    using Action = std::function<void()>;

    void InitAddServerMsgHandler() override;
    void OvrenUpdate(float delta) override;

    // ---- Buildings and their plots (BuildingInfoModel.cpp)

    BuildingRow GetBuildingDataForBlockId(int blockId) const;
    bool IsUnLockBlockId(int blockId) const { return blockIdDatas.Contains(blockId); }
    int GetBuildCount() const { return static_cast<int>(blockIdDatas.size()); }
    bool IsEmptyBlock(int blockId) const;  // whether the block is open and has neither a building nor a job
    std::vector<int> GetEmptyBlocks() const;
    int GetEmptyBlockId() const;           // the first empty block; 0 if there is none
    int GetBlockIdByType(int type) const;  // block of the highest building of this type; -1 if there is none
    BuildingRow GetBuildingDataForType(int type) const;  // returns the highest building of this type
    // Returns the highest building of this type if its first level is finished, otherwise nothing.
    BuildingRow GetMaxBuildingLevelDataByType(int type) const;
    std::vector<BuildingRow> GetBuildingListForBuildType(int type) const;
    int GetBuildCountForBuildType(int type) const;
    // Returns each block on which a building of this type stands, with the building's row. A large building appears
    // once for each of its blocks.
    std::vector<std::pair<int, BuildingRow>> GetBuildingDatasByTyoe(int type) const;
    int GetCreatingCountForBuildType(int type) const;
    // Returns a job that builds the first level of a building of this type, or nothing.
    Ref<JobOperation> GetCreatingJob(int type) const;
    static TypeRow GetBuildingTypeForId(int id);
    bool GetUnlockStateByBuildType(int type) const;
    int GetShipLevel() const;  // level of the main ship; 0 while there is none
    BuildStatusType GetBuildStatuForBlockId(int blockId) const;
    static int GetEffectValue(int effectId, const std::vector<std::vector<int32_t>>& effects);
    static bool IsShowEffect(int type, int effectId);
    // Returns whether the highest building of this type has a level above 2 that the player hasn't been told about yet.
    bool IsUpdateBuilding(int type) const;
    bool IsUpgradePlot(int blockId) const;  // whether the building's level is higher than the level that was last shown
    void RefreshLevelData(int blockId);
    int GetFreeSpeedUpTime() const;
    std::vector<int> GetBlockidHadShow() const;
    // Returns the block of the lowest visible building that can still be upgraded; 0 if there is none.
    int GetMinLevelBuild() const;

    std::vector<int> GetSameBuildBlockId(int blockId) const;
    int GetDefultSameBuildId(int blockId) const;
    int GetMaxSameBuildBlockId(int blockId) const;
    void DoSameBuildAction(int blockId, const std::function<void(int)>& action) const;

    void CheckAllBuildingUpgradeStatus();
    static void CheckBuildingUpgradeStatusByBlockId(int blockId);
    bool IsCanUpgradeNow(int blockId) const;
    // Runs the action when the server's list of buildings has this level on the block: at once, or after the next list.
    // The response to an order may arrive before the list.
    void WhenListed(int blockId, int levelId, Action action);
    void ShipUpgrade();
    // Creates the buildings that the scene still lacks. Does nothing until the player has seen the first new land.
    void FixBuildingModels();

    // ---- Jobs and build queues (BuildingInfoModelJobs.cpp)

    void NotifyBuildJobFinish(int blockId, int jobId);
    void NotifyDestoryJobFinish(int blockId);
    int GetSecondTeamStartTime() const { return startTime; }
    int GetSecondTeamTime() const { return SecondTeamTime; }  // server time at which the hired second crew leaves
    void CheckJobOnBuild(int blockId);  // remembers the block and its job before two buildings swap their blocks
    // Shows the block's new building and job after two buildings have swapped their blocks.
    void SwapBuildingNow(int blockId);
    bool ResetSwapingJobs();  // removes the jobs of blocks whose buildings have been swapped; false if there are none
    void ForgetSwap();        // discards what CheckJobOnBuild has remembered, because the server has refused the swap

    // ---- Requests, and the conditions for building (BuildingInfoModelRequests.cpp)

    void DestoryBuild(int blockId, Action action);
    void CancelDestoryBuild(int blockId, Action action);
    void InstantDestoryBuild(int blockId);
    void InstantBuilding(int blockId, Action action);
    void SwapBlockBuilding(int blockId0, int blockId1, Action action);
    void UnlockBuilding(int blockId, int type);
    // Returns the block that is being unlocked, and forgets it: the next call returns -1.
    int BlockIdUnlocking() { return std::exchange(blockIdUnlocking, -1); }

    static std::vector<int> GetPreConditionsForLevelId(int buildLevelId);
    bool CanUpgradeForCondition(const std::vector<int>& conditions, const std::vector<int64_t>& costs) const;
    bool CanUpgrade(int nextLevelId) const;
    // Returns the kinds of buildings in the menu of an empty block, `needSelectType` first. The model keeps the list
    // for GetBuildingTypeForListIndex.
    const std::vector<CreateBuildingEntity>& GetCreateBuildList(int blockId, int needSelectType = 0);
    // Returns an entry of the last GetCreateBuildList, or nothing if the index is beyond the list.
    const CreateBuildingEntity* GetBuildingTypeForListIndex(int index) const;
    int GetCreateBuildingNum() const;
    int ChooseFreeBuildBlock() const;
    // Returns the id of the main ship's next level, or that of another building if the ship has its highest level; 0 if
    // all buildings have it.
    int GetNextGoal() const;
    int GetUnlockBlockIdForBuildType(int buildType) const;
    std::vector<int> GetSwapBuildingBlockIds(int blockId) const;
    bool CanSwapBuilding(int blockId) const { return !GetSwapBuildingBlockIds(blockId).empty(); }

    bool IsSwapBuildingState = false;  // whether the player is choosing the block to which a building moves
    int SwapBuildingType = 0;

    // ---- The wall, and how far the main ship may grow (BuildingInfoModelWall.cpp)

    Ref<Msg::BridgeInfo> GetBridgeInfo() const { return bridgeInfo_; }
    bool IsShowBridgeFire() const;
    void ShowBridgeFire();  // remembers that the player has seen the wall's fire, so that the bubble no longer shows it
    Ref<Msg::ShipLvLimitInfo> GetShipLimit() const { return shipLimit; }
    void ResetShipLimit(Ref<Msg::ShipLvLimitInfo> limit) { shipLimit = std::move(limit); }
    bool CheckShipCanUpdrade() const;
    bool CheckLimitTime() const;
    bool CheckLimitCount() const { return shipLimit->curCount >= shipLimit->needCount; }
    void ChangeDefenseHero(int heroId, bool add, Action action);
    void ChangeDefenseTitan(int titanId, Action action);

    // ---- Texts of the information window (BuildingInfoModelTexts.cpp)

    std::vector<BuildInfoDesc> GetMoreBuildInfo(int buildType, int blockId) const;

private:
    std::vector<CreateBuildingEntity> FindBuildingsFor(int blockId) const;
    void ReceiveServerBuildingData(const Ref<Msg::BuildingList>& list);
    void InitBuildingData(const Msg::BuildingList& list);
    void SortByType();
    void ShowWhatStandsOn(int blockId);
    void ReportShipLevel() const;
    void InitSameBuild();
    void InitMainPlainExpandConfig();
    void ReceiveServerBuildingTypeUnlock(const Msg::BuildingTypeUnlockList& list);
    void OpenType(int type);
    void ReceiveUpgradeBuildingJobs(const Msg::UpgradeBuildingList& list);
    std::vector<Ref<Msg::Job>> UpdateAllBuildJob(const std::vector<Ref<Msg::Job>>& jobs);
    void AddJobOperation(const Msg::Job& job);
    void OnBuildJobDue(const Ref<JobOperation>& job);
    void ShowEnd(int blockId, int levelId);
    void OnDestoryJobDue(const Ref<JobOperation>& job);
    void ReceiveBridgeData(const Ref<Msg::BridgeInfo>& info);
    void RefreshWallTips() const;
    void ReceiveShipLimit(const Ref<Msg::ShipLvLimitInfo>& limit);

    OrderedMap<int, BuildingRow> blockIdDatas;
    std::map<int, std::vector<BuildingRow>> buildingTypeDatas;
    Ref<Msg::BuildingList> buildList;
    std::vector<Action> afterNextList_;
    std::vector<int> buildUnlockList_;
    std::vector<CreateBuildingEntity> createBuildList;
    std::vector<std::pair<int, std::vector<int>>> SameBuild;  // types that cover several blocks, with those blocks
    std::map<int, int> BuildDetailDic;  // last shown level by block; a higher one plays the upgrade effect
    bool isExpandKnown_ = false;
    int blockIdUnlocking = 0;

    int SecondTeamTime = 0, startTime = 0;
    // Research and healing jobs whose buildings are being swapped, by the building's type.
    std::map<int, Ref<JobOperation>> oldJobs;
    std::vector<int> CreatJobs, SwapInts;

    Ref<Msg::BridgeInfo> bridgeInfo_;
    int seenFire_ = 0;  // start time of the fire that the player has dismissed
    Ref<Msg::ShipLvLimitInfo> shipLimit;
};
