#include "social/chat/ChatInfoViewLogic.h"

#include "core/OvrenEventManager.h"
#include "engine/text/Unicode.h"
#include "net/ModelManager.h"
#include "social/chat/ChatModel.h"
#include "ui/text/KeepEnd.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"
#include "ui/widgets/NestedScrollRect.h"
#include "ui/widgets/SliderControl.h"
#include "ui/windows/UIManager.h"

BIND(ChatInfoViewLogic, MsgTexts, SliderCtrl, OpenChatWindow)
BIND(ChatInfoViewItem, MsgText)

// A line that is too long loses its end, and not the name that it begins with.
static void BeginAtRight(Text& text) {
    UIRect& rect = *text.Owner().Rect();
    rect.SetPlacement({1, 0}, {1, 1}, {-rect.Width(), 0}, Vector2(0), {1, 0.5f});
    text.SetAlignment(Alignment::MiddleRight);
}

// As much of a message as one line has room for.
static std::string BeginningOf(const std::string& message, engine::TextSettings settings) {
    const std::u16string whole = engine::ToUtf16(message);
    const auto fitting = [&] {
        const engine::TextLayout layout(message, settings);
        return layout.Lines().size() > 1 ? static_cast<size_t>(layout.Lines()[1].first) : whole.size();
    };
    if (fitting() == whole.size()) return message;
    settings.extent.x -= 1.2f * static_cast<float>(settings.fontSize);  // for the points
    return KeepEnd(engine::ToUtf8(whole.substr(0, fitting())) + "…");
}

// One line for each message. Also one that runs the other way than the game's language loses its end there.
static std::string BeginningsOf(std::string_view messages, const Text& text) {
    auto settings = text.SettingsFor({text.Owner().Parent()->Rect()->Width(), 0});
    settings.bestFit = false;
    std::string lines;
    for (const auto message : std::views::split(messages, '\n'))
        lines += (lines.empty() ? "" : "\n") + BeginningOf({message.begin(), message.end()}, settings);
    return lines;
}

void ChatInfoViewLogic::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::OnRefreshChat, this, &ChatInfoViewLogic::RefreshTalk);
    for (const auto& text : MsgTexts) {
        text->SetText("");
        if (LocalizationMgr::IsRightToLeft()) BeginAtRight(*text);
    }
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
    if (const int channel = SliderCtrl->currentPage(); channel != mIndex)
        SliderCtrl->TogglesChange(channel);  // the window has chosen it
    if (!std::exchange(isStale_, false)) return;
    const auto& text = MsgTexts[mIndex];
    text->SetText(BeginningsOf(Model<ChatModel>()->GetChatMsg(static_cast<ChatChannelType::Id>(mIndex)), *text));
}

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
