#pragma once
#include "server/host/Handler.h"

namespace server {

// A player's titan: a giant that fights in missions and marches. It sleeps until the player opens its hangar.
class Titan {
public:
    explicit Titan(Player& player) : player_(player) {}

    void RequireAtHome();            // throws a Refusal if the titan sleeps or is on a march
    void RequireEnergy(int energy);  // throws a Refusal if the titan sleeps or has less energy
    void Spend(int energy);          // takes energy, which comes back with time; throws a Refusal if there is less
    OrderedMap<int32_t, int32_t> Effects();  // returns the effects of the titan's level and equipment
    bool IsAtTopLevel();                     // returns whether experience is of no use to the titan any more
    void Wear(int item);                     // gives the titan the skin that this item brings, and puts it on
    bool HasSkin(int item);  // returns whether the player holds this skin as an item, or has put it on for good
    // Returns whether the titan can wear the skin that this item brings, if only for some days, or the player holds an
    // item that brings it.
    bool CanWear(int item);

private:
    Player& player_;
};

}  // namespace server
