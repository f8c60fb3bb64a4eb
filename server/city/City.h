#pragma once
#include "gds/BuildingLevel.h"
#include "gds/BuildingType.h"
#include "msg/building.h"
#include "msg/dataModel.h"
#include "msg/effect.h"
#include "server/host/Handler.h"

namespace server {

// A player's city by the tables' rules, for all parts of the game that build, pay or count on it.
class City {
public:
    explicit City(Player& player) : player_(player) {}

    // ---- Buildings

    using Row = Ref<Ovren::GDS::BuildingLevel>;
    Msg::BuildingInfo* Find(int block);  // nothing for a block that is not open
    Row RowOn(int block);                // nothing for an empty one
    int ShipLevel();
    int HighestLevel(int type);
    int Count(int type);
    bool IsUnlocked(int type);
    std::vector<int> BlocksOf(int type, int block);  // all that a building of the type covers
    int BlockOf(int type);                           // of the highest one; 0: none
    void SetLevelId(int block, int levelId);         // 0: the building is gone
    void RequireIdle(int block);                     // refuses while something goes on there
    void Open(const std::vector<int>& blocks);

    // ---- Effects

    int Effect(int id);
    int Shorten(int seconds, int effect, int other = 0);  // by the player's share of one or two effects
    int FreeTime();                                       // that costs nothing when a job is finished
    void SumEffects();
    // Changes what gives effects, and sums them up. What goes on by them has its say before and after; see OnEffects.
    void ChangeEffects(const std::function<void()>& change);

    // ---- Paying. Each of these refuses when it is not enough.

    Msg::ResourceInfo& Resources();        // what the army has eaten by now is gone from it
    int64_t SafeAmount(int resourceType);  // that the warehouses protect
    void PayMoney(int64_t diamonds);
    void Pay(const std::vector<int64_t>& costs);  // by kind of resource; what is missing costs diamonds
    void Refund(const std::vector<int64_t>& costs, int percent);

private:
    Player& player_;
};

// City::ChangeEffects for what gives effects to several players at once.
void ChangeEffectsOf(World& world, std::span<const int64_t> players, const std::function<void()>& change);

// A part of the game that gives effects: static const EffectSource buffs([](Player& player, EffectSums& sums) { … });
class EffectSums {
public:
    void Add(int id, int value) { list_.effects.Set(id, Of(id) + value); }
    void Add(const std::vector<std::vector<int32_t>>& effects) {
        for (const auto& effect : effects)
            if (effect.size() > 1) Add(effect[0], effect[1]);
    }
    int Of(int id) const {
        const int32_t* value = list_.effects.Find(id);
        return value ? *value : 0;
    }
    const Msg::EffectList& List() const { return list_; }

private:
    Msg::EffectList list_;
};

struct EffectSource : Registry<EffectSource, void(Player& player, EffectSums& sums)> {
    using Registry::Registry;
};

// A part of the game that keeps buildings at work. Nobody else can use them meanwhile:
//     static const BlockWork training([](Player& player, int block) { return …; });
struct BlockWork : Registry<BlockWork, bool(Player& player, int block)> {
    using Registry::Registry;
};

// Two buildings have changed places, and what is kept by block moves along. `AfterSwap` is where a block is then.
struct OnSwap : Registry<OnSwap, void(Player& player, int one, int other)> {
    using Registry::Registry;
};
inline int AfterSwap(int block, int one, int other) { return block == one ? other : block == other ? one : block; }

// Called before and after a building or an effect changes, for what goes on by them.
struct OnEffects : Moment<OnEffects> {
    using Moment::Moment;
};

}  // namespace server
