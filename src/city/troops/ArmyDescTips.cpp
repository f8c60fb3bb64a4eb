/*
 * Fills a tip from the table of soldiers or, if the id isn't there, from that of heroes; an id in
 * neither leaves the texts as they are.
 */
#include "city/troops/ArmyDescTips.h"

#include "gds/Army.h"
#include "gds/HeroNew.h"
#include "ui/text/LocalizationMgr.h"

BIND(ArmyDescTips, name, desc)

void ArmyDescTips::InitData(int armyId) {
    if (const auto unit = ArmyManager::Instance()->GetDataByID(armyId))
        Show(unit->GetUnitName(), unit->GetUnitDesShort());
    else if (const auto boss = HeroNewManager::Instance()->GetDataByID(armyId))
        Show(boss->GetHeroName(), boss->GetDesc());
}

void ArmyDescTips::Show(const std::string& nameKey, const std::string& descKey) {
    name->SetText(Word(nameKey));
    desc->SetText(Word(descKey));
}
