#include "alliance/members/joining/AllianceUiJoinItem.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "gds/LeagueLanguage.h"
#include "net/ModelManager.h"
#include "player/RankModel.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

BIND(AllianceRow, Logo, nameText, LeaderNameText, LanguageText, CountText, CombateText)
BIND(AllianceUiJoinItem, ApplyNow, Apply, Applying, JoinInAlliance, ApplyJoinAlliance, CanceApplying)
BIND(AllianceCheckOtherAllianceItem)

void AllianceRow::ChangeData(int, const Value& item) {
    CancleSelectItem();
    info = item.As<AllianceModel::Alliance>();
    ShowAlliance(*info);
}

void AllianceRow::OnClick() {
    BaseItemDataCanSelect::OnClick();
    OpenInfoUi();
}

void AllianceRow::OpenInfoUi() { UIManager::OpenPopupByName(UIName::UI_AllianceInfo_win, {info}); }

// ---- The row for a player without an alliance ----

void AllianceUiJoinItem::ChangeData(int index, const Value& item) {
    AllianceRow::ChangeData(index, item);
    if (!LeagueLanguageManager::Instance()->GetDataByID(info->language)) LanguageText->SetText("");
    SetButtonState();
}

void AllianceUiJoinItem::SetButtonState() {
    const bool isFree = !Model<AllianceModel>()->IsInAlliance();
    ApplyNow->SetActive(isFree && info->isOpen && !info->isApply);
    Apply->SetActive(isFree && !info->isOpen && !info->isApply);
    Applying->SetActive(isFree && info->isApply);
    const bool canJoin = AllianceModel::SecondsUntilJoining(*info) == 0;
    for (const auto& button : {ApplyNow, Apply}) UIManager::SetButtonInteractable(button, canJoin);
}

void AllianceUiJoinItem::JoinInAlliance() {
    if (Model<AllianceModel>()->IsInAlliance()) return;
    if (!AllianceModel::HasRoom(*info)) return UIManager::ShowNoticeByLangueKey("Balloon.GuildisFull");
    AllianceModel::JoinAlliance(info, &AllianceUiJoinItem::EnterAlliance, {this, &AllianceUiJoinItem::SetButtonState});
}

void AllianceUiJoinItem::EnterAlliance() {
    if (UIManager::GetCurrentUIName() == UIName::UI_AllianceList) UIManager::CloseWithOutTime(false);
    UIManager::OpenPopupByName(UIName::UI_Alliance);
}

void AllianceUiJoinItem::ApplyJoinAlliance() {
    if (Model<AllianceModel>()->IsInAlliance()) return;
    AllianceModel::ApplyJoinAlliance(info, {this, &AllianceUiJoinItem::SetButtonState});
}
void AllianceUiJoinItem::CanceApplying() {
    AllianceModel::CanceApplying(info, {this, &AllianceUiJoinItem::SetButtonState});
}

// ---- The row for a member of another alliance ----

void AllianceCheckOtherAllianceItem::OpenInfoUi() {
    RankModel::GetAllianceData(info->allianceId, &RankModel::OpenAllianceAlone);
}
