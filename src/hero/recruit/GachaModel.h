#pragma once
#include "net/BaseModel.h"

class HeroData;
namespace Msg {
struct ItemData;
}
namespace Ovren::GDS {
class Drop;
class ItemNew;
}  // namespace Ovren::GDS

// A result of a recruitment: a hero or an item.
struct GachaResultInfo {
    enum Kind { kHero = 2, kItem = 5 };
    explicit GachaResultInfo(Ref<Msg::ItemData> data);
    // Returns whether the result is an epic or legendary hero. These are always introduced, even if the player already
    // has the hero.
    bool IsFamous() const;

    Ref<Msg::ItemData> ResultData;
    int ItemId = 0;                          // for a hero, the item of the hero's card
    Ref<Ovren::GDS::ItemNew> ResultItemNew;  // nothing where the tables are older than the server
    Ref<HeroData> ResulHeroData;             // the recruited hero; nothing for an item
    bool isHadHero = false;                  // whether the player already had the hero and got shards instead
};

// A pool with its contents.
struct GachaGroupInfo {
    int gachaID = 0;
    Ref<Ovren::GDS::Drop> gachaInfo;
};

// The two pools from which heroes are recruited, and the order in which results are shown. HeroModel knows when the
// next recruitment is free.
class GachaModel : public BaseModel {
public:
    enum Pool { Common = 0, Golden = 1 };
    using Results = std::vector<Ref<GachaResultInfo>>;
    using Card = Ref<Ovren::GDS::ItemNew>;

    void InitGacha();
    Ref<GachaGroupInfo> GetGachaGroupInfoByIndex(int pool) const;  // returns the pool; nothing if the tables lack it
    std::vector<Ref<HeroData>> GetHeroes(int pool) const;          // the heroes in the pool, the rarest first

    // Fills CardItemPool with everything in the pool, the best first.
    void GetGroupIdList(const Ovren::GDS::Drop& drawCard);
    const std::vector<Card>& GetItemeCards() const { return CardItemPool; }
    Card GetCardItemByIndex(int index) const;

    void SetHadHeroDatas();  // call this before each recruitment; remembers which heroes the player already has
    bool IsHadHero(int heroId) const;
    // Returns the results, the best first. Also tells HeroModel which heroes to introduce.
    Results GetReultGroupList(const std::vector<Ref<Msg::ItemData>>& datas);
    std::vector<Results> datasForResult;  // for each introduced hero, the results up to that hero

    void InitAddServerMsgHandler() override {}

private:
    void InitCardsList(int itemId, bool isCanRepeat);
    void AddNewHeros(const Results& ordered);

    std::vector<Ref<GachaGroupInfo>> Gachas;
    std::vector<Card> CardItemPool;
    std::vector<int> LastHadHeroIds;
    Results NewHero;
};
