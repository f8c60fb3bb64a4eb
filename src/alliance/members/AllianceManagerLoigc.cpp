#include "alliance/members/AllianceManagerLoigc.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceManagerLoigc, Logo, nameText, LeaderNameText, PositionText, CombateText, RankText, CountText, LanguageText,
     AllianceScore, PlayerScore, RedTips, noticeTab, noticePage, Notice, NoticButton, LoopScroll, ShowNotice, ShowNews,
     EditorNotice, OpenAllianceMembers, ManagerAlliance, OpenAllianceHelp, OpenAllianceGift, OpenAllianceDonate,
     OpenAllianceTreasure, SendMailToAllMember)

void AllianceManagerLoigc::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    Refresh();
    Model<AllianceModel>()->GetMyAllianceInfo({this, &AllianceManagerLoigc::Refresh});
    AllianceModel::RefreshSupplyMessage();
    noticeTab->IsOn() ? noticeTab->RaiseChange(true) : noticeTab->SetOn(true);
}

void AllianceManagerLoigc::Refresh() {
    const auto model = Model<AllianceModel>();
    const Msg::AllianceInfo& info = *model->GetAllianceInfo();
    Logo->InitLogo(info.logo);
    nameText->SetText(model->GetAllianceAllName());
    LeaderNameText->SetText(info.presidentName);
    PositionText->SetText(AllianceModel::GetAllianceJob(info.position));
    CombateText->SetText(OvrenUtils::GetStrForNumber(info.fightPower));
    RankText->SetText(info.rank < 1 ? LocalizationMgr::GetTextForKey("UI.NoAllianceData") : std::to_string(info.rank));
    CountText->SetText(fmt::format("{}/{}", info.playerCount, info.maxPlayerCount));
    LanguageText->SetText(AllianceModel::GetLanguageName(info.language));
    AllianceScore->SetText(OvrenUtils::GetStrForNumber(int64_t{info.Score}));
    PlayerScore->SetText(
        OvrenUtils::GetStrForNumber(int64_t{Model<PlayerInfoModel>()->GetPlayerInfo()->allianceScore}));
    using enum AllianceRedPointType;
    for (size_t place = 0;
         const bool waits : {model->IsContainsPoint(Help), model->IsContainsPoint(Gifts), info.techDonateCount > 0,
                             model->CheckMyReward() || model->CheckOtherReward(), model->IsContainsPoint(Applications)})
        RedTips[place++]->SetActive(waits);
}

// ---- What the officers say, and what has happened ----

void AllianceManagerLoigc::ShowNotice(bool on) {
    noticePage->SetActive(on);
    if (!on) return;
    const auto model = Model<AllianceModel>();
    const std::string& text = model->GetAllianceInfo()->announcement;
    Notice->SetText(text.empty() ? LocalizationMgr::GetTextForKey("UI.LeagueDefaultDeclaration") : text);
    UIManager::SetButtonInteractable(NoticButton, model->IsLeader());
}

void AllianceManagerLoigc::ShowNews(bool on) {
    LoopScroll->Owner().SetActive(on);
    if (on)
        AllianceModel::GeAllianceLogs(Model<AllianceModel>()->GetAllianceInfo()->allianceId,
                                      {this, &AllianceManagerLoigc::RefreshNews});
}

void AllianceManagerLoigc::RefreshNews(const std::vector<AllianceNewsData>& news) { FillCells(LoopScroll, news); }

void AllianceManagerLoigc::EditorNotice() {
    if (!Model<AllianceModel>()->IsLeader()) return UIManager::ShowNoticeByLangueKey("Tips.OnlyLeaderCanEditorNotice");
    UIManager::OpenPopupByName(UIName::UI_AllianceNoticeEdit);
}

// ---- Where it goes on ----

void AllianceManagerLoigc::OpenAllianceMembers() {
    UIManager::OpenMenuUI(UIName::UI_AllianceMember, {Model<AllianceModel>()->GetAllianceInfo()});
}
void AllianceManagerLoigc::ManagerAlliance() { UIManager::OpenMenuUI(UIName::UI_AllianceManager); }
void AllianceManagerLoigc::OpenAllianceHelp() { UIManager::OpenMenuUI(UIName::UI_AllianceHelp); }
void AllianceManagerLoigc::OpenAllianceDonate() { UIManager::OpenMenuUI(UIName::UI_AllianceTech); }
void AllianceManagerLoigc::OpenAllianceTreasure() { UIManager::OpenMenuUI(UIName::UI_AllianceSupply); }
void AllianceManagerLoigc::OpenAllianceGift() { UIManager::OpenMenuUI(UIName::UI_AllianceGift); }

void AllianceManagerLoigc::SendMailToAllMember() {
    UIManager::OpenMenuUI(UIName::UI_MailWrite, {Model<AllianceModel>()->GetAllianceInfo()});
}
