#include "social/mail/window/MailInfomationShowSystem.h"

#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/CellName.h"

BIND(MailInfomationShowSystem, BackImage, DescText, ReviveText, Objects, group)

void MailInfomationShowSystem::ChangeData(const Ref<MailData>& data) {
    MailInfomationShowBase::ChangeData(data);
    if (!data) return RefreshEnd();
    const auto reportModel = Model<ReportModel>();
    NameText->SetText(data->GetMailTietle());
    if (MsgText) MsgText->SetText(data->GetMailMsg());
    data->SetMailBackIcon(BackImage);
    DescText->SetText(reportModel->GetReportMsg(*data, /*isInMailItem=*/false));
    if (reportModel->CurrentMailPosInWorld.IsHavePos) {
        mWpoint = reportModel->CurrentMailPosInWorld.myPoint;
        HandleLinks(MsgText);
    }
    HandleLinks(DescText);
    InitItems();
    RefreshEnd();
}

void MailInfomationShowSystem::InitItems() {
    const bool hasItems = !mailData->ItemDatas.empty();
    const bool isSent = mailData->mail->AttachmentState == MailAttachmentStateSent;
    SetReply(mailData->HasItemsWaiting());
    ReviveText->Owner().SetActive(isSent || (hasItems && mailData->mail->AttachmentState == MailAttachmentStateGot));
    ReviveText->SetText(Word(isSent ? "UI.MailActivitySend" : "Tips.AlreadyReceived"));
    for (const auto& object : Objects) object->SetActive(hasItems);
    OvrenUtils::AddItems(mailData->ItemDatas, group, ItemCells, CellName::NoItemName_cell);
}
