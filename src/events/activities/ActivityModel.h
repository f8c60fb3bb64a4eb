#pragma once
#include "events/activities/ActivityEntities.h"
#include "events/activities/ActivityRewards.h"
#include "events/activities/ClientExchangeData.h"
#include "gds/ActTask.h"
#include "gds/ActivityTaskRank.h"
#include "net/BaseModel.h"
#include "player/DataBaseService.h"
#include "rules/ActivityType.h"
#include "tables/RowGroups.h"

struct MarQueesEntity;

// The activities that run for the player, with their rows in the tables and their red dots. It also holds the notices
// that wait to run across the screen.
class ActivityModel : public BaseModel {
public:
    using Activity = Ref<Msg::ActivityInfo>;
    using Activities = std::vector<Activity>;
    using Dates = std::vector<Ref<Msg::ActivityDateInfo>>;
    using RankRow = Ref<Ovren::GDS::ActivityTaskRank>;
    static constexpr int64_t kDay = 86400;

    void OnTables() override;
    void InitAddServerMsgHandler() override;

    // ---- The list of activities (ActivityModel.cpp). If nothing is found, the result is empty or 0.

    const Ref<Msg::ActivityCenterData>& GetActivity() const { return center; }
    Activity GetActivityInfo(int id) const;
    Activity GetActivityInfoByType(int type) const;
    Activities GetActivityInfoList() const;  // returns the activities for the activity centre, with the calendar added
    // Returns the unfinished activities that have this type in the table ActivityCenter, sorted by its column Order.
    Activities GetActivityInfosForType(int type) const;
    // Returns the activity's type as the server has sent it; if that is 0, the type in the table ActivityCenter.
    static int GetActivityType(const Activity& info);
    static int GetActivityOrder(const Activity& info);
    int GetActivityOrder(int id) const;
    std::string GetActivityIcon(int id) const;
    static std::string GetActivityTitle(const Activity& info, const Handle<Text>& text = {});
    Activity GetPlanetActivity() const;
    bool IsPlanetOpen() const;
    bool IsImperialCity() const;  // returns whether the war for the imperial city is still to come
    static bool CheckWealOpen(int type);
    ActivityOpenType GroupOf(int id) const;

    // Adds the week cards, the month card and the subscription to the list of activities; the game itself doesn't call
    // this.
    void CheckOpenWealActivity();
    void AutoShowSkinActivity() const;
    static void InitEventSquareTips();

    void ReceiveActivityData(const Ref<Msg::ActivityCenterData>& message);
    void ReceiveNewActivityData(const Msg::AddActivity& message);
    void ReceiveDelActivityData(const Msg::DeleteActivity& message);
    void ReceiveUpdateActivityData(const Activity& info);

    std::vector<int> li_wealId;  // ids of the activities in the welfare centre

    // ---- Tasks, stages, ranks and the calendar (ActivityModelTasks.cpp). If a function gets a mask, it first removes
    // the mask's click areas.

    std::vector<ActivityCellEntity> GetActivityType2(const Activity& activityInfo,
                                                     const Handle<UIMaskManager>& maskManager, bool IsSort);
    std::vector<SevenGroupEntity> GetSubTitleForDays(int actId, int day);
    // Returns the tasks of this group on this day. The tasks come from a cache that GetSubTitleForDays and some other
    // functions fill; until one of them has been called, the result is empty.
    std::vector<SevenDayCellEntity> GetActTaskList(const Activity& activityInfo, int day, int groupId,
                                                   const Handle<UIMaskManager>& maskManager, Vector3 boxPosition);
    bool IsGetRewards(const Activity& info, int day, int groupId);
    int GetSevenDaysBoxCount(int actId);
    int GetSevenDayTime(int actId);               // returns the activity's last day that has tasks, counted from 1
    int GetSevenActivityDurDay(int actId) const;  // returns how many whole days are left until the activity ends
    static std::vector<Ref<Ovren::GDS::ActTask>> GetActTaskType(int Type);

    std::vector<LoopStageEntity> GetActivityTaskDetails(int stage, const Ref<Msg::LoopTask>& task,
                                                        const Handle<UIMaskManager>& maskManager);
    // Returns the rewards of a rank, which grow with the main ship. Empty for a rank without any.
    static ActivityRewards::Items RewardsOf(const RankRow& prize);
    // Returns the rewards for the first place in a contest's ranking over all stages.
    static ActivityRewards::Items GetLoopActivityRewards(int groupId);
    RankRow GetTaskRewardsForRank(int activityId, int taskId, int rank);
    // Returns the rewards for each rank in a stage of a contest. `taskId`: number of the stage; 0 means the ranking
    // over all stages.
    const std::vector<RankRow>& GetTaskRewardsForRank(int activityId, int taskId);

    // Fetches the activity, then sends EventName::Init_ActivityInfo with it.
    static void RequstActivityInfo(int activityId);
    void GetActivityDateList();  // fetches the calendar, then sends EventName::AcitvityDateUpdate
    void ReceiveUpdateActivityDateListInfo(const Msg::ActivityDateList& message);
    Dates GetActivityDateListOrder() const;
    static Dates HandleEndTime(Dates list);  // if an activity ends at midnight, moves its end to the day before
    static std::string GetActivityDateTitle(const Msg::ActivityDateInfo& info);
    static std::string GetActivityDateDesc(const Msg::ActivityDateInfo& info, const Handle<Text>& text);

    // Leads the player to a place where the item of `dropData` drops: a deposit, a building, a monster or a boss.
    static void OnGetDropItem(const Ref<Msg::ActDropData>& dropData);
    static int GetMaxMonster(const std::vector<int32_t>& monsterId);
    static int GetMinBoss(const std::vector<int32_t>& bossId);

    // ---- Notices (ActivityModelNotices.cpp)

    void ReceiveMarQueesInfo(const Msg::PaoMaDengS2C& message);
    std::string GetNoticeContent(int id, const std::vector<std::string>& objs) const;
    Ref<MarQueesEntity> GetMarQueesEntity();  // removes the next notice from the queue and returns it
    void ShowFtueServerUnderWay();

    // ---- Marks for new activities and untaken rewards (ActivityModelDots.cpp)

    static void SaveActivityToDataBase(const Msg::ActivityInfo& info);
    static void DropFlag(const ActivitySqlEntity& flag);  // for an activity that is over; it won't be new again
    void InitActivityTips();
    void UpdateUnReadPoint();
    void UpdateClickedActivity(int type, const Msg::ActivityInfo& activityInfo);
    static void SaveClickedActivity(int type);
    static void UpdateActivityStatus(int id, int type);  // marks the activity as seen by the player
    bool IsShowActivityTips(ActivityOpenType openType) const;
    bool IsAllActivityGetRewardsIcon(ActivityOpenType openType) const;
    bool AllExchangeEnable() const;
    bool ExchangeIsRed(int activityId) const;
    bool IsGetRewardsForActivityId(int activityId) const;
    static bool IsUnread(int activityId);  // returns whether the player hasn't opened the activity yet
    // Returns whether the activity is unread, and the player hasn't seen an earlier run of it either.
    static bool IsNew(const Activity& info);
    // Returns whether the activity centre marks the activity in its list: it is new, or a reward waits there. Only such
    // activities have a red dot on the main screen, so that the dot never leads to a page that only sells something.
    bool IsMarked(int activityId) const;
    // Marks those of the listed activities as seen that aren't new: the player knows them, and sees in the list that
    // they are back. Otherwise the main screen's dot would stay until the player has opened each page.
    static void NoteListed(const Activities& listed);
    int GetRewardsDataId() const;
    int GetUnreadActiviyByOrder() const;
    static bool IsMonthCardWaiting();

    // ---- Exchanges and the growth fund (ActivityModelExchange.cpp)

    void InitExchangeDataList(const Msg::ActExchangeList& message);
    // Checks again which exchanges the player can afford. The event that updates the red dots is only sent for calls
    // without a message: the whole bag arrives at a login, after which the main screen updates all red dots.
    void ReceiveBagData(const Ref<Msg::BagList>& message);
    void ReceiveUpdateBagInfo(const Msg::BagInfo& bagInfo);
    Ref<ClientExchangeData> GetExchangeData(int id) const;
    // Returns the running exchange activity in which the player can get one of these items, or 0.
    int FindExchangeFor(const std::vector<int32_t>& itemIds) const;
    bool GetIsMarked(int actId) const;
    void SetCheckMark(int actId);
    // Despite its name, trades this offer of an exchange activity once.
    void GetExchangeData(int actId, int exchangeId);
    void PlusExchangeData(int actId, int exchangeId);
    void ShowItemGet(int actId, int exchangeId) const;

    const std::vector<FundItem>& GrowthFunds();
    bool IsFundBought() const;
    void ReceiveGrowthFundGiftInfo(const Ref<Msg::GrowthFundGiftInfo>& message);
    void UpdateGrowthFund();
    void ShipUpgrade(bool bShip);
    // Claims the diamonds of a step of the growth fund. When the server has agreed, calls `action` with the step's id.
    // The step counts as claimed once the server's next record says so.
    void GetGrowthFundGift(int id, Delegate<void(int)> action);

    Ref<Msg::GrowthFundGiftInfo> GrowthFundInfo;
    bool IsFundGetAward = false;  // whether the player can claim a step of the growth fund

private:
    void Replace(const Activity& info);
    void ShowDotOf(int id) const;
    const std::vector<Ref<Ovren::GDS::ActTask>>& TaskRowsOf(int actId);
    void InitFunds();

    Ref<Msg::ActivityCenterData> center;
    Activities activityInfoList;  // activities in the order of their arrival
    Dates activityDateInfo;

    RowGroups<Ovren::GDS::ActTask> actTaskDict;  // the activities' tasks, keyed by the activity's id
    // Scores to reach in contests, keyed by the stage's id.
    RowGroups<Ovren::GDS::ActivityTaskDetail> allTaskDetailDatas;
    // Rewards for the ranks of contests, keyed by the ids of activity and stage.
    std::map<std::pair<int, int>, std::vector<RankRow>> loopTaskRankDict;

    std::deque<Ref<MarQueesEntity>> marQueesList;

    std::map<int, Ref<ClientExchangeData>> ExchangeDataDic;
    // Id of the exchange activity in which a trade still waits for the server's response; 0: none.
    int OnExchangeActId = 0;
    std::vector<FundItem> growthFunds;
};
