/*
 * Looks up the combos for a single hero, passed as a list of one id, and spreads them over the
 * page's cells.
 */
#include "hero/roster/HeroComboSingleUI.h"

#include "gds/HeroCombo.h"
#include "hero/roster/HeroModel.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/FillCells.h"

BIND(HeroComboSingleUI, li_cell)
TEMPLATES(HeroComboSingleUI, "HeroCombo_page")

void HeroComboSingleUI::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    FillCells(li_cell, HeroModel::GetHerosPerhapsCombo({parameters[0].As<Ref<HeroData>>()->heroId}));
}
