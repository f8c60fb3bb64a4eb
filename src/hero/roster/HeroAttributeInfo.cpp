/*
 * Writes one hero's combat value, description, four main attributes and derived combat values into
 * text fields. The order of the fields decides which value each one gets, so the lists of texts
 * and the code here must agree.
 */
#include "hero/roster/HeroAttributeInfo.h"

#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "hero/roster/HeroData.h"
#include "hero/roster/HeroModel.h"
#include "ui/text/LocalizationMgr.h"

BIND(HeroAttributeInfo, HeroDesc, CombateValue, Attributes, AttributeOther)

void HeroAttributeInfo::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    const auto hero = parameters[0].As<Ref<HeroData>>();
    CombateValue->SetText(OvrenUtils::GetStrForNumber(hero->GetCombateValue()));
    HeroDesc->SetText(LocalizationMgr::GetTextForKey(hero->gdsHero->GetDesc()));
    // The position of a text is the attribute's number: the first text gets type 0, the second
    // type 1.
    for (int type = 0; const auto& text : Attributes)
        text->SetText(fmt::format("{}", HeroModel::GetAttributeValueShow(*hero, type++)));
    const Values others{hero->GetAttackValueOnEquip(),
                        hero->GetAttackInterval(),
                        hero->GetDeffenceValueOnEquip(),
                        hero->GetAttackRange(),
                        hero->GetHpMaxOnEquip(),
                        hero->GetCritDamValue(),
                        fmt::format("{}%", ServerConfigManager::Instance()->GetBasicCrit())};
    // Each text takes the value at its own place, so AttributeOther may hold at most seven texts;
    // with fewer, the last values aren't shown.
    for (size_t place = 0; place < AttributeOther.size(); ++place)
        AttributeOther[place]->SetText(others[place].ToText());
}
