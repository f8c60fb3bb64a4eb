#pragma once
#include "engine/OrderedMap.h"
#include "hero/roster/HeroData.h"
#include "net/BaseModel.h"

struct UpLevelEffectData;
namespace Ovren::GDS {
class HeroColourItem;
class HeroCombo;
}  // namespace Ovren::GDS

// The heroes who have joined the player, and those who still may.
class HeroModel : public BaseModel {
public:
    using Hero = Ref<HeroData>;
    using Heroes = std::vector<Hero>;
    using Action = Delegate<void()>;

    // ---- Who there is (HeroModel.cpp). A duty of 0 means all of them.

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
    Hero GetHeroBeside(int heroId, int offset) const;  // in the part where he stands; after the last comes the first

    int MarchHeroChooseId = 0;                  // whom the player has chosen last for a march
    Ref<UpLevelEffectData> UpLevelEffectDatas;  // how a hero has just grown: his page takes it and shows it

    // ---- Heroes on the rampart (HeroModelOffices.cpp)

    bool HoldsOffice(int heroId, int officeId) const;
    // What the passive skills of these heroes give the city: values by effect. The last one of a kind counts.
    std::map<int, int> GetGarrisonEffects(const std::vector<int32_t>& heroIds) const;

    // ---- Growing (HeroModelGrowth.cpp). The action follows when the server has agreed.

    void CallHero(int heroId, Action action);  // he joins, for his shards
    void OnHeroEquip(int heroId, int slot, Action action);
    void ComposeEquip(int equipId, Action action);
    void ComposeAndEquip(int heroId, int slot, Action action);  // put together only when there is none
    void UpgradeHeroQuality(int heroId, Action action);
    void UpgradeStar(int heroId, Action action);

    static int GetShardCount(const HeroData& hero);
    static int GetShardNeed(const HeroData& hero);    // for his next star, or to join; 0 when there is none
    static int GetCommonShard(const HeroData& hero);  // the item that can take the place of his shards
    bool IsCanCallHero(const HeroData& hero) const { return GetShardCount(hero) >= GetShardNeed(hero); }
    bool IsCanUpStar(const HeroData& hero) const;
    static Ref<Ovren::GDS::HeroColourItem> GetPieceFor(const HeroData& hero, int slot);  // what he wears there next
    static bool CanEquip(const HeroData& hero, int slot);  // there is a piece for this empty slot, or all it is made of
    int GetCanEquipNumber(const HeroData& hero) const;
    bool IsCanEquipment(const HeroData& hero) const { return GetCanEquipNumber(hero) > 0; }
    bool CanUpHeroQualityById(int heroId) const;  // he wears all that he needs for it
    bool CanGrow(const HeroData& hero) const;     // in any of these ways
    int GetReminderCount() const;                 // heroes who could grow now, once for each way

    void ShowTispOnBuild() const;  // the heroes' hall looks again whether it has something to offer

    struct UnlockedSkill {
        int id = 0, slot = -1;
    };
    static UnlockedSkill GetUnlockSkillId(int heroId, int qulityLevel);  // that comes with this quality; id 0: none
    static Hero SetUnownHeroShow(int heroId);                            // as he will be when nothing more can grow

    static Ref<Ovren::GDS::HeroCombo> GetHerosCombo(const std::vector<int>& heroes);  // that these three form
    static std::vector<Ref<Ovren::GDS::HeroCombo>> GetHerosPerhapsCombo(const std::vector<int>& heroes);
    static std::string DescribeCombo(const Ovren::GDS::HeroCombo& combo);  // what they gain by it

    // ---- Names, colours and signs (HeroModelLooks.cpp)

    static const char* GetQualityColor(int qulity);
    static const char* GetRareColor(int rarity);
    static std::string GetHeroColorName(int qulity);
    static std::string GetHeroRareName(int rarity);
    static std::string GetHeroDutyName(int duty);
    static std::string GetHeroQualityNameWithLevel(int heroId, int qulityLevel);  // "Green+1"
    static Ref<Sprite> GetIcon(const std::string& name);
    static Ref<Sprite> GetRareGround(int rarity);            // behind his picture
    static Ref<Sprite> GetAttributeBaseIcon(int attribute);  // from 1
    static Ref<Sprite> GetHeroQulityIcon(int qulity);
    static Ref<Sprite> GetHeroQulityLevelIcon(int qulity);
    static Ref<Sprite> GetHeroQulityLevelBackGroundIcon(int qulity);

    void InitAddServerMsgHandler() override;

protected:
    void Remind() override;

private:
    void ReceiveHeroMsg(const Ref<Msg::HeroInfo>& info);
    void UpdateHeroMsg(const Ref<Msg::Hero>& hero);
    void InitHeroOfficialsList(const Msg::HeroOfficialsS2C& offices);
    void OnSortHeroList();
    void Expect(int heroId, const Hero& before, const std::function<void(Msg::Hero& changed)>& change);

    OrderedMap<int, Hero> ownHeros;
    OrderedMap<int, Hero> unownHeros;  // with no level and no star
    std::vector<int> ownHeroIds;
    Heroes heroDatasUp, heroDatasLow;
    std::map<int, int> officeOfHero;
};
