/*
 * Lists alliance members or friends and hands the tapped one to the window in which the letter is
 * written. InitUIData stores that window and registers the row handler before it turns on the
 * members' tab. The tabs' handlers lead to ShowContacts, which lets ChatModel prepare the contacts
 * and then refills the scroll view.
 */
#include "social/mail/window/MailContactsLogic.h"

#include "alliance/members/AllianceModel.h"
#include "net/ModelManager.h"
#include "social/chat/ChatModel.h"
#include "social/chat/contacts/ContactsItemInfo.h"
#include "social/mail/MailModel.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(MailContactsLogic, Toggles, scrollView, NoContects, NoContectsType0, NoContectsType1, ShowAllianceMembers,
     ShowFriendContacts)

void MailContactsLogic::InitUIData(const Values& list) {
    parentBaseUi = list[0].As<Handle<BaseUI>>();
    scrollView->RegisterHandler({this, &MailContactsLogic::ShowMailDetail});
    Toggle& tab = *Toggles.at(ChatModel::AllianceMembers);
    // If the tab is already on, turning it on would change nothing, so its handler is called
    // through RaiseChange.
    tab.IsOn() ? tab.RaiseChange(true) : tab.SetOn(true);
}

void MailContactsLogic::ShowAllianceMembers(bool check) {
    if (!check) return;
    const auto allianceModel = Model<AllianceModel>();
    // Without an alliance there is nobody to ask about, but the list is still refilled.
    if (!allianceModel->IsInAlliance()) return InitAllianceMembers();
    allianceModel->AskMembers(allianceModel->GetAllianceInfo()->allianceId,
                              {this, &MailContactsLogic::InitAllianceMembers});
}

void MailContactsLogic::InitAllianceMembers() {
    // The player may have switched to the friends while the members were being fetched, and their
    // list must not be replaced.
    if (Toggles.at(ChatModel::AllianceMembers)->IsOn()) ShowContacts(ChatModel::AllianceMembers);
}

void MailContactsLogic::ShowFriendContacts(bool check) {
    if (check) ShowContacts(ChatModel::Friends);
}

void MailContactsLogic::ShowContacts(int type) {
    const auto chat = Model<ChatModel>();
    chat->InitContacts(type);
    scrollView->totalCount = chat->GetContactsCount();
    scrollView->RefillCells();
    NoContects->SetActive(scrollView->totalCount == 0);
    NoContectsType0->SetActive(type == ChatModel::AllianceMembers);
    NoContectsType1->SetActive(type == ChatModel::Friends);
}

void MailContactsLogic::ShowMailDetail(Handle<BaseItemData> itemData) {
    const auto contact = Cast<ContactsItemInfo>(itemData);
    // Refusing before the window closes lets the player choose someone else.
    if (contact && contact->IsAllAllianceMail && !Model<AllianceModel>()->HasRight(AllianceRightId::MailToAll))
        return UIManager::ShowNoticeByLangueKey("ErrorCode_NoRight");
    CloseOnlyInCode();
    if (contact && parentBaseUi)
        parentBaseUi->InitUIData(
            {contact->PlayerInfo, contact->IsAllAllianceMail ? Addressee::AllMembers : Addressee::OnePlayer});
}
