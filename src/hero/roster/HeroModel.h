#pragma once
#include "hero/offices/OfficeRecords.h"
#include "hero/roster/HeroData.h"
#include "net/BaseModel.h"

class UIMaskManager;
struct GachaResultInfo;
struct RoutedRequest;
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

    // ---- Lists of heroes (HeroModel.cpp). They only contain heroes from the tables. Duty 0 means all duties.

    Hero GetOwnHeroDataForId(int heroId) const;  // returns the player's hero; nothing if the hero hasn't joined
    Hero GetHeroDataForId(int heroId) const;     // for a hero who hasn't joined, returns the initial data
    const OrderedMap<int, Hero>& GetOwnHeroDatas() const { return ownHeros; }
    // Ids of the player's heroes, in the order in which lists show them.
    const std::vector<int>& GetOwnHeroIds() const { return ownHeroIds; }
    Heroes GetOwnHeroDatasByDuty(int duty) const;
    Heroes GetUnownHeroDatasByDuty(int duty) const;

    // Creates the two lists for HeroListUI, of heroes with this duty or, if it is 0, of all heroes. The upper one
    // contains the player's heroes and those who can join now, the lower one the others.
    void GetViewListHeroDatasByDuty(int duty);
    const Heroes& HeroDatasUp() const { return heroDatasUp; }
    const Heroes& HeroDatasLow() const { return heroDatasLow; }
    void GetViewListHeroDatasByDuty() { GetViewListHeroDatasByDuty(curDuty); }
    // Return the hero at this index in HeroDatasUp and in HeroDatasLow. An index below 0 leads to the last hero, an
    // index beyond the end to the first. The data is from the time when the lists were created.
    Hero GetDutyOwnHeroDataByIndex(int index) const;
    Hero GetDutyUnownHeroDataByIndex(int index) const;
    int GetDutyOwnHeroDataCount() const { return static_cast<int>(heroDatasUp.size()); }
    int GetDutyUnownHeroDataCount() const { return static_cast<int>(heroDatasLow.size()); }
    // Returns the hero who is `offset` places further in the same list, HeroDatasUp or HeroDatasLow, with current data.
    // After the end of the list, its other end follows.
    Hero GetHeroBeside(int heroId, int offset) const;

    Hero GetUnownHeroDataForId(int heroId) const;  // returns the initial data; nothing if the hero has joined
    // Returns the id of the hero at this index among all heroes, the player's first; 0 if the index is beyond them.
    int GetHeroIdForIndex(int index) const;
    // These three functions refer to all heroes with the duty for which GetViewListHeroDatasByDuty was last called:
    // first the player's heroes, then the others.
    Hero GetDutyHeroDataByIndex(int index) const;  // nothing if the index is beyond these heroes
    int GetDutyHeroDataCount() const { return static_cast<int>(HeroDatas.size() + UnownHeroDatas.size()); }
    int GetHeroIndexFromId(const HeroData& hero) const;
    // Both functions refer to the duty for which GetViewListHeroDatasByDuty was last called. They return the hero's
    // index among the player's heroes with this duty, or among the other heroes with it; 0 if the hero isn't there.
    int GetOwnHeroIndexFromId(const HeroData& hero) const;
    int GetUnownHeroIndexFromId(const HeroData& hero) const;
    const Ref<Msg::HeroInfo>& GetHeroInfo() const { return heroInfo; }
    void InitSelectHeroData(Hero hero) { currentSelectHeroData = std::move(hero); }
    // Returns the hero whom the player has looked at last.
    const Hero& GetCurrentHeroData() const { return currentSelectHeroData; }
    void UpStarOwnHero(int heroId);  // adds a star to the hero without waiting for the server's push

    int MarchHeroChooseId = 0;  // id of the hero who is selected in the window MarchHeroChoose; 0 means none
    Ref<UpLevelEffectData> UpLevelEffectDatas;  // the last growth of a hero, until the hero's page has shown it

    // ---- Offices (HeroModelAppointing.cpp). The data changes when the server pushes its next list.

    using Office = Ovren::GDS::HeroOfficial;
    using Agreed = Delegate<void(const Msg::Result&)>;
    void AskHeroOfficialsList();
    // Gives the office to these heroes. `heroIds` must also contain the heroes who hold the office already and keep it.
    void AppointHeroC2S(int OfficialId, const std::vector<int>& heroIds, Agreed action);
    void CancleHeroOfficials(int OfficialId, int heroId, Agreed action);
    void AutoAppointHeroC2S(Agreed action);  // appoints the heroes whom InitAutoAppoint has proposed for all offices
    Ref<Msg::HeroOfficial> GetOfficialDataByOffId(int id) const;
    bool IsHadOfficial(int id) const { return Officials.contains(id); }
    bool IsCanAppoint(int id) const;
    static int GetSeatCount(const Office& official);
    bool HasFreeSeat(const Office& official) const;
    // Returns the hero's contribution to the first of the office's two effects.
    static int GetAttribute1Ratio(const Office& official, const HeroData& data);
    static int GetAttribute2Ratio(const Office& official, const HeroData& data);
    // Returns the sum of the hero's contributions to both effects of the office.
    static double GetAttrbuite(const Office& official, const HeroData& data);
    static std::vector<AppointAttributeData> GetAppointSkillAttributeList(const Office& official, const HeroData& data);
    Heroes FitterSelectHeros(const Office& official) const;  // heroes with a skill for the office, the strongest first
    void InitAppointHeroDataList(const Office& official, bool isForUi);
    Heroes AppointHeroDatas;
    std::vector<int> CanAppointHeroDatas;
    void InitAutoAppoint();
    OrderedMap<int, std::vector<int>> HerosInts;  // ids of the proposed heroes; key: office
    std::vector<Ref<HeroAppointOneKeyCellData>> AllAttributeCellDatas;
    bool IsShowCanAppointTips();  // returns whether an office has a free seat for which a hero is free

    // ---- Exploration (HeroModelExploration.cpp). The conditions belong to the last prepared task.

    using Exploration = Ovren::GDS::HeroArchaeology;
    using Condition = Ref<HeroArchaeologyConditionData>;
    const Ref<Msg::ArchaeologysTaskList>& GetArchaeologysTaskList() const { return archaeology; }
    // Returns the value of an effect that the player has gained from exploration sites; 0 if there is none.
    int GetArchaeologyBuff(int effectId) const;
    // The rows in the list of explorations: a Ref<HeroArchaeologyTaskItemData> for each task, then the id of the
    // mission that unlocks another one.
    Values ArchaeologyListDatas;
    void StartArchaeologys(int taskId, const std::vector<int>& heroIds, Agreed action);
    void CancelArchaeologys(int taskId, Agreed action);
    void FinishArchaeologys(int taskId, Agreed action);
    void GetArchaeologysReward(int taskId, Agreed action);
    void ResetArchaeology(Agreed action);
    static Ref<Sprite> GetHeroArchaeologyIcon(const std::string& name);
    void SetUimaskManager(Handle<UIMaskManager> mask) { CurrentMaskManager = std::move(mask); }
    Handle<UIMaskManager> CurrentMaskManager;

    void SetCondition(const Exploration& row);
    // Checks the team against the conditions of an exploration, and marks in ConditionDatas which ones it meets.
    // Returns whether it meets all; otherwise `firstUnmet` becomes the first that it doesn't.
    bool SetCondition(const Heroes& team, const Exploration& row, Condition* firstUnmet = nullptr);
    const std::vector<Condition>& GetConditionDatas() const { return ConditionDatas; }
    int MaxHeroCount = 0;
    // Returns the heroes who aren't exploring, the most suitable first.
    Heroes InitArchaeologyHeroDatas(const Exploration& row) const;
    static int GetBestCanSelectHero(const HeroData& hero, const Exploration& row);
    // Returns whether the pool contains enough heroes, and heroes for each single condition. A team that meets all
    // conditions at once may still be impossible.
    static bool GetHerodatasCondition(const Heroes& pool, const Exploration& row);
    void AutoArchaeology(const Heroes& pool, const Exploration& row, Heroes& team);
    bool IsCanArchaeology = false;  // whether AutoArchaeology has found a suitable team
    bool IsCanArch(const Exploration& row);
    int IsShowCanHeroArchaeology();  // returns the number of explorations that can be begun or collected
    int64_t NextReturn() const;      // returns the server time at which the next heroes return; 0 if none are away
    // Returns whether the player can replace explorations for free, and has a hero at home to send on the new ones.
    bool CanFindOthersForFree() const;
    Heroes HeroDataSelect;  // the heroes whom the player has chosen for an exploration so far

    // ---- Heroes on the rampart (HeroModelOffices.cpp)

    bool HoldsOffice(int heroId, int officeId) const;
    // Returns what the passive skills of these heroes give the city: values by effect. If several skills have the same
    // effect, the last one counts.
    std::map<int, int> GetGarrisonEffects(const std::vector<int32_t>& heroIds) const;

    void InitEffectInGarrison(const std::vector<int32_t>& heroIds) { GarrisonDic = GetGarrisonEffects(heroIds); }
    // Returns the value of an effect that the heroes of the last InitEffectInGarrison give; 0 if they don't give it.
    int GetGariisonEffectById(int effectId) const;

    // ---- Development (HeroModelGrowth.cpp). The action runs once the server has agreed.

    void CallHero(int heroId, Action action);  // uses the hero's shards to let the hero join
    void OnHeroEquip(int heroId, int slot, Action action);
    void ComposeEquip(int equipId, Action action);
    // Puts on the piece that belongs into this slot. Composes it first if the player has none.
    void ComposeAndEquip(int heroId, int slot, Action action);
    void UpgradeHeroQuality(int heroId, Action action);
    void UpgradeStar(int heroId, Action action);
    void ExchangeShards(int heroId, int count, Action action);  // converts common shards into those of the hero

    static int GetShardCount(const HeroData& hero);
    // Returns the shards needed for the next star, or for joining; 0 if there is no further star.
    static int GetShardNeed(const HeroData& hero);
    // Id of the common shards that can be converted into the hero's shards.
    static int GetCommonShard(const HeroData& hero);
    // Returns the item that the player receives for this one: once a hero has all stars, the hero's shards become
    // common ones. Returns all other items as they are.
    int GetUsefulShard(int item) const;
    bool IsCanCallHero(const HeroData& hero) const;
    bool IsCanUpStar(const HeroData& hero) const;
    // Returns the piece that the hero wears next in this slot.
    static Ref<Ovren::GDS::HeroColourItem> GetPieceFor(const HeroData& hero, int slot);
    // Returns whether the slot is empty, the hero's level suffices, and the player has the piece or all its parts.
    static bool CanEquip(const HeroData& hero, int slot);
    int GetCanEquipNumber(const HeroData& hero) const;
    bool IsCanEquipment(const HeroData& hero) const { return GetCanEquipNumber(hero) > 0; }
    bool CanUpHeroQualityById(int heroId) const;  // whether the hero wears all pieces that the next quality needs
    // Returns whether the hero wears all pieces that the next quality needs, or can put on the missing ones now.
    bool IsCanUpColor(const HeroData& hero) const;
    // Returns a hero below this level who needs a promotion to go on, and has all pieces for it; or nothing.
    // Heroes of the team come first.
    Hero FindForPromotion(int level) const;
    int GetCanEquipmentCount() const;  // number of heroes who can put on a piece of equipment
    int GetCanUpHeroQualityCount() const;
    int GetCanUpHeroStarCount() const;
    bool IsRaised(const HeroData& hero) const;  // whether the hero is one of the five with the highest levels
    // Returns whether the hero deserves a mark: a star is possible, or for one of the five best a quality or a piece.
    bool CanGrow(const HeroData& hero) const;
    // Number of heroes who can grow. While the story leads the player, returns 1 if a hero can gain a quality,
    // otherwise 0.
    int GetReminderCount() const;

    void ShowTispOnBuild() const;  // refreshes the bubble of the heroes' hall

    struct UnlockedSkill {
        int id = -1, slot = -1;
    };
    // Returns the skill that this quality unlocks; its id is -1 if there is none.
    static UnlockedSkill GetUnlockSkillId(int heroId, int qulityLevel);
    static double GetAttributeValueShow(const HeroData& hero, int type) { return hero.GetAttrbuteValueByType(type); }
    // Returns how much the attribute gains with each level.
    static double GetAttributeValueGrowthShow(const HeroData& hero, int type);
    static float GetMoveSpeed(int heroId);     // the hero's speed in a battle
    static Hero SetUnownHeroShow(int heroId);  // returns the hero fully developed

    // Returns whether both lists have the same elements in any order. Neither list may contain an element twice.
    static bool comparList(const std::vector<int>& one, const std::vector<int>& other);
    // Returns the combo that these three heroes form, or nothing.
    static Ref<Ovren::GDS::HeroCombo> GetHerosCombo(const std::vector<int>& heroes);
    static std::vector<Ref<Ovren::GDS::HeroCombo>> GetHerosPerhapsCombo(const std::vector<int>& heroes);
    static std::string DescribeCombo(const Ovren::GDS::HeroCombo& combo);  // describes the effects of the combo

    // ---- Recruitment (hero/recruit/HeroModelRecruit.cpp). Pools: 0 common, 1 golden.

    int GetGaChaNorCount() const { return recruitInfo.recruitCount; }  // free common recruitments that are left today
    // Returns the number of golden recruitments until an epic hero is certain.
    int GoldRecruitCount() const { return recruitInfo.goldRecruitCount; }
    int StoredCommon() const { return recruitInfo.storedCommon; }  // free common recruitments that are ready
    int StoredGold() const { return recruitInfo.storedGold; }
    int GetGaChaAllCount(int pool) const;
    int64_t GetGaChaLastTime(int pool) const;  // seconds until the next free recruitment; below 0 once it is due
    void SetGaChaLastTime(int pool, int64_t timeCd);
    bool IsCanDrawCardTips() const;  // whether the heroes' hall shows that a recruitment is free
    // If calls can't bring the hero yet, returns a text that says where the hero will come from: a word or two for a
    // list if `isShort`, otherwise a sentence. Returns an empty text for all other heroes.
    static std::string GetWayToJoin(const HeroData& hero, bool isShort);
    // Returns the id of the hero who comes with the player's first recruitment; 0 if there is none.
    static int GetNormalFreeGudeId();
    // If this is the hero of the player's first recruitment, starts the guide that introduces the hero, and returns
    // true.
    static bool CheckFirstNormalFreeGacha(int id);
    // After the first defeat, starts the guide that tells of the free recruitment, unless its hero has joined already.
    void CheckFirstNormalFreeGacha() const;

    // Returns the gift that a new player can collect once, from the second day on, with the time until then. Returns
    // nothing if the server hasn't sent it yet.
    Ref<Msg::SecondDayLoginRewardInfo> SecDayReardInfo() const;
    bool IsSecondDayGiftReady() const;
    // Returns whether this gift is still to come. Until then, the main screen shows a new player no offers.
    bool IsFirstDay() const;

    // Forgets the new heroes of the last recruitment, who are introduced one after the other.
    void ClearNewHeroInfo() { newHeroes.clear(); }
    // Adds a hero to the new heroes of the last recruitment, who are introduced one after the other. With `onlyFirst`,
    // a hero who is already among them isn't added again, and the function returns false.
    bool InitNewHeroInfo(const Ref<GachaResultInfo>& data, bool onlyFirst);
    Ref<GachaResultInfo> GetResultInfoByIndex(int index) const;
    int GetResultInfoCount() const { return static_cast<int>(newHeroes.size()); }

    // ---- Names, colours and signs (HeroModelLooks.cpp)

    static const char* GetQualityColor(int qulity);
    static const char* GetRareColor(int rarity);
    static std::string GetHeroColorName(int qulity);
    static std::string GetHeroRareName(int rarity);
    static std::string GetHeroDutyName(int duty);
    static std::string GetHeroQualityNameWithLevel(int heroId, int qulityLevel);  // returns a text such as "Grade 2+1"
    static Ref<Sprite> GetIcon(const std::string& name);
    static Ref<Sprite> GetRareGround(int rarity);  // returns the background of a portrait for this rarity
    // Returns the icon of an attribute, counted from 1. The duty with the same number has the same icon.
    static Ref<Sprite> GetAttributeBaseIcon(int attribute);
    // Returns the frame around a portrait; type 1 is the frame for battles.
    static Ref<Sprite> GetHeroQulityIcon(int qulity, int type = -1);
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
    // Sends a request of the heroes' hall. If the server agrees, calls `agreed` and refreshes the hall's bubble.
    // Otherwise shows the error and calls `refused`.
    void AskInHall(const RoutedRequest& request, Agreed agreed, Action refused = {});
    void ReceiveASecondDayLoginReward(const Ref<Msg::SecondDayLoginRewardInfo>& info);
    void ReceiveRecuitInfoMsg(const Msg::RecuitInfo& info);
    void TakeIn(const Hero& hero);
    void InitUnownHero();
    // If `count` is below 0, adds the hero to the player's heroes, because the hero has just joined. Otherwise adds the
    // hero to unownHeros, unless this model already knows the hero.
    void AddOwnHero(int heroId, int count);
    void OnSortHeroList();
    void Expect(int heroId, const Hero& before, const std::function<void(Msg::Hero& changed)>& change);

    OrderedMap<int, Hero> ownHeros;
    OrderedMap<int, Hero> unownHeros;  // heroes who haven't joined, with level 0 and no stars
    std::vector<int> ownHeroIds;
    Heroes heroDatasUp, heroDatasLow;
    Heroes HeroDatas, UnownHeroDatas;  // the player's heroes and the others, if they have the duty `curDuty`
    // Both contain the offices with their heroes: the first is keyed by the office's id, the second by the heroes' ids.
    std::map<int, Ref<Msg::HeroOfficial>> OfficialDatas, Officials;
    Ref<Msg::ArchaeologysTaskList> archaeology;
    std::map<int, Ref<Msg::ArchaeologysTask>> HerosInArchTaskList;
    std::vector<Condition> ConditionDatas;
    int curDuty = 0;
    Hero currentSelectHeroData;
    Ref<Msg::HeroInfo> heroInfo;
    std::map<int, int> GarrisonDic;
    Msg::RecuitInfo recruitInfo;
    std::array<int64_t, 2> freeCallTimes{};  // time of each pool's next free recruitment, in server time
    std::vector<Ref<GachaResultInfo>> newHeroes;
    Ref<Msg::SecondDayLoginRewardInfo> secDayReardInfo;
    int64_t secondDayTime = 0;  // when the gift of SecDayReardInfo can be collected, in server time
};
