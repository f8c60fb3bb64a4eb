#pragma once
#include "server/world/marches/March.h"

namespace server {

// Functions that send news of a march to the clients. The march's owner gets its record, which holds all data. Players
// who look at the map get its road, the line along which it travels. A player whose city or deposit will be attacked
// gets a warning, which the client shows on the radar.
void ShowMarch(World& world, const March& march);  // sends the present record, road and radar warning
void ShowRecord(World& world, const March& march);
// Sends the owner the records of all their marches again. Call it if a field of a march has become 0 or false: in the
// record of a single march, the client ignores such a field and keeps the old value.
void ShowRecords(Player& owner);
void ShowLooks(World& world, const March& march);
void ShowFight(World& world, const March& march);
void EndWarning(World& world, March& march);
// Shows the march on the radar of `player`, and removes it from the previous player's. 0 means nobody.
void Warn(World& world, March& march, int64_t player);
void HideMarch(World& world, const March& march);

// Describes a march. If it is a stranger's, the result contains only what the viewer's radar can see.
Ref<Msg::MarchDetail> DetailOf(Player& viewer, const March& march);
Ref<Msg::MarchBaseInfo> MemberInfoOf(World& world, const March& march);

}  // namespace server
