#include "social/chat/window/ChatMenuLogic.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "engine/controls/InputField.h"
#include "engine/controls/Scrollbar.h"
#include "engine/input/Input.h"
#include "net/ModelManager.h"
#include "platform/TranslateManager.h"
#include "social/NewestLine.h"
#include "social/chat/ChatModel.h"
#include "social/chat/window/ChatInfoItem.h"
#include "social/chat/window/ChatTouchTips.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIMaskManager.h"

BIND(ChatMenuLogic, Scrolls, Toggles, NewTips, NoAllianceObj, EmojiObj, NewNum, InputText, inputTargetField,
     EmojiScrollRect, MaskManager, ChangeChatTypeStellarToggle, ChangeChatTypeAllianceToggle, OnClickNewTips,
     OnViewMove, SendChat, OnEndValueChange, OpenEmojiUi, OnClickEmojiBack)

using enum ChatViewState;

namespace {

// In pixels. If the finger is lifted more than this above the point where it went down, the player wants newer lines,
// so no older ones are loaded.
constexpr float kShortestPull = 10;
constexpr float kAtEnd = 0.001f;  // scroll positions up to this value count as the oldest line

void SortPage(std::vector<Ref<Msg::ChatMsg>>& page, bool isNewestFirst) {
    std::ranges::stable_sort(page, {}, [&](const auto& line) { return isNewestFirst ? -line->time : line->time; });
}

}  // namespace

void ChatMenuLogic::InitUIData(const Values& parameters) {
    constexpr int64_t kSeedLasts = 600;
    if (TouchTips) TouchTips->HideHud();
    AddEventHandler(EventName::OnClickChatItem, &ChatMenuLogic::OnClickItem);
    AddEventHandler(EventName::OnRefreshChat, &ChatMenuLogic::RefreshNewChat);
    Model<AllianceModel>()->RegisterDataNotify({this, &ChatMenuLogic::FollowMembership});
    mIndex = parameters.at(0).As<int>();
    for (const auto& list : Scrolls) list->Owner().SetActive(false);
    Toggle& tab = *Toggles.at(mIndex);
    tab.IsOn() ? tab.RaiseChange(true) : tab.SetOn(true);
    const auto& translator = TranslateManager::Instance();
    if (OvrenUtils::GetCurrentSeverTime() - translator->lastTkkTime > kSeedLasts) StartRoutine(translator->InitTkk());
}

void ChatMenuLogic::OnResume() {
    BaseUI::OnResume();
    if (!IsWorld() && NoAllianceObj->IsActive() && Model<AllianceModel>()->IsInAlliance())
        ChangeChatTypeAllianceToggle(true);
}

void ChatMenuLogic::OnExit() {
    BaseUI::OnExit();
    Model<ChatModel>()->SetCurrentChatChannel(Channel());
}

// ---- Channels

void ChatMenuLogic::ChangeChatTypeStellarToggle(bool isOn) {
    Toggles[0]->SetInteractable(!isOn);
    if (!isOn) return CancelCall(&ChatMenuLogic::CheckNew);
    CheckNewChat();
    HideNewTips();
    RefreshLoopScroll(0);
}

void ChatMenuLogic::ChangeChatTypeAllianceToggle(bool isOn) {
    Toggles[1]->SetInteractable(!isOn);
    if (!isOn) return;
    RefreshLoopScroll(1);
    HideNewTips();
}

void ChatMenuLogic::RefreshLoopScroll(int index) {
    mIndex = index;
    ClearInput();
    StopAllRoutines();
    pushed_.reset();
    Enter(Phase::Settling);
    Scroll = Scrolls.at(index);
    for (const auto& list : Scrolls) list->Owner().SetActive(list == Scroll);
    RefreshTalk();
}

void ChatMenuLogic::RefreshTalk() {
    const bool isAlone = !IsWorld() && !Model<AllianceModel>()->IsInAlliance();
    NoAllianceObj->SetActive(isAlone);
    if (isAlone) return Scroll->ClearCells();
    InitChatDatas(0);
    SetListView(ListInit);
}

// Refreshes the alliance channel if the player has joined or left an alliance while it is open.
void ChatMenuLogic::FollowMembership() {
    if (!IsWorld() && NoAllianceObj->IsActive() == Model<AllianceModel>()->IsInAlliance()) RefreshTalk();
}

void ChatMenuLogic::InitChatDatas(int addCount) {
    const auto model = Model<ChatModel>();
    if (!IsWorld())
        _chatDatasAlliance =
            model->GetChatDataByCount(Channel(), addCount + minCount + static_cast<int>(_chatDatasAlliance.size()));
    else if (!_chatDatasStellar)
        _chatDatasStellar = model->GetChatDataByCount(Channel(), addCount + minCount);
}

// Returns the lines of the current channel. Also copies them to the model, where the cells find their lines.
const ChatLines& ChatMenuLogic::CurTypeDatas() {
    Model<ChatModel>()->SetCurDatas(IsWorld() ? *_chatDatasStellar : _chatDatasAlliance);
    return Model<ChatModel>()->GetChatData();
}

// ---- The view

void ChatMenuLogic::Enter(Phase phase) {
    phase_ = phase;
    phaseSince_ = Clock::RealTime();
}

// Returns whether the view is in this phase. After some seconds every phase counts as Reading, in case an expected line
// doesn't arrive.
bool ChatMenuLogic::IsIn(Phase phase) const {
    constexpr double kPatience = 6;  // seconds after which any phase counts as Reading
    return phase == (Clock::RealTime() - phaseSince_ < kPatience ? phase_ : Phase::Reading);
}

void ChatMenuLogic::SetListView(ChatViewState state) {
    if (IsHeldBack(state)) return;
    ChatDatas = CurTypeDatas();
    if (state == ListInit) return ShowFirstFill();
    if (state == ListViewNew || state == ListViewSelf) return ShowNewest();
    BindLines();
}

// Fills the list with the current lines. Visible lines keep their place, even if lines before them were added or
// removed.
void ChatMenuLogic::BindLines() {
    const Values& before = Scroll->GetCurDataList();
    const bool areFewer = ChatDatas.size() < before.size();
    const int first = Scroll->ItemTypeStart();
    const auto kept = first < Scroll->totalCount ? std::ranges::find(ChatDatas, before.at(first).As<Ref<ChatData>>())
                                                 : ChatDatas.end();
    Scroll->SetItemData(ChatDatas);
    if (kept == ChatDatas.end()) return Scroll->RefillCellsFromEnd();
    const int shift = static_cast<int>(kept - ChatDatas.begin()) - first;
    shift == 0 && !areFewer ? Scroll->RefillCellsAddNew() : Scroll->RefreshCellForNewCount(shift);
}

void ChatMenuLogic::ShowFirstFill() {
    const Values& shown = Scroll->GetCurDataList();
    if (Scroll->totalCount > 0 && !ChatDatas.empty() && shown.back().As<Ref<ChatData>>() == ChatDatas.back() &&
        shown.size() == ChatDatas.size())
        return Enter(Phase::Reading);
    Scroll->SetItemData(ChatDatas);
    Scroll->RefillCellsFromEnd();
    StartRoutine(RefrehZero());
    EmojiObj->SetActive(false);
}

void ChatMenuLogic::ShowNewest() {
    BindLines();
    Scroll->SetVerticalNormalizedPosition(1);
    Enter(Phase::Settling);
    StartRoutine(RefrehZero());
}

Routine ChatMenuLogic::RefrehZero() {
    co_await KeepAtNewest(Scroll);
    if (IsIn(Phase::Settling)) Enter(Phase::Reading);
}

bool ChatMenuLogic::CanScroll() const { return Scroll->VerticalScrollbar()->Owner().IsActive(); }

float ChatMenuLogic::RowsBelowView() const {
    return CanScroll()
               ? std::max(0.0f, 1 - Scroll->verticalNormalizedPosition()) * static_cast<float>(Scroll->totalCount)
               : 0;
}

void ChatMenuLogic::ShowNewTips(const NewChatData& data) {
    constexpr float kFarFromNewest = 5;  // if more rows are below the view, new lines don't scroll the list
    if (data.ViewState != ListViewNew) return SetListView(data.ViewState);
    NewNums += data.NewCount;
    if (NewNums < 1) return;
    if (RowsBelowView() <= kFarFromNewest && !IsHandBusy()) {
        // If the notice about new lines is hidden, the view shows the newest line, so no line is unseen.
        if (!NewTips->IsActive()) NewNums = 0;
        return SetListView(ListViewNew);
    }
    SetListView(ListRefresh);
    NewNum->SetText(Word("UI.ReceiveNewMessage", {NewNums}));
    NewTips->SetActive(true);
}

void ChatMenuLogic::HideNewTips() {
    if (NewTips->IsActive()) NewNums = 0;
    NewTips->SetActive(false);
}

void ChatMenuLogic::HideNewTips(int newNum) {
    if (!NewTips->IsActive()) return;
    NewNums = newNum;
    if (newNum < 1) OnClickNewTips();
    NewNum->SetText(Word("UI.ReceiveNewMessage", {NewNums}));
}

void ChatMenuLogic::OnClickNewTips() {
    HideNewTips();
    SetListView(ListViewSelf);
}

void ChatMenuLogic::OnViewMove(Vector2 position) {
    if (Scroll) OnScrollBarMove(position.y);
}

// Updates the number of unseen lines, which falls as the player scrolls down or pulls beyond the newest line.
void ChatMenuLogic::OnScrollBarMove(float) {
    const float rows = RowsBelowView();
    if (rows <= static_cast<float>(NewNums)) HideNewTips(static_cast<int>(rows));
}

// ---- Newer lines

void ChatMenuLogic::RefreshNewChat(const Value& news) {
    // Removed lines also leave a hidden list, which isn't filled again when the player comes back to it.
    if (news.Is<Ref<NewChatData>>() && news.As<Ref<NewChatData>>()->channelType == ChatChannelType::ChatTypeStellar)
        RemoveWorldLines(news.As<Ref<NewChatData>>()->removed);
    if (!Owner().IsActiveInScene()) return;
    // If the event brings no lines, the player may have joined or left an alliance.
    if (!news.Is<Ref<NewChatData>>()) return FollowMembership();
    const auto data = news.As<Ref<NewChatData>>();
    if (data->channelType != Channel()) return;
    if (IsWorld())
        AddChatDatas(*data);
    else
        GatherPush(*data);
}

void ChatMenuLogic::RemoveWorldLines(const RemovedLines& removed) {
    if (removed.sender == 0) return;
    const auto isRemoved = [&](const Ref<Msg::ChatMsg>& line) { return removed.Contains(*line); };
    if (_chatDatasStellar)
        std::erase_if(*_chatDatasStellar, [&](const Ref<ChatData>& line) { return isRemoved(line->ChatMsgInfo); });
    std::erase_if(_chatDatasOld, isRemoved);
    std::erase_if(_chatDatasNew, isRemoved);
}

// Collects the lines that are pushed during a frame, so that the list is filled only once.
void ChatMenuLogic::GatherPush(const NewChatData& data) {
    if (!pushed_) {
        pushed_ = data;
        return;
    }
    pushed_->NewCount += data.NewCount;
    if (data.ViewState == ListViewSelf) pushed_->ViewState = ListViewSelf;
}

void ChatMenuLogic::AddChatDatas(NewChatData& data) {
    if (IsHeldBack(data.ViewState)) return;
    if (IsWorld())
        AddWorldPage(data);
    else
        InitChatDatas(data.NewCount);
    ShowNewTips(data);
}

void ChatMenuLogic::AddWorldPage(NewChatData& data) {
    const bool isOld = data.ViewState == ListViewOld;
    ChatLines& lines = *_chatDatasStellar;
    if (const int surplus = static_cast<int>(lines.size()) - curMax * (isOld ? 3 : 1); surplus > 0)
        lines.erase(lines.begin(), lines.begin() + surplus);
    Page page = std::exchange(data.NewDatas, {});
    SortPage(page, isOld);
    const auto rest = page.begin() + std::min<int>(minCount, std::ssize(page));
    const size_t before = lines.size();
    data.NewCount = AddWorldLines({page.begin(), rest});
    // If the only new line is the player's own, the server has accepted it while the other channel was open. The list
    // then scrolls to it.
    if (data.ViewState == ListViewNew && data.NewCount == 0 && lines.size() > before) data.ViewState = ListViewSelf;
    Page& queue = isOld ? _chatDatasOld : _chatDatasNew;
    queue.insert(queue.end(), rest, page.end());
}

int ChatMenuLogic::AddWorldLines(std::span<const Ref<Msg::ChatMsg>> lines) {
    int ofOthers = 0;
    for (const auto& line : lines) {
        // A page that arrived before the player blocked somebody may still contain the blocked player's lines.
        if (ChatModel::CheckSameChat(*_chatDatasStellar, *line) || Model<ChatModel>()->IsInBlack(line->sender->Uid))
            continue;
        ofOthers += !_chatDatasStellar->emplace_back(MakeRef<ChatData>(ChatChannelType::ChatTypeStellar, line))->IsMine;
    }
    ChatModel::SortByTime(*_chatDatasStellar);
    return ofOthers;
}

// Adds some of the waiting new lines to the world channel. Called in each frame, because adding a long page at once
// would take too long.
void ChatMenuLogic::IsHadLocalData() {
    constexpr int kStep = 20;
    if (!IsWorld() || IsIn(Phase::Writing) || _chatDatasNew.empty()) return;
    SortPage(_chatDatasNew, /*isNewestFirst=*/false);
    const auto rest = _chatDatasNew.begin() + std::min<int>(kStep, std::ssize(_chatDatasNew));
    const size_t before = _chatDatasStellar->size();
    const int ofOthers = AddWorldLines({_chatDatasNew.begin(), rest});
    _chatDatasNew.erase(_chatDatasNew.begin(), rest);
    if (_chatDatasStellar->size() == before) return;
    ShowNewTips({ofOthers > 0 ? ListViewNew : ListViewSelf, Channel(), ofOthers});
}

void ChatMenuLogic::CheckNewChat() {
    if (!IsCallPending(&ChatMenuLogic::CheckNew)) CallEvery(1.0, &ChatMenuLogic::CheckNew, /*first=*/2.0);
}

void ChatMenuLogic::CheckNew() {
    if (IsIn(Phase::Reading) && !IsHandBusy()) GetNewData(-1);
}

void ChatMenuLogic::GetNewData(int64_t mineCurTime) {
    if (mineCurTime != -1) return Model<ChatModel>()->AskChat(mineCurTime, ChatModel::Direction::New, /*isMine=*/true);
    _chatDatasNew.clear();
    ChatDatas = CurTypeDatas();
    Model<ChatModel>()->AskChat(ChatDatas.empty() ? 0 : ChatDatas.back()->Time(), ChatModel::Direction::New,
                                /*isMine=*/false);
}

// ---- Earlier lines

void ChatMenuLogic::OnFrame() {
    ShowInput();
    IsHadLocalData();
    if (pushed_ && !IsHeldBack(pushed_->ViewState)) {
        NewChatData news = *std::exchange(pushed_, {});
        AddChatDatas(news);
    }
    const std::optional<float> pull = EndOfPull();
    if (pull && *pull < kShortestPull && IsIn(Phase::Reading) && !NoAllianceObj->IsActive() &&
        Scroll->verticalNormalizedPosition() <= kAtEnd)
        CheckOld(OvrenUtils::GetCurrentSeverTime());
}

std::optional<float> ChatMenuLogic::EndOfPull() {
    if (Input::Current().Touches().empty()) return {};
    const Touch& touch = Input::Current().Touches().front();
    return touch.IsDown() ? std::nullopt : std::optional(touch.position.y - touch.pressPosition.y);
}

void ChatMenuLogic::CheckOld(int64_t num) {
    if (IsWorld() && !_chatDatasOld.empty()) {
        SortPage(_chatDatasOld, /*isNewestFirst=*/true);
        const auto rest = _chatDatasOld.begin() + std::min<int>(minCount, std::ssize(_chatDatasOld));
        AddWorldLines({_chatDatasOld.begin(), rest});
        _chatDatasOld.erase(_chatDatasOld.begin(), rest);
        SetListView(ListViewOld);
        timeOld = num;
        return;
    }
    if (num - timeOld < 1 || std::ssize(CurTypeDatas()) >= curMax) return;
    if (!IsWorld()) {
        InitChatDatas(0);
        return SetListView(ListViewOld);
    }
    if (num - timeOld <= 2) return;
    timeOld = num;
    ChatDatas = CurTypeDatas();
    Model<ChatModel>()->AskChat(ChatDatas.empty() ? num * ChatData::kSecond : ChatDatas.front()->Time(),
                                ChatModel::Direction::Old, /*isMine=*/false);
}
