#pragma once
#include "rules/EffectId.h"
#include "rules/MarchRules.h"
#include "server/city/Troops.h"

namespace server {

struct March;

// The troops of one player, or of husks, as they go into a fight. Husks are old war machines: monsters, bosses, and the
// first guards of castles.
struct Army {
    static constexpr int kHusks = 1;  // the row of the table NpcId that stands for husks

    int64_t owner = 0;  // uid of the player; 0 means that the troops belong to `npc`
    int npc = kHusks;
    int64_t march = 0;  // the march with these troops; 0 means that they are at home
    Troops soldiers;
    std::vector<Msg::Hero> heroes;
    std::optional<Msg::SpyTitan> titan;
    MarchRules::Effects effects;

    // Returns an army of these troops and heroes, and of the titan if `withTitan`. `showType` is what the army is sent
    // for, such as a rally or a hunt; see MarchRules::ShowTypeOf. Only effects that apply to it are counted, whether
    // they come from the player, the heroes or the titan.
    static Army Raise(Player& player, Troops soldiers, const std::vector<int32_t>& heroes, bool withTitan,
                      int showType);
    static Army Of(World& world, const March& march);
    // Returns the army that defends the player's city, including the heroes and the titan on the wall.
    static Army AtHome(Player& player);
    static Army OfHusks(int unitType, int rank, int64_t power);

    int Effect(int id) const { return EntryOf(effects, id); }
    void AddEffect(int id, int value) { effects.Set(id, Effect(id) + value); }
    int Count() const;
    int64_t HeroPower() const;
    int64_t Power() const;  // returns the army's power, as the client shows it before a march leaves
    int64_t Load() const { return MarchRules::Load(soldiers, Effect(EffectId::CarryAddition)); }

    static constexpr int kSeesAll = 100;  // the `spyLevel` with which SeenAt shows everything
    // Returns the parts of the army that a radar or scouts of this level can see. The other fields stay empty.
    Ref<Msg::SpyFriendArmy> SeenAt(World& world, int spyLevel) const;
};

// Returns the level of the player's scouts and radar. The constants in ScoutInsight say which level is needed to see
// what.
int SpyLevelOf(Player& player);

}  // namespace server
