/*
 * Fills one half of a chat cell from a ChatData line. ChangeData stores the line, hides what an
 * earlier line left behind, shows the sender, and then turns on the text bubble, the card grid or
 * the big emoji according to the line's kind. Only text lines go on to SetTextInfo, which sizes
 * the bubble. ShowCard and ShowSender read the stored line, so it must be set first.
 */
#include "social/chat/window/ChatInfo.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/LayoutElement.h"
#include "engine/input/TouchRouter.h"
#include "player/RoleModel.h"
#include "social/chat/window/EmojiCell.h"
#include "ui/text/PlainText.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(ChatInfo, NameText, MsgText, m_headSprite, AlliancePos, ChatBox, ShareGrid, BigEmoji, TranslationButton)

void ChatInfo::ChangeData(int, const Value& data) {
    using enum ChatContentType::Id;
    chatData = data.As<Ref<ChatData>>();
    if (TranslationButton && !chatData->IsMine) TranslationButton->Owner().SetActive(false);
    // Cards stay in the grid when the cell moves on to another line, so an old one would otherwise
    // remain visible.
    for (SceneObject* card : ShareGrid->Children()) card->SetActive(false);
    Owner().SetActive(true);
    ShowSender();

    const ChatContentType::Id kind = chatData->Kind();
    const bool isText = kind == ChatNormal || kind == ChatNotice;
    // A kind above AllianceSupply is neither text, emoji nor card, so such a line shows only its
    // sender.
    const bool isCard = !isText && kind != BigEmojis && kind > ChatNormal && kind <= AllianceSupply;
    ChatBox->Owner().SetActive(isText);
    ShareGrid->SetActive(isCard);
    BigEmoji->Owner().SetActive(kind == BigEmojis);
    if (kind == BigEmojis) BigEmoji->SetItem(0, chatData->ContentStr());
    if (kind == ChatBattleReport)
        ShowCard(dictionary1, "ChatBattleReport_cell");
    else if (isCard)
        ShowCard(dictionary, "ChatShareCoordinate_cell");
    if (!isText) return;
    SetTextInfo(chatData->IsTransLate ? chatData->TranslateContent
                : kind == ChatNotice  ? chatData->ContentStr()
                                      : AsPlainMessage(chatData->ContentStr()));
}

void ChatInfo::ShowSender() {
    if (NameText) NameText->SetText(chatData->SenderName());
    RoleModel::SetHeadImage(m_headSprite, chatData->Sender().HeadId);
    // The badge whose index equals SenderPos is shown: for 2, the third one. If no index matches,
    // all are hidden.
    for (int position = 0; const auto& badge : AlliancePos) badge->SetActive(position++ == chatData->SenderPos());
}

void ChatInfo::ShowCard(std::map<int, Handle<BaseItemData>>& cards, std::string_view templateName) {
    OvrenUtils::AddItems(static_cast<int>(chatData->Kind()), chatData, ShareGrid, cards, templateName,
                         {this, [this](Handle<BaseItemData>) { ChatBox->Click(); }});
}

// The bubble is as wide as its text, but leaves room for the portraits on both sides of the list.
void ChatInfo::SetTextInfo(const std::string& content) {
    constexpr float kBesideText = 360;
    const float MaxWidth = GetComponentInParents<LoopScrollRect>()->Owner().Rect()->Size().x - kBesideText;
    MsgText->SetText(content);
    // In a list 1000 wide the limit is 640: a text of 200.3 gets 201, one of 900 gets 640. The
    // text must be set before it is measured.
    MsgText->GetComponent<LayoutElement>()->SetPreferredSize(
        {std::min(std::ceil(MsgText->PreferredWidth()), MaxWidth), -1});
}

void ChatInfo::Translation() { TouchRouter::Current().Select(&TranslationButton->Owner()); }
void ChatInfo::TranslationComplete() { TranslationButton->SetInteractable(false); }
