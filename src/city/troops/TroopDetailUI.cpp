/*
 * Shows a kind of soldiers, fixed by the id at opening, and leads on to the window for dismissing
 * them. The descriptive texts are written once; the count goes through ShowDismissBtn at opening,
 * on return and when soldiers change.
 */
#include "city/troops/TroopDetailUI.h"

#include "city/troops/DismissTroopUI.h"
#include "city/troops/TroopPortrait.h"
#include "city/troops/TroopTraits.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(TroopDetailUI, icon, unitName, level, UnitIntro, traits, haveCountGo, dismissGo, haveCount, DismissTroop)

void TroopDetailUI::InitUIData(const Values& parameters) {
    // ShowDismissBtn and DismissTroop read army, so it has to be set before either runs.
    army = ArmyManager::Instance()->GetDataByID(parameters[0].As<int>());
    icon->Show(army);
    unitName->SetText(LocalizationMgr::GetTextForKey(army->GetUnitName()));
    level->SetText(LocalizationMgr::GetTextForKey("UI.Level", {army->GetUnitRank()}));
    UnitIntro->SetText(LocalizationMgr::GetTextForKey(army->GetUnitDes()));
    traits->Show(*army, TroopTraits::Skills::UpToGap);
    ShowDismissBtn();
    // Updates the number of soldiers. The push about a dismissal may arrive after the player has returned to this
    // window.
    AddEventHandler(EventName::RefreshSoldierInfo, &TroopDetailUI::ShowDismissBtn);
}

void TroopDetailUI::OnResume() {
    BaseUI::OnResume();
    ShowDismissBtn();
}

void TroopDetailUI::ShowDismissBtn() {
    // Counts only soldiers at home. If all are in marches, both the count and the button are
    // hidden.
    const int count = Model<TroopModel>()->GetOwnTroopCountById(army->GetID());
    haveCountGo->SetActive(count > 0);
    dismissGo->SetActive(count > 0);
    haveCount->SetText(OvrenUtils::GetStrForNumber(count));
}

void TroopDetailUI::DismissTroop() {
    UIManager::OpenMenuUI(UIName::UI_DismissTroop, {army->GetID(), DissolveType::DissolveTroop});
}
