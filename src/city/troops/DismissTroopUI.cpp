#include "city/troops/DismissTroopUI.h"

#include "city/troops/TroopUnit.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"
#include "ui/windows/UIManager.h"

BIND(DismissTroopUI, unit, amount, ClickDismiss)
TEMPLATES(DismissTroopUI, "UnitRetire_win")

void DismissTroopUI::InitUIData(const Values& parameters) {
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
    UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey("Tips.RemovingUnits"), 0},
                                  {this, &DismissTroopUI::Dismiss});
}

void DismissTroopUI::Dismiss() {
    const TroopModel::Action close(this, [this] { CloseImmediate(false); });
    if (type == DissolveType::DissolveWoundedSoldier)
        TroopModel::DismissWoundedSoldiers(armyId, amount->Count(), close);
    else
        TroopModel::DismissTroops(armyId, amount->Count(), close);
}
