/*
 * Keeps the player's contacts and blocked players in step with the server, and builds the list of
 * possible mail recipients. Contacts and blocks change only in the callbacks of the orders sent to
 * the server, so nothing changes locally before the server has answered. A block or unblock also
 * reaches into the stored chat lines or the mails, which depend on it. InitContacts has to run
 * before the recipients are read by index, because the list holds whatever its last call built.
 */
#include "social/chat/ChatModel.h"

#include "alliance/members/AllianceModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "social/mail/MailModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

void ChatModel::AddFriendList(const Player& player) {
    // The lambda holds its own Ref to the player, so the data is still there when the answer
    // arrives, even if the menu that sent the order has closed.
    const auto added = [this, player] {
        AddWhiteListInfo(player);
        UIManager::ShowNoticeByLangueKey("Balloon.AddContacts", {player->name});
    };
    SendOrder(Msg::AddFriend{.uid = player->uid}, {this, added});
}

void ChatModel::RemoveFriendList(const Player& player) {
    SendOrder(Msg::DeleteFriend{.uid = player->uid}, {this, [this, player] {
                                                          whitePlayerDictionary.Remove(player->uid);
                                                          UIManager::ShowNoticeByLangueKey("Balloon.DelContacts",
                                                                                           {player->name});
                                                      }});
}

void ChatModel::AddBlackList(const Player& player) {
    SendOrder(Msg::AddChatBlack{.uid = player->uid},
              {this, [this, player] {
                   blackList.insert(player->uid);
                   // Only the lines of these two channels are removed; lines stored for another
                   // channel stay.
                   for (const auto channel : {ChatChannelType::ChatTypeStellar, ChatChannelType::ChatTypeAlliance})
                       RemoveLines(channel, {player->uid});
                   Model<MailModel>()->HideLettersOf(player->uid);
                   UIManager::ShowNoticeByLangueKey("Balloon.AddBlacklist", {player->name});
               }});
}

void ChatModel::RemoveBlackList(const Player& player) {
    SendOrder(Msg::DeleteBlack{.uid = player->uid}, {this, [this, player] {
                                                         blackList.erase(player->uid);
                                                         Model<MailModel>()->ShowLettersAgain();
                                                         UIManager::ShowNoticeByLangueKey("Balloon.DelBlacklist",
                                                                                          {player->name});
                                                     }});
}

// The answer goes straight to the caller and isn't merged into `blackList`, so IsInBlack gives the
// same results before and after this call.
void ChatModel::GetChatBlackList(Delegate<void(const Ref<Msg::ChatBlackList>&)> action) {
    FetchFromServer<Msg::ChatBlackList>(Msg::GetChatBalckList{}, std::move(action));
}

void ChatModel::DeleteBlackList(const Ref<Msg::ChatSender>& player, Delegate<void()> action) {
    SendOrder(Msg::DelChatBlack{.uid = player->Uid}, {this, [this, player, action] {
                                                          // Erasing a uid that isn't in the set does nothing,
                                                          // which is the normal case for a player blocked
                                                          // before the login. The caller's action runs last,
                                                          // when the model is already up to date.
                                                          blackList.erase(player->Uid);
                                                          Model<MailModel>()->ShowLettersAgain();
                                                          action();
                                                      }});
}

void ChatModel::AddWhiteListInfo(int64_t uid, const std::string& names, int headId) {
    AddWhiteListInfo(MakeRef(Msg::PlayerBaseInfo{.uid = uid, .name = names, .HeadID = headId}));
}

void ChatModel::AddWhiteListInfo(const Player& info) {
    // Keeps out entries without a real uid, such as kWholeAlliance with its negative value.
    if (info->uid > 0) whitePlayerDictionary.Set(info->uid, info);
}

// ---- Players to whom the player can write a mail

void ChatModel::InitContacts(int type) {
    // Clearing first means that an unknown type, or a player without an alliance, ends with an
    // empty list instead of the previous one.
    _contacts.clear();
    if (type == Friends)
        for (const auto& [uid, player] : whitePlayerDictionary) _contacts.push_back(player);
    if (type == AllianceMembers && Model<AllianceModel>()->IsInAlliance()) AddAllianceContacts();
}

void ChatModel::AddAllianceContacts() {
    const auto model = Model<AllianceModel>();
    const Msg::AllianceInfo& alliance = *model->GetAllianceInfo();
    // Returns a reference to the new object itself, not to its slot in the vector, so the caller
    // can fill in more fields.
    const auto add = [&](int64_t uid, const std::string& name) -> Msg::PlayerBaseInfo& {
        return *_contacts.emplace_back(MakeRef(Msg::PlayerBaseInfo{
            .uid = uid, .name = name, .allianceId = static_cast<int32_t>(alliance.allianceId), .logo = alliance.logo}));
    };
    // This entry must come first: ContactsItemInfo recognises it by index 0 together with the
    // negative uid.
    add(kWholeAlliance, Word("User.SandToAllAllianceMember")).allianceName = model->GetAllianceAllName();
    for (const auto& member : model->GetMembers()) {
        if (Model<PlayerInfoModel>()->IsMe(member->playerUid)) continue;
        Msg::PlayerBaseInfo& contact = add(member->playerUid, member->name);
        contact.HeadID = member->headIconId;
        contact.alliancePosition = member->position;
        contact.fightPower = member->fightPower;
    }
    // Sorts from the second entry on, so that the whole alliance stays on top. Higher positions
    // come first, then higher power: position 4 with power 100 stands before position 3 with power
    // 900.
    std::ranges::stable_sort(_contacts.begin() + 1, _contacts.end(), std::greater(),
                             [](const Player& each) { return std::pair(each->alliancePosition, each->fightPower); });
}

ChatModel::Player ChatModel::GetContactsByIndex(int index) const {
    return index >= 0 && index < GetContactsCount() ? _contacts[index] : nullptr;
}
