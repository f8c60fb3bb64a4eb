#include "social/chat/ChatInfoViewLogic.h"

#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"
#include "social/chat/ChatModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"
#include "ui/widgets/NestedScrollRect.h"
#include "ui/widgets/SliderControl.h"
#include "ui/windows/UIManager.h"

BIND(ChatInfoViewLogic, MsgTexts, SliderCtrl, OpenChatWindow)
BIND(ChatInfoViewItem, MsgText)

static constexpr double kReadingTime = 15;  // seconds for which new lines stay visible

// Aligns a text with the right edge of its page, for right-to-left languages.
static void BeginAtRight(Text& text) {
    UIRect& rect = *text.Owner().Rect();
    rect.SetPlacement({1, 0}, {1, 1}, {-rect.Width(), 0}, Vector2(0), {1, 0.5f});
    text.SetAlignment(Alignment::MiddleRight);
}

void ChatInfoViewLogic::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::OnRefreshChat, this, &ChatInfoViewLogic::RefreshTalk);
    for (const auto& text : MsgTexts) {
        text->SetText("");
        if (LocalizationMgr::IsRightToLeft()) BeginAtRight(*text);
    }
    // Lines that the player could already read before a battle or a journey don't appear again.
    shownLines_ = Model<ChatModel>()->GetChatMsg(Model<ChatModel>()->CurrentChannelType());
    HideLines();
    SliderCtrl->onSelect.Add({this, &ChatInfoViewLogic::RefreshLoopScroll});
    SliderCtrl->currentPage = [] { return static_cast<int>(Model<ChatModel>()->CurrentChannelType()); };
    for (const auto& page : Owner().GetComponentsInChildren<NestedScrollRect>(true)) {
        page->onTap.Add({this, &ChatInfoViewLogic::OpenChatWindow});
        page->onSwipe.Add({this, [this] {
                               ShowRectMask(true);
                               RefreshCellsStates();
                           }});
    }
}

void ChatInfoViewLogic::RefreshTalk() { isStale_ = true; }

void ChatInfoViewLogic::OnLateFrame() {
    // If the player has changed the channel in the chat window, shows that channel here, too.
    if (const int channel = SliderCtrl->currentPage(); channel != mIndex) SliderCtrl->TogglesChange(channel);
    if (!std::exchange(isStale_, false)) return;
    const auto textOf = [](int channel) {
        return Model<ChatModel>()->GetChatMsg(static_cast<ChatChannelType::Id>(channel));
    };
    const std::string lines = textOf(mIndex);
    MsgTexts[mIndex]->SetText(lines);
    // Before anybody has written, and some time after the last line, only the button to the chat is visible, and the
    // player can touch what is behind.
    const bool wasQuiet = std::exchange(isQuiet_, true);
    int lively = mIndex;  // the chosen channel if it has lines, otherwise one that has
    for (int channel = 0; channel < std::ssize(MsgTexts); ++channel) {
        if (textOf(channel).empty()) continue;
        isQuiet_ = false;
        if (textOf(lively).empty()) lively = channel;
    }
    if (wasQuiet) Model<ChatModel>()->SetCurrentChatChannel(static_cast<ChatChannelType::Id>(lively));
    if (std::exchange(shownLines_, lines) == lines && !isQuiet_) return;
    ShowLines(!isQuiet_);
    CancelCall(&ChatInfoViewLogic::HideLines);
    CallAfter(kReadingTime, &ChatInfoViewLogic::HideLines);
}

void ChatInfoViewLogic::ShowLines(bool isShown) {
    const auto strip = SliderCtrl->GetComponent<CanvasGroup>();
    strip->SetAlpha(isShown ? 1 : 0);
    strip->SetCatchesTouches(isShown);
}

void ChatInfoViewLogic::HideLines() { ShowLines(false); }

void ChatInfoViewLogic::RefreshLoopScroll(int index) {
    mIndex = std::clamp(index, 0, static_cast<int>(MsgTexts.size()) - 1);
    RefreshTalk();
    Model<ChatModel>()->SetCurrentChatChannel(static_cast<ChatChannelType::Id>(mIndex));
}

void ChatInfoViewLogic::OpenChatWindow() { UIManager::OpenMenuUI(UIName::UI_Chat, {mIndex}); }

void ChatInfoViewLogic::RefreshCellsStates(int index) {
    if (index < 0 || index >= std::ssize(MsgTexts)) return;
    for (int page = 0; const auto& text : MsgTexts) text->Owner().SetActive(page++ == index);
}

void ChatInfoViewLogic::RefreshCellsStates() {
    for (const auto& text : MsgTexts) text->Owner().SetActive(true);
}

void ChatInfoViewLogic::ShowRectMask(bool isShow) { SliderCtrl->ShowRectMask(isShow); }

void ChatInfoViewItem::ChangeData(int index, const Value&) {
    if (const auto line = Model<ChatModel>()->GetChatData(index))
        MsgText->SetText(
            fmt::format("{}:{}    {}", line->SenderName(), AsPlainMessage(line->Content().Chars), line->GetChatTime()));
}
