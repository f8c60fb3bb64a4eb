#pragma once
#include "core/Singleton.h"
#include "engine/render/Sprite.h"
#include "gds/Milepost.h"
#include "msg/milestone.h"
#include "net/BaseModel.h"

namespace engine {
class Text;
}  // namespace engine

enum class AwardState : int32_t { notopen = 0, process = 1, unComplete = 2, complete = 3 };

// How the kingdom stands with one milestone, and the player with its reward.
class ServerMilestoneData {
public:
    explicit ServerMilestoneData(int id);

    int OpenRank() const;
    int CountDown() const { return Data->countDown; }  // the server time at which it ends; 0: it gives none
    int64_t CurProcess() const { return Data->value; }
    int FinishTime() const { return Data->finishTime; }
    int GetRewardState() const { return Data->rewardType; }  // 1: taken
    int Rank() const { return Data->rank; }                  // of his alliance; 0: none
    int AwardCount() const;                                  // by that rank
    bool IsOver() const { return AState == AwardState::complete || AState == AwardState::unComplete; }
    bool UpdateState();  // true when it has changed
    void UpdateRewardState();

    const int Id;
    const Ref<Ovren::GDS::Milepost> ClientData;  // nothing when the tables are older than the server: it never opens
    Ref<Msg::MilestoneData> Data = MakeRef<Msg::MilestoneData>();
    AwardState AState = AwardState::notopen;
    bool IsCanGetAward = false;
    int CurOpenMaxRank = 0;  // how far the kingdom has come
};

// The goals that a whole kingdom works for, one after the other. They hold back how far main ships may grow.
class MilestoneModel : public BaseModel {
public:
    using Milestone = Ref<ServerMilestoneData>;

    void InitAddServerMsgHandler() override;
    void InitData();
    void ReceiveInfoAllMessage(const Msg::MilestoneList& list);
    Milestone GetMilestoneData(int id, bool create);

    void GetMilestoneList();  // it comes as a push
    void GetMilestoneAward(int id);

    int GetCurOpenRank() const;                                       // of the first that runs; -1: none
    int GetAwardOpenRank() const;                                     // of the first whose reward waits; -1: none
    bool CheckAllMilestone() const { return !completeList.empty(); }  // a reward waits
    bool CheckMilestoneState(int id);
    static bool IsUnGetAward() { return false; }  // rewards show at the main screen's button, not over the library
    static void CheckUnGetAward();
    void AddComplete(int id);
    void RemoveComplete(int id);

    static std::string GetMilestoneDes(const Ref<Ovren::GDS::Milepost>& row);
    static std::string GetMileUnlock(const Ref<Ovren::GDS::Milepost>& row);
    static Ref<Sprite> GetMileUnlockImage(const Ref<Ovren::GDS::Milepost>& row);

private:
    void UpdateServerData(const Ref<Msg::MilestoneData>& record);
    void ResetMaxOpenRank(const Msg::MilestoneList& list);
    void CheckNearTime() const;
    void ShipLevUnlock() const;
    void UpdateReward(int id, int getState);
    void ShowItemEffect(int id);

    std::vector<Milestone> Milestones;  // in the table's order
    std::vector<int> completeList;      // whose rewards wait
};

// Asks for the milestones again when one has ended.
class MilestoneManager : public Single<MilestoneManager> {
public:
    void Init() override;
    void RequestLater(int time);
    static void CallBack();
};
