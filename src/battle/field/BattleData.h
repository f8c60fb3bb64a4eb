#pragma once
#include "rules/HeroValues.h"

namespace Ovren::GDS {
class ExpeditionMission;
}

// A stack: units of one kind that enter a battle together. The lists of BattleData and the card with which the player
// lands the stack share this record.
struct BattleUnit {
    static constexpr int kTitan = HeroValues::kTitan;  // both the titan's id and its teamIndex

    int id = 0;  // id in the table Army for troops, in HeroNew for a hero
    int count = 0;
    int teamIndex = 0;  // index among the stacks of its side; kTitan for the titan
    bool isHero = false, isTitan = false;
    bool isNpc = false;                          // whether the game controls the unit; otherwise the player does
    Ref<Ovren::GDS::ExpeditionMission> Mission;  // the battle's mission; not set for the enemy's waves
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

// All data from which a battle is built. The campaign writes it before the battle's scene is loaded.
struct BattleData {
    int missionId = 0;
    BattleFithterType FIghtType = BattleFithterType::None;
    static constexpr int kHoldOut = 3;
    // If 1, the battle ends as soon as a base or the boss has fallen. If kHoldOut, the enemy has no base: the player
    // wins if the own base still stands when the time is over or all husks are beaten. Otherwise the battle ends only
    // when the time is over.
    int winType = 0;
    bool MustHoldOut() const { return winType == kHoldOut; }
    std::string defenderName;                 // name of the battlefield, which the screen shows as the opponent's name
    std::string taskOne, taskTwo, taskThree;  // texts of the goals that earn the player's stars

    std::vector<Ref<BattleUnit>> attackTroop;  // stacks that have a card, so that the player can land them
    // Troops in reserve; when a stack has landed, one of these takes over its card.
    std::vector<Ref<BattleUnit>> waitJoinTroop;
    int attackBaseHp = 0, attackDefenseValue = 0, attackArmorType = 0;
    std::map<int, int> heroBuffs;  // total effects of the chosen heroes' passive combat skills; key: id of the effect

    std::vector<Ref<BattleUnit>> defenderTroop;  // the waves of enemies, in order
    int defenderTroopIndex = 0;                  // index in defenderTroop of the wave that comes next
    std::vector<int> towerIds;                   // for each tower's place, the tower's id; 0: the place stays empty
    int defenderBaseHp = 0, defenderDefenseValue = 0, defenderArmorType = 0;
};
