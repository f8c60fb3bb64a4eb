/*
 * Builds the data of one battle from the chosen team and the mission, then hands out units while
 * the battle runs. InitBattleData comes first, because it creates the `mBattleData` that the other
 * steps fill and the queries read. The player's groups move between `attackTroop`, the cards in
 * hand, and `waitJoinTroop`. Enemy waves stay in `defenderTroop`, and `defenderTroopIndex` marks
 * the next one to appear.
 */
#include "battle/field/BattleData.h"
#include "core/OvrenUtils.h"
#include "engine/Dice.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "gds/UnactiveSkill.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

void ChapterModel::InitBattleData(const Mission& mission) {
    StarBattleFlag = true;
    // The helpers below append to lists and add to sums, so each battle needs a new object, or
    // units and buffs of the previous one would remain.
    mBattleData = MakeRef<BattleData>();
    mBattleData->missionId = mission->GetID();
    mBattleData->defenderName = LocalizationMgr::GetTextForKey(mission->GetBattleField());
    mBattleData->winType = mission->GetWinType();
    // Needs `defenderName`, which therefore has to be set above.
    const auto goals = DescribeGoals(*mission, mBattleData->defenderName);
    mBattleData->taskOne = goals[0];
    mBattleData->taskTwo = goals[1];
    mBattleData->taskThree = goals[2];
    InitAttackTroopDatas(mission);
    InitDefenseTroopDatas(*mission);
    InitBattleHeroBuffs();
}

// Creates the units for the player's cards: first the heroes, then the troops, then the titan. If there are more kinds
// of troops than cards, the others wait until a card is free.
void ChapterModel::InitAttackTroopDatas(const Mission& mission) {
    BattleData& battle = *mBattleData;
    // Runs on from the heroes to the troops, including those that wait, so that no two of them
    // share a `teamIndex`. With 3 heroes, 5 kinds of troops and 4 cards, the heroes get 0 to 2,
    // the troops in hand 3 to 6, and the waiting one 7.
    int place = 0;
    for (const int hero : currentSelectIds)
        battle.attackTroop.push_back(
            MakeRef(BattleUnit{.id = hero, .count = 1, .teamIndex = place++, .isHero = true, .Mission = mission}));

    const auto &soldiers = mission->GetPlayerSoldier(), &counts = mission->GetPlayerSoldierNum();
    const auto cards = static_cast<size_t>(ServerConfigManager::Instance()->GetPveArmyNum());
    // Ids and counts are paired by position, and an entry without a partner is dropped. The card
    // limit applies to troops alone; heroes don't use it up.
    for (size_t i = 0; i < std::min(soldiers.size(), counts.size()); ++i)
        (i < cards ? battle.attackTroop : battle.waitJoinTroop)
            .push_back(
                MakeRef(BattleUnit{.id = soldiers[i], .count = counts[i], .teamIndex = place++, .Mission = mission}));

    constexpr int kTitan = BattleUnit::kTitan;
    // The mission must allow the titan and the player must have brought it. It has a fixed
    // `teamIndex` instead of the next `place`.
    if (mission->GetTitanInBattle() && titanInBattle)
        battle.attackTroop.push_back(
            MakeRef(BattleUnit{.id = kTitan, .count = 1, .teamIndex = kTitan, .isTitan = true, .Mission = mission}));
    battle.attackArmorType = mission->GetPlayerBaseArmorType();
    battle.attackBaseHp = mission->GetPlayerBaseHp();
    battle.attackDefenseValue = mission->GetPlayerBaseDefenseValue();
}

void ChapterModel::InitDefenseTroopDatas(const Ovren::GDS::ExpeditionMission& mission) {
    BattleData& battle = *mBattleData;
    battle.towerIds.assign(mission.GetTower().begin(), mission.GetTower().end());
    battle.defenderArmorType = mission.GetEnemyArmorType();
    battle.defenderBaseHp = mission.GetEnemyBaseHp();
    battle.defenderDefenseValue = mission.GetEnemyBaseDefenseValue();
    const auto &waves = mission.GetEnemySoldier(), &counts = mission.GetEnemySoldierNum();
    // Each wave's position becomes its `teamIndex`. A wave can also be a hero, which is told from
    // the type of its id.
    for (size_t i = 0; i < std::min(waves.size(), counts.size()); ++i)
        battle.defenderTroop.push_back(
            MakeRef(BattleUnit{.id = waves[i],
                               .count = counts[i],
                               .teamIndex = static_cast<int>(i),
                               .isHero = OvrenUtils::GetGameDataTypeById(waves[i]) == GameDataType::Hero,
                               .isNpc = true}));
}

// Sums up the effects of the heroes' passive combat skills. Slot 0 is left out, because it has the active skill.
void ChapterModel::InitBattleHeroBuffs() {
    for (const int id : currentSelectIds) {
        const auto hero = Model<HeroModel>()->GetHeroDataForId(id);
        // A hero who isn't found counts as having no skills, so the loop is skipped.
        const int skills = hero ? static_cast<int>(hero->gdsHero->GetHeroSkillGroup().size()) : 0;
        for (int slot = 1; slot < skills; ++slot) {
            const auto skill = hero->GetUnactiveSkill(slot);
            if (!skill || !skill->GetIsFight()) continue;
            // An effect is a pair of id and value, and shorter entries are ignored. Equal ids add
            // up across skills and heroes: {7, 10} and {7, 5} make 15 for effect 7.
            for (const auto& effect : skill->GetEffect())
                if (effect.size() > 1) mBattleData->heroBuffs[effect[0]] += effect[1];
        }
    }
}

// ---- Data for the running battle ----

const std::vector<Ref<BattleUnit>>& ChapterModel::GetMyTroopsData() const { return mBattleData->attackTroop; }

std::vector<Ref<BattleUnit>> ChapterModel::GetSelfTroopDataByTeamIndex(int teamIndex) const {
    return GetBattleUnitByTeamIndex(mBattleData->attackTroop, teamIndex);
}

ChapterModel::Units ChapterModel::GetBattleUnitByTeamIndex(const Units& list, int teamIndex) {
    // Filters a copy, so the battle's own list stays whole. The units themselves are shared with
    // it.
    Units found = list;
    std::erase_if(found, [teamIndex](const auto& unit) { return unit->teamIndex != teamIndex; });
    return found;
}

ChapterModel::Units ChapterModel::GetDefenderNpcTroopDataForTeamIndex(int teamIndex) const {
    Units found = GetBattleUnitByTeamIndex(mBattleData->defenderTroop, teamIndex);
    std::erase_if(found, [](const auto& unit) { return !unit->isNpc; });
    return found;
}

// Includes waves that have already appeared, since GetCurrentEnemyTroopData moves an index and
// removes nothing.
int ChapterModel::GetDefenderTeamCount() const { return static_cast<int>(mBattleData->defenderTroop.size()); }

Ref<BattleUnit> ChapterModel::GetCurrentEnemyTroopData() {
    const auto& waves = mBattleData->defenderTroop;
    const auto next = static_cast<size_t>(mBattleData->defenderTroopIndex);
    // The index stops at the end, so further calls keep returning nothing until
    // ResetDefenderTeamIndex starts again from the first wave.
    if (next >= waves.size()) return nullptr;
    ++mBattleData->defenderTroopIndex;
    return waves[next];
}

void ChapterModel::ResetDefenderTeamIndex() { mBattleData->defenderTroopIndex = 0; }

bool ChapterModel::IsDestoryTroopLander() const { return !mBattleData || mBattleData->waitJoinTroop.empty(); }

Ref<BattleUnit> ChapterModel::GetWaitJoinTroop(const Ref<BattleUnit>& exitTroop) {
    auto &waiting = mBattleData->waitJoinTroop, &ready = mBattleData->attackTroop;
    if (waiting.empty()) return nullptr;
    // `exitTroop` goes to the end of the waiting groups. The last group is only chosen if no other is waiting, so that
    // it doesn't return at once.
    const size_t last = std::max<size_t>(waiting.size(), 2) - 2;
    // Both bounds are inclusive. With four groups waiting, `last` is 2, so the fourth can't be
    // drawn; with one or two it is 0. Raising the size to at least 2 keeps the unsigned
    // subtraction from wrapping around.
    const auto chosen = waiting.begin() + std::uniform_int_distribution<ptrdiff_t>(0, last)(Dice::Source());
    // Has to be taken before the erase, which invalidates `chosen`.
    const Ref<BattleUnit> next = *chosen;
    waiting.erase(chosen);
    waiting.push_back(exitTroop);

    // Compares `teamIndex`, which differs between the player's groups. The new group is appended,
    // so after an exchange the order of `attackTroop` no longer follows `teamIndex`.
    const auto landed = std::find_if(ready.begin(), ready.end(),
                                     [&](const auto& unit) { return unit->teamIndex == exitTroop->teamIndex; });
    if (landed != ready.end()) ready.erase(landed);
    ready.push_back(next);
    return next;
}
