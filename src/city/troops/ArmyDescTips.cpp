#include "city/troops/ArmyDescTips.h"

#include "engine/text/Text.h"
#include "gds/Army.h"
#include "ui/text/LocalizationMgr.h"

BIND(ArmyDescTips, name, desc)
TEMPLATES(ArmyDescTips, "ArmyTips")

void ArmyDescTips::InitData(int armyId) {
    const auto unit = ArmyManager::Instance()->GetDataByID(armyId);
    name->SetText(unit ? Word(unit->GetUnitName()) : "");
    desc->SetText(unit ? Word(unit->GetUnitDesShort()) : "");
}
