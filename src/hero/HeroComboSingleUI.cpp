/*
 * Lists the combinations that HeroModel returns for a single hero. The first parameter must be the
 * Ref<HeroData> of that hero.
 */
#include "hero/HeroComboSingleUI.h"

#include "gds/HeroCombo.h"
#include "hero/HeroModel.h"
#include "ui/BaseItemData.h"
#include "ui/FillCells.h"

BIND(HeroComboSingleUI, li_cell)
TEMPLATES(HeroComboSingleUI, "HeroCombo_page")

void HeroComboSingleUI::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    FillCells(li_cell, HeroModel::GetHerosPerhapsCombo({parameters[0].As<Ref<HeroData>>()->heroId}));
}
