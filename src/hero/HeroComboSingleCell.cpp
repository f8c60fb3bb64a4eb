/*
 * Fills a list cell with one combination of heroes: its name, what it gains, and a nested list of
 * the heroes who form it. ChangeData looks the heroes up by their ids in HeroModel.
 */
#include "hero/HeroComboSingleCell.h"

#include "core/OvrenUtils.h"
#include "engine/text/Text.h"
#include "gds/Effect.h"
#include "gds/HeroCombo.h"
#include "hero/HeroItemBaseInfoShow.h"
#include "hero/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/FillCells.h"
#include "ui/LocalizationMgr.h"

BIND(HeroComboSingleCell, name, desc, li_item)
TEMPLATES(HeroComboSingleCell, "HeroCombo_cell")

namespace {

std::string DescribeGain(const Ovren::GDS::HeroCombo& combo) {
    // Describes the first effect only, so the list must not be empty. An entry {12, 50} stands for
    // effect 12 with the value 50. An effect without a row is formatted as type 0.
    const auto& gain = combo.GetEffect().at(0);
    const auto effect = EffectManager::Instance()->GetDataByID(gain.at(0));
    const auto type = static_cast<EffectDataType>(effect ? effect->GetType() : 0);
    return LocalizationMgr::GetTextForKey(combo.GetComboEffectDesc(),
                                          {OvrenUtils::GetEffectDataForType(gain.at(1), type)});
}

}  // namespace

void HeroComboSingleCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto combo = item.As<Ref<Ovren::GDS::HeroCombo>>();
    name->SetText(LocalizationMgr::GetTextForKey(combo->GetComboName()));
    desc->SetText(DescribeGain(*combo));
    HeroModel::Heroes heroes;
    for (const int id : combo->GetHeroList()) heroes.push_back(Model<HeroModel>()->GetHeroDataForId(id));
    FillCells(li_item, heroes);
}
