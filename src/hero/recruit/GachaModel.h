#pragma once
#include "net/BaseModel.h"

class HeroData;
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
    std::string_view Fanfare() const;  // name of the sound that greets the hero

    Ref<Msg::ItemData> ResultData;
    int ItemId = 0;  // id of the result's item; for a hero, that of the hero's card
    // Table row of the item; nothing if the tables are older than the server's data.
    Ref<Ovren::GDS::ItemNew> ResultItemNew;
    Ref<HeroData> ResulHeroData;  // the recruited hero; nothing for an item
    bool isHadHero = false;       // whether the player already had the hero and got shards instead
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
    // Returns the heroes whom a call from this pool can bring. Those whom the player doesn't have yet come first, and
    // within both groups the rarest ones. Heroes who have all their stars are left out, because no call brings them any
    // more. If the list is empty, calls bring only items.
    std::vector<Ref<HeroData>> GetHeroes(int pool) const;
    bool HasCompleteHeroes(int pool) const;          // whether some of the pool's heroes don't answer any more
    std::vector<Card> GetBestItems(int pool) const;  // the items that the pool can bring, the best first
    // Returns the golden pool if the player has a free call or a ticket for it, otherwise the common one.
    static Pool GetBestPool();
    static bool IsFamousHeroPromised();  // whether an epic hero or a legend can still answer golden calls
    // Returns the next hero who will answer calls as the main ship grows, and the level of the ship; 0 if there is
    // none.
    static std::pair<int, int> NextToAnswer();

    // Fills CardItemPool with everything that the pool can bring this player, the best first.
    void GetGroupIdList(const Ovren::GDS::Drop& drawCard);
    const std::vector<Card>& GetItemeCards() const { return CardItemPool; }
    Card GetCardItemByIndex(int index) const;
    // Chances of a single recruitment, from 0 to 1, by the weights with which the server draws.
    double ChanceOf(const Card& card) const;          // `card`: one of CardItemPool
    double ChanceOfHero(int pool, int rarity) const;  // any hero of this rarity, without shards
    static std::string ChanceText(double chance);     // such as "1.25%"

    void SetHadHeroDatas();  // call this before each recruitment; remembers which heroes the player already has
    bool IsHadHero(int heroId) const;
    // Converts the results that the server has sent, and sorts them, the best first. Also passes the heroes who have to
    // be introduced to HeroModel.
    Results GetReultGroupList(const std::vector<Ref<Msg::ItemData>>& datas);
    // For each hero who will be introduced, the sorted results up to and including this hero.
    std::vector<Results> datasForResult;

private:
    void InitCardsList(int itemId, bool isCanRepeat);
    void AddNewHeros(const Results& ordered);

    std::vector<Ref<GachaGroupInfo>> Gachas;
    std::vector<Card> CardItemPool;
    std::map<int, double> chances_;  // by the ids of the cards in CardItemPool
    std::vector<int> LastHadHeroIds;
    Results NewHero;
};
