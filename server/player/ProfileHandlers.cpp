#include "gds/HeadIcon.h"
#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "server/alliance/Alliance.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/events/shop/Purchases.h"
#include "server/player/Portraits.h"
#include "server/social/BadWords.h"
#include "server/social/BotPhrases.h"
#include "server/social/Chat.h"
#include "server/world/map/Views.h"
#include "server/world/marches/MarchNews.h"

namespace server {

// The names that a player has replaced by a new one. For some time, no other player can choose them. Otherwise somebody
// could pose as this player.
struct FormerNames {
    std::vector<std::string> names;  // the oldest first
    int64_t changed = 0;             // when the player last chose a new name
    BOUND_RECORD(FormerNames)
};
BIND(FormerNames, names, changed)

// ---- Portraits

static const Mirror<Msg::HeadInfoS2C> heads([](Player& player, Msg::HeadInfoS2C& first) {
    first.CurHead = player.Get<Msg::PlayerInfo>().HeadId;
});

static bool IsEarned(Player& player, const Ovren::GDS::HeadIcon& head) {
    const auto& heroes = player.Get<Msg::HeroInfo>().heros;
    const int vipLevel = head.GetUnLockVipLevel();
    return head.GetDefaultUnLock() || (vipLevel > 0 && player.Get<Msg::VipInfo>().vipLv >= vipLevel) ||
           std::any_of(heroes.begin(), heroes.end(),
                       [&](const auto& hero) { return hero->heroId == head.GetUnLockHeroIcon(); });
}

void UnlockPortraits(Player& player) {
    auto& own = player.Get<Msg::HeadInfoS2C>().Unlocked;
    for (const auto& [id, head] : HeadIconManager::Instance()->GetAllDataDict())
        if (IsEarned(player, *head)) own.Set(id, 1);
}

static const OnEnter unlockPortraits(UnlockPortraits);

static const Handler onChangeHeadC2S([](Player& player, const Msg::ChangeHeadC2S& request) {
    auto& own = player.Get<Msg::HeadInfoS2C>();
    const auto head = HeadIconManager::Instance()->GetDataByID(request.Id);
    Require(own.Unlocked.Contains(request.Id) || (head && head->GetSubscribeUse() && IsSubscriber(player)),
            "ErrorCode_NotOpen");
    own.CurHead = request.Id;
    player.Get<Msg::PlayerInfo>().HeadId = request.Id;
    player.Get<Msg::PlayerBaseInfo>().HeadID = request.Id;
});

// ---- Names

constexpr int64_t kKeepsNames = 30 * kDay;
constexpr size_t kMaxFormerNames = 5;  // a rich player can't keep many names from others

static void KeepName(Player& player) {
    auto& former = player.Get<FormerNames>();
    if (former.changed + kKeepsNames < player.Now()) former.names.clear();
    former.changed = player.Now();
    former.names.push_back(NameOf(player.world, player.uid));
    if (former.names.size() > kMaxFormerNames) former.names.erase(former.names.begin());
}

// Refuses a bad name, the player's present name, and a name that looks like that of another player, also one that this
// player has given up lately. A new spelling of the player's own name is allowed.
static void RequireNewName(Player& player, const std::string& name) {
    RequireGoodName(name, NameRules::kOfPlayer);
    Require(NameOf(player.world, player.uid) != name, "ErrorCode_NameTaken");
    const std::string look = NameRules::LookOf(name);
    for (const int64_t other : player.world.Ids<Msg::PlayerInfo>())
        Require(other == player.uid || NameRules::LookOf(NameOf(player.world, other)) != look, "ErrorCode_NameTaken");
    for (const int64_t other : player.world.Ids<FormerNames>())
        if (const auto& former = player.world.Read<FormerNames>(other);
            other != player.uid && former.changed + kKeepsNames > player.Now())
            Require(std::ranges::count(former.names, look, &NameRules::LookOf) == 0, "ErrorCode_NameTaken");
}

static const Handler onReNameC2S([](Player& player, const Msg::ReNameC2S& request) {
    RequireVoice(player);
    RequireNewName(player, request.NewName);
    const int item = ServerConfigManager::Instance()->GetChangeNameItemID();
    if (Bag(player).Count(item) > 0)
        Bag(player).Take(item, 1);
    else
        City(player).PayMoney(ShopManager::Instance()->GetDataByID(item)->GetDiscountPrice());
    KeepName(player);
    ChangeLooks(player.world, [&] {
        player.Get<Msg::PlayerInfo>().name = request.NewName;
        player.Get<Msg::PlayerBaseInfo>().name = request.NewName;
    });
    for (const March* march : March::AllOf(player)) ShowLooks(player.world, *march);
    if (const int64_t alliance = AllianceIdOf(player.world, player.uid)) Alliance(player.world, alliance).Tell();
    RefreshTasks(player);
});

static const TaskKind chooseName(TaskKindId::ChooseName, [](Player& player, const std::vector<int32_t>&) {
    return HasChosenName(player) ? 1 : 0;
});

// ---- Statistics, finished guides and settings

static const Handler onPlayerTgC2S([](Player& player, const Msg::PlayerTgC2S&) {
    return player.Get<Msg::PlayerTgS2C>();
});

static const Mirror<Msg::GuidTypeData> guides;

static constexpr size_t kMaxGuides = 1000;

static const Handler onFinishGuideType([](Player& player, const Msg::FinishGuidType& request) {
    auto& finished = player.Get<Msg::GuidTypeData>().guidType;
    for (const int32_t id : request.guidType)
        if (std::ranges::find(finished, id) == finished.end()) finished.push_back(id);
    Require(finished.size() <= kMaxGuides, "ErrorCode_TooMany");
    RefreshTasks(player);
});

static const Handler onSetPlayerInfo([](Player& player, const Msg::SetPlayerInfo& request) {
    player.Get<Msg::PlayerInfo>().hideAllianceGift = request.hideAllianceGift;
});

// ---- Messages to the device

static const Mirror<Msg::FMCPushSwitch> pushSwitches;

static const Handler onSetPushSwitch([](Player& player, const Msg::SetPushSwitch& request) {
    player.Get<Msg::FMCPushSwitch>() = {.set = true, .pushId = request.pushId};
});

}  // namespace server
