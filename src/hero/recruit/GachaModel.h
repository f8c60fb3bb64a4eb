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

// One thing that a call has brought.
struct GachaResultInfo {
    enum Kind { kHero = 2, kItem = 5 };
    explicit GachaResultInfo(Ref<Msg::ItemData> data);
    bool IsFamous() const;  // a hero who always steps forward, also when he had joined before

    Ref<Msg::ItemData> ResultData;
    int ItemId = 0;                          // for a hero, the card that stands for him
    Ref<Ovren::GDS::ItemNew> ResultItemNew;  // nothing where the tables are older than the server
    Ref<HeroData> ResulHeroData;             // nothing for an item
    bool isHadHero = false;                  // he had joined before, and left shards
};

// A pool, and all that is in it.
struct GachaGroupInfo {
    int gachaID = 0;
    Ref<Ovren::GDS::Drop> gachaInfo;
};

// The two pools from which heroes are called, and the order in which what has come is shown. When the next call is
// free is known to HeroModel.
class GachaModel : public BaseModel {
public:
    enum Pool { Common = 0, Golden = 1 };
    using Results = std::vector<Ref<GachaResultInfo>>;
    using Card = Ref<Ovren::GDS::ItemNew>;

    void InitGacha();
    Ref<GachaGroupInfo> GetGachaGroupInfoByIndex(int pool) const;  // nothing for one that the tables lack
    std::vector<Ref<HeroData>> GetHeroes(int pool) const;          // who can come, the rarest first

    void GetGroupIdList(const Ovren::GDS::Drop& drawCard);  // lists all that can come from it, the best first
    const std::vector<Card>& GetItemeCards() const { return CardItemPool; }
    Card GetCardItemByIndex(int index) const;

    void SetHadHeroDatas();  // before a call: who has joined by now
    bool IsHadHero(int heroId) const;
    // The best first. Tells HeroModel who is to step forward.
    Results GetReultGroupList(const std::vector<Ref<Msg::ItemData>>& datas);
    std::vector<Results> datasForResult;  // for each of those, the results up to him

    void InitAddServerMsgHandler() override {}

private:
    void InitCardsList(int itemId, bool isCanRepeat);
    void AddNewHeros(const Results& ordered);

    std::vector<Ref<GachaGroupInfo>> Gachas;
    std::vector<Card> CardItemPool;
    std::vector<int> LastHadHeroIds;
    Results NewHero;
};
