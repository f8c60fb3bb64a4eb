/*
 * Shows one combo in a list. Its rows get HeroComboSource::none, for which no team is open, so
 * their buttons stay hidden and the empty callback is never run.
 */
#include "hero/roster/combos/HeroComboSingleCell.h"

#include "gds/HeroCombo.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/combos/HeroComboItems.h"
#include "ui/text/LocalizationMgr.h"

BIND(HeroComboSingleCell, name, desc, li_item)

void HeroComboSingleCell::ChangeData(int, const Value& item) {
    const auto combo = item.As<Ref<Ovren::GDS::HeroCombo>>();
    name->SetText(LocalizationMgr::GetTextForKey(combo->GetComboName()));
    desc->SetText(HeroModel::DescribeCombo(*combo));
    ShowComboHeroes(li_item, combo->GetHeroList(), HeroComboSource::none, {});
}
