#pragma once
#include "msg/bag.h"
#include "msg/dataModel.h"
#include "server/host/Handler.h"

namespace server {

// A player's items, for all parts of the game that give or take some.
class Bag {
public:
    explicit Bag(Player& player) : player_(player) {}

    int Count(int item) const;
    void Take(int item, int count);    // refuses when there are not so many
    void PayFor(int item, int count);  // what the shop asks for them; refuses what it does not sell, or not today
    int SoldInADay(int item) const;    // so many, to him; 0: as many as he likes, but no mission stamina
    int LeftToday(int item) const;     // of those that are sold so many of in a day
    // Things that are no real items, such as money in a list of rewards, go where they belong.
    void Give(int item, int count);
    void Give(const OrderedMap<int32_t, int32_t>& items);
    void Give(const std::vector<std::vector<int32_t>>& items);  // each an item and a count; 0 is none
    void GiveUntold(int item, int count);                       // the answer to his request tells of them, and no push
    static OrderedMap<int32_t, int32_t> ContentsOf(int dropGroup);  // of which everything comes
    static Msg::ItemData Draw(int dropGroup);                       // of which one thing comes, by their weights

private:
    void Change(int item, int by);
    Player& player_;
    bool isTold_ = true;
};

// Items of which several are used at once, for a target or for nothing in particular.
struct ItemUse {
    int item = 0;
    int64_t amount = 0;  // what they give together, in the item's own measure
    int quickUseId = 0;  // the list that offered them; 0: the bag
    std::string target;
};

// What using an item does, by the effects that the table of items names:
//     static const ItemEffect experience({1157}, [](Player& player, const ItemUse& use) { … });
struct ItemEffect {
    using Action = std::function<void(Player& player, const ItemUse& use)>;
    ItemEffect(std::initializer_list<int> effects, const Action& action);
    static std::pair<int, int64_t> Of(int item);                       // its effect, and how much one gives
    static void Work(Player& player, int effect, const ItemUse& use);  // refuses what does nothing
    static void Work(Player& player, int item, int count);             // for nothing in particular
};

// Work on a block of the city that speed-ups shorten, by the list that offers them:
//     static const SpeedUp research(QuickUseId::SpeedUpResearch, [](Player& player, int block, int seconds) { … });
struct SpeedUp {
    using Action = std::function<void(Player& player, int block, int seconds)>;
    SpeedUp(int quickUseId, Action action);
    static void Work(Player& player, int quickUseId, int block, int seconds);  // refuses where nothing goes on
};

}  // namespace server
