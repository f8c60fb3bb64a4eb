#pragma once
#include "gds/BuildingLevel.h"
#include "gds/BuildingType.h"
#include "server/host/Handler.h"

namespace server {

struct BlockWork;

// A player's city: its buildings, their effects and the player's resources, by the rules of the tables. Buildings stand
// on numbered plots of land, the blocks.
class City {
public:
    explicit City(Player& player) : player_(player) {}

    // ---- Buildings

    using Row = Ref<Ovren::GDS::BuildingLevel>;
    // Returns the record of this block, even if it has no building; nothing if the block isn't unlocked yet.
    Msg::BuildingInfo* Find(int block);
    Row RowOn(int block);  // returns the table row of the building on this block; nothing if there is none
    int ShipLevel();
    int HighestLevel(int type);
    int Count(int type);
    bool IsUnlocked(int type);
    // Returns whether the main ship has its highest level, and the builders can't begin anything else now. While they
    // work, returns false.
    bool IsComplete();
    // Returns the blocks that a building of this type covers if it stands on `block`.
    std::vector<int> BlocksOf(int type, int block);
    int BlockOf(int type);                    // the block with the highest building of this type; 0 means none
    void SetLevelId(int block, int levelId);  // `levelId` 0 removes the building
    // Throws a Refusal while any work is going on in the building on this block. `work` is the kind of work that the
    // player wants to begin.
    void RequireIdle(int block, const BlockWork& work);
    void Open(const std::vector<int>& blocks);

    // ---- Effects: the player's bonuses and limits, such as the speed of research, as sums from all parts of the game

    int Effect(int id);
    // Returns the duration of a job that takes `seconds` without bonuses. The player's bonuses from one or two effects
    // shorten it.
    int Shorten(int seconds, int effect, int other = 0);
    int FreeTime();  // returns how many seconds before its end the player can finish a job for free
    void SumEffects();
    // Makes a change that affects the player's effects (bonuses), and then sums these up again. Runs OnEffects before
    // and after.
    void ChangeEffects(const std::function<void()>& change);

    // ---- Paying. PayMoney and Pay throw a Refusal if the player has too little.

    // Returns the player's resources, without the energy that soldiers have eaten up to now.
    Msg::ResourceInfo& Resources();
    int64_t SafeAmount(int resourceType);     // returns the amount of this resource that the warehouses protect
    int64_t AmountInMines(int resourceType);  // returns the amount of this resource that the player can collect
    void PayMoney(int64_t diamonds);
    // Takes resources from the player. `costs` has the amounts, by type of resource. For missing resources the player
    // pays diamonds.
    void Pay(const std::vector<int64_t>& costs);
    void Refund(const std::vector<int64_t>& costs, int percent);

private:
    Player& player_;
};

// What has happened in a player's city while the player was away. The greeting at the next login lists it.
struct FinishedAlone {
    std::vector<int32_t> levels;   // the finished building levels, as ids of the table BuildingLevel
    std::vector<int64_t> helpers;  // the allies who have helped with the work
    std::vector<int64_t> raiders;  // the players who have won a fight for the city
    int64_t eaten = 0;             // the energy that the player's troops have consumed
    int32_t research = 0;          // the technology that the laboratory has finished; 0 if there is none
    BOUND_RECORD(FinishedAlone)

    // Adds a player to one of the lists, if the city's player is away. The greeting has room for a few names.
    static void Add(Player& player, std::vector<int64_t> FinishedAlone::* list, int64_t uid);
};

// Makes a change that affects the effects of several players, and sums these up again for each of them; see
// City::ChangeEffects.
void ChangeEffectsOf(World& world, std::span<const int64_t> players, const std::function<void()>& change);

// The sums of a player's effects (bonuses), by their ids, while City computes them. Each part of the game that gives
// effects adds its own:
//     static const EffectSource buffs([](Player& player, EffectSums& sums) { … });
class EffectSums {
public:
    void Add(int id, int value) { list_.effects.Set(id, EntryOf(list_.effects, id) + value); }
    void Add(const std::vector<std::vector<int32_t>>& effects) {
        for (const auto& effect : effects)
            if (effect.size() > 1) Add(effect[0], effect[1]);
    }
    const Msg::EffectList& List() const { return list_; }

private:
    Msg::EffectList list_;
};

using EffectSource = Registry<struct EffectSourceList, void(Player& player, EffectSums& sums)>;

// Tells whether one kind of work, such as training, is going on in the building on a block. No other work can begin
// there meanwhile:
//     static const BlockWork training([](Player& player, int block) { return …; });
struct BlockWork : Registry<BlockWork, bool(Player& player, int block)> {
    explicit BlockWork(Action isAtWork) : Registry(isAtWork), isAtWork(std::move(isAtWork)) {}
    const Action isAtWork;
};

// Registers a function that is called when the buildings on the blocks `one` and `other` change places, for example to
// update records that name a building by its block. AfterSwap returns the new block of a building that stood on
// `block`.
using OnSwap = Registry<struct OnSwapList, void(Player& player, int one, int other)>;
inline int AfterSwap(int block, int one, int other) { return block == one ? other : block == other ? one : block; }

// Registers a function that is called twice for each change of a player's buildings or effects: before it, to add up
// what was produced at the old speed, and after it, to use the new values.
using OnEffects = Moment<struct OnEffectsList>;

}  // namespace server
