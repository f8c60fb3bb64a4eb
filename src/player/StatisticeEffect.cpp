/*
 * Turns a player's statistics into a flat list of lines, in the order in which they are to appear.
 * A heading has only a Title, an entry only a Name and a Value. StatisticalInfoCell and
 * StatisticsInfoUI tell the two apart by whether Title is empty, so an entry must leave it empty.
 */
#include "player/StatisticeEffect.h"

#include "ui/text/LocalizationMgr.h"

StatisticeEffect StatisticeEffect::Heading(const char* key) { return {.Title = LocalizationMgr::GetTextForKey(key)}; }

std::vector<StatisticeEffect> StatisticeEffect::List(const Msg::PlayerTgS2C& statistics, const char* battlesTitle) {
    std::vector<StatisticeEffect> lines;
    // Stores the value as plain digits, for example 1500 as "1500"; the cell formats it for
    // display.
    const auto add = [&](const char* key, int64_t value) {
        // The text has a placeholder for the value. It stays empty, because the value is shown in a column of its own.
        lines.push_back({.Name = LocalizationMgr::GetTextForKey(key, {""}), .Value = std::to_string(value)});
    };
    lines.push_back(Heading("UI.RoleCombatEffectiveness"));
    add("UI.CombatEffectivenessOfTroops", statistics.SoldierPower);
    add("UI.CombatEffectivenessOfGenerals", statistics.HeroPower);
    add("UI.BuildingCombatEffectiveness", statistics.BuildingPower);
    add("UI.CombatEffectivenessOfSciencetechnology", statistics.TechPower);
    add("UI.TitanFightingCapacity", statistics.TitansPower);

    // The caller supplies the key of this heading, while the first heading is fixed.
    lines.push_back(Heading(battlesTitle));
    add("UI.NumberOfBattlesFailed", statistics.TgBattleFail);
    add("UI.NumberOfBattles", statistics.TgBattleWin);
    add("UI.AttackFailureTimes", statistics.TgAttackFail);
    add("UI.AttackTimes", statistics.TgAttackWin);
    add("UI.TreatmentUnit", statistics.TgCureSoldier);
    add("UI.TroopLoss", statistics.TgDeadSoldier);
    add("UI.DefenseFailureTimes", statistics.TgDefenceFail);
    add("UI.DefenseVictoryTimes", statistics.TgDefenceWin);
    add("UI.EliminationOfTroops", statistics.TgKillSoldier);
    return lines;
}
