#include "server/alliance/Neighbours.h"
#include "server/host/Handler.h"
#include "server/social/Chat.h"

namespace server {

// Refuses if there is no player `other`, or if it is the player's own uid. For a new friend the server does no more
// than this check, because only the client stores friends.
static void RequirePlayer(Player& player, int64_t other) {
    Require(other != player.uid && player.world.Has<Msg::PlayerInfo>(other), "ErrorCode_NoSuchThing");
}

static const Handler onAddFriend([](Player& player, const Msg::AddFriend& request) {
    RequirePlayer(player, request.uid);
});
static const Handler onDeleteFriend([](Player&, const Msg::DeleteFriend&) {});

// ---- Blocked players, by uid

// How many of the player's blocks were logged in the current hour.
struct LoggedBlocks {
    int64_t hour = 0;
    int blocks = 0;
    BOUND_RECORD(LoggedBlocks)
};
BIND(LoggedBlocks, hour, blocks)

// Reports a new block to the operator: logs who has blocked whom, the latest texts of the blocked player, and what the
// operator can do. Each player can cause at most 20 reports an hour, so that a manipulated client can't fill the log by
// blocking and unblocking.
static void LogBlock(Player& player, int64_t other) {
    constexpr int kLoggedInAnHour = 20, kQuoted = 5;
    auto& logged = player.Get<LoggedBlocks>();
    if (const int64_t hour = player.Now() / 3600; std::exchange(logged.hour, hour) != hour) logged.blocks = 0;
    if (logged.blocks >= kLoggedInAnHour) return;
    ++logged.blocks;
    LogTextsOf(player.world, other, kQuoted);
    LogInfo(
        "Player {0} ({1}) was blocked by player {2} ({3}). Commands: \"lines {0}\" shows more of what they wrote, "
        "\"silence {0} 24\" keeps them from writing for a day, \"suspend {0}\" locks their account",
        other, NameOf(player.world, other), player.uid, NameOf(player.world, player.uid));
}

// Blocks another player. The game has no other way to report a player, so each block is written into the server's log.
// There the operator also finds players who harass only one person.
static const Handler onAddChatBlack([](Player& player, const Msg::AddChatBlack& request) {
    const int64_t other = request.uid;
    RequirePlayer(player, other);
    const bool isNew = !HasBlocked(player.world, player.uid, other);
    player.Get<Msg::ChatBlackList>().players.Set(other, DescribeSender(player.world, other));
    if (isNew && !IsNeighbour(player.world, other)) LogBlock(player, other);
});

// Ends a block. The client has deleted the other player's lines, so it gets the chats again.
static void Unblock(Player& player, int64_t other) {
    if (player.Get<Msg::ChatBlackList>().players.Remove(other)) ShowChats(player);
}
static const Handler onDelChatBlack([](Player& player, const Msg::DelChatBlack& request) {
    Unblock(player, request.uid);
});
static const Handler onDeleteBlack([](Player& player, const Msg::DeleteBlack& request) {
    Unblock(player, request.uid);
});
// Returns the blocked players as they are called now.
static const Handler onGetChatBalckList([](Player& player, const Msg::GetChatBalckList&) {
    Msg::ChatBlackList blocked;
    for (const auto& [uid, known] : player.Get<Msg::ChatBlackList>().players)
        blocked.players.Set(uid, DescribeSender(player.world, uid));
    return blocked;
});

}  // namespace server
