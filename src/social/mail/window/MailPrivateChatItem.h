#pragma once
#include "social/mail/MailData.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Text;
}

// A line of a thread, as it looks from the side of its writer.
class MailPrivateChatInfo : public Component {
public:
    void ChangeData(const MailMsgInfo& chatData);
    void ShowSocialHud();  // his profile

    Handle<Text> MsgText;

private:
    BOUND(MailPrivateChatInfo)
    Handle<Image> Icon;
    int64_t Uid = 0;
};

// A row of MailModel's shown lines. A tap raises EventName::OnClickChatItem with it.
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
    std::vector<Handle<MailPrivateChatInfo>> InfoObjects;  // the player's own half, then the other's
    Handle<SceneObject> TimeCell;
    Handle<Text> TimeText;
    Ref<MailMsgInfo> msgInfo;
};
