#include "social/chat/ChatModel.h"

#include "alliance/members/AllianceModel.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/windows/UIManager.h"

static void AnnounceChat(NewChatData news) {
    OvrenEventManager::SendMessage(EventName::OnRefreshChat, MakeRef<NewChatData>(std::move(news)));
}

void ChatModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&ChatModel::ReceiveChatMsgMessage); }

// ---- Lines

void ChatModel::ReceiveChatMsgMessage(const Msg::ChatMsgs& message) {
    if (message.Msgs.empty()) return;
    const auto channel = static_cast<ChatChannelType::Id>(message.Channel);
    if (channel == ChatChannelType::ChatTypeAlliance) {
        SetNewData(message.Msgs);
    } else {
        for (const auto& line : message.Msgs)
            if (line->content)
                SetGameChatsData(channel, line);
            else
                RemoveLines(channel, {line->sender->Uid, line->time});
        SortChannel(channel);
    }
    OvrenEventManager::SendMessage(EventName::OnRefreshChat);
}

void ChatModel::SetNewData(const std::vector<Ref<Msg::ChatMsg>>& lines) {
    constexpr auto kChannel = ChatChannelType::ChatTypeAlliance;
    const bool isFirst = !gameChats.contains(kChannel);
    int own = 0, others = 0;
    for (const auto& line : lines)
        if (!line->content)
            RemoveLines(kChannel, {line->sender->Uid, line->time});
        else if (SetGameChatsData(kChannel, line))
            ++(gameChats[kChannel].back()->IsMine ? own : others);
    SortChannel(kChannel);
    // After a login, and after joining an alliance, allies greet the player. So the main screen shows their chat.
    if (isFirst && own + others > 0) SetCurrentChatChannel(kChannel);
    // The history comes as several lines at once, and is no news.
    if (others == 1 && lines.size() == 1) AudioManager::PlayNews("somebody_writes");
    if (own > 0)
        AnnounceChat({ChatViewState::ListViewSelf, kChannel});
    else if (others > 0)
        AnnounceChat({ChatViewState::ListViewNew, kChannel, others});
}

bool ChatModel::SetGameChatsData(ChatChannelType::Id Channel, const Ref<Msg::ChatMsg>& data) {
    if (!data) return false;
    ChatLines& lines = gameChats[Channel];
    if (CheckSameChat(lines, *data)) return false;
    if (lines.size() > MaxChatCount) lines.erase(lines.begin(), lines.end() - MaxChatCount);
    lines.push_back(MakeRef<ChatData>(Channel, data));
    return true;
}

bool ChatModel::CheckSameChat(const ChatLines& lists, const Msg::ChatMsg& data) {
    return std::ranges::any_of(lists, [&](const Ref<ChatData>& line) { return line->Time() == data.time; });
}

void ChatModel::SortByTime(ChatLines& lines) {
    const auto time = [](const Ref<ChatData>& line) { return line->Time(); };
    if (!std::ranges::is_sorted(lines, {}, time)) std::ranges::stable_sort(lines, {}, time);
}

void ChatModel::SortChannel(ChatChannelType::Id channel) {
    if (gameChats.contains(channel)) SortByTime(gameChats[channel]);
}

void ChatModel::AskChat(int64_t starTime, Direction type, bool isMine) {
    // The window asks for new lines every second, so a request without a connection can be dropped. A request for older
    // lines comes only once, so it waits for the connection.
    if (type == Direction::New && !OvrenNetworkManager::Instance()->IsNetWork()) return;
    const auto take = [this, type, isMine](const Ref<Msg::ResWorldChatMsgs>& page) {
        constexpr auto kChannel = ChatChannelType::ChatTypeStellar;
        if (page->Msgs.empty()) return;
        if (type == Direction::Old) return AnnounceChat({ChatViewState::ListViewOld, kChannel, 0, page->Msgs});
        for (const auto& line : page->Msgs) SetGameChatsData(kChannel, line);
        AnnounceChat({isMine ? ChatViewState::ListViewSelf : ChatViewState::ListViewNew, kChannel, 0, page->Msgs});
    };
    FetchFromServer<Msg::ResWorldChatMsgs>(Msg::ReqWorldChatMsgs{.startTime = starTime, .reqType = type}, {this, take},
                                           /*isBlock=*/false);
}

ChatLines ChatModel::GetChatDataByCount(ChatChannelType::Id chType, int count) const {
    const auto found = gameChats.find(chType);
    if (found == gameChats.end()) return {};
    const ChatLines& lines = found->second;
    return count < 1 || count > std::ssize(lines) ? lines : ChatLines(lines.end() - count, lines.end());
}

void ChatModel::ClearGameChatsByType(ChatChannelType::Id channelType) {
    gameChats.erase(channelType);
    OvrenEventManager::SendMessage(EventName::OnRefreshChat);
}

void ChatModel::RemoveLines(ChatChannelType::Id channel, const RemovedLines& removed) {
    if (const auto found = gameChats.find(channel); found != gameChats.end())
        std::erase_if(found->second,
                      [&](const Ref<ChatData>& line) { return removed.Contains(*line->ChatMsgInfo); });
    AnnounceChat({ChatViewState::ListRefresh, channel, 0, {}, removed});
}

void ChatModel::InitChatData(ChatChannelType::Id channelType, int count) {
    _chatDatas = GetChatDataByCount(channelType, count);
}
void ChatModel::SetCurDatas(const ChatLines& curDatas) { _chatDatas = curDatas; }
void ChatModel::SetCurrentChatChannel(ChatChannelType::Id channel) { channelType = channel; }

Ref<ChatData> ChatModel::GetChatData(int index) const {
    return index >= 0 && index < std::ssize(_chatDatas) ? _chatDatas[index] : nullptr;
}

// ---- Writing

void ChatModel::SendChat(ChatChannelType::Id channel, const Ref<Msg::ChatContent>& content, Delegate<void()> action) {
    if (channel == ChatChannelType::ChatTypeAlliance && !Model<AllianceModel>()->IsInAlliance())
        return UIManager::ShowNoticeByLangueKey("AllianceTips1");
    SendOrder(Msg::SendChat{static_cast<int>(channel), content}, std::move(action));
}

void ChatModel::Share(ChatChannelType::Id channel, const Msg::ChatContent& content) {
    SendChat(channel, MakeRef<Msg::ChatContent>(content), [] { UIManager::ShowNoticeByLangueKey("UI.ShareSuccess"); });
}

bool ChatModel::IsInChatCd() {
    const int64_t left = GetSendChatCd() - (OvrenUtils::GetCurrentSeverTime() - cdLastTime);
    if (left <= 0) {
        SetLastChatTime();
        return false;
    }
    UIManager::ShowNoticeByLangueKey("Tips.ChatInterval", {OvrenUtils::GetHoursString(static_cast<int>(left))});
    return true;
}

void ChatModel::SetLastChatTime() { cdLastTime = OvrenUtils::GetCurrentSeverTime(); }
int ChatModel::GetSendChatCd() { return ServerConfigManager::Instance()->GetWorldChatCd(); }
