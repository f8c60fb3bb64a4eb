#pragma once
#include "engine/OrderedMap.h"
#include "hero/offices/OfficeRecords.h"
#include "hero/roster/HeroData.h"
#include "net/BaseModel.h"

class UIMaskManager;
struct GachaResultInfo;
struct UpLevelEffectData;
namespace Ovren::GDS {
class HeroColourItem;
class HeroCombo;
class HeroOfficial;
}  // namespace Ovren::GDS

// The heroes who have joined the player, and those who still may.
class HeroModel : public BaseModel {
public:
    using Hero = Ref<HeroData>;
    using Heroes = std::vector<Hero>;
    using Action = Delegate<void()>;

    // ---- Who there is (HeroModel.cpp), as far as the tables know them. A duty of 0 means all of them.

    Hero GetOwnHeroDataForId(int heroId) const;  // nothing when he has not joined
    Hero GetHeroDataForId(int heroId) const;     // the same, or as he is before he joins
    const OrderedMap<int, Hero>& GetOwnHeroDatas() const { return ownHeros; }
    const std::vector<int>& GetOwnHeroIds() const { return ownHeroIds; }  // as lists show them
    Heroes GetOwnHeroDatasByDuty(int duty) const;
    Heroes GetUnownHeroDatasByDuty(int duty) const;

    // The list of heroes as the player sees it. Above: those whom he can call at once, and his own. Below: the others.
    void GetViewListHeroDatasByDuty(int duty);
    const Heroes& HeroDatasUp() const { return heroDatasUp; }
    const Heroes& HeroDatasLow() const { return heroDatasLow; }
    void GetViewListHeroDatasByDuty() { GetViewListHeroDatasByDuty(curDuty); }
    // After the last comes the first. These are the records of the moment in which the list was made.
    Hero GetDutyOwnHeroDataByIndex(int index) const;
    Hero GetDutyUnownHeroDataByIndex(int index) const;
    int GetDutyOwnHeroDataCount() const { return static_cast<int>(heroDatasUp.size()); }
    int GetDutyUnownHeroDataCount() const { return static_cast<int>(heroDatasLow.size()); }
    Hero GetHeroBeside(int heroId, int offset) const;  // in the part where he stands, as he is now

    Hero GetUnownHeroDataForId(int heroId) const;  // nothing once he has joined
    int GetHeroIdForIndex(int index) const;        // the player's own, then the others; 0 beyond them
    // Among those of the list's duty: the player's own, then the others.
    Hero GetDutyHeroDataByIndex(int index) const;  // nothing beyond them
    int GetDutyHeroDataCount() const { return static_cast<int>(HeroDatas.size() + UnownHeroDatas.size()); }
    int GetHeroIndexFromId(const HeroData& hero) const;
    int GetOwnHeroIndexFromId(const HeroData& hero) const;  // within one of the two; 0 when he is not there
    int GetUnownHeroIndexFromId(const HeroData& hero) const;
    const Ref<Msg::HeroInfo>& GetHeroInfo() const { return heroInfo; }
    void InitSelectHeroData(Hero hero) { currentSelectHeroData = std::move(hero); }
    const Hero& GetCurrentHeroData() const { return currentSelectHeroData; }  // whom the player has looked at last
    void UpStarOwnHero(int heroId);                                           // ahead of the server

    int MarchHeroChooseId = 0;                  // whom the player has chosen last for a march
    Ref<UpLevelEffectData> UpLevelEffectDatas;  // how a hero has just grown: his page takes it and shows it

    // ---- Offices (HeroModelAppointing.cpp). Requests change nothing by themselves: the server's next list does.

    using Office = Ovren::GDS::HeroOfficial;
    using Agreed = Delegate<void(const Msg::Result&)>;
    void AskHeroOfficialsList();
    void AppointHeroC2S(int OfficialId, const std::vector<int>& heroIds, Agreed action);  // all who are to sit there
    void CancleHeroOfficials(int OfficialId, int heroId, Agreed action);
    void AutoAppointHeroC2S(Agreed action);  // as InitAutoAppoint has proposed
    Ref<Msg::HeroOfficial> GetOfficialDataByOffId(int id) const;
    bool IsHadOfficial(int id) const { return Officials.contains(id); }
    bool IsCanAppoint(int id) const;
    static int GetSeatCount(const Office& official);
    bool HasFreeSeat(const Office& official) const;
    static int GetAttribute1Ratio(const Office& official, const HeroData& data);  // what he adds to its first effect
    static int GetAttribute2Ratio(const Office& official, const HeroData& data);
    static double GetAttrbuite(const Office& official, const HeroData& data);  // to both
    static std::vector<AppointAttributeData> GetAppointSkillAttributeList(const Office& official, const HeroData& data);
    Heroes FitterSelectHeros(const Office& official) const;  // who have a skill for it, the strongest first
    void InitAppointHeroDataList(const Office& official, bool isForUi);
    Heroes AppointHeroDatas;
    std::vector<int> CanAppointHeroDatas;
    void InitAutoAppoint();
    OrderedMap<int, std::vector<int>> HerosInts;  // the proposal: heroes by office
    std::vector<Ref<HeroAppointOneKeyCellData>> AllAttributeCellDatas;
    bool IsShowCanAppointTips();  // a seat is free, and so is a hero

    // ---- Exploration (HeroModelExploration.cpp). There is one list of conditions, that of the task prepared last.

    using Exploration = Ovren::GDS::HeroArchaeology;
    using Condition = Ref<HeroArchaeologyConditionData>;
    const Ref<Msg::ArchaeologysTaskList>& GetArchaeologysTaskList() const { return archaeology; }
    int GetArchaeologyBuff(int effectId) const;  // 0 without it
    Values
        ArchaeologyListDatas;  // a Ref<HeroArchaeologyTaskItemData> for each task, then the mission that opens one more
    void StartArchaeologys(int taskId, const std::vector<int>& heroIds, Agreed action);
    void CancelArchaeologys(int taskId, Agreed action);
    void FinishArchaeologys(int taskId, Agreed action);
    void GetArchaeologysReward(int taskId, Agreed action);
    void ResetArchaeology(Agreed action);
    static Ref<Sprite> GetHeroArchaeologyIcon(const std::string& name);
    void SetUimaskManager(Handle<UIMaskManager> mask) { CurrentMaskManager = std::move(mask); }
    Handle<UIMaskManager> CurrentMaskManager;

    void SetCondition(const Exploration& row);
    bool SetCondition(const Heroes& team, const Exploration& row, Condition* firstUnmet = nullptr);  // judges them
    const std::vector<Condition>& GetConditionDatas() const { return ConditionDatas; }
    int MaxHeroCount = 0;
    Heroes InitArchaeologyHeroDatas(const Exploration& row) const;  // who is not exploring, the fittest first
    static int GetBestCanSelectHero(const HeroData& hero, const Exploration& row);
    static bool GetHerodatasCondition(const Heroes& pool, const Exploration& row);  // each condition by itself
    void AutoArchaeology(const Heroes& pool, const Exploration& row, Heroes& team);
    bool IsCanArchaeology = false;  // whether that has found a team
    bool IsCanArch(const Exploration& row);
    int IsShowCanHeroArchaeology();  // tasks that can be begun or collected
    Heroes HeroDataSelect;           // whom the player is picking

    // ---- Heroes on the rampart (HeroModelOffices.cpp)

    bool HoldsOffice(int heroId, int officeId) const;
    // Returns what the passive skills of these heroes give the city: values by effect. The last skill of a kind counts.
    std::map<int, int> GetGarrisonEffects(const std::vector<int32_t>& heroIds) const;

    void InitEffectInGarrison(const std::vector<int32_t>& heroIds) { GarrisonDic = GetGarrisonEffects(heroIds); }
    int GetGariisonEffectById(int effectId) const;  // of those heroes

    // ---- Growing (HeroModelGrowth.cpp). The action follows when the server has agreed.

    void CallHero(int heroId, Action action);  // he joins, for his shards
    void OnHeroEquip(int heroId, int slot, Action action);
    void ComposeEquip(int equipId, Action action);
    void ComposeAndEquip(int heroId, int slot, Action action);  // put together only when there is none
    void UpgradeHeroQuality(int heroId, Action action);
    void UpgradeStar(int heroId, Action action);
    void ExchangeShards(int heroId, int count, Action action);  // common ones, for his own

    static int GetShardCount(const HeroData& hero);
    static int GetShardNeed(const HeroData& hero);    // for his next star, or to join; 0 when there is none
    static int GetCommonShard(const HeroData& hero);  // the item that can take the place of his shards
    bool IsCanCallHero(const HeroData& hero) const;
    bool IsCanUpStar(const HeroData& hero) const;
    static Ref<Ovren::GDS::HeroColourItem> GetPieceFor(const HeroData& hero, int slot);  // what he wears there next
    static bool CanEquip(const HeroData& hero, int slot);  // there is a piece for this empty slot, or all it is made of
    int GetCanEquipNumber(const HeroData& hero) const;
    bool IsCanEquipment(const HeroData& hero) const { return GetCanEquipNumber(hero) > 0; }
    bool CanUpHeroQualityById(int heroId) const;    // he wears all that he needs for it
    bool IsCanUpColor(const HeroData& hero) const;  // he could put on all six pieces now
    int GetCanEquipmentCount() const;               // heroes who can
    int GetCanUpHeroQualityCount() const;
    int GetCanUpHeroStarCount() const;
    bool CanGrow(const HeroData& hero) const;  // in any of these ways
    int GetReminderCount() const;              // heroes who could grow now, once for each way

    void ShowTispOnBuild() const;  // the heroes' hall looks again whether it has something to offer

    struct UnlockedSkill {
        int id = -1, slot = -1;
    };
    static UnlockedSkill GetUnlockSkillId(int heroId, int qulityLevel);  // that comes with this quality; id -1: none
    static double GetAttributeValueShow(const HeroData& hero, int type) { return hero.GetAttrbuteValueByType(type); }
    static double GetAttributeValueGrowthShow(const HeroData& hero, int type);  // with each level
    static float GetMoveSpeed(int heroId);                                      // in a battle
    static Hero SetUnownHeroShow(int heroId);  // as he will be when nothing more can grow

    static bool comparList(const std::vector<int>& one, const std::vector<int>& other);  // the same, in any order
    static Ref<Ovren::GDS::HeroCombo> GetHerosCombo(const std::vector<int>& heroes);     // that these three form
    static std::vector<Ref<Ovren::GDS::HeroCombo>> GetHerosPerhapsCombo(const std::vector<int>& heroes);
    static std::string DescribeCombo(const Ovren::GDS::HeroCombo& combo);  // what they gain by it

    // ---- Calls for heroes (hero/recruit/HeroModelRecruit.cpp). Pools: 0 common, 1 golden.

    int GetGaChaNorCount() const { return recruitInfo.recruitCount; }      // free common calls of today
    int GoldRecruitCount() const { return recruitInfo.goldRecruitCount; }  // until an epic hero is certain
    int StoredCommon() const { return recruitInfo.storedCommon; }          // free calls that are ready
    int StoredGold() const { return recruitInfo.storedGold; }
    int GetGaChaAllCount(int pool) const;
    int64_t GetGaChaLastTime(int pool) const;  // seconds until the next free call; below 0 once it is due
    void SetGaChaLastTime(int pool, int64_t timeCd);
    bool IsCanDrawCardTips() const;                 // the heroes' hall tells of a free call
    static int GetNormalFreeGudeId();               // who hears the very first call; 0: nobody
    static bool CheckFirstNormalFreeGacha(int id);  // when that is he, a guide welcomes him
    void CheckFirstNormalFreeGacha() const;         // while he is missing, a guide leads to that call

    // The gift for a player who comes back on his second day, with the time that is left now; nothing until it is told
    // of.
    Ref<Msg::SecondDayLoginRewardInfo> SecDayReardInfo() const;

    // Those of the last call who step forward, one after the other.
    void ClearNewHeroInfo() { newHeroes.clear(); }
    bool InitNewHeroInfo(const Ref<GachaResultInfo>& data, bool onlyFirst);  // false: he is among them already
    Ref<GachaResultInfo> GetResultInfoByIndex(int index) const;
    int GetResultInfoCount() const { return static_cast<int>(newHeroes.size()); }

    // ---- Names, colours and signs (HeroModelLooks.cpp)

    static const char* GetQualityColor(int qulity);
    static const char* GetRareColor(int rarity);
    static std::string GetHeroColorName(int qulity);
    static std::string GetHeroRareName(int rarity);
    static std::string GetHeroDutyName(int duty);
    static std::string GetHeroQualityNameWithLevel(int heroId, int qulityLevel);  // "Grade 2+1"
    static Ref<Sprite> GetIcon(const std::string& name);
    static Ref<Sprite> GetRareGround(int rarity);                     // behind his picture
    static Ref<Sprite> GetAttributeBaseIcon(int attribute);           // from 1
    static Ref<Sprite> GetHeroQulityIcon(int qulity, int type = -1);  // type 1: as battles show it
    static Ref<Sprite> GetHeroQulityLevelIcon(int qulity);
    static Ref<Sprite> GetHeroQulityLevelBackGroundIcon(int qulity);

    void InitAddServerMsgHandler() override;

protected:
    void Remind() override;

private:
    void ReceiveHeroMsg(const Ref<Msg::HeroInfo>& info);
    void UpdateHeroMsg(const Ref<Msg::Hero>& hero);
    void InitHeroOfficialsList(const Msg::HeroOfficialsS2C& offices);
    void ReceiveArchaeologysMsg(const Ref<Msg::ArchaeologysTaskList>& list);
    Values GetArchaeologyList() const;
    template <Msg::Message Request>
    void AskInHall(std::string_view route, const Request& request, Agreed agreed, Action refused = {});
    void ReceiveASecondDayLoginReward(const Ref<Msg::SecondDayLoginRewardInfo>& info);
    void ReceiveRecuitInfoMsg(const Msg::RecuitInfo& info);
    void TakeIn(const Hero& hero);
    void InitUnownHero();
    void AddOwnHero(int heroId, int count);  // below 0: he has just joined; otherwise he is still to come
    void OnSortHeroList();
    void ExpectCollected(int taskId);
    void Expect(int heroId, const Hero& before, const std::function<void(Msg::Hero& changed)>& change);

    OrderedMap<int, Hero> ownHeros;
    OrderedMap<int, Hero> unownHeros;  // with no level and no star
    std::vector<int> ownHeroIds;
    Heroes heroDatasUp, heroDatasLow;
    Heroes HeroDatas, UnownHeroDatas;                                // of the list's duty
    std::map<int, Ref<Msg::HeroOfficial>> OfficialDatas, Officials;  // by office, and by hero
    Ref<Msg::ArchaeologysTaskList> archaeology;
    std::map<int, Ref<Msg::ArchaeologysTask>> HerosInArchTaskList;
    std::vector<Condition> ConditionDatas;
    int curDuty = 0;
    Hero currentSelectHeroData;
    Ref<Msg::HeroInfo> heroInfo;
    std::map<int, int> GarrisonDic;
    Msg::RecuitInfo recruitInfo;
    std::array<int64_t, 2> freeCallTimes{};  // in server time
    std::vector<Ref<GachaResultInfo>> newHeroes;
    Ref<Msg::SecondDayLoginRewardInfo> secDayReardInfo;
    int64_t secondDayTime = 0;  // in server time
};
