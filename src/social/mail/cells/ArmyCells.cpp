/*
 * Fills the list cells that show the armys and rounds of battle and scouting reports.
 * ReportArmyCell holds the shared steps: a cell shows the side, then the fighters, and finally the
 * effects, which also rebuild the layout. The cells derived from it differ in where the army comes
 * from: from ReportModel by index, from the cell's own data, or from a scouted army combined with
 * the model's current scouting report. BattleProcessItemInfo stands apart and shows one round with
 * its two fighters.
 */
#include "social/mail/cells/ArmyCells.h"

#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "rules/ReportRules.h"
#include "social/mail/MailArgs.h"
#include "social/mail/cells/ReportCells.h"
#include "social/mail/reports/ReportModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/CellName.h"

BIND(ReportArmyCell, RedBack, BlueBack, PlayerNameText, HerosTitle, HerosGrid, SoliderTitle, SoliderGrid, TroopBuffObj,
     BuffGrid)
BIND(BattleDetailsCell)
BIND(BattleReportDetailCell)
BIND(OnePlayerTroopDetailItemInfo, Power, Count)
BIND(BattleProcessItemInfo, RoundText, ActionText, attacker, defender, attackerIsEnemy, defenderIsEnemy)

void ReportArmyCell::ShowSide(bool isAttack, const std::string& name) {
    RedBack->SetActive(isAttack);
    BlueBack->SetActive(!isAttack);
    PlayerNameText->SetText(OvrenUtils::GetStringWithSpecialColor(name, Color{1, 1, 1, 1}));
}

void ReportArmyCell::SetHeroInfoActive(bool active) {
    HerosTitle->SetActive(active);
    HerosGrid->SetActive(active);
}

void ReportArmyCell::SetSoldierInfoActive(bool active) {
    SoliderTitle->SetActive(active);
    SoliderGrid->SetActive(active);
}

// A titan with id 0 counts as no titan. The hero section stays visible for an army that has a
// titan but no heroes.
void ReportArmyCell::ShowFighters(const Msg::BattleReportTroop& troop) {
    const bool hasTitan = troop.titan && troop.titan->id != 0;
    SetHeroInfoActive(!troop.heros.empty() || hasTitan);
    OvrenUtils::AddItems(troop.heros, HerosGrid, Heros, CellName::BattleReportDetailHeroCell);
    OvrenUtils::AddItems(hasTitan ? Values{troop.titan} : Values(), HerosGrid, Titans,
                         CellName::BattleReportDetailTitanCell);
    // Heroes and titan share one grid but have separate cell lists, so the titan's cell is moved
    // behind those of the heroes. The condition matters, because without a titan no entry was
    // passed for Titans.
    if (hasTitan) Titans.at(0)->Owner().SetLastSibling();
    SetSoldierInfoActive(!troop.soldier.empty());
    OvrenUtils::AddItems(ReportModel::GetSortSoliderList(troop.soldier), SoliderGrid, Armys,
                         CellName::BattleArmsDetailsCell);
}

// Call this last, even without effects: it also rebuilds the layout, which has to include the
// parts filled before.
void ReportArmyCell::ShowEffects(const OrderedMap<int32_t, int32_t>& effects) {
    TroopBuffObj->SetActive(!effects.empty());
    OvrenUtils::AddItems(effects, BuffGrid, Buffs, CellName::BattleReportDetailBuffCell);
    // The list needs the cell's height at once. It is known now, because the effects are the last part that is added.
    Layout::Rebuild(Owner());
}

// Index 0 is the attacker, and any other index is shown as the defender.
void BattleDetailsCell::ChangeData(int index, const Value&) {
    const auto side = Model<ReportModel>()->GetReportTroopByIndex(index);
    ShowSide(index == 0, ReportModel::GetBattleTroopName(*side));
    ShowFighters(*side);
    ShowEffects({});  // the effects are hidden here, because the report compares those of both sides in a separate list
}

// Other kinds of data are ignored, and the cell keeps what it showed before.
void BattleReportDetailCell::ChangeData(int, const Value& data) {
    if (!data.Is<BattleReportDetailData>()) return;
    const auto [isAttack, troop] = data.As<BattleReportDetailData>();
    ShowSide(isAttack,
             Word(isAttack ? "UI.OffensiveSide" : "UI.DefenderSide", {ReportModel::GetBattleTroopName(*troop)}));
    ShowFighters(*troop);
    ShowEffects(troop->addAttrs);
}

// CurSpy must be set before this cell is filled, since the scouting level and the alliance name
// come from there and not from the army.
void OnePlayerTroopDetailItemInfo::ChangeData(int, const Value& army) {
    const Msg::SpyFriendArmy& guard = *army.As<Ref<Msg::SpyFriendArmy>>();
    const Msg::SpyReport& report = *Model<ReportModel>()->CurSpy;
    const std::string tag = report.Target ? report.Target->OwnerAllianceName : "";
    ShowSide(false, Word("UI.DefenderSide", {OvrenUtils::CovrtToALlName(tag, guard.Name)}));

    // The soldier total arrives as text. If it is a number, the heroes' share is added: "1200"
    // with 3 heroes gives 1203. Otherwise the fuzzy text is shown, and the heroes' share is left
    // out.
    const auto withHeroes = [](const std::string& soldiers, int64_t heroes) {
        const auto number = MailArgs::Parse(soldiers);
        return number ? OvrenUtils::GetStrForNumber(*number + heroes) : OvrenUtils::GetFuzzyString("");
    };
    int64_t heroPower = 0;
    // A negative score counts as 0, so that it can't lower the total: 500, -1 and 300 give 800.
    for (const auto& hero : guard.heros) heroPower += std::max<int64_t>(hero->Score, 0);
    Power->SetText(withHeroes(guard.SoldierScoreTotal, heroPower));
    Count->SetText(withHeroes(guard.SoldierTotal, std::ssize(guard.heros)));

    ShowScoutedHeroes(guard, report.SpyLevel, HerosGrid, Heros, Titans);
    SetSoldierInfoActive(!guard.Soldiers.empty());
    OvrenUtils::AddItems(guard.Soldiers, SoliderGrid, Armys, CellName::TroopUnitCell);
    ShowEffects(guard.effects);
}

// Works only on the grid and cell lists that the caller passes in, so each caller keeps its own
// cells.
void OnePlayerTroopDetailItemInfo::ShowScoutedHeroes(const Msg::SpyFriendArmy& army, int spyLevel,
                                                     const Handle<SceneObject>& grid, OvrenUtils::Cells& heroes,
                                                     OvrenUtils::Cells& titan) {
    OvrenUtils::AddItems(
        ReportModel::GetFullCountList(ReportModel::GetReportHeroDatas(army.heros), BattleHeroInfoCell::kSlots), grid,
        heroes, CellName::ReportBattleHeroCell);
    // A missing titan can mean that there is none or that the scouting level was too low to see
    // it. In the second case, a placeholder with level -1 is passed, so that the titan's cell can
    // tell the two apart.
    const bool isHidden = !army.titan && spyLevel < ScoutInsight::Titan;
    OvrenUtils::AddItems(Values{isHidden ? MakeRef(Msg::SpyTitan{.Level = -1}) : army.titan}, grid, titan,
                         CellName::ScoutReportDetailTitanCell);
}

// Rounds are counted from 0 in the list but from 1 on the screen. If the model has no process for
// this index, the action text is empty and both fighters are looked up with key 0.
void BattleProcessItemInfo::ChangeData(int index, const Value&) {
    const auto reportModel = Model<ReportModel>();
    const auto process = reportModel->GetBattleProcessByIndex(index);
    RoundText->SetText(Word("Ttitle.Round", {index + 1}));
    ActionText->SetText(process ? reportModel->GetProcessAction(*process) : "");
    // If no fighter is found for the key, the picture and the enemy sign are switched off. The old
    // sprite stays set but can't be seen.
    const auto show = [&](const Handle<Image>& image, const Handle<SceneObject>& isEnemy, int key) {
        const auto fighter = reportModel->FindFighter(key);
        image->SetEnabled(fighter);
        isEnemy->SetActive(fighter && fighter->isEnemy);
        if (fighter) image->SetSprite(fighter->GetPicture());
    };
    show(attacker, attackerIsEnemy, process ? process->attackerKey : 0);
    show(defender, defenderIsEnemy, process ? process->defencerKey : 0);
    // Comes after the texts are set, because the layout depends on them.
    Layout::Rebuild(Owner());
}
