#include "alliance/members/CheckAllianceInfoUi.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/HallNotice.h"
#include "app/App.h"
#include "net/ModelManager.h"
#include "player/RankModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"
#include "ui/windows/UIManager.h"

BIND(CheckAllianceInfoUi, Logo, nameText, LeaderNameText, LanguageText, CountText, CombateText, RankText,
     AllicanDeclarationText, AllicanRelationsText, ApplyNow, Apply, Applying, SetRelationsButton, JoinNow,
     ApplyJoinAlliance, CanceApplying, CheckMemberList, ContectLeader, CheckAllicanRelations, SetAllicanRelations)

void CheckAllianceInfoUi::InitUIData(const Values& parameters) {
    info = parameters[0].Maybe<AllianceModel::Alliance>();
    if (!info) {
        UIManager::ShowNoticeByLangueKey("ErrorCode_AllianceNotExsit");
        return CloseImmediate(true);
    }
    ShowAlliance(*info);
    RankText->SetText(std::to_string(info->rank));
    AllicanDeclarationText->SetText(info->announcement.empty()
                                        ? LocalizationMgr::GetTextForKey("UI.LeagueDefaultDeclaration")
                                        : AsPlainLetter(info->announcement));
    const auto relation = static_cast<AllianceRelationType::Id>(info->relation);
    AllicanRelationsText->SetText(Word("Tips.NowRelations", {AllianceModel::GetAllianceRelation(relation)}));
    SetButtonState();
    if (!Model<AllianceModel>()->IsInAlliance())
        // Updates the buttons if an alliance accepts the player while this window is open.
        Model<AllianceModel>()->Follow({this, &CheckAllianceInfoUi::SetButtonState});
}

// ---- Relation to this alliance, which officers of another alliance can change ----

bool CheckAllianceInfoUi::IsOfficerOfAnother() const {
    const auto model = Model<AllianceModel>();
    return info && model->IsLeader() && !model->IsMyAlliance(info->allianceId);
}

void CheckAllianceInfoUi::CheckAllicanRelations() {
    if (Model<AllianceModel>()->IsInAlliance()) UIManager::OpenPopupByName(UIName::UI_AllianceRelation);
}

void CheckAllianceInfoUi::SetAllicanRelations() {
    if (Model<AllianceModel>()->IsInAlliance()) UIManager::OpenPopupByName(UIName::UI_AllianceRelationSetting, {info});
}

void CheckAllianceInfoUi::OnResume() {
    BaseUI::OnResume();
    if (!IsOfficerOfAnother()) return;
    RankModel::AskAboutAlliance(info->allianceId,
                                {this, [this](const AllianceModel::Alliance& fresh) { InitUIData({fresh}); }});
}

// ---- Joining, for players without an alliance ----

void CheckAllianceInfoUi::SetButtonState() {
    if (AllianceModel::IsHallThere()) isCanJoinAlliance = true;
    const bool isFree = !Model<AllianceModel>()->IsInAlliance();
    ApplyNow->Owner().SetActive(isFree && info->isOpen && !info->isApply);
    Apply->Owner().SetActive(isFree && !info->isOpen && !info->isApply);
    Applying->SetActive(isFree && info->isApply);
    const bool canJoin = isCanJoinAlliance && AllianceModel::SecondsUntilJoining(*info) == 0;
    for (const auto& button : {ApplyNow, Apply}) UIManager::SetButtonInteractable(button, canJoin);
    SetRelationsButton->SetActive(App::IsShowAllianceRelation() && IsOfficerOfAnother());
}

bool CheckAllianceInfoUi::RefuseWithoutHall() const {
    if (!isCanJoinAlliance) TellHallIsMissing();
    return !isCanJoinAlliance;
}

void CheckAllianceInfoUi::JoinNow() {
    if (RefuseWithoutHall()) return;
    const auto enter = [] {
        UIManager::CloseAllUi();
        UIManager::OpenMenuUI(UIName::UI_Alliance);
    };
    AllianceModel::JoinAlliance(info, enter, {this, &CheckAllianceInfoUi::SetButtonState});
}

void CheckAllianceInfoUi::ApplyJoinAlliance() {
    if (Model<AllianceModel>()->IsInAlliance() || RefuseWithoutHall()) return;
    AllianceModel::ApplyJoinAlliance(info, {this, &CheckAllianceInfoUi::SetButtonState});
}
void CheckAllianceInfoUi::CanceApplying() {
    AllianceModel::CanceApplying(info, {this, &CheckAllianceInfoUi::SetButtonState});
}

// ---- Members and the leader ----

void CheckAllianceInfoUi::CheckMemberList() {
    UIManager::CloseAllUi(UIType::TypeWindow);
    UIManager::OpenMenuUI(UIName::UI_AllianceMember, {info});
}

void CheckAllianceInfoUi::ContectLeader() {
    UIManager::OpenPopupByName(UIName::UI_MailWrite, {MakeRef(Msg::PlayerBaseInfo{.name = info->presidentName})});
}
