#pragma once
#include "social/chat/ChatData.h"
#include "ui/widgets/BaseItemData.h"

class ChatInfo;

// A cell of the chat. It shows a line of ChatModel's current list, and the time if the previous line is more than a
// minute older.
class ChatInfoItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& data) override;
    void OnClick() override;  // opens the place, report or window that the line is about; for a plain line, its menu
    void ShowSocialHud();     // opens the sender's profile

    void ChatTranslate();
    void ChatOrigion();
    void ShowInfo();

    const Ref<ChatData>& Line() const { return chatData; }
    const ChatInfo& ShownHalf() const { return *InfoObjects.at(chatData->IsMine ? 1 : 0); }

private:
    BOUND(ChatInfoItem)
    // Calls OnClick. The cell's XML names this function, because "OnClick" there would call the function of the inner
    // ChatInfo.
    void OnClickLine();
    void AnswerCallForHelp() const;

    std::vector<Handle<ChatInfo>> InfoObjects;  // index 0 for lines of other players, 1 for the player's own
    Handle<SceneObject> TimeCell;
    Handle<Text> TimeText;
    Ref<ChatData> chatData;
};
