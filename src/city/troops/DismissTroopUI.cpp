#include "city/troops/DismissTroopUI.h"

#include "city/troops/TroopUnit.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"
#include "ui/windows/UIManager.h"

BIND(DismissTroopUI, unit, amount, ClickDismiss)

void DismissTroopUI::InitUIData(const Values& parameters) {
    AddEventHandler(EventName::RefreshDisplayInterface, &DismissTroopUI::close);
    RegisterHandler();
    type = parameters[1].As<DissolveType>();
    int troopcount = 0;
    if (type == DissolveType::DissolveWoundedSoldier) {
        const auto soldier = parameters[0].As<Ref<TreatmentSoldier>>();
        armyId = soldier->id;
        troopcount = soldier->count;
    } else {
        armyId = parameters[0].As<int>();
        troopcount = Model<TroopModel>()->GetOwnTroopCountById(armyId);
    }
    unit->ChangeData(0, UnitCellData{armyId, troopcount});
    amount->Init(1, troopcount, {});
}

void DismissTroopUI::ClickDismiss() {
    const auto dismiss = type == DissolveType::DissolveWoundedSoldier ? &DismissTroopUI::DismissSoldiers
                                                                      : &DismissTroopUI::DissolveSolider;
    const auto name = ArmyManager::Instance()->GetDataByID(armyId)->GetUnitName();
    const auto question = Word("Tips.RemovingUnits", {OvrenUtils::GetStrForNumber(amount->Count()), Word(name)});
    UIManager::OpenConfirmPopupUI({question, 0, Word("Btn.Confirm")}, {this, dismiss});
}

void DismissTroopUI::DismissSoldiers() { TroopModel::DismissWoundedSoldiers(armyId, amount->Count(), {}); }

void DismissTroopUI::DissolveSolider() {
    TroopModel::DismissTroops(armyId, amount->Count(), {this, &DismissTroopUI::close});
}

void DismissTroopUI::close() { CloseImmediate(false); }
