#pragma once
#include "server/host/Handler.h"

namespace server {

// A player's items. All parts of the game give and take items with this class.
class Bag {
public:
    explicit Bag(Player& player) : player_(player) {}

    int Count(int item) const;
    void Take(int item, int count);  // takes items out of the bag; throws a Refusal if it has fewer
    // Takes the diamonds that these items cost in the shop, but doesn't give the items. Throws a Refusal if the shop
    // doesn't sell them, if they are useless to the player, or if the player would exceed the daily limit.
    void PayFor(int item, int count);
    // Returns whether the player doesn't need the item any more, for example VIP points at the highest VIP level.
    bool IsUseless(int item) const;
    // Returns how many pieces of an item the player can buy in a day. 0 means no limit; for mission stamina it means
    // that none is sold.
    int SoldInADay(int item) const;
    int LeftToday(int item) const;  // how many more of an item with a daily limit the player can buy today
    // Gives the player items. Diamonds, resources, points, stamina and experience aren't kept in the bag, but added to
    // the player's other records.
    void Give(int item, int count);
    void Give(const OrderedMap<int32_t, int32_t>& items);
    // `items`: pairs of item id and count; item 0 means none
    void Give(const std::vector<std::vector<int32_t>>& items);
    // Gives an item without a push, because the response to the player's request already names it.
    void GiveUntold(int item, int count);
    // Returns all items of a group in the table Drop, with their counts. Use it for groups that give all their items at
    // once.
    static OrderedMap<int32_t, int32_t> ContentsOf(int dropGroup);
    // Returns a random item of a group in the table Drop; items with more weight are more likely. Without weights,
    // returns the first item. Use it for groups that give a single item.
    static Msg::ItemData Draw(int dropGroup);

private:
    void Change(int item, int by);
    Player& player_;
    bool isTold_ = true;
};

// An order to use items from the bag. A player can use several items of the same kind with one tap.
struct ItemUse {
    int item = 0;
    int64_t amount = 0;  // the values of all used items together, in the unit of the item's effect
    int quickUseId = 0;  // list from which the player chose the items, as an id in the table ItemQuickUse; 0: the bag
    std::string target;  // id of the march or the plot of land that the items are for; may be empty
};

// Registers what happens when a player uses an item that has one of the `effects`. The table of items says which effect
// an item has:
//     static const ItemEffect experience({1157}, [](Player& player, const ItemUse& use) { … });
struct ItemEffect {
    using Action = std::function<void(Player& player, const ItemUse& use)>;
    ItemEffect(std::initializer_list<int> effects, const Action& action);
    static std::pair<int, int64_t> Of(int item);  // returns the effect of an item, and the value of one such item
    // Carries out an effect of an item. Throws a Refusal if no ItemEffect has been registered for it.
    static void Work(Player& player, int effect, const ItemUse& use);
    // Carries out the effect of `count` items that need no target. Doesn't take them out of the bag.
    static void Work(Player& player, int item, int count);
};

// Registers how speed-ups shorten one kind of work in the city. The QuickUseId names the list in which the player
// chooses speed-ups for this work:
//     static const SpeedUp research(QuickUseId::SpeedUpResearch, [](Player& player, int block, int seconds) { … });
struct SpeedUp {
    using Action = std::function<void(Player& player, int block, int seconds)>;
    SpeedUp(int quickUseId, Action action);
    // Shortens the work on the block. Throws a Refusal if no such work is going on there.
    static void Work(Player& player, int quickUseId, int block, int seconds);
};

}  // namespace server
