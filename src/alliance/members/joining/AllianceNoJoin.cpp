#include "alliance/members/joining/AllianceNoJoin.h"

#include "engine/text/Text.h"
#include "gds/SystemMailNew.h"
#include "ui/text/LocalizationMgr.h"

BIND(AllianceNoJoin, FirstJoinTips)

static constexpr int kWelcomeMail = 1001;

void AllianceNoJoin::InitUIData(const Values&) {
    const auto mail = SystemMailNewManager::Instance()->GetDataByID(kWelcomeMail);
    FirstJoinTips->SetText(LocalizationMgr::GetTextForKey("UI.FirstJoinLeague", {mail->GetEnclosureNum().at(0)}));
}
