#include "alliance/members/joining/AllianceNoJoin.h"

#include "gds/SystemMailNew.h"
#include "rules/SystemMailId.h"
#include "ui/text/LocalizationMgr.h"

BIND(AllianceNoJoin, FirstJoinTips)

void AllianceNoJoin::InitUIData(const Values&) {
    const auto mail = SystemMailNewManager::Instance()->GetDataByID(SystemMailId::FirstWelcome);
    FirstJoinTips->SetText(LocalizationMgr::GetTextForKey("UI.FirstJoinLeague", {mail->GetEnclosureNum().at(0)}));
}
