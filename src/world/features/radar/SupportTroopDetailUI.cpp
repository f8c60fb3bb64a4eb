/*
 * Shows an army that comes to help the player. Opening the window only sets the description and
 * sends a request; RedarArmyDetils fills in the rest when the answer arrives, and starts the
 * countdown last.
 */
#include "world/features/radar/SupportTroopDetailUI.h"

#include "core/OvrenUtils.h"
#include "gds/Effect.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "world/features/RaderModel.h"
#include "world/marches/detail/SeenArmy.h"

BIND(SupportTroopDetailUI, heroItem, titan, titanText, Power_var, Population_var, troopUnit, Buffdetail,
     HaveSoliderEffect, NoSoliderEffect)

void SupportTroopDetailUI::InitUIData(const Values& parameters) {
    RadarMarchWindow::InitUIData(parameters);
    descText->SetText(Word("UI.DefendRaid"));
    Ask("Main_prs_Green", {this, &SupportTroopDetailUI::RedarArmyDetils});
}

void SupportTroopDetailUI::RedarArmyDetils(const Msg::RebarArmyInfo& answer) {
    const Msg::MarchDetail& army = *answer.army;
    SeenArmy::ShowHeroes(army, heroItem);
    // A titan with id 0 counts as none, and its whole object is hidden. Whether the player may see
    // an existing titan is a separate question, which the radar's level answers in the next step.
    titan->Owner().SetActive(army.titan && army.titan->id != 0);
    SeenArmy::ShowTitan(army, RaderModel::GetRadarLevel() >= SeenArmy::kRadarSeesComingTitans, titan, *titanText);
    Power_var->SetText(OvrenUtils::GetStrForNumber(army.pow));
    Population_var->SetText(OvrenUtils::GetStrForNumber(army.SoldierCount));
    ArmyData(army);
    StartCountdown();
}

// Shows the soldiers and the effects that count for them. Effects are only listed for soldiers whose exact number the
// radar shows.
void SupportTroopDetailUI::ArmyData(const Msg::MarchDetail& detail) {
    troopUnit->SetActive(!detail.Soldiers.empty());
    Buffdetail->SetActive(!detail.Soldiers.empty());
    OvrenUtils::AddItems(detail.Soldiers, troopUnit, soldierCells_, "TroopUnit2_cell");
    Values effects;
    for (const auto& soldiers : detail.Soldiers) {
        const auto& rows = Model<RaderModel>()->GetEffectListSoliderID(soldiers->Id);
        const bool isExact =
            !soldiers->Count.empty() && soldiers->Count.find_first_not_of("0123456789") == std::string::npos;
        if (!isExact && !rows.empty()) HaveSoliderEffect->SetActive(false);
        if (isExact)
            for (const auto& row : rows) effects.emplace_back(row->GetId());
    }
    // Also shown if effects exist but none of the counts is exact, because such soldiers add
    // nothing to the list.
    NoSoliderEffect->SetActive(effects.empty());
    OvrenUtils::AddItems(effects, Buffdetail, effectCells_, "BuffDetail_cell");
}
