#pragma once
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
struct ItemInfoEntity;

// Kinds of lists of an alliance's wars.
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
    int64_t Times = 0;  // server time of the event
};

// The player's alliance, its members, the player's rights in it, and its relations to other alliances.
class AllianceModel : public BaseModel {
public:
    static constexpr int kVeteran = AlliancePositionType::Position2, kOfficer = AlliancePositionType::Position3,
                         kBoss = AlliancePositionType::Position4;

    using Alliance = Ref<Msg::AllianceInfo>;
    using Alliances = std::vector<Alliance>;
    // A member of an alliance; the model converts its logoutTime to server time.
    using Member = Ref<Msg::AlliancePlayerInfo>;
    using Members = std::vector<Member>;
    using Action = Delegate<void()>;
    template <class T>
    using Answer = Delegate<void(const T&)>;

    // ---- The player's own alliance (AllianceModel.cpp)

    // The record of the player's alliance. Without an alliance its allianceId is 0 and its shortName is empty, but
    // other fields may still be filled.
    const Alliance& GetAllianceInfo() const { return allianceInfo; }
    bool IsInAlliance() const { return allianceInfo->allianceId > 0; }
    bool IsMyAlliance(int64_t id) const { return id == allianceInfo->allianceId; }
    bool IsBoss() const;
    bool IsLeader() const;  // returns whether the player is the leader or an officer of the alliance
    bool IsNormalProson() const { return !CanInvite(); }
    bool CanInvite() const;
    bool HasRight(AllianceRightId::Id right) const;  // returns whether the player's rank has this right
    // Returns how often the alliance's record has arrived after the first time, or since the player left an alliance.
    // Returns -1 before the first record.
    int IsJoinAlliance() const { return isJoinAlliance; }
    static void RefreshWarShipTipsStatus();  // updates the bubble over the alliance hall
    void GetMyAllianceInfo(Action arrived);  // fetches the alliance's record again, if the player has an alliance
    void QuitAlliance();  // removes the alliance's data and closes its window, after the player has left it
    // Opens the player's alliance, or the list of alliances to join. Without an alliance hall, shows the way to its
    // plot.
    static void OpenFromMainScreen();
    // Returns whether the alliance hall is built; without it the player can't join an alliance.
    static bool IsHallThere();
    // Returns how long the player has to wait before joining this alliance, after leaving another one.
    static int64_t SecondsUntilJoining(const Msg::AllianceInfo& alliance);
    // Returns how long the player has to wait before joining any alliance but the last one.
    int64_t SecondsUntilJoining() const { return SecondsUntilJoining(*allianceInfo); }
    // Calls `ask` after each action of a member. An open window then fetches its list again, because the server doesn't
    // push the lists that all members share:
    //
    //     Model<AllianceModel>()->Follow({this, &AllianceHelpUi::Ask});
    void Follow(Action ask) { news_.Add(std::move(ask)); }

    std::string GetAllianceAllName() const { return GetAllianceAllName(*allianceInfo); }
    // Returns the alliance's short name and its name in one text.
    static std::string GetAllianceAllName(const Msg::AllianceInfo& alliance);
    static std::string GetAllianceJob(int position);  // returns the title of this rank
    static std::string GetLanguageName(int language);
    Value GetValueForName(const std::string& name) const override;

    // ---- Marks for waiting things, and the lists of wars (AllianceModelMarks.cpp). Tip notifies announce changed
    // marks.

    bool IsContainsPoint(AllianceRedPointType::Id type) const { return redPoints_.contains(type); }
    void AddAllianceRedPoint(AllianceRedPointType::Id type);
    void RemoveAllianceRedPoint(AllianceRedPointType::Id type);
    bool IsHadAllianceManager() const { return IsContainsPoint(AllianceRedPointType::Applications); }
    bool IsHadAllianceWarAttack() const { return IsContainsPoint(AllianceRedPointType::Attacks); }
    bool IsHadAllianceWarDeffence() const { return IsContainsPoint(AllianceRedPointType::Defences); }
    bool IsHadAllianceWar() const { return IsHadAllianceWarAttack() || IsHadAllianceWarDeffence(); }
    // Returns whether applications, requests for help or presents wait for the player.
    bool IsHadAllianceInfoRed() const;
    // Returns 1 if anything in the alliance waits for the player, or the player can donate; otherwise 0.
    int GetRedPointCount() const;

    // Fetches a list of wars. With `notify`, EventName::AllianceBattle_Update is sent with the list's kind, as a
    // number, after the response has arrived.
    void OnAllianceBattle(AllianceBattleType kind, bool notify);
    // Returns the list of wars that was fetched last; nothing until it has arrived.
    Ref<Msg::AllianceBattleList> GetAllianceBattleList(AllianceBattleType kind) const;

    // ---- Members and applicants (AllianceModelMembers.cpp)

    // Values for GetMemberListByType that list several ranks: the officers with the leader, and all members. Any other
    // value lists one rank.
    static constexpr int kOfficers = kOfficer, kAllMembers = AlliancePositionType::Max;
    void AskMembers(int64_t allianceId, Action arrived);  // fetches the members of any alliance, then calls `arrived`
    bool IsInMyAlliance = false;  // whether the members fetched last belong to the player's alliance
    const Members& GetMembers() const { return AlliancePlayerInfos; }
    int GetMemberCount() const { return static_cast<int>(AlliancePlayerInfos.size()); }
    // Returns the member at this index of the fetched list; nothing beyond its end.
    Member GetMemberByIndex(int index) const;
    // Returns the index of the player with this uid in the fetched list of members; 0 if the list lacks the player.
    int GetIndexById(int64_t uid) const;
    Member GetAlliancePlayerInfoById(int64_t uid) const;
    // Adds the member to the fetched list of members, unless the list already holds an equal record.
    void AddMember(const Member& member);
    void RemoveMemberIndex(int index);
    Members GetInfosByPosition(int position) const;
    // Returns the fetched members of this rank; for kOfficers or kAllMembers, those of several ranks. They are sorted
    // by rank, then by level and power, the highest first.
    Members GetMemberListByType(int type) const;
    int GetAlliancePositon3Count() const;

    void CheckApplyList(Action arrived);
    void OpenApplications();  // opens the list of applicants, or shows a notice if the player's rank is too low
    void InitApply(const Msg::AllianceApplyListResult& list);
    const Members& GetApplications() const { return ApplyPlayerInfos; }
    // Returns the applicants, without those for whom the player's answer is on its way.
    Members GetUnansweredApplications() const;
    Member GetApplyByIndex(int index) const;
    void RemoveApplyIndex(int index);
    void RemoveAllApply();
    // Accepts or refuses an applicant, who leaves the list if the server agrees. Calls `answered` with the server's
    // error code, below 1 for success.
    void ReplyApply(int64_t uid, bool agree, Answer<int> answered);
    void RefuseAllAllianceApply(Action done);  // refuses all applicants, and calls `done` after the last response

    // Finds alliances by name, the strongest first. With `isForJoining`, a few that have room and speak the player's
    // language come before the others.
    static void SearchAllianceForJoin(const std::string& text, Answer<Alliances> found, bool isForJoining);
    // Fetches alliances other than the player's own, the strongest first; the server limits their number.
    static void CheckAllianceList(Answer<Alliances> found);
    static int GetMaxAllianceMember(const Msg::AllianceInfo& alliance) { return alliance.maxPlayerCount; }
    static bool HasRoom(const Msg::AllianceInfo& alliance);
    // Returns the number of members and the maximum, such as "12/50".
    static std::string GetMembersText(const Msg::AllianceInfo& alliance);

    // Lets a player without an alliance join this one, and calls `joined` when the server has agreed. If the alliance
    // has been closed meanwhile, the server turns the request into an application: the player gets a notice, then
    // `applied` is called.
    static void JoinAlliance(const Alliance& alliance, Action joined, Action applied);
    // Joins the alliance with this id; 0 means any alliance that has room.
    static void JoinAlliance(int64_t allianceId, Action joined, Action applied = {});
    static void ApplyJoinAlliance(const Alliance& alliance, Action done);
    static void CanceApplying(const Alliance& alliance, Action done);

    void AskInvitations(Action arrived);
    void InitAllianceInvitationListResult(const Msg::AllianceInvitationListResult& list);
    const Alliances& GetInvitations() const { return AllianceInvitationListResult; }
    Alliance GetAllianceInvitationListResultByIndex(int index) const;
    void RemoveInvitationListIndex(int index);
    // Accepts or refuses an alliance's invitation, and removes it from the list of invitations. If the server refuses
    // the reply, the list is fetched again.
    void ReplyInvite(int64_t allianceId, bool agree, Action done, Action joined);

    // Finds players by name, the strongest first. With `haveAlliance`, players who are in an alliance are found, too.
    void GetCouldAddAlliancePlayers(const std::string& name, Answer<Members> found, bool haveAlliance);
    // Players found by the last search, without those who have been invited or have joined an alliance since.
    Members InvitePlayerInfos;
    // Searches again for players by this name, and removes those players from InvitePlayerInfos who aren't found any
    // more, because they have joined an alliance. Calls `done` only if there were any.
    void DropTaken(const std::string& name, Action done);
    void InviteOtherJoinAlliance(int64_t uid, Action done);
    void InviteInWorld();  // posts an invitation in the world's chat, for a price

    // ---- Ranks and rights (AllianceModelRights.cpp)

    using Right = Ref<Ovren::GDS::LeagueAuthority>;
    using Rights = std::vector<Right>;
    enum class RightList { OfAlliance = 1, OverMember = 2 };
    // Selects the rights that members of this rank have, for the menu about the alliance or for that about a member.
    // GetLeagueAuthorityByPosition then returns them in the order of the buttons.
    void InitLeagueAuthoritys(RightList list, int position);
    const Rights& GetLeagueAuthorityByPosition(int /*position*/) const { return _leagueAuthoritys; }
    // Returns the rights that InitLeagueAuthoritys has prepared. If the member's rank `target` isn't below the player's
    // rank `own`, first removes the rights that need a target of a lower rank. They stay removed until
    // InitLeagueAuthoritys is called again.
    const Rights& GetLeagueAuthorityByPosition(int own, int target);
    // Uses one of the player's rights: sends its request, or opens its window. Most rights first call `chosen`, so that
    // the caller can close its menu. For rights over a member, `parameters` begins with the member.
    void ManagerAlliance(const Ovren::GDS::LeagueAuthority& right, const Action& chosen, const Values& parameters = {});
    static void SetAlliancePosition(int64_t uid, int position, Action done);

    // ---- Friends and enemies (AllianceModelRelations.cpp)

    void GeAllianceRelations(Answer<Alliances> arrived);  // fetches the relations of the player's own alliance
    void GetSelfAllianceRelations();
    void SetRelationList(Alliances alliances);
    Alliances GetInfosByRelation(AllianceRelationType::Id relation) const;
    Alliances GetAllianceListByType(AllianceRelationType::Id type) const;
    // Returns the relation from the list of relations that was fetched last; neutral if the list lacks the alliance.
    AllianceRelationType::Id GetAllianceRelation(int64_t allianceId) const;
    AllianceRelationType::Id GetAllianceRelationByShortName(const std::string& shortName) const;
    void SetAllianceRelation(int64_t allianceId, AllianceRelationType::Id relation, Action done);
    // Returns the name of this relation in the player's language.
    static std::string GetAllianceRelation(AllianceRelationType::Id relation);
    // Returns the relation to this alliance as the map shows it. The server pushes these relations, so they are known
    // even if the list of relations hasn't been fetched.
    AllianceRelationType::Id GetAllianceRelationShip(int64_t allianceId) const;

    // ---- News, and the flag (AllianceModelNews.cpp)

    using News = std::vector<AllianceNewsData>;
    using Log = std::vector<Ref<Msg::AllianceLogInfo>>;
    static void GeAllianceLogs(int64_t allianceId, Answer<News> arrived);
    static void GeAllianceLogs(int64_t allianceId, Answer<std::string> arrived);
    // Returns the entries of an alliance's log as texts, the newest first.
    static News AllianceLogsList(const Log& log);
    // Returns one text with a line for each entry of an alliance's log, in the log's order.
    static std::string AllianceLogs(const Log& log);

    enum FlagPart { kPattern, kBottom, kBottomColor, kPatternColor };   // in the order of the numbers in a flag's text
    static std::string GetDefaltLogoString() { return "103_3_5_104"; }  // flag of a new alliance
    // Returns the numbers in a flag's text; parts that aren't numbers count as 0.
    static std::vector<int> SplitLogo(std::string_view logo);
    // Returns this part of the own alliance's flag, a FlagPart, as an id; 0 if the flag lacks it.
    int GetLogoIdByIndex(int part) const;
    void InitFlag();  // fills the four lists of flag parts, such as LeagueFlagBottoms
    std::vector<Ref<Ovren::GDS::LeagueFlag>> LeagueFlagBottoms, LeagueFlagPattems;
    std::vector<Ref<Ovren::GDS::LeagueColorManager>> LeagueFlagColorBottoms, LeagueFlagColorPattems;
    static void SetAllianceLogo(const std::string& logo, Action done);

    // ---- Buildings (territory/AllianceModelBuildings.cpp)

    void GetAllianceBuilding(Action arrived);                  // fetches the alliance's buildings on the map
    int64_t GetBuildingTime() const { return buildingTime_; }  // server time at which the buildings were fetched
    const Msg::AllianceBuildingInfo& GetBuildingInfo() const { return *buildingInfo; }
    // Returns the alliance's buildings on the map, except those that have been destroyed.
    std::vector<Ref<Msg::AllianceBuilding>> FilterAllianceBuilding() const;
    // Returns the alliance's building of this kind, or nothing if it has none.
    Ref<Msg::AllianceBuilding> GetTheAllianceBuilding(int id) const;
    // Returns the alliance's progress with this technology; nothing if no member has donated for it.
    Ref<Msg::AllianceTech> GetAllianceTech(int id) const;
    void OpenAllianceController(int page, int childPage);
    static void SetAllianceAllScoreImage(const Handle<Image>& image);  // shows the icon of the alliance's funds
    static void SetAllianceScoreImage(const Handle<Image>& image);     // shows the icon of a member's honour

    // ---- The alliance's land, and the buildings on it (territory/AllianceModelTerritory.cpp)

    using Building = Ref<Ovren::GDS::LeagueBuilding>;
    const std::vector<Building>& GetBuildingsByType(int buildType);
    // Returns whether the alliance has as many members and as much power as the building requires.
    bool GetTheBuildIsOpen(const Building& building) const;
    // Returns the building's maximum durability, with the alliance's technologies.
    int GetDurability(const Building& building) const;
    // Returns the alliance's beacon on this tile, or nothing. `id` isn't used.
    Ref<Msg::AllianceBuilding> GetTheAllianceBuilding(int id, const Msg::WPoint& point) const;
    // Returns the alliance's beacon that is nearest to this tile, or nothing if it has none.
    Ref<Msg::AllianceBuilding> GetNearestAllianceBuilding(const Msg::WPoint& point) const;
    static int GetBeaconCountAll();  // returns how many beacons the alliance may have
    bool GetBeaconTechIsMax() const;

    // Returns whether the player's alliance has had this tile at any time since the login. No other code calls this: a
    // building's place is checked with AllianceBoundaryManager.
    bool BSelfTerritory(int key) const { return AllianceTerritorys.contains(key); }
    void UpdateTerritorys();
    void AddTerritorys(const std::vector<int>& keys);
    void RemoveTerritorys(const std::vector<int>& keys);

    // Moves to the map, where the player chooses the building's place. The building will cost `count` of the
    // Msg::CostType `useResource`. Before the headquarters are placed, only shows a notice. Always returns false.
    bool BuildNow(const Building& building, int useResource, int count);
    void ShowBuidEditor(const Building& building, int useResource, int count, bool IsCrossCity);
    // Sets the tile on which the next building to be placed first appears.
    void SetSelectMapGrid(const Ref<Msg::WPoint>& point);
    static bool CouldCreate(int key);  // returns whether the building that is being placed may stand on this tile
    static void OnSetBuilding(int x, int y);

    static constexpr int FireRepairItemUseCount = 1;
    static void RepairFireNow(int id, int x, int y, Action action);
    static void TakeBackBuildingNow(int id, Action action);
    static void TakeBackBuildingNow(int id, const Ref<Msg::WPoint>& point, Action action);
    static void CheckPointNow(const Msg::WPoint& point);  // moves the map's camera to this tile

    // ---- Help with work that takes long (AllianceModelHelp.cpp)

    using Help = Ref<Msg::AllianceHelpInfo>;
    using Helps = std::vector<Help>;
    bool IsJobCanCallHelp(int blockId) const;
    static void AddAllianceHelp(int blockId, int buildId, int jobType, Action refused = {});
    // Asks the allies to help with the job on this block of the city, and marks the job as asked for unless the server
    // refuses.
    static void CallHelpForJob(int blockId);
    void AskHelpList(Action arrived);
    const Helps& GetOwnHelps() const { return AllianceNeedHelpInfos; }
    const Helps& GetHelpsOfOthers() const { return AllianceHelpOherInfos; }
    void HelpOher(const Help& request, Action done);
    void AllianceHelpAll(Action done);
    static std::string GetHelpDesc(int jobType, const Values& parameters);
    static std::string DescribeHelp(const Msg::AllianceHelpInfo& request);
    // Fetches the requests for help; if other members need help, shows the bubble over the alliance hall.
    void IsNeedHelpOther();
    bool GetShowHelpOtherTips() const { return isShowHelpOtherTips; }

    // Aid events that have hit the player: only allies can help with them. RegisterDataNotify reports changes.
    Ref<Msg::AllianceAidEventList> AidEventList;  // nothing until the server has sent the list
    bool HasAidEvents() const { return AidEventList && !AidEventList->event.empty(); }
    static void RequestAidEnvent(const std::string& helpId);

    // ---- The depot, which holds the taxes (AllianceModelDepot.cpp)

    void GetAllianceWarehouse(Action arrived);
    // Returns the content of the alliance's depot; nothing until the server has sent it.
    const Ref<Msg::AllianceWarehouseInfo>& GetWarehouseInfo() const { return warehouseInfo; }
    const Countdown& DepotPause() const { return depotPause_; }  // time until officers can hand out resources again
    int GetWarehouseRes(int resourcesType) const;
    static std::string GetWarehouseResName(int resourcesType);
    // Hands these resources out to members of the ranks that the player has chosen in the depot's settings.
    void SetOutResourceNow(const std::vector<int>& resourceTypes, Action done);

    // ---- Presents (AllianceModelGifts.cpp). EventName::AllianceGift_Update is sent when they change.

    using Gift = Ref<Msg::AllianceGift>;
    using Gifts = std::vector<Gift>;
    void AskGiftList();
    Gifts GetGifts() const;  // returns the presents, the latest end first, so that expired ones come last
    bool HasOpenGifts() const { return !GiftCanGetInfos.empty(); }
    bool HasExpiredGifts() const { return !GiftOutTimeInfos.empty(); }
    // Returns the server's latest list of presents, with the progress of the alliance's gift level; nothing before the
    // first one.
    const Ref<Msg::AllianceGiftListResult>& GiftListData() const { return GiftListResult; }
    void GetAllianceGift(const std::string& id, Action done = {});
    void GetAllGift(Action done = {});
    void ClearOutIime(Action done = {});  // removes the expired presents from the player's list
    static std::vector<Ref<ItemInfoEntity>> GetGiftContents(int gift);

    // ---- Technologies, which members pay for together (AllianceModelTech.cpp). Data notifies announce changes.

    using Tech = Ref<Ovren::GDS::LeagueTech>;
    void GetAllianceTech(Action arrived);  // fetches the levels and the progress of the alliance's technologies
    static void OpenAllianceTech(int page);
    Msg::AllianceTecInfo& GetAllianceTechInfo() const { return *allianceTech; }
    // Returns the technology's level and progress, both 0 if nobody has donated.
    Msg::AllianceTech GetTechState(int id) const;
    // Returns the technologies on one page of the technology window. `type` is the page's number, from 1.
    const std::vector<Tech>& GetLeagueTechsByType(int type);
    bool IsIntTechUiInfo = false;  // whether the technology window is in the mode in which an officer recommends one
    // Returns the text for the technology's effect at this level.
    std::string GetTechEffect(const Tech& tech, int level) const;
    bool IsBuildingMissing(const Ovren::GDS::LeagueTech& tech) const;
    enum class Donation { Money = 0, Resources = 1 };
    static void DonateAllianceTech(Donation kind, const Tech& tech, Action done, Action refused);
    // Returns the seconds until the player may donate diamonds, counted from when the player last left an alliance, or
    // else joined this one. Below 1 means now, as always for the founder.
    int64_t GetDonateCd() const;
    // Recommends the technology, or cancels its recommendation. `done` gets whether it is now recommended.
    void RecommendAllianceTech(const Tech& tech, Answer<bool> done);

    // ---- The shop (AllianceModelShop.cpp). Members buy with their own honour what officers have ordered.

    // Fetches the number of pieces of all goods in the shop, keyed by ids of LeagueShop.
    static void GetAllianceShopData(Answer<std::map<int, int>> arrived);
    using Goods = Ref<Ovren::GDS::LeagueShop>;
    static std::vector<Goods> AllianceShopDataInfo();  // returns all goods that officers can order for the shop
    int64_t RemindTime = 0;  // server time from which the player can again remind the officers that goods are sold out
    using Order = Ref<Msg::AllianceShopRecord>;
    // Fetches the past orders for the shop; their times are server times.
    static void GetShopSupplementRecord(Answer<std::vector<Order>> arrived);
    static void BuyShopItem(int id, int count, Action done);
    static void OrderShopItem(int id, int count, Action done);

    // Fetches the members' ranking by donations. `period`: 1 today, 2 this week, 3 all time.
    static void GetAllianceDonateRankList(int period, Answer<Ref<Msg::RankS2C>> arrived);

    // ---- Supplies that members open with each other's help (AllianceModelSupply.cpp).
    // EventName::AllianceSupplyRefresh announces changes.

    using Supply = Ref<Msg::SupplyData>;
    using Supplies = std::vector<Supply>;
    const Msg::AllianceSupplyList& GetSupplies() const { return *AllianceSupply; }
    static void RefreshSupplyMessage();  // fetches the supplies, which arrive as a push
    // Sorts the player's own supplies: first those that can be taken, then those that are being opened, those that wait
    // for help, and the closed ones.
    static Supplies SortMySupply(Supplies supplies);
    static Supplies SortOtherSupply(Supplies supplies);
    // Returns whether the time for opening the supply ran out before another member helped.
    static bool HasSupplyLapsed(const Msg::SupplyData& supply);
    // Returns whether one of the player's supplies is being opened. Meanwhile, opening another one costs diamonds.
    bool CheckHaveInOpen() const;
    bool CheckMyReward() const;
    bool CheckOtherReward() const;
    bool CheckHaveReward() const { return CheckMyReward() || CheckOtherReward(); }
    bool CanAskForSupply() const;  // returns whether the player can ask for help with another supply today
    // Returns the seconds until the player gets new supplies for free; below 0 if that is overdue.
    int64_t GetSupplyRenewal() const;
    // Returns the server time at which the opening of the supply ends. Before it begins, returns how many seconds it
    // will take.
    static int64_t GetSupplyEnd(const Msg::SupplyData& supply);

    // ---- Tasks that members fulfil together within a week (AllianceModelTasks.cpp). The tasks of a group count the
    // same thing, each up to a higher goal. EventName::AllianceTaskRefresh announces changes.

    using Task = Ref<Ovren::GDS::LeagueTask>;
    using Tasks = std::vector<Task>;
    static void RefreshTaskMessage();  // fetches the progress of the alliance's tasks, which arrives as a push
    static Tasks GetLeagueTask();
    static int GetTaskGoal(const Ovren::GDS::LeagueTask& task);
    static int GetGoalOfWeek();  // returns the group of tasks that the alliance has as its goal in this week
    int GetTaskProgress(int group) const;
    std::string GetOwnPartText() const;  // returns what the player has done for the goal of the week, as a sentence
    int GetTaskAchCount() const;         // number of tasks that the alliance has fulfilled this week
    bool CheckClaim(int id) const;       // returns whether the player has taken the reward of the task with this id
    bool CanClaim(const Ovren::GDS::LeagueTask& task) const;
    bool CheckBoxState(int stage) const;  // returns whether an officer has sent the chest of this stage to all members
    // Returns whether the player can send the chest of this stage to all members.
    bool CheckCanSendState(int stage) const;
    bool CheckTaskRedPoint() const { return CheckTaskRedPointCount() > 0; }
    // Returns the number of rewards that the player can claim, and of chests that the player can send.
    int CheckTaskRedPointCount() const;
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
    // Updates all colours on the map that depend on the player's relation to this alliance; 0 means all alliances.
    static void UpdateRelation(int64_t allianceId);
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

    std::string NamesOfHelped() const;

    void ComeCloseToMap(const Action& arrived) const;
    void FlyOutToMap(const Action& arrived);

    void SendLeave();

    Alliance allianceInfo = MakeRef<Msg::AllianceInfo>();
    int isJoinAlliance = 0;
    bool isFirst = false;  // whether the technologies have been requested since the login
    Signal<> news_;
    bool hasNews_ = false;  // whether a refresh of the lists in open windows is already scheduled
    std::set<AllianceRedPointType::Id> redPoints_;
    std::map<AllianceBattleType, Ref<Msg::AllianceBattleList>> BattleList;
    Members AlliancePlayerInfos, ApplyPlayerInfos;
    std::set<int64_t> beingAnswered_;  // uids of applicants whose reply is on its way
    Alliances AllianceInvitationListResult;
    Rights _leagueAuthoritys;  // rights of a rank that InitLeagueAuthoritys has prepared
    Alliances Relattions;      // friendly and hostile alliances, the strongest first
    // Relations that the map shows, keyed by the other alliance's id.
    std::map<int64_t, AllianceRelationType::Id> relationShips;

    // Requests for help: the player's own, and those of other members.
    Helps AllianceNeedHelpInfos, AllianceHelpOherInfos;
    bool isShowHelpOtherTips = false;  // whether the bubble over the alliance hall shows that others need help
    Gifts GiftCanGetInfos, GiftOutTimeInfos;
    Ref<Msg::AllianceGiftListResult> GiftListResult;
    Ref<Msg::AllianceWarehouseInfo> warehouseInfo;
    Countdown depotPause_;
    // The technologies of each page of their window, keyed by the page's number from 1.
    std::map<int, std::vector<Tech>> LeagueTechs;

    Ref<Msg::AllianceTecInfo> allianceTech = MakeRef<Msg::AllianceTecInfo>();
    Ref<Msg::AllianceSupplyList> AllianceSupply = MakeRef<Msg::AllianceSupplyList>();
    Ref<Msg::AllianceTaskList> AllianceTask = MakeRef<Msg::AllianceTaskList>();
    Ref<Msg::AllianceBuildingInfo> buildingInfo = MakeRef<Msg::AllianceBuildingInfo>();
    int64_t buildingTime_ = 0;
    // How often buildings of the player's alliance have claimed each tile. Key: the tile.
    std::map<int, int> AllianceTerritorys;
    std::map<int, std::vector<Building>> Buildings;  // rows of LeagueBuilding, keyed by their column BuildType
    Ref<Msg::WPoint> SelectMapGrid;
};
