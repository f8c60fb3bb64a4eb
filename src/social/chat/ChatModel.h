#pragma once
#include "net/BaseModel.h"
#include "social/chat/ChatData.h"

// The chat lines received since the login, the player's contacts, and the players whom the player has blocked since the
// login.
class ChatModel : public BaseModel {
public:
    using Player = Ref<Msg::PlayerBaseInfo>;
    using Direction = Msg::ReqWorldChatMsgs::ReqWorldChatType;

    // ---- Lines. Changes raise EventName::OnRefreshChat.

    // Returns the newest lines of a channel. A count below 1 means all.
    ChatLines GetChatDataByCount(ChatChannelType::Id chType, int count) const;
    // Fetches a page of the world channel's lines before or after a time. `isMine` means that the player has just
    // written a line, so that the view scrolls to it.
    void AskChat(int64_t starTime, Direction type, bool isMine);
    void ReceiveChatMsgMessage(const Msg::ChatMsgs& message);
    // Stores a new line. Returns false if the line is already stored.
    bool SetGameChatsData(ChatChannelType::Id Channel, const Ref<Msg::ChatMsg>& data);
    static bool CheckSameChat(const ChatLines& lists, const Msg::ChatMsg& data);
    static void SortByTime(ChatLines& lines);
    void ClearGameChatsByType(ChatChannelType::Id channelType);
    // Removes these lines from the channel, also from the chat window.
    void RemoveLines(ChatChannelType::Id channel, const RemovedLines& removed);

    // `InitChatData` and `SetCurDatas` set the lines that the chat's cells show. `SetCurrentChatChannel` remembers the
    // channel that was shown last.
    void InitChatData(ChatChannelType::Id channelType, int count);
    void SetCurDatas(const ChatLines& curDatas);
    Ref<ChatData> GetChatData(int index) const;
    const ChatLines& GetChatData() const { return _chatDatas; }
    void SetCurrentChatChannel(ChatChannelType::Id channel);
    ChatChannelType::Id CurrentChannelType() const { return channelType; }

    // ---- Writing

    void SendChat(ChatChannelType::Id channel, const Ref<Msg::ChatContent>& content, Delegate<void()> action = {});
    // Sends a card or text to the channel, and shows a notice after the server has accepted it.
    void Share(ChatChannelType::Id channel, const Msg::ChatContent& content);
    // Returns whether the player must still wait before writing to the world channel; then a notice says how long.
    // Otherwise restarts the cooldown.
    bool IsInChatCd();
    void SetLastChatTime();
    static int GetSendChatCd();
    static int GetShareCd() { return 300; }  // seconds until the player may share the same report again

    // ---- Lines as short texts (ChatModelTexts.cpp)

    // Returns the channel's three newest lines as one text.
    std::string GetChatMsg(ChatChannelType::Id channelType) const;
    static std::string GetChatDataContent(const ChatData& chatData);
    static void GetRallyContent(const Msg::MsgContentAllianceRally& data2, std::string& title, std::string& content);
    static void GetRallyContent(const Msg::MsgContentPoint& nodeData, std::string& content);
    // Returns the text of a card about a gift; an empty text if the tables lack the gift.
    static std::string GetGiftContent(const ChatData& chatData);

    // ---- Other players (ChatModelContacts.cpp)

    // Returns whether the player with this uid is among the contacts.
    bool IsInWhite(int64_t uid) const { return whitePlayerDictionary.Contains(uid); }
    // Returns whether this player was blocked since the login. Earlier blocks aren't in `blackList`.
    bool IsInBlack(int64_t uid) const { return blackList.contains(uid); }
    void AddWhiteListInfo(int64_t uid, const std::string& names, int headId);
    void AddWhiteListInfo(const Player& info);

    // The functions from AddFriendList to RemoveBlackList send the change to the server. They show a notice after the
    // server has accepted it.
    void AddFriendList(const Player& player);
    void RemoveFriendList(const Player& player);
    void AddBlackList(const Player& player);
    void RemoveBlackList(const Player& player);

    // Fetches all blocked players from the server.
    static void GetChatBlackList(Delegate<void(const Ref<Msg::ChatBlackList>&)> action);
    void DeleteBlackList(const Ref<Msg::ChatSender>& player, Delegate<void()> action);

    // Lists of players to whom a mail can be sent.
    enum ContactsType { AllianceMembers = 0, Friends = 1 };
    static constexpr int64_t kWholeAlliance = -9999;  // stands for all alliance members, in place of a player's uid
    void InitContacts(int type);
    int GetContactsCount() const { return static_cast<int>(_contacts.size()); }
    Player GetContactsByIndex(int index) const;

    void InitAddServerMsgHandler() override;

private:
    // Maximum number of older lines that a channel keeps when a new one is added.
    static constexpr size_t MaxChatCount = 200;

    // Stores new lines of the alliance. A line without content means that all lines of its sender are deleted.
    void SetNewData(const std::vector<Ref<Msg::ChatMsg>>& lines);
    void SortChannel(ChatChannelType::Id channel);
    void AddAllianceContacts();

    std::map<ChatChannelType::Id, ChatLines> gameChats;
    ChatLines _chatDatas;
    ChatChannelType::Id channelType = ChatChannelType::ChatTypeStellar;
    int64_t cdLastTime = 0;

    OrderedMap<int64_t, Player> whitePlayerDictionary;
    std::set<int64_t> blackList;
    std::vector<Player> _contacts;
};
