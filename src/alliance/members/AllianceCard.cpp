/*
 * Fills the shared widgets of an alliance's card from one record, leaving the wording of name,
 * language and size to AllianceModel so that rows and windows based on it agree.
 */
#include "alliance/members/AllianceCard.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"

void AllianceCard::ShowAlliance(const Msg::AllianceInfo& alliance) {
    Logo->InitLogo(alliance.logo);
    nameText->SetText(AllianceModel::GetAllianceAllName(alliance));
    LeaderNameText->SetText(alliance.presidentName);
    LanguageText->SetText(AllianceModel::GetLanguageName(alliance.language));
    CountText->SetText(AllianceModel::GetMembersText(alliance));
    CombateText->SetText(OvrenUtils::GetStrForNumber(alliance.fightPower));
}
