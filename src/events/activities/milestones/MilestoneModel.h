#pragma once
#include "core/Singleton.h"
#include "gds/Milepost.h"
#include "net/BaseModel.h"

enum class AwardState : int32_t { notopen = 0, process = 1, unComplete = 2, complete = 3 };

// The state of one milestone for the kingdom, and of its reward for the player.
class ServerMilestoneData {
public:
    explicit ServerMilestoneData(int id);

    int OpenRank() const;
    // Server time at which the running milestone ends; 0 if it isn't running.
    int CountDown() const { return Data->countDown; }
    int64_t CurProcess() const { return Data->value; }
    int FinishTime() const { return Data->finishTime; }
    int GetRewardState() const { return Data->rewardType; }  // 1 if the player has taken the reward, otherwise 0
    int Rank() const { return Data->rank; }                  // rank of the player's alliance in this milestone; 0: none
    int AwardCount() const;  // number of reward items for the alliance's rank; without a rank, for the first rank
    bool IsOver() const { return AState == AwardState::complete || AState == AwardState::unComplete; }
    bool UpdateState();  // works out the milestone's state again, and returns whether it has changed
    void UpdateRewardState();

    const int Id;
    const Ref<Ovren::GDS::Milepost> ClientData;  // nothing if the tables lack the milestone, which then never opens
    Ref<Msg::MilestoneData> Data = MakeRef<Msg::MilestoneData>();
    AwardState AState = AwardState::notopen;
    bool IsCanGetAward = false;
    // Highest OpenRank of all milestones that the server has sent. The OpenRank of a milestone is its position in the
    // order in which the milestones open.
    int CurOpenMaxRank = 0;
};

// The goals that a whole kingdom works for, one after the other. They limit the level of the main ships.
class MilestoneModel : public BaseModel {
public:
    using Milestone = Ref<ServerMilestoneData>;

    void InitAddServerMsgHandler() override;
    void InitData();
    void ReceiveInfoAllMessage(const Msg::MilestoneList& list);
    Milestone GetMilestoneData(int id, bool create);

    void GetMilestoneList();  // requests the kingdom's milestones, which arrive as a push
    void GetMilestoneAward(int id);

    Milestone GetRunning() const;  // returns the first running milestone; nothing if there is none
    int GetCurOpenRank() const;    // OpenRank of the first running milestone; -1: none
    int GetAwardOpenRank() const;  // OpenRank of the first milestone with a waiting reward; -1: none
    // Returns whether the reward of any milestone waits for the player.
    bool CheckAllMilestone() const { return !completeList.empty(); }
    bool CheckMilestoneState(int id);
    // Always returns false, so that no mark for waiting rewards appears over the laboratory. A button on the main
    // screen shows them instead.
    static bool IsUnGetAward() { return false; }
    static void CheckUnGetAward();
    void AddComplete(int id);
    void RemoveComplete(int id);

    static std::string GetMilestoneDes(const Ref<Ovren::GDS::Milepost>& row);
    // Returns the progress and the time left of a running milestone; otherwise an empty text.
    std::string GetMilestoneProgress(const Ref<Ovren::GDS::Milepost>& row);
    static std::string GetMileUnlock(const Ref<Ovren::GDS::Milepost>& row);
    static Ref<Sprite> GetMileUnlockImage(const Ref<Ovren::GDS::Milepost>& row);

private:
    void UpdateServerData(const Ref<Msg::MilestoneData>& record);
    void ResetMaxOpenRank(const Msg::MilestoneList& list);
    void CheckNearTime() const;
    void ShipLevUnlock() const;
    void UpdateReward(int id, int getState);
    void ShowItemEffect(int id);

    std::vector<Milestone> Milestones;  // all milestones, in the order of the table Milepost
    std::vector<int> completeList;      // ids of milestones with a waiting reward
};

// Fetches the milestones again when one has ended.
class MilestoneManager : public Single<MilestoneManager> {
public:
    void Init() override;
    void RequestLater(int time);
    static void CallBack();
};
