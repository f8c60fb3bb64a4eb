#include "city/troops/DismissTroopUI.h"

#include "city/troops/TroopUnit.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"
#include "ui/windows/UIManager.h"

BIND(DismissTroopUI, unit, amount, ClickDismiss)

void DismissTroopUI::InitUIData(const Values& parameters) {
    AddEventHandler(EventName::RefreshDisplayInterface, &DismissTroopUI::close);
    AddEventHandler(EventName::RefreshSoldierInfo, &DismissTroopUI::FollowCount);
    type = parameters[1].As<DissolveType>();
    const bool isWounded = type == DissolveType::DissolveWoundedSoldier;
    armyId = isWounded ? parameters[0].As<Ref<TreatmentSoldier>>()->id : parameters[0].As<int>();
    ShowCount();
}

void DismissTroopUI::FollowCount() { GetCount() < 1 ? close() : ShowCount(); }

int DismissTroopUI::GetCount() const {
    const auto troops = Model<TroopModel>();
    if (type == DissolveType::DissolveTroop) return troops->GetOwnTroopCountById(armyId);
    const int32_t* wounded = troops->GetWoundedSoiders().Find(armyId);
    return wounded ? *wounded : 0;
}

void DismissTroopUI::ShowCount() {
    const int troopcount = GetCount();
    unit->SetItem(0, UnitCellData{armyId, troopcount});
    amount->Init(1, troopcount, {});
}

void DismissTroopUI::ClickDismiss() {
    const auto dismiss = type == DissolveType::DissolveWoundedSoldier ? &DismissTroopUI::DismissSoldiers
                                                                      : &DismissTroopUI::DissolveSolider;
    const auto name = ArmyManager::Instance()->GetDataByID(armyId)->GetUnitName();
    const auto question = Word("Tips.RemovingUnits", {amount->Count(), Word(name)});
    UIManager::OpenConfirmPopupUI({question, 0, Word("Btn.Dismiss")}, {this, dismiss});
}

void DismissTroopUI::DismissSoldiers() { TroopModel::DismissWoundedSoldiers(armyId, amount->Count(), {}); }

void DismissTroopUI::DissolveSolider() {
    TroopModel::DismissTroops(armyId, amount->Count(), {this, &DismissTroopUI::close});
}

void DismissTroopUI::close() { CloseImmediate(false); }
