/*
 * Shows one mail of MailModel's current list as a row and marks it as read when it opens.
 * ChangeData fills the row and may call OnClick itself, so a tap and an automatic opening take the
 * same path.
 */
#include "social/mail/window/MailInfoItem.h"

#include "net/ModelManager.h"
#include "social/mail/MailModel.h"
#include "ui/windows/UIManager.h"

BIND(MailInfoItem, NameText, TimeText, MailIcon, RimObj, ItemsObj, CanmoveTransform, ToggleBtn, OnToggle)

void MailInfoItem::ChangeData(int index, const Value&) {
    const auto mailModel = Model<MailModel>();
    // Must come before the OnClick call below, which does nothing while the row is selected. A row
    // that kept the selection of its previous mail couldn't open the new one.
    CancleSelectItem();
    mailData = mailModel->GetMailData(index);
    if (!mailData) return;
    NameText->SetText(mailData->GetMailTietle());
    TimeText->SetText(mailData->GetMailTime());
    const auto icon = mailData->GetMailIcon();
    MailIcon->SetSprite(icon);
    MailIcon->SetEnabled(bool(icon));
    RimObj->SetActive(mailData->TypeOfMail == MailTypePrivate);
    ItemsObj->SetActive(mailData->HasItemsWaiting());
    ShowReadState();

    const auto open = mailModel->GetCurrentMailData();
    // With no open mail, row 0 opens. Otherwise the row whose mail has the open mail's id does,
    // wherever it now stands.
    if (open ? open->mail->Id == GetMailId() : index == 0) OnClick();
    ShowToggle(mailModel->IsInSelectMial);
    ToggleBtn->SetOn(mailModel->IsHadSelect(mailData));
}

void MailInfoItem::ShowReadState() {
    ShowOrHideTip(!mailData->mail->ReadState);
    UIManager::SetButtonInteractable(Handle(&MailIcon->Owner()), !mailData->mail->ReadState);
}

void MailInfoItem::ShowToggle(bool isShow) {
    constexpr float kAside = 50;
    ToggleBtn->Owner().SetActive(isShow);
    // Moves the left edge of the mail's texts aside to make room for the toggle. The right edge stays beside the red
    // dot.
    CanmoveTransform->Rect()->SetOffsets({isShow ? kAside : 0, 0}, {0, 0});
}

void MailInfoItem::OnClick() {
    if (IsSelected || !mailData) return;
    Model<MailModel>()->ReadMail(/*isRefresh=*/false, {mailData});
    // Updates the red dot and the icon right after the mail is read, without waiting for the list
    // to be filled again.
    ShowReadState();
    BaseItemDataCanSelect::OnClick();
}

void MailInfoItem::OnToggle(bool isDelet) {
    isDelet ? Model<MailModel>()->SelectMail(mailData) : Model<MailModel>()->CancleSelectMail(mailData);
}
