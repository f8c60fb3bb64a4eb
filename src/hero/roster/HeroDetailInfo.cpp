/*
 * Fills the popup from a single hero parameter: the coloured name here, the portrait cell and the
 * attribute page through their own components.
 */
#include "hero/roster/HeroDetailInfo.h"

#include "hero/roster/HeroAttributeInfo.h"
#include "hero/roster/HeroItemBaseInfoShow.h"

BIND(HeroDetailInfo, heroName, heroInfoShow, attributeInfo)

void HeroDetailInfo::InitUIData(const Values& parameters) {
    heroName->SetText(parameters[0].As<Ref<HeroData>>()->GetHeroNameWithQuality());
    heroInfoShow->SetItem(0, parameters[0]);
    attributeInfo->InitUIData(parameters);
}
