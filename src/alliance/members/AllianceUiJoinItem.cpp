#include "alliance/members/AllianceUiJoinItem.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "core/OvrenUtils.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(AllianceUiJoinItem, Logo, nameText, LeaderNameText, LanguageText, CountText, CombateText, ApplyNow, Apply,
     Applying, OpenInfoUi, JoinInAlliance, ApplyJoinAlliance, CanceApplying)
TEMPLATES(AllianceUiJoinItem, "AllianceUiJoin_cell")

void AllianceUiJoinItem::ChangeData(int index, const Value& item) {
    mIndex = index;
    info = item.As<AllianceModel::Alliance>();
    Logo->InitLogo(info->logo);
    nameText->SetText(AllianceModel::GetAllianceAllName(*info));
    LeaderNameText->SetText(info->presidentName);
    LanguageText->SetText(AllianceModel::GetLanguageName(info->language));
    CountText->SetText(fmt::format("{}/{}", info->playerCount, info->maxPlayerCount));
    CombateText->SetText(OvrenUtils::GetStrForNumber(info->fightPower));
    SetButtonState();
}

void AllianceUiJoinItem::SetButtonState() {
    const bool isFree = !Model<AllianceModel>()->IsInAlliance();
    ApplyNow->SetActive(isFree && info->isOpen && !info->isApply);
    Apply->SetActive(isFree && !info->isOpen && !info->isApply);
    Applying->SetActive(isFree && info->isApply);
}

void AllianceUiJoinItem::OpenInfoUi() { UIManager::OpenPopupByName(UIName::UI_AllianceInfo_win, {info}); }
void AllianceUiJoinItem::JoinInAlliance() { AllianceModel::JoinAlliance(info->allianceId); }
void AllianceUiJoinItem::ApplyJoinAlliance() {
    AllianceModel::ApplyJoinAlliance(info, {this, &AllianceUiJoinItem::SetButtonState});
}
void AllianceUiJoinItem::CanceApplying() {
    AllianceModel::CanceApplying(info, {this, &AllianceUiJoinItem::SetButtonState});
}
