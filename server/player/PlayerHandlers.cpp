#include "rules/ShipLimit.h"
#include "server/alliance/Alliance.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/host/Realms.h"
#include "server/world/map/Homes.h"

namespace server {

static constexpr int kPortraits = 6;  // number of free portraits; each new player begins with one of them

static const Mirror<Msg::PlayerInfo> playerInfo([](Player& player, Msg::PlayerInfo& first) {
    first.uid = player.uid;
    first.name = fmt::format("Commander {}", player.uid);
    first.level = 1;
    first.HeadId = static_cast<int32_t>(player.uid % kPortraits) + 1;
    first.originalServerId = 1;
    first.leftFreeMoveServerTimer = 1;
    first.point = MakeRef(Msg::WPoint{.serverId = 1});
    FoundCity(player, first);
});

static const Mirror<Msg::PlayerBaseInfo> baseInfo([](Player& player, Msg::PlayerBaseInfo& first) {
    first.uid = player.uid;
    first.name = player.Get<Msg::PlayerInfo>().name;
    first.HeadID = player.Get<Msg::PlayerInfo>().HeadId;
    first.shipLv = City(player).ShipLevel();
});

static const OnEffects shipLevel([](Player& player) {
    player.Get<Msg::PlayerBaseInfo>().shipLv = City(player).ShipLevel();
});

static const Handler onMoveToOtherServer([](Player& player, const Msg::MoveToOtherServer& request) {
    auto& info = player.Get<Msg::PlayerInfo>();
    const Realm* target = FindRealm(request.serverId);
    Require(target && target->status != ServerStatus::Maintenance, "Tips.ServerMaintenance");
    Require(info.leftFreeMoveServerTimer > 0, "Tips.TransferTimeLow");
    Require(player.Get<Msg::PlayerBaseInfo>().shipLv <= kLargestShipToMove, "Tips.TransferLevelExceed");
    const Membership membership = player.Get<Membership>();
    Require(membership.alliance == 0 || membership.position < Alliance::kLeader, "Tips.TransferAllianceLimit");
    if (membership.alliance != 0) Alliance::Of(player).Part(player.uid);
    --info.leftFreeMoveServerTimer;
    info.point->serverId = target->id;
});

// These requests only bring statistics, which this server doesn't collect.
static const Handler onPellithSDKGameEvent([](Player&, const Msg::PellithSDKGameEvent&) {});
static const Handler onOnSendAfServerEvent([](Player&, const Msg::OnSendAfServerEvent&) {});

static const Handler onGetServerTime(RouteName::GetServerTime, [](Player& player, const Msg::ServerTimeInfo&) {
    return Msg::ServerTimeInfo{.now = static_cast<int32_t>(player.Now())};
});

// ---- Days

// The last day that has begun for the player, in days since 1970.
struct LastDay {
    int64_t day = 0;
    BOUND_RECORD(LastDay)
};
BIND(LastDay, day)
static const Beginning<LastDay> firstDay([](Player& player, LastDay& first) { first.day = (player.Now() - 1) / kDay; });

static void BeginDay(Player& player) {
    const int64_t today = player.Now() / kDay, last = std::exchange(player.Get<LastDay>().day, today);
    if (today != last) OnNewDay::Run(player, static_cast<int>(std::max<int64_t>(today - last, 0)));
}

// At midnight the new day begins only for players who are online. The others get it at their next login. But for
// kNightsAway nights, their daily tasks and the stages of contests begin at midnight, too. Otherwise these would begin
// only when the first march of the night comes home, and the resources that it brings wouldn't count for them. After
// these nights, the server spends no more time on a player who doesn't come back.
static constexpr int kNightsAway = 7;
static const Timer midnight("Midnight", [](Player& player, int64_t) {
    const int64_t today = player.Now() / kDay;
    if (player.IsOnline() || today - player.Get<LastDay>().day < kNightsAway)
        midnight.Start(player, 0, (today + 1) * kDay);
    if (player.IsOnline())
        BeginDay(player);
    else
        RefreshTasks(player);
});

static const OnLogin comesAfterMidnight([](Player& player, const Msg::Login&) { BeginDay(player); });

static const OnEnter awaitsMidnight([](Player& player) {
    const int64_t today = player.Now() / kDay;
    // If a day has begun between the login and entering the game, the timer runs at once, to begin this day for the
    // player.
    const bool hasJustMissedIt = player.Get<LastDay>().day != today;
    midnight.Start(player, 0, hasJustMissedIt ? player.Now() : (today + 1) * kDay);
});

}  // namespace server
