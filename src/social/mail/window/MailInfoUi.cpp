/*
 * Runs the mailbox: a tab selects a type of mail, the model fetches its mails, and the open mail
 * is shown in the view of that type. InitUIData connects the model, the views and the list before
 * a tab is turned on. From there control runs through ChangeTab and ShowScrollViewUI to Resfresh,
 * and RefreshTalk brings the list, buttons and badges in line with the model. mToggleType,
 * mailData and the model's current mail are the state that these steps share.
 */
#include "social/mail/window/MailInfoUi.h"

#include "engine/controls/InputField.h"
#include "net/ModelManager.h"
#include "social/mail/window/MailInfoItem.h"
#include "social/mail/window/MailInfomationShowBase.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(MailInfoUi, Toggles, RedObjects, Views, scrollView, NoMailObj, WaitingObj, SetBtns, SetInfoObjs, ColleatsBtn,
     ReadAllBtn, HelpBtn, ReplyInputField, ChangePrivateMailToggle, ChangeAllianceMailToggle, ChangeSystemMailToggle,
     ChangeLogoMailToggle, ChangeCollectToggle, ChangeMonsterToggle, ReadAll, GetAllMailItems, GetItemS, Reply,
     OpenSendWindow, OpenHelpDetail, ShowOptionInfos, SelectAll, DeleteMails, Cancle)

void MailInfoUi::InitUIData(const Values& list) {
    ReplyInputField->SetText("");
    NoMailObj->SetActive(false);
    mailModel = Model<MailModel>();
    mailModel->RegisterDataNotify({this, &MailInfoUi::RefreshTalk});
    for (const auto& view : Views) {
        view->Hide();
        // The waiting sign is removed when a view reports through this callback that it has
        // finished.
        view->refreshBack = {this, &MailInfoUi::EndWaiting};
    }
    for (const auto& badge : RedObjects) badge->SetActive(false);
    mToggleType = list[0] ? list[0].As<MailType>() : TabWithNews();
    scrollView->RegisterHandler({this, &MailInfoUi::ShowMailDetail});
    // The tab is turned on only after a short delay, and that is what starts loading the mails.
    StartRoutine(WaitForAnimation());
}

MailType MailInfoUi::TabWithNews() const {
    // Two passes let an unread mail in a later tab win over read ones in an earlier tab. With only
    // read mails in type 0 and an unread one in type 2, the result is type 2.
    for (int type = 0; type < MaxNum; ++type)
        if (mailModel->GetRemindCount(type) > 0) return static_cast<MailType>(type);
    for (int type = 0; type < MaxNum; ++type)
        if (mailModel->GetMailDataCount(type) > 0) return static_cast<MailType>(type);
    return MailTypePrivate;
}

Routine MailInfoUi::WaitForAnimation() {
    co_await Seconds(0.25);
    Toggle& tab = *Toggles.at(mToggleType);
    tab.IsOn() ? tab.RaiseChange(true) : tab.SetOn(true);
}

void MailInfoUi::OnExit() {
    BaseUI::OnExit();
    // The model is still null if the window exits before InitUIData has run.
    if (mailModel) mailModel->Remind();
}

// ---- Tabs

void MailInfoUi::ChangePrivateMailToggle(bool check) { ChangeTab(MailTypePrivate, check); }
void MailInfoUi::ChangeAllianceMailToggle(bool check) { ChangeTab(MailTypeAlliance, check); }
void MailInfoUi::ChangeSystemMailToggle(bool check) { ChangeTab(MailTypeSystem, check); }
void MailInfoUi::ChangeLogoMailToggle(bool check) { ChangeTab(MailTypeBattle, check); }
void MailInfoUi::ChangeCollectToggle(bool check) { ChangeTab(MailTypeCollection, check); }
void MailInfoUi::ChangeMonsterToggle(bool check) { ChangeTab(MailTypeMonster, check); }

void MailInfoUi::ChangeTab(MailType type, bool check) {
    // While the window is being created, its selected tab already calls this function, but there is no model yet.
    if (!mailModel) return;
    check ? ShowScrollViewUI(type) : Views.at(type)->Hide();
    // The selected tab can't be tapped again, so its list isn't reloaded by accident.
    Toggles.at(type)->SetInteractable(!check);
}

void MailInfoUi::ShowScrollViewUI(MailType itemType) {
    WaitingObj->SetActive(true);
    if (item) item->CancleSelectItem();
    // The open mail is forgotten here and in the model, so that the first row of the new list
    // opens itself.
    mailData = nullptr;
    mailModel->SetCurrentMailData(nullptr);
    mToggleType = itemType;
    for (const auto& hidden : {SetBtns, SetInfoObjs, NoMailObj}) hidden->SetActive(false);
    HelpBtn->SetActive(itemType == MailTypeBattle);
    mailModel->IsInSelectMial = false;
    mailModel->ClearSelectAll();
    scrollView->ClearCells();

    // Drops the timer of the previous tab. If the player switched after 8 seconds, it would
    // otherwise fire 1 second later and cut short the new tab's wait. The new timer starts before
    // the request, so that even an immediate answer finds it and cancels it.
    CancelCall(&MailInfoUi::ShowWithoutAnswer);
    CallAfter(kPatience, &MailInfoUi::ShowWithoutAnswer);
    mailModel->GetMailInfoList(itemType, {this, &MailInfoUi::Resfresh});
}

// A late answer is still welcome: Resfresh only checks the tab, and then brings the list up to
// date again.
void MailInfoUi::ShowWithoutAnswer() { Resfresh(mToggleType); }

void MailInfoUi::Resfresh(MailType type) {
    if (type != mToggleType) return;  // the player has opened another tab meanwhile
    CancelCall(&MailInfoUi::ShowWithoutAnswer);
    RefreshTalk();
}

// ---- The list

void MailInfoUi::RefreshTalk() {
    // The places of the open mail and the visible rows are read before GetMailDataCount, and the
    // indexes are read again after it. Keep this order, because ShiftOf can only find a movement
    // between the two readings.
    const int first = scrollView->ItemTypeStart(), place = mailModel->GetMailDataIndex(mailData);
    MailModel::Mails rows;  // the visible rows of the list; stays empty if the list shows its beginning
    for (int row = first; first > 0 && row < scrollView->ItemTypeEnd(); ++row)
        rows.push_back(mailModel->GetMailData(row));
    const int count = mailModel->GetMailDataCount(mToggleType);
    // After a deletion, the first mail of the list opens. If the player has scrolled down, the open mail stays open
    // instead, or the mail that has taken its place opens.
    if (const int now = mailModel->GetMailDataIndex(mailData); first > 0 && !mailModel->GetCurrentMailData())
        mailModel->SetCurrentMailData(mailModel->GetMailData(now > 0 ? now : std::min(place, count - 1)));
    // An empty list also ends the choosing in the model itself, since the result is written back
    // to IsInSelectMial.
    const bool isChoosing = mailModel->IsInSelectMial &= count > 0;
    SetInfoObjs->SetActive(isChoosing);
    SetBtns->SetActive(count > 0 && !isChoosing);
    NoMailObj->SetActive(count == 0);
    ShowListButtons();
    scrollView->SetCurrentSelectIndex(mailModel->GetMailDataIndex(mailData));
    scrollView->totalCount = count;
    // The limit keeps the list from moving beyond its beginning: with `first` at 3 and a shift of
    // -5, it moves by -3 to row 0.
    scrollView->RefreshCellForNewCount(std::max(-first, ShiftOf(rows, first)));
    if (count == 0) {
        mailData = nullptr;
        Views.at(mToggleType)->Hide();
        // No view gets a mail in this case, so none would remove the waiting sign.
        EndWaiting();
    } else if (const int open = mailModel->GetMailDataIndex(mailModel->GetCurrentMailData());
               mailModel->GetCurrentMailData() && !scrollView->GetCellPositionForIndex(open)) {
        ShowMail(open);  // its cell is out of view, so it can't open the mail
    }
    CheckRedTips();
}

// Returns how many places the visible rows have moved. Mails that the player has read move to the end of the list, so
// the first unread row counts.
int MailInfoUi::ShiftOf(const MailModel::Mails& rows, int first) const {
    // Holds the shift of the first read row that still exists, used only if no unread row is
    // found. With `first` at 5, a read mail moving from 5 to 9 gives 4, but an unread one moving
    // from 6 to 4 returns -2.
    std::optional<int> shift;
    for (int before = first; const auto& mail : rows) {
        // `before` advances ahead of the check below, so that skipped mails still count as places.
        const int now = mailModel->GetMailDataIndex(mail), moved = now - before++;
        const auto there = mailModel->GetMailData(now);
        // Skips a mail that has been deleted, because it can't show how far the rows have moved.
        if (!mail || !there || there->mail->Id != mail->mail->Id) continue;
        if (!mail->mail->ReadState) return moved;
        if (!shift) shift = moved;
    }
    return shift.value_or(0);
}

// At most one of the two buttons is shown. Attachments to collect take precedence over unread
// mails.
void MailInfoUi::ShowListButtons() {
    const bool canCollect = mailModel->GetMailItemNeedCollectCount() > 0;
    ColleatsBtn->SetActive(canCollect);
    ReadAllBtn->SetActive(!canCollect && mailModel->GetMailNotReadingCount() > 0);
}

void MailInfoUi::CheckRedTips() {
    // The position of a badge is used as the mail type, so RedObjects must be in the order of
    // MailType. Toggles and Views are indexed by type in the same way.
    for (int type = 0; const auto& badge : RedObjects) badge->SetActive(mailModel->GetRemindCount(type++) > 0);
}

void MailInfoUi::ShowMailDetail(Handle<BaseItemData> select) {
    const auto tapped = Cast<MailInfoItem>(select);
    if (item && item != tapped) item->CancleSelectItem();
    // A draft reply is kept if the same mail is selected again, for example when its row is
    // refilled, and is discarded for another mail.
    if (!mailData || mailData->mail->Id != tapped->GetMailId()) ReplyInputField->SetText("");
    item = tapped;
    ShowMail(tapped->GetMyIndex());
}

void MailInfoUi::ShowMail(int index) {
    mailData = mailModel->GetMailData(index);
    mailModel->SetCurrentMailData(mailData);
    Views.at(mToggleType)->ChangeData(mailData);
    // The counts may have changed, because a row marks its mail as read when it opens.
    ShowListButtons();
    CheckRedTips();
}

// ---- Buttons

void MailInfoUi::ReadAll() { mailModel->ReadMail(/*isRefresh=*/true, MailModel::Mails(mailModel->GetDatas())); }

void MailInfoUi::GetAllMailItems() {
    if (mailData) mailModel->GetMailItem(mailModel->GetDatas());
}

void MailInfoUi::GetItemS() {
    if (mailData) mailModel->GetMailItem({mailData});
}

void MailInfoUi::Reply() {
    if (!mailData || ReplyInputField->GetText().empty()) return;
    // Copies the mail's id and the text, because the field is emptied below and another mail may
    // be open when this runs. The text returns only to the same mail and only into an empty field,
    // so nothing typed since is overwritten.
    const auto giveBack = [this, thread = mailData->mail->Id, text = ReplyInputField->GetText()] {
        if (mailData && mailData->mail->Id == thread && ReplyInputField->GetText().empty())
            ReplyInputField->SetText(text);
    };
    MailModel::SendMail({Addressee::OnePlayer, mailData->mail->SendUid, "", ReplyInputField->GetText()}, {},
                        {this, giveBack});
    ReplyInputField->SetText("");
}

void MailInfoUi::OpenSendWindow() { UIManager::OpenMenuUI(UIName::UI_MailWrite); }

void MailInfoUi::OpenHelpDetail() {
    constexpr int kReportsHelp = 40;
    if (mToggleType == MailTypeBattle) OpenHelp(kReportsHelp);
}

void MailInfoUi::ShowOptionInfos() {
    // Must be set before the refresh, which reads it to choose the buttons, while the rows read it
    // to show their toggles.
    mailModel->IsInSelectMial = true;
    Resfresh(mToggleType);
}

void MailInfoUi::SelectAll() {
    mailModel->SelectAll();
    Resfresh(mToggleType);
}

void MailInfoUi::DeleteMails() { mailModel->DeleteMails(mailModel->GetAllSelectMails()); }

void MailInfoUi::Cancle() {
    ShowOptionBtns();
    mailModel->ClearSelectAll();
    // Cleared before Resfresh, which would otherwise bring back the buttons for choosing. The
    // refresh also hides the usual buttons again if the list is empty.
    mailModel->IsInSelectMial = false;
    Resfresh(mToggleType);
}

void MailInfoUi::ShowOptionBtns() {
    SetInfoObjs->SetActive(false);
    SetBtns->SetActive(true);
}
