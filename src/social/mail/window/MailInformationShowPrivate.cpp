#include "social/mail/window/MailInformationShowPrivate.h"

#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"
#include "platform/PluginManager.h"
#include "player/PlayerInfoModel.h"
#include "social/LineTranslation.h"
#include "social/NewestLine.h"
#include "social/chat/ChatModel.h"
#include "social/chat/window/ChatTouchTips.h"
#include "social/mail/MailModel.h"
#include "social/mail/window/MailPrivateChatItem.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"

BIND(MailInformationShowPrivate, loop, OlderButton, Refresh)

void MailInformationShowPrivate::OnEnable() {
    OvrenEventManager::RegisterMessage(EventName::OnClickChatItem, this, &MailInformationShowPrivate::OnClickItem);
    OvrenEventManager::RegisterMessage(EventName::Refresh_PrivateChat, this,
                                       &MailInformationShowPrivate::RefreshChatItem);
}

void MailInformationShowPrivate::OnDisable() {
    if (TouchTips) TouchTips->HideHud();
    OvrenEventManager::UnRegisterMessage(EventName::OnClickChatItem, this, &MailInformationShowPrivate::OnClickItem);
    OvrenEventManager::UnRegisterMessage(EventName::Refresh_PrivateChat, this,
                                         &MailInformationShowPrivate::RefreshChatItem);
}

void MailInformationShowPrivate::ChangeData(const Ref<MailData>& data) {
    const int64_t time = data ? data->mail->NanoSeconds : 0;
    const bool isNews = std::exchange(shownFor_, time) != time;
    // If this thread has no new line, only other mails have changed, and the view stays as it is.
    if (!isNews && IsActive() && data && IsShowing(*data) && !mailData->MsgInfos.empty()) return RefreshEnd();
    // Clears the list at once, so that the old lines don't appear under the new player's name. The menu of such a line
    // would block the new player.
    if (!data || !IsShowing(*data)) {
        if (TouchTips) TouchTips->HideHud();
        loop->ClearCells();
        OlderButton->SetActive(false);
    }
    MailInfomationShowBase::ChangeData(data);
    if (!data) return RefreshEnd();
    NameText->SetText(data->GetMailSender());
    data->SubType() == MailSubType::MailSubtypePrivateAlliance ? RefreshChatItem(data) : MailModel::GetNewChat(*data);
}

void MailInformationShowPrivate::RefreshChatItem(const Value& obj) {
    const auto record = obj.As<Ref<MailData>>();
    if (!record || !IsShowing(*record)) return;
    mailData = record;
    SetReply(!record->MsgInfos.empty() && !Model<PlayerInfoModel>()->IsMe(record->mail->SendUid));
    const int total = loop->totalCount;
    ShowLines();
    if (total == 0 || loop->totalCount < total) {
        loop->RefillCellsFromEnd();
    } else {
        loop->RefreshCellsInPlaying();
        loop->RefillCellsAddNew();
    }
    if (Owner().IsActiveInScene()) StartRoutine(RefrehZero());
    RefreshEnd();
}

void MailInformationShowPrivate::ShowLines() {
    const auto model = Model<MailModel>();
    model->InitCurrentMailChatPrivate(mailData->MsgInfos);
    loop->SetItemData(model->GetCurMsgInfos());
    OlderButton->SetActive(model->GetCurMsgInfos().size() < mailData->MsgInfos.size());
}

void MailInformationShowPrivate::Refresh() {
    const int before = loop->totalCount;
    ShowLines();
    loop->RefreshCellForNewCount(loop->totalCount - before);
    RefreshEnd();
}

Routine MailInformationShowPrivate::RefrehZero() { return KeepAtNewest(loop); }

// ---- The menu of a line

void MailInformationShowPrivate::OnClickItem(const Value& itemdata) {
    if (!itemdata.Is<Handle<MailPrivateChatItem>>()) return;
    const auto cell = itemdata.As<Handle<MailPrivateChatItem>>();
    curData = cell->Line();
    if (!TouchTips) TouchTips = ChatTouchTips::Create(MaskManager->Owner());
    TouchTips->ShowHud(*curData, {this, &MailInformationShowPrivate::OnClick});
    TouchTips->OfferHelplines(curData->Written());
    const Vector3 place{loop->Owner().Position().x, cell->ShownHalf().MsgText->Owner().Position().y, 0};
    TouchTips->SetPos(TouchTips->Owner().PointToLocal(place));
}

void MailInformationShowPrivate::OnClick(int id) {
    switch (id) {
        case ChatTouchTips::Copy: ChatCopy(); break;
        case ChatTouchTips::Translate: ChatTranslate(); break;
        case ChatTouchTips::Block: AddShieldMsg(); break;
        case ChatTouchTips::ShowSource: ChaViewOrigion(); break;
        default: break;
    }
    TouchTips->HideHud();
}

void MailInformationShowPrivate::ChatCopy() const { PluginManager::ClipboardCopy(curData->Written()); }

void MailInformationShowPrivate::ChatTranslate() {
    if (const auto cell = FindCellOf<MailPrivateChatItem>(curData, loop)) cell->ChatTranslate();
}

void MailInformationShowPrivate::ChaViewOrigion() {
    if (const auto cell = FindCellOf<MailPrivateChatItem>(curData, loop)) cell->ChatOrigion();
}

void MailInformationShowPrivate::AddShieldMsg() const {
    const auto sender = MakeRef<Msg::PlayerBaseInfo>();
    // Takes the other player from the mail on this device, because the server may have deleted the thread.
    const Msg::Mail& thread = *Model<MailModel>()->GetCurrentMailData()->mail;
    sender->uid = thread.SendUid;
    sender->name = thread.SendName;
    // Blocking hides all letters from this sender. The question warns players who may want to show them to a parent.
    UIManager::OpenConfirmPopupUI({Word("Tips.SureToBlock", {sender->name}), 0, Word("Btn.BlockPlayer")},
                                  [sender] { Model<ChatModel>()->AddBlackList(sender); });
}
