#pragma once
#include <map>
#include <string>
#include <vector>

#include "rules/HeroValues.h"

namespace Ovren::GDS {
class ExpeditionMission;
}

// A stack of units that enters a battle together. The lists below share it with the card that lands it.
struct BattleUnit {
    static constexpr int kTitan = HeroValues::kTitan;  // both his id and his place

    int id = 0;  // of troops in Army, of a hero in HeroNew
    int count = 0;
    int teamIndex = 0;  // its place on its side: the player's heroes come first, then his troops
    bool isHero = false, isTitan = false;
    bool isNpc = false;                          // it fights against the player
    Ref<Ovren::GDS::ExpeditionMission> Mission;  // the player's stacks only
};

enum class BattleFithterType : int32_t {
    None = -1,
    StarCenterFight = 0,
    PlayerBaseFight = 1,
    ResourceBlockFight = 2,
    MonsterFight = 3,
    StoryFight = 4,
    SubStoryFight = 5,
};

// All that a battle is made from. The campaign writes it before the battle's scene is loaded.
struct BattleData {
    int missionId = 0;
    BattleFithterType FIghtType = BattleFithterType::None;
    int winType = 0;                          // 1: it ends when a base or the boss falls; otherwise by the clock alone
    std::string defenderName;                 // the name of the battlefield
    std::string taskOne, taskTwo, taskThree;  // what the player gets his stars for

    std::vector<Ref<BattleUnit>> attackTroop;    // what the player can land: heroes, troops, the titan
    std::vector<Ref<BattleUnit>> waitJoinTroop;  // troops that take the place of those that have landed
    int attackBaseHp = 0, attackDefenseValue = 0, attackArmorType = 0;
    std::map<int, int> heroBuffs;  // what the passive skills of his heroes come to, by effect

    std::vector<Ref<BattleUnit>> defenderTroop;  // one wave after the other
    int defenderTroopIndex = 0;                  // the next wave
    std::vector<int> towerIds;                   // 0: this place stays empty
    int defenderBaseHp = 0, defenderDefenseValue = 0, defenderArmorType = 0;
};
