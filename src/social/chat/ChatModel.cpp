#include "social/chat/ChatModel.h"

#include "net/AskServer.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"

void ChatModel::AddFriendList(const Player& player) {
    AskServer(RouteName::AddFriend, Msg::AddFriend{.uid = player->uid},
              {this, [this, player] {
                   whitePlayerDictionary.Set(player->uid, player);
                   UIManager::ShowNoticeByLangueKey("Balloon.AddContacts", {player->name});
               }});
}

void ChatModel::RemoveFriendList(const Player& player) {
    AskServer(RouteName::DeleteFriend, Msg::DeleteFriend{.uid = player->uid},
              {this, [this, player] {
                   whitePlayerDictionary.Remove(player->uid);
                   UIManager::ShowNoticeByLangueKey("Balloon.DelContacts", {player->name});
               }});
}

void ChatModel::AddBlackList(const Player& player) {
    AskServer(RouteName::AddChatBlack, Msg::AddChatBlack{.uid = player->uid},
              {this, [this, player] {
                   blackList.insert(player->uid);
                   UIManager::ShowNoticeByLangueKey("Balloon.AddBlacklist", {player->name});
               }});
}

void ChatModel::RemoveBlackList(const Player& player) {
    AskServer(RouteName::DeleteBlack, Msg::DeleteBlack{.uid = player->uid},
              {this, [this, player] {
                   blackList.erase(player->uid);
                   UIManager::ShowNoticeByLangueKey("Balloon.DelBlacklist", {player->name});
               }});
}

void ChatModel::GetChatBlackList(Delegate<void(const Ref<Msg::ChatBlackList>&)> action) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::GetChatBalckList, Msg::GetChatBalckList{},
        [action](const Ref<Msg::ChatBlackList>& list) { action(list); }, /*isBlock=*/true);
}

void ChatModel::DeleteBlackList(const Ref<Msg::ChatSender>& player, Delegate<void()> action) {
    AskServer(RouteName::DelChatBlack, Msg::DelChatBlack{.uid = player->Uid}, {this, [this, player, action] {
                                                                                   blackList.erase(player->Uid);
                                                                                   action();
                                                                               }});
}
