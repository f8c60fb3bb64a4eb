#pragma once
#include "social/chat/ChatData.h"
#include "ui/widgets/BaseItemData.h"

class ChatInfo;

// A cell of the chat: a line of ChatModel's current list, with its time when that has gone on since the one before.
class ChatInfoItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& data) override;
    void OnClick() override;  // leads to what the line is about
    void ShowSocialHud();     // the sender's profile

    void ChatTranslate();
    void ChatOrigion();
    void ShowInfo();

    const Ref<ChatData>& Line() const { return chatData; }
    const ChatInfo& ShownHalf() const { return *InfoObjects.at(chatData->IsMine ? 1 : 0); }

private:
    BOUND(ChatInfoItem)
    void OnClickLine();  // for its template, where OnClick would be that of the half
    void AnswerCallForHelp() const;

    std::vector<Handle<ChatInfo>> InfoObjects;  // for the lines of others, and for the player's own
    Handle<SceneObject> TimeCell;
    Handle<Text> TimeText;
    Ref<ChatData> chatData;
};
