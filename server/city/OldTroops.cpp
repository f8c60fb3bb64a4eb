#include "server/city/OldTroops.h"

#include "gds/Army.h"
#include "server/alliance/kingdom/Kingdom.h"
#include "server/world/fights/Army.h"

namespace server {

int32_t TroopNow(int32_t number) {
    constexpr int kMoved = 1100;
    const auto isKnown = [](int32_t kind) { return bool(ArmyManager::Instance()->GetDataByID(kind)); };
    return !isKnown(number) && isKnown(number - kMoved) ? number - kMoved : number;
}

static void Renumber(Troops& troops) {
    for (const auto& [kind, count] : std::exchange(troops, {})) AddTo(troops, TroopNow(kind), count);
}
static void Renumber(std::vector<SoldierStack>& stacks) {
    for (SoldierStack& stack : stacks) stack.kind = TroopNow(stack.kind);
}

static const Renumbered<Msg::SoldierList> oldSoldiers([](Msg::SoldierList& list) {
    for (Troops* troops : {&list.soldiers, &list.WoundedSoldiers, &list.marchSoldiers}) Renumber(*troops);
});
static const Renumbered<Msg::InjuredSoldierInfo> oldPatients([](Msg::InjuredSoldierInfo& healing) {
    Renumber(healing.soldiers);
});
static const Renumbered<Msg::TrainingTroopList> oldTrainings([](Msg::TrainingTroopList& list) {
    for (const auto& job : list.jobList) job->id = TroopNow(job->id);
});
static const Renumbered<Msg::TeamInfo> oldFormations([](Msg::TeamInfo& info) {
    for (const auto& team : info.teams)
        for (const auto& troop : team->troops) troop->troopId = TroopNow(troop->troopId);
});
static const Renumbered<March> oldMarches([](March& march) { Renumber(march.soldiers); });
static const Renumbered<Kingdom> oldGarrisons([](Kingdom& kingdom) {
    for (Castle& castle : kingdom.castles) Renumber(castle.husks);
});

}  // namespace server
