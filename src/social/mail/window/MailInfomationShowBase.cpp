#include "social/mail/window/MailInfomationShowBase.h"

#include "core/OvrenUtils.h"
#include "engine/controls/ScrollView.h"
#include "engine/device/Device.h"
#include "net/ModelManager.h"
#include "social/chat/ChatModel.h"
#include "social/mail/MailModel.h"
#include "ui/text/InlineText.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"

BIND(MailInfomationShowBase, NameText, MsgText, TimeText, MaskManager, ReplyObj, ReportBody, Share)
BIND(MailInfomationShow)
BIND(MailViewSwitch, infos)
BIND(MailInfoBattleAndScouting)
BIND(MailInfoMonsterUi)

void MailInfomationShowBase::ChangeData(const Ref<MailData>& chatData) {
    if (chatData && !IsShowing(*chatData)) ScrollToTop();
    mailData = chatData;
    for (const auto& text : {NameText, TimeText, MsgText})
        if (text) text->SetText("");
    SetReply(bool(mailData));
    if (!mailData) return;
    SetMailTime(-1);
    Owner().SetActive(true);
    if (MaskManager) MaskManager->ClearAllClickArea();
}

void MailInfomationShowBase::ScrollToTop() {
    const auto scroll = ReportBody ? ReportBody->GetComponent<ScrollView>() : nullptr;
    if (!scroll) return;
    scroll->StopMovement();
    scroll->Content()->SetAnchoredPosition({scroll->Content()->AnchoredPosition().x, 0});
}

void MailInfomationShowBase::SetReply(bool isShow) {
    if (ReplyObj) ReplyObj->SetActive(isShow);
}

void MailInfomationShowBase::SetMailTime(int64_t time) {
    if (TimeText)
        TimeText->SetText(time == -1 ? mailData->GetMailTime()
                                     : OvrenUtils::GetDataTimeLocal(time / MailData::kSecond));
}

void MailInfomationShowBase::ShowTitleAndSummary() {
    NameText->SetText(mailData->GetMailTietle());
    MsgText->SetText(Model<ReportModel>()->GetReportMsg(*mailData, /*isInMailItem=*/false));
}

void MailInfomationShowBase::DeleMail() {
    if (mailData) Model<MailModel>()->DeleteMails({mailData});
}

void MailInfomationShowBase::HandleLinks(const Handle<Text>& text) {
    const auto linkText = Cast<InlineText>(text);
    if (!linkText) return;
    linkText->OnHrefClick.Clear();
    linkText->OnHrefClick.Add(this, &MailInfomationShowBase::OnClickPos);
}

void MailInfomationShowBase::OnClickPos(std::string str) {
    if (str == "point") return OvrenUtils::CheckPointOfWorldMap(mWpoint);
    Device::Current().OpenPage(str);
}

void MailInfomationShowBase::WaitFor(float times) {
    Owner().IsActiveInScene() ? void(StartRoutine(ForceUpdateCanvases(times))) : RefreshEnd();
}

Routine MailInfomationShowBase::ForceUpdateCanvases(float times) {
    co_await Seconds(times);
    OvrenUtils::FitterContenSizeImmediate(&Owner());
    co_await EndOfFrame();
    Layout::Rebuild(Owner());
    RefreshEnd();
}

// ---- Reports

bool MailInfomationShowBase::ShowKept(const Value& kept) {
    kept ? RefreshInfo(kept) : ReportBody->SetActive(false);
    return bool(kept);
}

ReportModel::Answer MailInfomationShowBase::WhileShown() {
    return [self = Handle(this), asked = mailData](const Value& report) {
        if (self && self->IsShowing(*asked)) self->RefreshInfo(report);
    };
}

void MailInfomationShowBase::ShareInChat(const Msg::ChatContent& content) {
    const int64_t left = cdLastTime + ChatModel::GetShareCd() - OvrenUtils::GetCurrentSeverTime();
    if (left > 0)
        return UIManager::ShowNoticeByLangueKey("Tips.SharedAgainInMinutes",
                                                {OvrenUtils::GetHoursString(static_cast<int>(left))});
    const auto chat = Model<ChatModel>();
    chat->SendChat(chat->CurrentChannelType(), MakeRef<Msg::ChatContent>(content),
                   {this, &MailInfomationShowBase::Shared});
}

void MailInfomationShowBase::Shared() {
    cdLastTime = OvrenUtils::GetCurrentSeverTime();
    UIManager::ShowNoticeByLangueKey("Tips.ReportAlreadyShared");
}

std::string MailInfomationShowBase::TextValue(int64_t fight, Color colour) {
    return OvrenUtils::ZeroTextValue(fight, colour);
}

std::string MailInfomationShowBase::AliveValue(int64_t fight) { return TextValue(fight, {0, 1, 0, 1}); }

std::string MailInfomationShowBase::DeadValue(int64_t fight) { return TextValue(fight, {1, 0, 0, 1}); }

std::string MailInfomationShowBase::lossFightValue(int64_t fight) {
    return fight < 1 ? Word("UI.NoLossArmy") : OvrenUtils::GetStringWithSpecialColor(-fight, Color{1, 0, 0, 1});
}

// ---- The small views

void MailInfomationShow::ChangeData(const Ref<MailData>& data) {
    MailInfomationShowBase::ChangeData(data);
    if (!data) return;
    NameText->SetText(data->GetMailSender());
    if (!data->mail->ChatMsgs.empty()) MsgText->SetText(AsPlainText(data->mail->ChatMsgs.front()->content));
}

void MailViewSwitch::ChangeData(const Ref<MailData>& mail) {
    MailInfomationShowBase::ChangeData(mail);
    for (const auto& view : infos) view->Hide();
    if (!mail) return;
    const auto& shown = infos.at(NeedsSecond(mail->SubType()) ? 1 : 0);
    shown->refreshBack = refreshBack;
    shown->ChangeData(mail);
}

bool MailInfoBattleAndScouting::NeedsSecond(MailSubType type) const {
    return type >= MailSubType::MailSubtypeBattleScoutWin && type <= MailSubType::MailSubtypeBattleScouted;
}

bool MailInfoMonsterUi::NeedsSecond(MailSubType type) const {
    return type == MailSubType::KillingAssemblyBoss || type == MailSubType::ChallengeAssemblyBoss;
}
