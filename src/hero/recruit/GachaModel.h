#pragma once
#include "net/BaseModel.h"

class HeroData;
namespace Msg {
struct ItemData;
struct RecuitInfo;
}  // namespace Msg
namespace Ovren::GDS {
class ItemNew;
}

// What one call has brought.
struct GachaResultInfo {
    Ref<Msg::ItemData> ResultData;
    Ref<Ovren::GDS::ItemNew> ResultItemNew;  // for a hero, the card that stands for him
    Ref<HeroData> ResulHeroData;             // nothing for an item
    bool isHadHero = false;                  // he had joined before, and left shards
};

// Calls for heroes, from two pools: what they cost, when the next one is free, and what they bring.
class GachaModel : public BaseModel {
public:
    enum Pool { Common = 0, Golden = 1 };
    using Result = Ref<GachaResultInfo>;
    using Results = std::vector<Result>;

    // So many calls at once, and what they cost: nothing, tickets, or diamonds.
    struct Call {
        int count = 1;
        bool isFree = false;
        int ticket = 0;  // the item; 0: diamonds
        int price = 0;
    };
    Call GetCall(Pool pool) const;
    std::optional<Call> GetCalls(Pool pool) const;  // several, when he can afford them
    static int GetTicketCount(Pool pool);
    // All that has come, the best first; nothing when the server has refused.
    static void Recruit(Pool pool, const Call& call, const Delegate<void(const Results&)>& arrived);
    static Results GetNewHeroes(const Results& results);  // those who are worth a scene of their own

    int64_t GetGaChaLastTime(Pool pool) const;          // seconds until the next free call
    int GetGaChaNorCount() const { return norCount; }   // free common calls of today
    int GoldRecruitCount() const { return goldCount; }  // golden calls until a famous hero is certain
    bool IsCanDrawCardTips() const;                     // a call is free
    static std::vector<Ref<Ovren::GDS::ItemNew>> GetItemeCards(Pool pool);  // all that can come, the best first

    static std::vector<Ref<HeroData>> GetHeroes(Pool pool);  // who can come, the rarest first

    void InitAddServerMsgHandler() override;

private:
    void ReceiveRecuitInfoMsg(const Msg::RecuitInfo& info);
    bool IsFree(Pool pool) const { return stored[pool] > 0 && (pool == Golden || norCount > 0); }

    int norCount = 0, goldCount = 0;
    int stored[2] = {0, 0};         // free calls that are ready
    int64_t lastTimes[2] = {0, 0};  // when the next ones are, in server time
};
