#include "alliance/members/joining/AllianceMemberInviteCell.h"

#include "core/OvrenUtils.h"
#include "gds/LeagueLanguage.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"

BIND(AllianceMemberInviteCell, Icon, NameText, LevelText, CombateText, BtnObj, TipObj, LanguageText, ShowInfo)

void AllianceMemberInviteCell::ChangeData(int, const Value& item) {
    info = item.As<AllianceModel::Member>();
    RoleModel::SetHeadImage(Icon, info->headIconId);
    NameText->SetText(info->name);
    LevelText->SetText(std::to_string(info->level));
    CombateText->SetText(OvrenUtils::GetStrForNumber(info->fightPower));
    const auto language = LeagueLanguageManager::Instance()->GetDataByID(info->language);
    LanguageText->SetText(language ? Word(language->GetName()) : "");
    BtnObj->SetActive(info->allianceId < 1);
    TipObj->SetActive(info->allianceId > 0);
}

void AllianceMemberInviteCell::ShowInfo() { PlayerInfoModel::CheckOtherInfo(info->playerUid); }
