#pragma once
#include "server/world/marches/March.h"

namespace server {

// What players hear of a march: its owner has its record, those who look at the map its road, and the one whom it is
// aimed at a line on his radar.
void ShowMarch(World& world, const March& march);  // all three
void ShowRecord(World& world, const March& march);
void ShowRecords(Player& owner);  // anew, also what has ended about them: a change can't say that
void ShowLooks(World& world, const March& march);
void ShowFight(World& world, const March& march);
void EndWarning(World& world, March& march);
void Warn(World& world, March& march, int64_t player);  // him instead of the one before; 0: nobody
void HideMarch(World& world, const March& march);

Ref<Msg::MarchDetail> DetailOf(Player& viewer, const March& march);  // of strangers only what his radar makes out
Ref<Msg::MarchBaseInfo> MemberInfoOf(World& world, const March& march);

}  // namespace server
