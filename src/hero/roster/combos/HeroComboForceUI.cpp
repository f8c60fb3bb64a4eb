/*
 * Shows the name and effects of the combo that the given heroes form, with a cell for each hero.
 * The ids must form a combo and can't outnumber the cells.
 */
#include "hero/roster/combos/HeroComboForceUI.h"

#include "gds/HeroCombo.h"
#include "hero/roster/HeroModel.h"
#include "ui/text/LocalizationMgr.h"

BIND(HeroComboForceUI, label_name, label_desc, li_item)

void HeroComboForceUI::InitUIData(const Values& parameters) {
    const auto heros = parameters[0].As<std::vector<int>>();
    const auto combo = HeroModel::GetHerosCombo(heros);
    label_name->SetText(Word(combo->GetComboName()));
    label_desc->SetText(HeroModel::DescribeCombo(*combo));
    for (size_t i = 0; i < heros.size(); ++i) li_item.at(i)->Init(heros[i]);
}
