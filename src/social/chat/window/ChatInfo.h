#pragma once
#include "social/chat/ChatData.h"
#include "ui/widgets/BaseItemData.h"

class BigEmojiLogic;

// A chat line on the left or right side of the list: the sender, and a text bubble, an emoji or a card.
class ChatInfo : public BaseItemData {
public:
    void ChangeData(int index, const Value& data) override;
    void SetTextInfo(const std::string& content);
    void Translation();
    void TranslationComplete();

    Handle<Text> MsgText;

private:
    BOUND(ChatInfo)
    void ShowSender();
    void ShowCard(std::map<int, Handle<BaseItemData>>& cards, std::string_view templateName);

    Handle<Text> NameText;
    Handle<Image> m_headSprite;
    std::vector<Handle<SceneObject>> AlliancePos;
    Handle<Button> ChatBox, TranslationButton;
    Handle<SceneObject> ShareGrid;
    Handle<BigEmojiLogic> BigEmoji;

    Ref<ChatData> chatData;
    // Cards created so far, keyed by the line's kind. `dictionary1` contains the card for battle reports, `dictionary`
    // all others.
    std::map<int, Handle<BaseItemData>> dictionary, dictionary1;
};
