#include "alliance/members/CheckAllianceInfoUi.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "core/OvrenUtils.h"
#include "engine/controls/Button.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "player/RankModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(CheckAllianceInfoUi, Logo, nameText, LeaderNameText, LanguageText, CountText, CombateText, RankText,
     AllicanDeclarationText, AllicanRelationsText, ApplyNow, Apply, Applying, SetRelationsButton, JoinNow,
     ApplyJoinAlliance, CanceApplying, CheckMemberList, ContectLeader, SetAllicanRelations)
TEMPLATES(CheckAllianceInfoUi, "AllianceInfo_win")

void CheckAllianceInfoUi::InitUIData(const Values& parameters) {
    info = parameters[0].As<AllianceModel::Alliance>();
    if (!info) {
        UIManager::ShowNoticeByLangueKey("ErrorCode_AllianceNotExsit");
        return CloseImmediate(true);
    }
    Logo->InitLogo(info->logo);
    nameText->SetText(AllianceModel::GetAllianceAllName(*info));
    LeaderNameText->SetText(info->presidentName);
    LanguageText->SetText(AllianceModel::GetLanguageName(info->language));
    CountText->SetText(fmt::format("{}/{}", info->playerCount, info->maxPlayerCount));
    CombateText->SetText(OvrenUtils::GetStrForNumber(info->fightPower));
    RankText->SetText(std::to_string(info->rank));
    AllicanDeclarationText->SetText(info->announcement.empty()
                                        ? LocalizationMgr::GetTextForKey("UI.LeagueDefaultDeclaration")
                                        : info->announcement);
    SetButtonState();
}

// ---- An officer can say what his alliance thinks of this one ----

bool CheckAllianceInfoUi::MaySetRelation() const {
    const auto model = Model<AllianceModel>();
    return AllianceModel::IsShowAllianceRelation() && model->IsLeader() && !model->IsMyAlliance(info->allianceId);
}

void CheckAllianceInfoUi::SetAllicanRelations() {
    UIManager::OpenPopupByName(UIName::UI_AllianceRelationSetting, {info});
}

void CheckAllianceInfoUi::OnResume() {
    BaseUI::OnResume();
    if (!MaySetRelation()) return;
    RankModel::GetAllianceData(info->allianceId,
                               {this, [this](const AllianceModel::Alliance& fresh) { InitUIData({fresh}); }});
}

// ---- Whoever has none can join ----

void CheckAllianceInfoUi::SetButtonState() {
    const auto model = Model<AllianceModel>();
    const bool isFree = !model->IsInAlliance(), canJoin = AllianceModel::IsHallThere();
    ApplyNow->Owner().SetActive(isFree && info->isOpen && !info->isApply);
    Apply->Owner().SetActive(isFree && !info->isOpen && !info->isApply);
    Applying->SetActive(isFree && info->isApply);
    UIManager::SetButtonInteractable(ApplyNow, canJoin);
    UIManager::SetButtonInteractable(Apply, canJoin);

    SetRelationsButton->SetActive(MaySetRelation());
    const bool isOther = !isFree && !model->IsMyAlliance(info->allianceId) && AllianceModel::IsShowAllianceRelation();
    AllicanRelationsText->Owner().SetActive(isOther);
    const auto relation = static_cast<AllianceRelationType>(info->relation);
    AllicanRelationsText->SetText(
        LocalizationMgr::GetTextForKey("Tips.NowRelations", {AllianceModel::GetAllianceRelation(relation)}));
}

void CheckAllianceInfoUi::JoinNow() { AllianceModel::JoinAlliance(info->allianceId); }
void CheckAllianceInfoUi::ApplyJoinAlliance() {
    AllianceModel::ApplyJoinAlliance(info, {this, &CheckAllianceInfoUi::SetButtonState});
}
void CheckAllianceInfoUi::CanceApplying() {
    AllianceModel::CanceApplying(info, {this, &CheckAllianceInfoUi::SetButtonState});
}

// ---- People ----

void CheckAllianceInfoUi::CheckMemberList() {
    UIManager::CloseAllUi(UIType::TypeWindow);
    UIManager::OpenMenuUI(UIName::UI_AllianceMember, {info});
}

void CheckAllianceInfoUi::ContectLeader() {
    UIManager::OpenPopupByName(UIName::UI_MailWrite,
                               {MakeRef<Msg::PlayerBaseInfo>(Msg::PlayerBaseInfo{.name = info->presidentName})});
}
