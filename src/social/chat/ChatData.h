#pragma once
#include "rules/ChatType.h"

// The reason for refreshing the list of chat lines.
enum class ChatViewState : int32_t {
    ListInit = 0,
    ListRefresh = 1,   // the lines have changed, but the view keeps its position
    ListViewNew = 2,   // other players have written lines
    ListViewSelf = 3,  // the player has written a line
    ListViewOld = 4,   // older lines have been loaded
};

// A line of the chat. Its time, in nanoseconds, identifies it within its channel.
struct ChatData {
    static constexpr int64_t kSecond = 1'000'000'000;

    ChatData(ChatChannelType::Id chanel, Ref<Msg::ChatMsg> msg);

    int64_t Time() const { return ChatMsgInfo->time; }
    const Msg::ChatSender& Sender() const { return *ChatMsgInfo->sender; }
    const Msg::ChatContent& Content() const { return *ChatMsgInfo->content; }
    // Returns the kind of the line's card; ChatNormal if the message lacks the data for that card.
    ChatContentType::Id Kind() const;
    bool IsFromSystem() const;

    std::string ContentStr() const;
    // Returns the sender's name, with the tag of the sender's alliance in the world channel and with the sender's rank
    // in the alliance's channel.
    std::string SenderName() const;
    int SenderPos() const;  // returns the index of the badge for the sender's alliance rank; below 0 means no badge
    std::string GetChatTime() const;
    // Returns the line's time as a text; empty if the previous line, written at `LastTime`, is at most a minute older.
    std::string IsShowTime(int64_t LastTime) const;

    ChatChannelType::Id ChannelTypeOfChatChannel;
    Ref<Msg::ChatMsg> ChatMsgInfo;
    bool IsMine = false;
    bool IsTransLate = false;
    std::string TranslateContent;
};

using ChatLines = std::vector<Ref<ChatData>>;

// Lines that are no longer shown: what a player wrote up to a server time in nanoseconds.
struct RemovedLines {
    int64_t sender = 0, until = INT64_MAX;

    bool Contains(const Msg::ChatMsg& line) const {
        return line.sender->Uid == sender && line.time <= until;
    }
};

// The optional parameter of EventName::OnRefreshChat: which chat lines have arrived or disappeared, and whether the
// chat window should scroll to them.
struct NewChatData {
    ChatViewState ViewState = ChatViewState::ListRefresh;
    ChatChannelType::Id channelType = ChatChannelType::ChatTypeStellar;
    int NewCount = 0;                         // number of new lines from other players
    std::vector<Ref<Msg::ChatMsg>> NewDatas;  // the lines of the world channel that have arrived from the server
    RemovedLines removed = {};
};
