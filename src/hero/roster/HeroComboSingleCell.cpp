/*
 * Fills a list cell for one hero combo: its name, its description and a smaller cell for each
 * hero. The combo's row lists only hero ids, so they are first turned into hero objects through
 * HeroModel, in the row's order.
 */
#include "hero/roster/HeroComboSingleCell.h"

#include "engine/text/Text.h"
#include "gds/HeroCombo.h"
#include "hero/roster/HeroItemBaseInfoShow.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"

BIND(HeroComboSingleCell, name, desc, li_item)
TEMPLATES(HeroComboSingleCell, "HeroCombo_cell")

void HeroComboSingleCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto combo = item.As<Ref<Ovren::GDS::HeroCombo>>();
    name->SetText(LocalizationMgr::GetTextForKey(combo->GetComboName()));
    desc->SetText(HeroModel::DescribeCombo(*combo));
    HeroModel::Heroes heroes;
    for (const int id : combo->GetHeroList()) heroes.push_back(Model<HeroModel>()->GetHeroDataForId(id));
    FillCells(li_item, heroes);
}
