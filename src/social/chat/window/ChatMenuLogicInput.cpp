/*
 * Covers the input side of the chat window: typing and sending text, picking emojis, and the menu
 * of a tapped line. Text and emojis both go through Send, which puts the view into the Writing
 * phase so that other lines wait for the player's own. An agreed request leads to a fetch in the
 * world channel, a refused one returns the view to Reading. For the menu, OnClickItem remembers
 * the line and its cell, PlaceMenu positions the menu a frame later, and OnClick carries out the
 * chosen entry on the remembered line.
 */
#include "alliance/members/AllianceModel.h"
#include "engine/controls/InputField.h"
#include "engine/input/Input.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "platform/DataStatisticsManager.h"
#include "platform/PluginManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "social/LineTranslation.h"
#include "social/chat/BlockWordsManager.h"
#include "social/chat/ChatModel.h"
#include "social/chat/window/ChatInfo.h"
#include "social/chat/window/ChatInfoItem.h"
#include "social/chat/window/ChatMenuLogic.h"
#include "social/chat/window/ChatTouchTips.h"
#include "social/chat/window/EmojiCell.h"
#include "ui/text/PlainText.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIMaskManager.h"

// ---- Texts

void ChatMenuLogic::OnEndValueChange(std::string text) {
    // The label gets the converted text, while InputStr keeps the raw text that SendChat sends.
    // The move must come last, as it leaves the parameter unusable.
    InputText->SetText(AsPlainText(text));
    InputStr = std::move(text);
}

// While the player types, the field's own text is shown, which has a cursor. Otherwise a text with emoji pictures takes
// its place.
void ChatMenuLogic::ShowInput() {
    const bool isTyping = inputTargetField->IsFocused();
    inputTargetField->TextElement()->SetEnabled(isTyping);
    InputText->Owner().SetActive(!isTyping);
}
// Passes a copy, so that changes to InputStr during sending can't affect the text.
void ChatMenuLogic::SendChat() { SendTalk(std::string(InputStr)); }

void ChatMenuLogic::SendTalk(const std::string& text) {
    if (BlockWordsManager::IsAllSpace(text)) return;
    // The world channel is limited by a cooldown, the alliance channel by membership. Returning
    // here leaves the typed text in place.
    if (IsWorld() ? Model<ChatModel>()->IsInChatCd() : !Model<AllianceModel>()->IsInAlliance()) return;
    DataStatisticsManager::ChatEvent(std::to_string(Model<PlayerInfoModel>()->GetPlayerInfo()->uid));
    // If the request is refused, the player gets back the text as typed, not the filtered version.
    const auto giveBack = [this, text] {
        if (!inputTargetField->GetText().empty()) return;  // keeps what the player has typed meanwhile
        inputTargetField->SetText(text);
        // Also restores InputStr and the label, which ClearInput has emptied.
        OnEndValueChange(text);
    };
    Send(ChatContentType::ChatNormal, BlockWordsManager::Instance()->ConvertToFilterWords(text), {this, giveBack});
    ClearInput();
}

// Sends a line. In the world channel, the page that contains it is then fetched; in the alliance the line is pushed.
// Identical requests aren't suppressed, because the player may send the same text twice in a row.
void ChatMenuLogic::Send(ChatContentType::Id kind, std::string chars, Delegate<void()> refused) {
    // Taken before sending, so that a fetch of lines newer than this includes the player's own. It
    // is 0 if no lines are shown.
    const int64_t newest = ChatDatas.empty() ? 0 : ChatDatas.back()->Time();
    const auto content = MakeRef(Msg::ChatContent{static_cast<int>(kind), std::move(chars)});
    const auto fetchOwn = [this, channel = mIndex, newest] {
        if (channel == mIndex && IsWorld()) GetNewData(newest);
    };
    const auto giveUp = [this, channel = mIndex, refused] {
        // After a change of channel, the phase and the input belong to the other channel, so a
        // late refusal must not touch them.
        if (channel != mIndex) return;
        Enter(Phase::Reading);
        refused();
    };
    // Set before the request goes out, so that an early refusal isn't overwritten by Writing. If
    // no answer comes, IsIn lets the phase lapse after 6 seconds.
    Enter(Phase::Writing);
    const auto answered = IfAgreed({this, fetchOwn}, {this, giveUp});
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::SendChat, Msg::SendChat{mIndex, content},
                                                            answered, /*isBlock=*/true);
}

// Also runs when the channel changes, so a draft isn't carried over to the other channel.
void ChatMenuLogic::ClearInput() {
    EmojiObj->SetActive(false);
    inputTargetField->SetText("");
    InputText->SetText("");
    InputStr.clear();
}

// ---- Emoji

void ChatMenuLogic::OpenEmojiUi() {
    EmojiObj->SetActive(true);
    // The exchange returns the old value, so the picker is filled and its handler registered only
    // on the first opening.
    if (!std::exchange(isInit, true)) {
        Values emojis;
        for (const auto& [id, emoji] : EmojiManager::Instance()->GetAllDataDict()) emojis.push_back(emoji);
        EmojiScrollRect->RegisterHandler({this, &ChatMenuLogic::OnClickEmoji});
        EmojiScrollRect->SetItemData(emojis);
    }
    EmojiScrollRect->RefillCells();
    // Click areas are collected anew on each opening, after the refill, so that they match the
    // cells now in the picker.
    MaskManager->ClearAllClickArea();
    for (SceneObject* cell : EmojiScrollRect->Content()->Owner().Children()) MaskManager->AddClickArea(cell->Rect());
}

void ChatMenuLogic::OnClickEmojiBack() {
    // A tap that hits an emoji's area sends that emoji; a tap elsewhere just closes the picker.
    if (const auto area = MaskManager->OnClickScreen(Input::Current().PointerPosition()))
        if (const auto cell = area->GetComponent<BaseItemData>()) OnClickEmoji(cell);
    EmojiObj->SetActive(false);
}

void ChatMenuLogic::OnClickEmoji(Handle<BaseItemData> cell) {
    if (IsWorld() && Model<ChatModel>()->IsInChatCd()) return;
    // The content is the emoji's id as text, for example "7" for id 7, which ChatInfo hands to
    // BigEmoji.
    Send(ChatContentType::BigEmojis, std::to_string(Cast<EmojiCell>(cell)->GetEmoji()->GetId()));
    EmojiObj->SetActive(false);
}

// ---- The menu of a line

void ChatMenuLogic::OnClickItem(const Value& item) {
    const auto cell = item.As<Handle<ChatInfoItem>>();
    curData = cell->Line();
    if (!TouchTips) TouchTips = ChatTouchTips::Create(Owner());
    TouchTips->ShowHud(*curData, {this, &ChatMenuLogic::OnClick});
    TouchTips->OfferHelplines(curData->ContentStr());
    EmojiObj->SetActive(false);
    tapped_ = cell;
    CallAfter(0, &ChatMenuLogic::PlaceMenu);
}

// Places the menu beside the tapped line. Called in the next frame, when the keyboard has closed and the line is at its
// final position.
void ChatMenuLogic::PlaceMenu() {
    if (!tapped_) return;
    const SceneObject& menu = TouchTips->Owner();
    const Vector3 topOfInput = inputTargetField->Owner().Rect()->WorldCorners()[1];
    // Both positions are converted to the menu's local space, since the line and the input field
    // lie elsewhere in the scene.
    TouchTips->SetPos(menu.PointToLocal(tapped_->ShownHalf().MsgText->Owner().Position()),
                      menu.PointToLocal(topOfInput).y);
}

void ChatMenuLogic::OnClick(int id) {
    switch (id) {
        case ChatTouchTips::Copy: ChatCopy(); break;
        case ChatTouchTips::Translate: ChatTranslate(); break;
        case ChatTouchTips::Block: AddShieldMsg(); break;
        case ChatTouchTips::ShowSource: ChaViewOrigion(); break;
        default: break;
    }
    TouchTips->HideHud();
}

// Copies the original text, even while the translation is shown.
void ChatMenuLogic::ChatCopy() { PluginManager::ClipboardCopy(curData->ContentStr()); }

void ChatMenuLogic::ChatTranslate() {
    // The cell is searched by line, because scrolling may have given the tapped cell another one.
    // If no cell shows the line, nothing happens.
    if (const auto cell = FindCellOf<ChatInfoItem>(curData, Scroll)) cell->ChatTranslate();
}

void ChatMenuLogic::ChaViewOrigion() {
    if (const auto cell = FindCellOf<ChatInfoItem>(curData, Scroll)) cell->ChatOrigion();
}

void ChatMenuLogic::AddShieldMsg() {
    const Msg::ChatSender& sender = curData->Sender();
    Model<ChatModel>()->AddBlackList(MakeRef(Msg::PlayerBaseInfo{.uid = sender.Uid, .name = sender.Name}));
}
