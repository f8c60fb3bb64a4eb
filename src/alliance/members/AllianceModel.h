#pragma once
#include <map>
#include <set>
#include <vector>

#include "core/Countdown.h"
#include "net/BaseModel.h"
#include "rules/AllianceRules.h"

namespace Ovren::GDS {
class LeagueAuthority;
class LeagueBuilding;
class LeagueColorManager;
class LeagueFlag;
class LeagueShop;
class LeagueTask;
class LeagueTech;
}  // namespace Ovren::GDS
namespace engine {
class Image;
}
struct ItemInfoEntity;

// The lists of an alliance's wars.
enum class AllianceBattleType : int32_t {
    AllianceBattleType_All = 0,
    AllianceBattleType_Attack,
    AllianceBattleType_Defence,
    AllianceBattleType_History,
    AllianceBattleType_None
};

// A line of an alliance's news.
struct AllianceNewsData {
    std::string Event;
    int64_t Times = 0;  // server time
};

// The player's alliance and its members, what he may do in it, and what it thinks of others.
class AllianceModel : public BaseModel {
public:
    static constexpr int kVeteran = AlliancePositionType::Position2, kOfficer = AlliancePositionType::Position3,
                         kBoss = AlliancePositionType::Position4;

    using Alliance = Ref<Msg::AllianceInfo>;
    using Alliances = std::vector<Alliance>;
    using Member = Ref<Msg::AlliancePlayerInfo>;  // its logoutTime is a server time, once the model has it
    using Members = std::vector<Member>;
    using Action = Delegate<void()>;
    template <class T>
    using Answer = Delegate<void(const T&)>;

    // ---- His own alliance (AllianceModel.cpp)

    const Alliance& GetAllianceInfo() const { return allianceInfo; }  // an empty record while he is in none
    bool IsInAlliance() const { return allianceInfo->allianceId > 0; }
    bool IsMyAlliance(int64_t id) const { return id == allianceInfo->allianceId; }
    bool IsBoss() const;
    bool IsLeader() const;  // or one of his officers
    bool IsNormalProson() const { return !CanInvite(); }
    bool CanInvite() const;
    int IsJoinAlliance() const { return isJoinAlliance; }  // records that have come since the first, or since he left
    static void RefreshWarShipTipsStatus();                // the hall chooses its bubble anew
    void GetMyAllianceInfo(Action arrived);                // asks for it anew
    void QuitAlliance();                                   // he has left it
    static void OpenFromMainScreen();                      // his alliance, or those that he could join
    static bool IsHallThere();                             // nobody joins without one
    // What members share is not pushed. An open window that shows a list of it asks again whenever somebody in the
    // alliance has done something:
    //
    //     Model<AllianceModel>()->Follow({this, &AllianceHelpUi::Ask});
    void Follow(Action ask) { news_.Add(std::move(ask)); }

    std::string GetAllianceAllName() const { return GetAllianceAllName(*allianceInfo); }
    static std::string GetAllianceAllName(const Msg::AllianceInfo& alliance);  // with its short name
    static std::string GetAllianceJob(int position);                           // what a member of that rank is called
    static std::string GetLanguageName(int language);
    Value GetValueForName(const std::string& name) const override;

    // ---- What waits for him, and the lists of wars (AllianceModelMarks.cpp). Tip notifies tell of other marks.

    bool IsContainsPoint(AllianceRedPointType::Id type) const { return redPoints_.contains(type); }
    void AddAllianceRedPoint(AllianceRedPointType::Id type);
    void RemoveAllianceRedPoint(AllianceRedPointType::Id type);
    bool IsHadAllianceManager() const { return IsContainsPoint(AllianceRedPointType::Applications); }
    bool IsHadAllianceWarAttack() const { return IsContainsPoint(AllianceRedPointType::Attacks); }
    bool IsHadAllianceWarDeffence() const { return IsContainsPoint(AllianceRedPointType::Defences); }
    bool IsHadAllianceWar() const { return IsHadAllianceWarAttack() || IsHadAllianceWarDeffence(); }
    bool IsHadAllianceInfoRed() const;  // on the home page
    int GetRedPointCount() const;       // 1 when anything waits

    // Asks for a list. With `notify`, EventName::AllianceBattle_Update tells its kind, as a number, once it is there.
    void OnAllianceBattle(AllianceBattleType kind, bool notify);
    Ref<Msg::AllianceBattleList> GetAllianceBattleList(AllianceBattleType kind) const;  // nothing until it has come

    // ---- Members, and who may become one (AllianceModelMembers.cpp)

    static constexpr int kOfficers = kOfficer, kAllMembers = AlliancePositionType::Max;  // of the lists by rank
    void AskMembers(int64_t allianceId, Action arrived);                                 // of any alliance
    bool IsInMyAlliance = false;  // those that were asked for last
    const Members& GetMembers() const { return AlliancePlayerInfos; }
    int GetMemberCount() const { return static_cast<int>(AlliancePlayerInfos.size()); }
    Member GetMemberByIndex(int index) const;  // nothing beyond the list, as with all lists here
    int GetIndexById(int64_t uid) const;       // 0 for a stranger
    Member GetAlliancePlayerInfoById(int64_t uid) const;
    void AddMember(const Member& member);  // unless an equal one is there
    void RemoveMemberIndex(int index);
    Members GetInfosByPosition(int position) const;
    Members GetMemberListByType(int type) const;  // the highest first
    int GetAlliancePositon3Count() const;

    void CheckApplyList(Action arrived);
    void OpenApplications();  // or tells him that his rank is too low
    void InitApply(const Msg::AllianceApplyListResult& list);
    const Members& GetApplications() const { return ApplyPlayerInfos; }
    Members GetUnansweredApplications() const;  // without those whose answer is on its way
    Member GetApplyByIndex(int index) const;
    void RemoveApplyIndex(int index);
    void RemoveAllApply();
    // `answered` gets the server's error code. An applicant who has had his answer leaves the list.
    void ReplyApply(int64_t uid, bool agree, Answer<int> answered);
    void RefuseAllAllianceApply(Action done);  // after the last answer

    // Those whose names fit; for somebody who wants to join, those that suit him come first.
    static void SearchAllianceForJoin(const std::string& text, Answer<Alliances> found, bool isForJoining);
    static void CheckAllianceList(Answer<Alliances> found);  // all others
    static int GetMaxAllianceMember(const Msg::AllianceInfo& alliance) { return alliance.maxPlayerCount; }
    static bool HasRoom(const Msg::AllianceInfo& alliance);
    static std::string GetMembersText(const Msg::AllianceInfo& alliance);  // "12/50"

    // For a player without one. He is told when it is not possible; `done` follows when the server has agreed. One that
    // has closed meanwhile takes it as an application, of which he is told before `applied` follows.
    static void JoinAlliance(const Alliance& alliance, Action joined, Action applied);
    static void JoinAlliance(int64_t allianceId, Action joined, Action applied = {});  // 0: any that has room
    static void ApplyJoinAlliance(const Alliance& alliance, Action done);
    static void CanceApplying(const Alliance& alliance, Action done);

    void AskInvitations(Action arrived);
    void InitAllianceInvitationListResult(const Msg::AllianceInvitationListResult& list);
    const Alliances& GetInvitations() const { return AllianceInvitationListResult; }
    Alliance GetAllianceInvitationListResultByIndex(int index) const;
    void RemoveInvitationListIndex(int index);
    void ReplyInvite(int64_t allianceId, bool agree, Action done);  // then it leaves the list

    // Players whose names fit, the strongest first. `haveAlliance`: also those who are members somewhere.
    void GetCouldAddAlliancePlayers(const std::string& name, Answer<Members> found, bool haveAlliance);
    Members InvitePlayerInfos;  // those found last, without those who have been invited since
    void DropTaken(const std::string& name, Action done);  // of them, by the same search: who has an alliance by now
    void InviteOtherJoinAlliance(int64_t uid, Action done);
    void InviteInWorld();  // a line in the world's chat, for a price

    // ---- Ranks and rights (AllianceModelRights.cpp)

    using Right = Ref<Ovren::GDS::LeagueAuthority>;
    using Rights = std::vector<Right>;
    enum class RightList { OfAlliance = 1, OverMember = 2 };
    void InitLeagueAuthoritys(RightList list, int position);  // prepares those of a rank, in the order of their buttons
    const Rights& GetLeagueAuthorityByPosition(int /*position*/) const { return _leagueAuthoritys; }
    const Rights& GetLeagueAuthorityByPosition(int own, int target);  // takes out what needs a lower target
    // Does what the right is about; `chosen` comes first. Rights over a member have him as their first parameter.
    void ManagerAlliance(const Ovren::GDS::LeagueAuthority& right, const Action& chosen, const Values& parameters = {});
    static void SetAlliancePosition(int64_t uid, int position, Action done);

    // ---- Friends and enemies (AllianceModelRelations.cpp)

    void GeAllianceRelations(Answer<Alliances> arrived);  // always those of his own alliance
    void GetSelfAllianceRelations();
    void SetRelationList(Alliances alliances);
    Alliances GetInfosByRelation(AllianceRelationType::Id relation) const;
    Alliances GetAllianceListByType(AllianceRelationType::Id type) const;
    AllianceRelationType::Id GetAllianceRelation(int64_t allianceId) const;  // by that list
    AllianceRelationType::Id GetAllianceRelationByShortName(const std::string& shortName) const;
    void SetAllianceRelation(int64_t allianceId, AllianceRelationType::Id relation, Action done);
    static std::string GetAllianceRelation(AllianceRelationType::Id relation);   // its name
    AllianceRelationType::Id GetAllianceRelationShip(int64_t allianceId) const;  // as the map shows it

    // ---- News, and the flag (AllianceModelNews.cpp)

    using News = std::vector<AllianceNewsData>;
    using Log = std::vector<Ref<Msg::AllianceLogInfo>>;
    static void GeAllianceLogs(int64_t allianceId, Answer<News> arrived);
    static void GeAllianceLogs(int64_t allianceId, Answer<std::string> arrived);
    static News AllianceLogsList(const Log& log);     // the newest first
    static std::string AllianceLogs(const Log& log);  // a line for each entry, in their order

    enum FlagPart { kPattern, kBottom, kBottomColor, kPatternColor };   // in the order of a flag's text
    static std::string GetDefaltLogoString() { return "103_3_5_104"; }  // of a new alliance
    static std::vector<int> SplitLogo(std::string_view logo);           // what is no number counts as 0
    int GetLogoIdByIndex(int part) const;                               // of his own flag
    void InitFlag();                                                    // fills these lists of what flags are made of
    std::vector<Ref<Ovren::GDS::LeagueFlag>> LeagueFlagBottoms, LeagueFlagPattems;
    std::vector<Ref<Ovren::GDS::LeagueColorManager>> LeagueFlagColorBottoms, LeagueFlagColorPattems;
    static void SetAllianceLogo(const std::string& logo, Action done);

    // ---- Buildings (territory/AllianceModelBuildings.cpp)

    void GetAllianceBuilding(Action arrived);                  // asks for what stands on the map
    int64_t GetBuildingTime() const { return buildingTime_; }  // when the server told it: server time
    const Msg::AllianceBuildingInfo& GetBuildingInfo() const { return *buildingInfo; }
    std::vector<Ref<Msg::AllianceBuilding>> FilterAllianceBuilding() const;  // those that still stand
    Ref<Msg::AllianceBuilding> GetTheAllianceBuilding(int id) const;         // nothing when it has none
    Ref<Msg::AllianceTech> GetAllianceTech(int id) const;                    // nothing when nobody has given for it
    void OpenAllianceController(int page, int childPage);
    static void SetAllianceAllScoreImage(const Handle<Image>& image);  // of its funds
    static void SetAllianceScoreImage(const Handle<Image>& image);     // of a member's honour

    // ---- Its land, and what is put on it (territory/AllianceModelTerritory.cpp)

    using Building = Ref<Ovren::GDS::LeagueBuilding>;
    const std::vector<Building>& GetBuildingsByType(int buildType);
    bool GetTheBuildIsOpen(const Building& building) const;  // the alliance is large and strong enough for it
    int GetDurability(const Building& building) const;       // at most
    Ref<Msg::AllianceBuilding> GetTheAllianceBuilding(int id, const Msg::WPoint& point) const;  // the beacon there
    Ref<Msg::AllianceBuilding> GetNearestAllianceBuilding(const Msg::WPoint& point) const;      // of the beacons
    static int GetBeaconCountAll();                                                             // that may stand
    bool GetBeaconTechIsMax() const;

    // The tiles that headquarters and beacons have ever covered. Placing goes by AllianceBoundaryManager instead.
    bool BSelfTerritory(int key) const { return AllianceTerritorys.contains(key); }
    void UpdateTerritorys();
    void AddTerritorys(const std::vector<int>& keys);
    void RemoveTerritorys(const std::vector<int>& keys);

    // Leads to the map, where the player chooses its place. It will cost `count` of a Msg::CostType. Always false.
    bool BuildNow(const Building& building, int useResource, int count);
    void ShowBuidEditor(const Building& building, int useResource, int count, bool IsCrossCity);
    void SetSelectMapGrid(const Ref<Msg::WPoint>& point);  // where the next placing begins
    static bool CouldCreate(int key);                      // what is being placed may stand on this tile
    static void OnSetBuilding(int x, int y);

    static constexpr int FireRepairItemUseCount = 1;
    static void RepairFireNow(int id, int x, int y, Action action);
    static void TakeBackBuildingNow(int id, Action action);
    static void TakeBackBuildingNow(int id, const Ref<Msg::WPoint>& point, Action action);
    static void CheckPointNow(const Msg::WPoint& point);  // shows it on the map

    // ---- Help with work that takes long (AllianceModelHelp.cpp)

    using Help = Ref<Msg::AllianceHelpInfo>;
    using Helps = std::vector<Help>;
    bool IsJobCanCallHelp(int blockId) const;
    static void AddAllianceHelp(int blockId, int buildId, int jobType, Action refused = {});
    static void CallHelpForJob(int blockId);  // the same for the work there, which then asks no more unless refused
    void AskHelpList(Action arrived);
    const Helps& GetOwnHelps() const { return AllianceNeedHelpInfos; }
    const Helps& GetHelpsOfOthers() const { return AllianceHelpOherInfos; }
    void HelpOher(const Help& request, Action done);
    void AllianceHelpAll(Action done);
    static std::string GetHelpDesc(int jobType, const Values& parameters);
    static std::string DescribeHelp(const Msg::AllianceHelpInfo& request);
    void IsNeedHelpOther();  // asks who needs it
    bool GetShowHelpOtherTips() const { return isShowHelpOtherTips; }

    // What has befallen him, and needs the aid of allies. Data notifies tell of changes.
    Ref<Msg::AllianceAidEventList> AidEventList;  // nothing until the server has told
    bool HasAidEvents() const { return AidEventList && !AidEventList->event.empty(); }
    static void RequestAidEnvent(const std::string& helpId);

    // ---- The depot, which holds the taxes (AllianceModelDepot.cpp)

    void GetAllianceWarehouse(Action arrived);
    const Ref<Msg::AllianceWarehouseInfo>& GetWarehouseInfo() const { return warehouseInfo; }  // nothing at first
    const Countdown& DepotPause() const { return depotPause_; }  // until something can be handed out again
    int GetWarehouseRes(int resourcesType) const;
    static std::string GetWarehouseResName(int resourcesType);
    void SetOutResourceNow(const std::vector<int>& resourceTypes, Action done);  // to the ranks that he has saved

    // ---- Presents (AllianceModelGifts.cpp). EventName::AllianceGift_Update tells that they have changed.

    using Gift = Ref<Msg::AllianceGift>;
    using Gifts = std::vector<Gift>;
    void AskGiftList();
    Gifts GetGifts() const;  // those that can be opened before the others, the newest first
    bool HasOpenGifts() const { return !GiftCanGetInfos.empty(); }
    bool HasExpiredGifts() const { return !GiftOutTimeInfos.empty(); }
    const Ref<Msg::AllianceGiftListResult>& GiftListData() const { return GiftListResult; }  // nothing at first
    void GetAllianceGift(const std::string& id, Action done = {});
    void GetAllGift(Action done = {});
    void ClearOutIime(Action done = {});  // takes away those that nobody can open any more
    static std::vector<Ref<ItemInfoEntity>> GetGiftContents(int gift);

    // ---- Technologies, which members pay for together (AllianceModelTech.cpp). Data notifies tell of changes.

    using Tech = Ref<Ovren::GDS::LeagueTech>;
    void GetAllianceTech(Action arrived);  // asks for them
    static void OpenAllianceTech(int page);
    Msg::AllianceTecInfo& GetAllianceTechInfo() const { return *allianceTech; }
    Msg::AllianceTech GetTechState(int id) const;             // how far it is
    const std::vector<Tech>& GetLeagueTechsByType(int type);  // those of a page, from 1
    bool IsIntTechUiInfo = false;                             // an officer is choosing what members should give for
    std::string GetTechEffect(const Tech& tech, int level) const;  // what it gives then
    bool IsBuildingMissing(const Ovren::GDS::LeagueTech& tech) const;
    enum class Donation { Money = 0, Resources = 1 };
    static void DonateAllianceTech(Donation kind, const Tech& tech, Action done);
    int64_t GetDonateCd() const;  // seconds until he may give money; a newcomer waits
    // Or no longer, when it is recommended. `done` is told whether it is now.
    void RecommendAllianceTech(const Tech& tech, Answer<bool> done);

    // ---- The shop (AllianceModelShop.cpp). Members buy with their own honour what officers have ordered.

    static void GetAllianceShopData(Answer<std::map<int, int>> arrived);  // how many there are, by rows of LeagueShop
    using Goods = Ref<Ovren::GDS::LeagueShop>;
    static std::vector<Goods> AllianceShopDataInfo();  // all that can be ordered
    int64_t RemindTime = 0;  // server time before which he reminds the officers of nothing else
    using Order = Ref<Msg::AllianceShopRecord>;
    static void GetShopSupplementRecord(Answer<std::vector<Order>> arrived);  // with server times
    static void BuyShopItem(int id, int count, Action done);
    static void OrderShopItem(int id, int count, Action done);

    static void GetAllianceDonateRankList(int period,
                                          Answer<Ref<Msg::RankS2C>> arrived);  // 1 today, 2 this week, 3 ever

    // ---- Supplies that members open with each other's help (AllianceModelSupply.cpp).
    // EventName::AllianceSupplyRefresh tells of changes.

    using Supply = Ref<Msg::SupplyData>;
    using Supplies = std::vector<Supply>;
    const Msg::AllianceSupplyList& GetSupplies() const { return *AllianceSupply; }
    static void RefreshSupplyMessage();               // asks for them
    static Supplies SortMySupply(Supplies supplies);  // what he can take first
    static Supplies SortOtherSupply(Supplies supplies);
    static bool HasSupplyLapsed(const Msg::SupplyData& supply);  // nobody has helped in time
    bool CheckHaveInOpen() const;  // one of his own is being opened; another one costs diamonds meanwhile
    bool CheckMyReward() const;
    bool CheckOtherReward() const;
    bool CheckHaveReward() const { return CheckMyReward() || CheckOtherReward(); }
    bool CanAskForSupply() const;      // as often as that in a day
    int64_t GetSupplyRenewal() const;  // seconds until he gets new ones; below 0 when that is overdue
    static int64_t GetSupplyEnd(const Msg::SupplyData& supply);  // server time

    // ---- Tasks that members fulfil together within a week (AllianceModelTasks.cpp). Some belong to one group: they
    // count the same, and each has a higher goal. EventName::AllianceTaskRefresh tells of changes.

    using Task = Ref<Ovren::GDS::LeagueTask>;
    using Tasks = std::vector<Task>;
    static void RefreshTaskMessage();  // asks how far they are
    static Tasks GetLeagueTask();
    static int GetTaskGoal(const Ovren::GDS::LeagueTask& task);
    int GetTaskProgress(int group) const;
    int GetTaskAchCount() const;    // how many have been fulfilled
    bool CheckClaim(int id) const;  // he has had his reward
    bool CanClaim(const Ovren::GDS::LeagueTask& task) const;
    bool CheckBoxState(int stage) const;      // everybody has got the chest of this stage
    bool CheckCanSendState(int stage) const;  // he can send it to everybody
    bool CheckTaskRedPoint() const { return CheckTaskRedPointCount() > 0; }
    int CheckTaskRedPointCount() const;  // tasks that can be claimed, and boxes that can be sent
    static void ClaimTasks(const Tasks& tasks);
    static void SendTaskGift();
    static std::vector<Ref<ItemInfoEntity>> GetTaskRewards(const Ovren::GDS::LeagueTask& task);

    void InitAddServerMsgHandler() override;

private:
    void InitGuildData(const Alliance& info);
    void NoticeKickOutAlliance(const Msg::NoticeKickOutAlliance&);
    void UpdateAllianceRedPoint(const Msg::AllianceRedPoint& points);
    void InitRelationShips(const Msg::AllianceRelationshipList& list);
    void UpdateRelationShip(const Msg::AllianceRelationship& changed);
    static void UpdateRelation(int64_t allianceId);  // gives the map its new colours; 0: for all alliances
    void AskAgain();
    void ScheduleListRefresh();
    void InitMember(const Msg::AllianceMemberListResult& list);

    void InitHelps(const Msg::AllianceHelpListResult& list);
    void ShowAllianceHelpOtherTips(const Msg::AllianceCanHelp& push);
    void SetHelpTips(const Msg::AllianceHelpTip& tip);
    void HelpOther(bool isNeeded);
    void InitAllianceAidEventList(const Ref<Msg::AllianceAidEventList>& list);
    void InitGifts(const Ref<Msg::AllianceGiftListResult>& list);
    static bool ShowDrops(const Msg::UpdateItemData& received);
    void SetAllianceTech(const Ref<Msg::AllianceTecInfo>& info);
    void UpdateAllianceSupply(const Ref<Msg::AllianceSupplyList>& list);
    void UpdateAllianceTask(const Ref<Msg::AllianceTaskList>& list);

    void ComeCloseToMap(const Action& arrived) const;
    void FlyOutToMap(const Action& arrived);

    void SendLeave();

    Alliance allianceInfo = MakeRef<Msg::AllianceInfo>();
    int isJoinAlliance = 0;
    bool isFirst = false;  // the technologies have been asked for once
    Signal<> news_;
    bool hasNews_ = false;  // of which nobody has been told yet
    std::set<AllianceRedPointType::Id> redPoints_;
    std::map<AllianceBattleType, Ref<Msg::AllianceBattleList>> BattleList;
    Members AlliancePlayerInfos, ApplyPlayerInfos;
    std::set<int64_t> beingAnswered_;  // applicants
    Alliances AllianceInvitationListResult;
    Rights _leagueAuthoritys;                                   // as they were last prepared
    Alliances Relattions;                                       // friends and enemies, the strongest first
    std::map<int64_t, AllianceRelationType::Id> relationShips;  // by the alliance's id

    Helps AllianceNeedHelpInfos, AllianceHelpOherInfos;  // his own requests, and those of others
    bool isShowHelpOtherTips = false;                    // the hall tells that others need help
    Gifts GiftCanGetInfos, GiftOutTimeInfos;
    Ref<Msg::AllianceGiftListResult> GiftListResult;
    Ref<Msg::AllianceWarehouseInfo> warehouseInfo;
    Countdown depotPause_;
    std::map<int, std::vector<Tech>> LeagueTechs;  // by their page

    Ref<Msg::AllianceTecInfo> allianceTech = MakeRef<Msg::AllianceTecInfo>();
    Ref<Msg::AllianceSupplyList> AllianceSupply = MakeRef<Msg::AllianceSupplyList>();
    Ref<Msg::AllianceTaskList> AllianceTask = MakeRef<Msg::AllianceTaskList>();
    Ref<Msg::AllianceBuildingInfo> buildingInfo = MakeRef<Msg::AllianceBuildingInfo>();
    int64_t buildingTime_ = 0;
    std::map<int, int> AllianceTerritorys;           // how often a tile is covered, by its key
    std::map<int, std::vector<Building>> Buildings;  // by their BuildType
    Ref<Msg::WPoint> SelectMapGrid;
};
