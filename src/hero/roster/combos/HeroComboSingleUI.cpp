/*
 * Lists the combos that HeroModel finds for a single hero, whose id is passed as a team of one.
 * Without such combos, the list is hidden.
 */
#include "hero/roster/combos/HeroComboSingleUI.h"

#include "gds/HeroCombo.h"
#include "hero/roster/HeroModel.h"
#include "ui/widgets/BaseItemData.h"

BIND(HeroComboSingleUI, content)

void HeroComboSingleUI::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const auto combos = HeroModel::GetHerosPerhapsCombo({parameters[0].As<Ref<HeroData>>()->heroId});
    content->SetActive(!combos.empty());
    OvrenUtils::AddItems(combos, content, li_cell, "HeroCombo_cell");
}
