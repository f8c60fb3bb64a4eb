#pragma once
#include <map>
#include <set>
#include <vector>

#include "net/BaseModel.h"

namespace Ovren::GDS {
class LeagueAuthority;
class LeagueTask;
class LeagueTech;
}  // namespace Ovren::GDS
struct ItemInfoEntity;

// What one alliance is to another.
enum class AllianceRelationType : int32_t { NeutralCoord = 0, FriendlyCoord = 1, EnemyCoord = 2, Own = 3 };

// What can wait for a member, by the server's numbers.
enum class AllianceRedPointType : int32_t { Applications = 1, Attacks = 2, Defences = 3, Help = 4, Gifts = 5 };

// A line of an alliance's news.
struct AllianceNewsData {
    std::string Event;
    int64_t Times = 0;  // server time
};

// The player's alliance and its members, what he may do in it, and what it thinks of others. Members have ranks from 0
// to 4; the last is the leader's.
class AllianceModel : public BaseModel {
public:
    static constexpr int kVeteran = 2, kOfficer = 3, kBoss = 4;  // positions

    using Alliance = Ref<Msg::AllianceInfo>;
    using Alliances = std::vector<Alliance>;
    using Member = Ref<Msg::AlliancePlayerInfo>;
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
    bool CanInvite() const;
    void GetMyAllianceInfo(Action arrived);  // asks for it anew
    void QuitAlliance();                     // he has left it
    static void OpenFromMainScreen();        // his alliance, or those that he could join
    static bool IsHallThere();               // nobody joins without one

    std::string GetAllianceAllName() const { return GetAllianceAllName(*allianceInfo); }
    static std::string GetAllianceAllName(const Msg::AllianceInfo& alliance);  // with its short name
    static std::string GetAllianceJob(int position);                           // what a member of that rank is called
    static std::string GetLanguageName(int language);
    Value GetValueForName(const std::string& name) const override;

    bool IsContainsPoint(AllianceRedPointType type) const { return redPoints_.contains(type); }
    void AddAllianceRedPoint(AllianceRedPointType type);
    void RemoveAllianceRedPoint(AllianceRedPointType type);
    int GetRedPointCount() const;  // 1 when anything waits

    // ---- Members, and who may become one (AllianceModelMembers.cpp)

    static constexpr int kOfficers = 3, kAllMembers = 5;  // of the lists by rank
    void AskMembers(int64_t allianceId, Action arrived);  // of any alliance
    bool IsInMyAlliance = false;                          // those that were asked for last
    Members GetMemberListByType(int type) const;          // the highest first
    int GetAlliancePositon3Count() const;

    void CheckApplyList(Action arrived);
    const Members& GetMembers() const { return AlliancePlayerInfos; }  // as they were last asked for
    const Members& GetApplications() const { return ApplyPlayerInfos; }
    void ReplyApply(const Member& applicant, bool agree, Answer<int> answered);  // with the server's error code

    // Those whose names fit; for somebody who wants to join, those that suit him come first.
    void SearchAllianceForJoin(const std::string& text, Answer<Alliances> found, bool isForJoining);
    static void CheckAllianceList(Answer<Alliances> found);  // all others

    // For a player without one. He is told when it is not possible; `done` follows when the server has agreed.
    static void JoinAlliance(int64_t allianceId);  // opens it; 0: the server chooses one that has room
    static void ApplyJoinAlliance(const Alliance& alliance, Action done);
    static void CanceApplying(const Alliance& alliance, Action done);
    static void ReplyInvite(const Alliance& alliance, bool agree, Action done);

    static void GetCouldAddAlliancePlayers(const std::string& name, Answer<Members> found);
    static void InviteOtherJoinAlliance(int64_t uid, Action done);
    static void AskInvitations(Answer<Alliances> arrived);

    // ---- Ranks and rights (AllianceModelRights.cpp)

    using Right = Ref<Ovren::GDS::LeagueAuthority>;
    enum class RightList { OfAlliance = 1, OverMember = 2 };
    static std::vector<Right> GetLeagueAuthorityByPosition(RightList list, int own, int target = -1);
    // Does what the right is about; `chosen` comes first. Some rights are over a member.
    void ManagerAlliance(const Ovren::GDS::LeagueAuthority& right, const Action& chosen, const Member& member = {});
    static void SetAlliancePosition(int64_t uid, int position, Action done);

    // ---- Friends and enemies (AllianceModelRelations.cpp)

    void GeAllianceRelations(Answer<Alliances> arrived);
    void GetSelfAllianceRelations();
    Alliances GetInfosByRelation(AllianceRelationType relation) const;
    void SetAllianceRelation(const Alliance& other, AllianceRelationType relation, Action done);
    static bool IsShowAllianceRelation();                                    // this kingdom has them
    static std::string GetAllianceRelation(AllianceRelationType relation);   // its name
    AllianceRelationType GetAllianceRelationShip(int64_t allianceId) const;  // as the map shows it

    // ---- News, and the flag (AllianceModelNews.cpp)

    static void GeAllianceLogs(int64_t allianceId, Answer<std::vector<AllianceNewsData>> arrived);
    static constexpr const char* kFirstFlag = "103_3_5_104";  // of a new alliance
    static void SetAllianceLogo(const std::string& logo, Action done);

    // ---- Help with work that takes long (AllianceModelHelp.cpp)

    using Help = Ref<Msg::AllianceHelpInfo>;
    using Helps = std::vector<Help>;
    bool IsJobCanCallHelp(int blockId) const;
    static void AddAllianceHelp(int blockId);  // asks for help with the work there, once
    void AskHelpList(Action arrived);
    const Helps& GetOwnHelps() const { return AllianceNeedHelpInfos; }
    const Helps& GetHelpsOfOthers() const { return AllianceHelpOherInfos; }
    void HelpOher(const Help& request, Action done);
    void AllianceHelpAll(Action done);
    static std::string GetHelpDesc(const Msg::AllianceHelpInfo& request);
    void IsNeedHelpOther();  // asks who needs it
    bool GetShowHelpOtherTips() const { return isShowHelpOtherTips; }

    // ---- Presents (AllianceModelGifts.cpp). EventName::AllianceGift_Update tells that they have changed.

    using Gift = Ref<Msg::AllianceGift>;
    using Gifts = std::vector<Gift>;
    void AskGiftList();
    const Gifts& GetOpenGifts() const { return GiftCanGetInfos; }  // the newest first
    const Gifts& GetExpiredGifts() const { return GiftOutTimeInfos; }
    int GetGiftExp() const { return giftExp_; }
    void GetAllianceGift(const std::string& id);
    void GetAllGift();
    void ClearOutIime();  // takes away those that nobody can open any more
    void GetLevelGift();  // of the alliance's level of presents
    static std::vector<Ref<ItemInfoEntity>> GetGiftContents(int gift);

    // ---- Technologies, which members pay for together (AllianceModelTech.cpp). Data notifies tell of changes.

    using Tech = Ref<Ovren::GDS::LeagueTech>;
    void GetAllianceBuilding(Action arrived);  // asks for what stands on the map
    const Msg::AllianceBuildingInfo& GetBuildingInfo() const { return *buildingInfo; }
    std::vector<Ref<Msg::AllianceBuilding>> FilterAllianceBuilding() const;  // those that still stand
    void GetAllianceTech(Action arrived);  // asks for them, and for what has been built
    const Msg::AllianceTecInfo& GetAllianceTechInfo() const { return *allianceTech; }
    Msg::AllianceTech GetAllianceTech(int id) const;               // how far it is
    std::vector<Tech> GetLeagueTechsByType(int type) const;        // the recommended one first
    std::string GetTechEffect(const Tech& tech, int level) const;  // what it gives then
    bool IsBuildingMissing(const Ovren::GDS::LeagueTech& tech) const;
    enum class Donation { Money = 0, Resources = 1 };
    static void DonateAllianceTech(Donation kind, const Tech& tech, Action done);
    int64_t GetDonateCd() const;                   // seconds until he may give money; a newcomer waits
    void RecommendAllianceTech(const Tech& tech);  // or no longer, when it is recommended

    // ---- The shop (AllianceModelShop.cpp). Members buy with their own honour what officers have ordered.

    static void GetAllianceShopData(Answer<std::map<int, int>> arrived);  // how many there are, by rows of LeagueShop
    using Order = Ref<Msg::AllianceShopRecord>;
    static void GetShopSupplementRecord(Answer<std::vector<Order>> arrived);
    static void BuyShopItem(int id, int count, Action done);
    static void OrderShopItem(int id, int count, Action done);

    static void GetAllianceDonateRankList(int period,
                                          Answer<Ref<Msg::RankS2C>> arrived);  // 1 today, 2 this week, 3 ever

    // ---- Supplies that members open with each other's help (AllianceModelSupply.cpp).
    // EventName::AllianceSupplyRefresh tells of changes.

    using Supply = Ref<Msg::SupplyData>;
    using Supplies = std::vector<Supply>;
    const Msg::AllianceSupplyList& GetSupplies() const { return *AllianceSupply; }
    static void RefreshSupplyMessage();  // asks for them
    Supplies SortMySupply() const;       // his own, what he can take first
    Supplies SortOtherSupply() const;
    bool CheckHaveInOpen() const;  // one of his own is being opened; another one costs diamonds meanwhile
    bool CheckMyReward() const;
    bool CheckOtherReward() const;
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

    void InitAddServerMsgHandler() override;

private:
    void InitGuildData(const Alliance& info);
    void NoticeKickOutAlliance(const Msg::NoticeKickOutAlliance&);
    void UpdateAllianceRedPoint(const Msg::AllianceRedPoint& points);
    void InitRelationShips(const Msg::AllianceRelationshipList& list);
    void UpdateRelationShip(const Msg::AllianceRelationship& changed);
    static void UpdateRelation(int64_t allianceId);  // gives the map its new colours; 0: for all alliances
    void ShowApplicationsWait();

    void InitHelp();
    void InitHelps(const Msg::AllianceHelpListResult& list);
    void ShowAllianceHelpOtherTips(const Msg::AllianceCanHelp& push);
    void SetHelpTips(const Msg::AllianceHelpTip& tip);
    void HelpOther(bool isNeeded);
    void InitGifts(const Msg::AllianceGiftListResult& list);
    void ShowDrops(const Msg::UpdateItemData& received);
    void SetAllianceTech(const Ref<Msg::AllianceTecInfo>& info);
    void UpdateAllianceSupply(const Ref<Msg::AllianceSupplyList>& list);
    void UpdateAllianceTask(const Ref<Msg::AllianceTaskList>& list);

    void SendLeave();

    Alliance allianceInfo = MakeRef<Msg::AllianceInfo>();
    std::set<AllianceRedPointType> redPoints_;
    Members AlliancePlayerInfos, ApplyPlayerInfos;
    Alliances Relattions;                                   // friends and enemies, the strongest first
    std::map<int64_t, AllianceRelationType> relationShips;  // by the alliance's id

    Helps AllianceNeedHelpInfos, AllianceHelpOherInfos;  // his own requests, and those of others
    bool isShowHelpOtherTips = false;                    // the hall tells that others need help
    Gifts GiftCanGetInfos, GiftOutTimeInfos;
    int giftExp_ = 0;

    Ref<Msg::AllianceTecInfo> allianceTech = MakeRef<Msg::AllianceTecInfo>();
    Ref<Msg::AllianceSupplyList> AllianceSupply = MakeRef<Msg::AllianceSupplyList>();
    Ref<Msg::AllianceTaskList> AllianceTask = MakeRef<Msg::AllianceTaskList>();
    Ref<Msg::AllianceBuildingInfo> buildingInfo = MakeRef<Msg::AllianceBuildingInfo>();
};
