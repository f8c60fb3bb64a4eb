#pragma once
#include "social/mail/MailData.h"
#include "ui/widgets/BaseItemData.h"

// A widget that shows a line of a private thread on the left or right side, depending on its author.
class MailPrivateChatInfo : public Component {
public:
    void ChangeData(const MailMsgInfo& chatData);
    void ShowSocialHud();  // opens the author's profile

    Handle<Text> MsgText;

private:
    BOUND(MailPrivateChatInfo)
    Handle<Image> Icon;
    int64_t Uid = 0;
};

// A cell of a private thread, which shows one of MailModel's lines. A tap raises EventName::OnClickChatItem with this
// cell.
class MailPrivateChatItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& obj) override;
    void OnClick() override;

    void ChatTranslate();
    void ChatOrigion();
    void ShowInfo();

    const Ref<MailMsgInfo>& Line() const { return msgInfo; }
    MailPrivateChatInfo& ShownHalf() const { return *InfoObjects.at(msgInfo->IsMine ? 0 : 1); }

private:
    BOUND(MailPrivateChatItem)
    // Index 0 for the player's own lines, 1 for those of the other player.
    std::vector<Handle<MailPrivateChatInfo>> InfoObjects;
    Handle<SceneObject> TimeCell;
    Handle<Text> TimeText;
    Ref<MailMsgInfo> msgInfo;
};
