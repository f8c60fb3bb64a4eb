/*
 * Shows mails about alliances: invitations and removals with a card of the alliance, other notices
 * as plain text. ChangeData hides the optional parts, and the mail's subtype decides which return.
 * CheckAllianceInfo asks for the alliance, and ShowCard fills the card when the answer arrives.
 * Agree and Refuse both reply through JoinInAlliance, using the alliance id and the card data kept
 * from those steps.
 */
#include "social/mail/window/MailInfomationShowAlliance.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "alliance/members/HallNotice.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueLanguage.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/RankModel.h"
#include "social/mail/MailArgs.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(MailInfomationShowAlliance, AllianceObj, InviteObj, DescObj, RenoveDescObj, Logo, AllianceNameText, LeaderNameText,
     CountText, CombateText, LanguageText, DescText, RenoveDescText, Agree, Refuse)

void MailInfomationShowAlliance::ChangeData(const Ref<MailData>& data) {
    MailInfomationShowBase::ChangeData(data);
    if (!data) return;
    const std::string body = Model<ReportModel>()->GetReportMsg(*data, /*isInMailItem=*/false);
    NameText->SetText(data->GetMailTietle());
    MsgText->SetText(data->GetMailMsg());
    // Each case below then only has to turn on its own parts, and none remain from the previous
    // mail.
    for (const auto& part : {AllianceObj, InviteObj, RenoveDescObj, DescObj}) part->SetActive(false);
    // Otherwise a reply sent before the new card arrives would name the previous mail's alliance.
    otherInfo = nullptr;
    switch (data->SubType()) {
        using enum MailSubType;
        case MailSubtypeAllianceInvite: CheckAllianceInfo(); return InviteObj->SetActive(true);
        case MailSubtypeAllianceTick:
            CheckAllianceInfo();
            MsgText->SetText("");
            RenoveDescText->SetText(body);
            return RenoveDescObj->SetActive(true);
        // The header's text would be the same.
        case MailSubtypeAllianceContributeRank:
        case MailSubtypeAllianceJob:
        case MailSubtypeAllianceTax: MsgText->SetText(""); return ShowNotice(body);
        default: return RefreshEnd();
    }
}

void MailInfomationShowAlliance::ShowNotice(const std::string& text) {
    DescObj->SetActive(true);
    DescText->SetText(text);
    RefreshEnd();
}

void MailInfomationShowAlliance::CheckAllianceInfo() {
    // An id that can't be parsed becomes 0 and gets the same notice as any other id below 1,
    // without a request.
    _allianceId = MailArgs::Parse(mailData->mail->ContentTargetId).value_or(0);
    if (_allianceId < 1) return ShowNotice(Word("Tips.AllianceIsNotExistOrHasBeenDissolved"));
    RankModel::AskAboutAlliance(_allianceId,
                                [self = Handle(this), asked = mailData](const Ref<Msg::AllianceInfo>& alliance) {
                                    // By the time of the answer the view may be gone or show
                                    // another mail, whose card must not be overwritten. A null
                                    // answer ends the waiting without a card.
                                    if (self && self->IsShowing(*asked))
                                        alliance ? self->ShowCard(alliance) : self->RefreshEnd();
                                });
}

void MailInfomationShowAlliance::ShowCard(const Ref<Msg::AllianceInfo>& alliance) {
    otherInfo = alliance;
    AllianceObj->SetActive(true);
    Logo->InitLogo(alliance->logo);
    AllianceNameText->SetText(AllianceModel::GetAllianceAllName(*alliance));
    LeaderNameText->SetText(alliance->presidentName);
    CountText->SetText(AllianceModel::GetMembersText(*alliance));
    CombateText->SetText(std::to_string(alliance->fightPower));
    const auto language = LeagueLanguageManager::Instance()->GetDataByID(alliance->language);
    // An unknown language is logged and shown as "--", and the rest of the card stays usable.
    if (!language) OvrenDebug::LogError(fmt::format("{} 不存在：LeagueLanguage", alliance->language));
    LanguageText->SetText(language ? Word(language->GetName()) : "--");
    WaitFor(0.1f);
}

// Only agreeing depends on the hall. Refusing is possible without it.
void MailInfomationShowAlliance::Agree() { AllianceModel::IsHallThere() ? JoinInAlliance(true) : TellHallIsMissing(); }

void MailInfomationShowAlliance::Refuse() { JoinInAlliance(false); }

void MailInfomationShowAlliance::JoinInAlliance(bool agree) {
    // The name is copied now, because otherInfo may belong to another mail when the reply is
    // confirmed. It is empty if the card hasn't arrived.
    const std::string name = otherInfo ? AllianceModel::GetAllianceAllName(*otherInfo) : "";
    const auto replied = [self = Handle(this), agree, name, invitation = mailData] {
        UIManager::ShowNoticeByLangueKey(
            agree ? "Tips.SuccessfullyJoinedTheAlliance" : "Tips.HasDeclinedToJoinTheAlliance", {name});
        // The notice appears even if the view is gone, but the mail is deleted only while it is
        // still the one shown, since DeleMail isn't told which mail is meant.
        if (self && self->IsShowing(*invitation)) self->DeleMail();
    };
    SendOrder(Msg::ReplyInvite{_allianceId, agree}, replied);
}
