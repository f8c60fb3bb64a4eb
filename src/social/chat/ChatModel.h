#pragma once
#include <set>

#include "net/BaseModel.h"

// Whom the player knows, and whom he does not want to hear from.
class ChatModel : public BaseModel {
public:
    using Player = Ref<Msg::PlayerBaseInfo>;

    bool IsInWhite(int64_t uid) const { return whitePlayerDictionary.Contains(uid); }  // among his contacts
    bool IsInBlack(int64_t uid) const { return blackList.contains(uid); }

    // The player is told when it is done.
    void AddFriendList(const Player& player);
    void RemoveFriendList(const Player& player);
    void AddBlackList(const Player& player);
    void RemoveBlackList(const Player& player);

    // The list as the server keeps it, for screens that show it.
    static void GetChatBlackList(Delegate<void(const Ref<Msg::ChatBlackList>&)> action);
    void DeleteBlackList(const Ref<Msg::ChatSender>& player, Delegate<void()> action);

    void InitAddServerMsgHandler() override {}

private:
    OrderedMap<int64_t, Player> whitePlayerDictionary;
    std::set<int64_t> blackList;
};
