/*
 * Looks up the unit that a barracks unlocks at its new level and presents its texts, portrait,
 * traits and model. The model is staged last and removed when the window is destroyed.
 */
#include "city/troops/ArmyUpgradeUnlockUI.h"

#include "city/screen/LocalPopHintManager.h"
#include "city/troops/TroopModel.h"
#include "city/troops/TroopPortrait.h"
#include "city/troops/TroopTraits.h"
#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(ArmyUpgradeUnlockUI, unitName, desc, icon, traits, DestoryCur)

void ArmyUpgradeUnlockUI::InitUIData(const Values& parameters) {
    TroopModel::Unit unlocked;
    // The level must match exactly, not just be reached; if several units match, the last one is
    // shown.
    for (const TroopModel::Unit& unit : Model<TroopModel>()->GetArmyListForArmyType(parameters[0].As<int>()))
        if (unit->GetBuildLevel() == parameters[1].As<int>()) unlocked = unit;
    // A level that unlocks nothing closes the window before any text or model is set.
    if (!unlocked) return CloseImmediate(true);
    unitName->SetText(LocalizationMgr::GetTextForKey(unlocked->GetUnitName()));
    desc->SetText(LocalizationMgr::GetTextForKey(unlocked->GetUnitDes()));
    icon->Show(unlocked);
    traits->Show(*unlocked, TroopTraits::Skills::OfFighting);
    staged_.Show(unlocked);
}

void ArmyUpgradeUnlockUI::OnClosedByPlayer() { LocalPopHintManager::Instance()->RefreshTips(false); }

void ArmyUpgradeUnlockUI::OnDestroy() {
    staged_.Remove();
    BaseUI::OnDestroy();
}
