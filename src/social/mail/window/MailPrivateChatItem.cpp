#include "social/mail/window/MailPrivateChatItem.h"

#include "core/OvrenEventManager.h"
#include "engine/canvas/LayoutElement.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "social/LineTranslation.h"
#include "social/mail/MailModel.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(MailPrivateChatInfo, MsgText, Icon, ShowSocialHud)
BIND(MailPrivateChatItem, InfoObjects, TimeCell, TimeText)

void MailPrivateChatInfo::ChangeData(const MailMsgInfo& chatData) {
    constexpr float kBesideText = 360;
    Uid = chatData.uId;
    Owner().SetActive(true);
    RoleModel::SetHeadImage(Icon, chatData.SendHead);
    MsgText->SetText(chatData.IsTransLate ? chatData.TranslateContent : chatData.msg);
    const float MaxWidth = GetComponentInParents<LoopScrollRect>()->Owner().Rect()->Width() - kBesideText;
    MsgText->GetComponent<LayoutElement>()->SetPreferredSize(
        {std::min(std::ceil(MsgText->PreferredWidth()), MaxWidth), -1});
}

void MailPrivateChatInfo::ShowSocialHud() { PlayerInfoModel::CheckOtherInfo(Uid); }

void MailPrivateChatItem::ChangeData(int index, const Value&) {
    const auto model = Model<MailModel>();
    msgInfo = model->GetMailChatInfoForIndex(index);
    if (!msgInfo) return;
    const auto lastChat = model->GetMailChatInfoForIndex(index - 1);
    const std::string label = msgInfo->IsShowTime(lastChat ? lastChat->msgTime : 0);
    TimeCell->SetActive(!label.empty());
    TimeText->SetText(label);
    const bool isFromSystem = msgInfo->uId == 0;  // a warning
    if (const auto& thread = model->GetCurrentMailData(); thread && !msgInfo->IsMine)
        msgInfo->SendHead = isFromSystem ? ServerConfigManager::Instance()->GetSystemHead() : thread->mail->SendHead;
    InfoObjects.at(msgInfo->IsMine ? 1 : 0)->Owner().SetActive(false);
    ShowInfo();
}

void MailPrivateChatItem::ShowInfo() {
    ShownHalf().ChangeData(*msgInfo);
    Layout::Rebuild(Owner());  // the list needs the line's height at once
}

void MailPrivateChatItem::ChatTranslate() { TranslateLine(msgInfo, msgInfo->Written(), *this); }

void MailPrivateChatItem::ChatOrigion() {
    msgInfo->IsTransLate = false;
    ShowInfo();
}

void MailPrivateChatItem::OnClick() {
    if (msgInfo) OvrenEventManager::SendMessage(EventName::OnClickChatItem, Handle(this));
}
