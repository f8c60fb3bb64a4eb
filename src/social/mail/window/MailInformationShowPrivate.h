#pragma once
#include "social/mail/window/MailInfomationShowBase.h"

class ChatTouchTips;
class LoopScrollRect;

// The view of a conversation with another player, the newest line at the end. Its reply box belongs to the mail window.
class MailInformationShowPrivate : public MailInfomationShowBase {
public:
    void ChangeData(const Ref<MailData>& data) override;
    void Refresh();  // shows some older lines above the others; called by OlderButton

    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(MailInformationShowPrivate)
    void RefreshChatItem(const Value& obj);
    void ShowLines();
    Routine RefrehZero();

    void OnClickItem(const Value& itemdata);
    void OnClick(int id);
    void ChatCopy() const;
    void ChatTranslate();
    void AddShieldMsg() const;
    void ChaViewOrigion();

    Handle<LoopScrollRect> loop;
    Handle<SceneObject> OlderButton;
    Handle<ChatTouchTips> TouchTips;
    Ref<MailMsgInfo> curData;  // the line whose menu is open
    int64_t shownFor_ = 0;     // time of the newest line in the thread that ChangeData last showed
};
