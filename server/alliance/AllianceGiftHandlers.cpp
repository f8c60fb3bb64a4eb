// Presents for all members of an alliance.
#include "engine/Dice.h"
#include "gds/LeagueGift.h"
#include "gds/LeagueGiftLevel.h"
#include "gds/ServerConfig.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/Bag.h"
#include "server/social/BotPhrases.h"

namespace server {

namespace {

constexpr size_t kMaxGifts = 60;

auto& GiftsOf(Player& player) { return player.Get<Msg::AllianceGiftListResult>().gifts; }

// Adds the experience of an opened present, which can raise the alliance's gift level. At the highest level, experience
// beyond what this level asks for is lost.
void Grow(AllianceRecord& alliance, int exp) {
    auto& levels = *LeagueGiftLevelManager::Instance();
    alliance.giftExp += exp;
    while (levels.GetDataByID(alliance.giftLevel + 1)) {
        const int needed = levels.GetDataByID(alliance.giftLevel)->GetNeedExp();
        if (alliance.giftExp < needed) return;
        alliance.giftExp -= needed;
        ++alliance.giftLevel;
    }
    alliance.giftExp = std::min(alliance.giftExp, levels.GetDataByID(alliance.giftLevel)->GetNeedExp());
}

Msg::UpdateItemData Receive(Player& player, const OrderedMap<int32_t, int32_t>& items) {
    Bag(player).Give(items);
    Msg::UpdateItemData received;
    for (const auto& [item, count] : items)
        received.items.push_back(MakeRef(Msg::ItemData{.id = item, .count = count}));
    return received;
}

Msg::UpdateItemData Open(Player& player, const std::function<bool(const Msg::AllianceGift& gift)>& isMeant) {
    const Alliance alliance = Alliance::Of(player);
    OrderedMap<int32_t, int32_t> contents;
    std::erase_if(GiftsOf(player), [&](const auto& gift) {
        if (gift->endTime < player.Now() || !isMeant(*gift)) return false;
        const auto row = LeagueGiftManager::Instance()->GetDataByID(gift->cid);
        for (const auto& [item, count] : Bag::ContentsOf(row->GetDropGroupID())) AddTo(contents, item, count);
        Grow(alliance.Get(), row->GetExp());
        return true;
    });
    Require(!contents.empty(), "ErrorCode_NoSuchThing");
    alliance.Tell();
    return Receive(player, contents);
}

// ---- Bots win presents now and then

// In seconds: a bot first wins a present for all members kFirstWin after a player has joined its alliance, and then
// every kNextWin.
constexpr int kFirstWin = 15, kNextWin = 3 * 3600;
// A bot whose uid is a multiple of this number hides its name when it gives presents to its alliance.
constexpr int kModest = 4;

const Timer allyWins("AllyWins", [](World& world, int64_t id) {
    // Chances of the presents, as weights. The index is a present's id in the table LeagueGift.
    static const std::vector<int> chances{0, 60, 25, 12, 3};
    if (!world.Has<AllianceRecord>(id)) return;
    const Alliance alliance(world, id);
    // Presents come in five sizes. At gift level 11, 31 and 51, those that bots win become one size larger, because the
    // members of such an alliance have no use for small ones any more.
    const int larger = (alliance.Read().giftLevel + 9) / 20;
    const int gift = larger + std::discrete_distribution<int>(chances.begin(), chances.end())(Dice::Source());
    if (const int64_t winner = AnyNeighbour(world, alliance.Get().members))
        alliance.Give(std::min<int>(gift, std::ssize(chances) - 1), winner, winner % kModest == 0);
    allyWins.Start(world, id, world.Now() + kNextWin);
});

}  // namespace

void Alliance::GiveTo(const std::vector<int64_t>& members, int gift, int64_t giver, bool hidesName) const {
    const auto row = LeagueGiftManager::Instance()->GetDataByID(gift);
    AttemptForEach(world_, members, [&](Player& member) {
        // A bot opens its present at once: the alliance gets the experience, but the bot gets no items, because it
        // doesn't need them.
        if (IsNeighbour(world_, member.uid)) return Grow(Get(), row->GetExp());
        auto& gifts = GiftsOf(member);
        if (gifts.size() >= kMaxGifts) gifts.erase(gifts.begin());
        gifts.push_back(MakeRef(
            Msg::AllianceGift{.giftId = std::to_string(world_.NewId()),
                              .cid = gift,
                              .starTime = world_.Now(),
                              .endTime = world_.Now() + ServerConfigManager::Instance()->GetLeagueGiftFailureTime(),
                              .fromName = NameOf(world_, giver),
                              .hideName = hidesName}));
    });
    if (giver != 0 && !hidesName && !IsNeighbour(world_, giver)) {
        Player kind(world_, giver);
        LetAllySpeak(kind, kGaveGift);
    }
    Tell();
}

static const OnMember othersWin([](Player& player) {
    allyWins.StartOnce(player.world, player.Get<Membership>().alliance, player.Now() + kFirstWin);
});

static const AllianceFact giftCount([](const Alliance& alliance) {
    return [level = alliance.Read().giftLevel](Player& member, Msg::AllianceInfo& seen) {
        seen.giftCount = static_cast<int32_t>(
            std::ranges::count_if(member.Read<Msg::AllianceGiftListResult>().gifts,
                                  [now = member.Now()](const auto& gift) { return gift->endTime >= now; }));
        seen.giftLv = level;
        if (level > 1) seen.giftLvlRewardState = member.Read<Membership>().giftLevel < level ? 1 : 2;
    };
});

// ---- Requests of clients

static const Handler onAllianceGiftList([](Player& player, const Msg::AllianceGiftList&) {
    const AllianceRecord& alliance = Alliance::Of(player).Get();
    Msg::AllianceGiftListResult list = player.Get<Msg::AllianceGiftListResult>();
    list.exp = alliance.giftExp;
    list.level = alliance.giftLevel;
    return list;
});

static const Handler onGetAllianceGift([](Player& player, const Msg::GetAllianceGift& request) {
    return Open(player, [&](const Msg::AllianceGift& gift) { return gift.giftId == request.giftId; });
});
static const Handler onGetAllianceGiftAll([](Player& player, const Msg::GetAllianceGiftAll&) {
    return Open(player, [](const Msg::AllianceGift&) { return true; });
});
static const Handler onClearAllianceGift([](Player& player, const Msg::ClearAllianceGift&) {
    std::erase_if(GiftsOf(player), [&](const auto& gift) { return gift->endTime < player.Now(); });
});

static const Handler onGetAllianceGiftLvlReward([](Player& player, const Msg::GetAllianceGiftLvlReward&) {
    const int level = Alliance::Of(player).Get().giftLevel;
    auto& opened = player.Get<Membership>().giftLevel;
    Require(opened < level, "ErrorCode_AlreadyDone");
    opened = level;
    const auto row = LeagueGiftLevelManager::Instance()->GetDataByID(level);
    Bag(player).Give(Bag::ContentsOf(LeagueGiftManager::Instance()->GetDataByID(row->GetGiftId())->GetDropGroupID()));
    ShowAlliance(player);
});

}  // namespace server
