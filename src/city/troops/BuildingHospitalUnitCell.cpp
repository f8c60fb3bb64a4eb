#include "city/troops/BuildingHospitalUnitCell.h"

#include "city/troops/DismissTroopUI.h"
#include "city/troops/TroopPortrait.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"
#include "ui/windows/UIManager.h"

BIND(BuildingHospitalUnitCell, icon, level, sName, amount, DismissWoundedSoldiers)

void BuildingHospitalUnitCell::ChangeData(int, const Value& item) {
    Soldier = item.As<Ref<TreatmentSoldier>>();
    const auto unit = ArmyManager::Instance()->GetDataByID(Soldier->id);
    icon->Show(unit);
    level->SetText(LocalizationMgr::GetTextForKey("UI.Level", {unit->GetUnitRank()}));
    sName->SetText(LocalizationMgr::GetTextForKey(unit->GetUnitName()));
    const int selected = Soldier->select;
    amount->Init(0, Soldier->count, {this, &BuildingHospitalUnitCell::ValueChangeCheck});
    amount->SetCount(selected);
}

void BuildingHospitalUnitCell::ValueChangeCheck() {
    Soldier->select = amount->Count();
    handlerItemData(this);
}

void BuildingHospitalUnitCell::DismissWoundedSoldiers() {
    UIManager::OpenMenuUI(UIName::UI_DismissTroop, {Soldier, DissolveType::DissolveWoundedSoldier});
}
