// Supply boxes of alliance members. To open a box, its owner needs the help of another member.
#include "engine/Dice.h"
#include "gds/AllianceSupply.h"
#include "gds/ServerConfig.h"
#include "rules/ChatType.h"
#include "rules/Prices.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/host/Phrases.h"
#include "server/social/BotPhrases.h"
#include "server/social/Chat.h"
#include "server/social/Mail.h"

namespace server {

namespace {

// A supply box, stored in a record of its own. The stored Msg::AllianceSupplyList has no boxes, only numbers: how often
// the player has renewed boxes, asked for help and helped.
using Box = Msg::SupplyData;

struct BoxOpened {  // whether the owner and the helper of a supply box have taken their shares
    bool byOwner = false, byHelper = false;
    BOUND_RECORD(BoxOpened)
};
BIND(BoxOpened, byOwner, byHelper)

// The player's own boxes, and the boxes of others that the player has helped to open.
struct BoxesOf {
    std::vector<int64_t> own, helped;
    BOUND_RECORD(BoxesOf)
};
BIND(BoxesOf, own, helped)

const ActionCounter helpingWithSupplies(TaskKindId::HelpWithSupplies);

constexpr int kBoxes = 5;
constexpr int64_t kShareIsKept = 7 * kDay;

int64_t EndOf(const Box& box) {
    return box.publishTime + AllianceSupplyManager::Instance()->GetDataByID(box.tempId)->GetTime();
}
bool IsPublished(const Box& box) { return box.publishTime > 0; }
bool IsReady(World& world, const Box& box) { return IsPublished(box) && box.helpId > 0 && world.Now() >= EndOf(box); }

int64_t Make(World& world, int64_t owner) {
    std::vector<int> kinds, chances;
    for (const auto& [id, row] : AllianceSupplyManager::Instance()->GetAllDataDict()) {
        kinds.push_back(id);
        chances.push_back(row->GetWeight());
    }
    const int kind = kinds[std::discrete_distribution<size_t>(chances.begin(), chances.end())(Dice::Source())];
    const auto& info = world.Read<Msg::PlayerInfo>(owner);
    auto& own = world.Get<BoxesOf>(owner).own;
    const int64_t id = world.NewId();
    world.Get<Box>(id) = {.id = std::to_string(id),
                          .tempId = kind,
                          .ownerId = owner,
                          .ownerName = info.name,
                          .ownerHeadId = info.HeadId,
                          .rewards = Bag::ContentsOf(AllianceSupplyManager::Instance()->GetDataByID(kind)->GetDrop())};
    own.push_back(id);
    return id;
}

void Delete(World& world, int64_t id) {
    world.Delete<Box>(id);
    world.Delete<BoxOpened>(id);
}

// Returns whether a supply box can be deleted. Its time must have ended. Then it can be deleted if no ally has helped,
// if the owner and the helper have taken their shares, or after another `kShareIsKept` seconds.
bool IsDone(World& world, int64_t id) {
    const Box& box = world.Read<Box>(id);
    if (!IsPublished(box) || world.Now() < EndOf(box)) return false;
    const auto& opened = world.Read<BoxOpened>(id);
    return box.helpId == 0 || world.Now() >= EndOf(box) + kShareIsKept ||
           ((opened.byOwner || IsNeighbour(world, box.ownerId)) && (opened.byHelper || IsNeighbour(world, box.helpId)));
}

// Returns the ids of the boxes that the player owns, or has helped to open: `list` is one of the two fields of BoxesOf.
// First deletes the boxes for which IsDone returns true.
std::vector<int64_t> Kept(World& world, int64_t uid, std::vector<int64_t> BoxesOf::*list) {
    std::vector<int64_t> ids = world.Read<BoxesOf>(uid).*list;
    const auto done =
        std::ranges::stable_partition(ids, [&](int64_t id) { return world.Has<Box>(id) && !IsDone(world, id); });
    if (done.empty()) return ids;
    for (const int64_t id : done) Delete(world, id);
    ids.erase(done.begin(), done.end());
    return world.Get<BoxesOf>(uid).*list = ids;
}

// ---- The list of supplies that a member gets

// Returns the boxes of an alliance that still need a helper. Skips those of a player who is just leaving, and so is
// still in the alliance's list of members.
std::vector<int64_t> AskedIn(World& world, int64_t alliance) {
    std::vector<int64_t> asked;
    if (!world.Has<AllianceRecord>(alliance)) return asked;
    AttemptForEach(world, Alliance(world, alliance).Read().members, [&](Player& member) {
        if (AllianceIdOf(world, member.uid) != alliance) return;
        for (const int64_t id : Kept(world, member.uid, &BoxesOf::own))
            if (const Box& box = world.Read<Box>(id); IsPublished(box) && box.helpId == 0) asked.push_back(id);
    });
    return asked;
}

Msg::AllianceSupplyList DescribeSupplies(Player& player, std::vector<int64_t> others) {
    World& world = player.world;
    Msg::AllianceSupplyList seen = player.Read<Msg::AllianceSupplyList>();
    for (const int64_t id : Kept(world, player.uid, &BoxesOf::own))
        if (!world.Read<BoxOpened>(id).byOwner) seen.playerSupplyList.push_back(MakeRef<Box>(world.Read<Box>(id)));
    // A box that the player has helped to open stays in the player's list until the player has taken a share, even if
    // its owner or the player has left the alliance.
    for (const int64_t id : Kept(world, player.uid, &BoxesOf::helped))
        if (!world.Read<BoxOpened>(id).byHelper) others.push_back(id);
    std::ranges::sort(others);
    for (const int64_t id : others)
        if (const Box& box = world.Read<Box>(id); box.ownerId != player.uid)
            seen.helpSupplyList.push_back(MakeRef<Box>(box));
    return seen;
}

Msg::AllianceSupplyList DescribeSupplies(Player& player) {
    return DescribeSupplies(player, AskedIn(player.world, AllianceIdOf(player.world, player.uid)));
}

void ShowSupplies(World& world, int64_t alliance) {
    if (!world.Has<AllianceRecord>(alliance)) return;
    const std::vector<int64_t> asked = AskedIn(world, alliance);
    AttemptForEach(world, Alliance(world, alliance).Read().members, [&](Player& member) {
        if (member.IsOnline()) member.Push(DescribeSupplies(member, asked));
    });
}

// ---- New supply boxes

void Renew(Player& player) {
    for (const int64_t id : Kept(player.world, player.uid, &BoxesOf::own))
        if (!IsPublished(player.world.Read<Box>(id))) Delete(player.world, id);
    for (int box = 0; box < kBoxes; ++box) Make(player.world, player.uid);
    auto& numbers = player.Get<Msg::AllianceSupplyList>();
    numbers.lastRefreshTime = player.Now();
    // The number of boxes for which the player has asked for help. It is limited, and starts at 0 for each new set of
    // boxes.
    numbers.publishCount = 0;
}

void RenewIfDue(Player& player) {
    const int hours = ServerConfigManager::Instance()->GetAllianceTreasureFreeRefresh();
    if (player.Now() >= player.Get<Msg::AllianceSupplyList>().lastRefreshTime + hours * 3600) Renew(player);
}

// ---- Help with a box

void HelpWithBox(World& world, int64_t id, int64_t helper) {
    world.Get<BoxesOf>(helper).helped.push_back(id);
    Box& box = world.Get<Box>(id);
    const auto& info = world.Get<Msg::PlayerInfo>(helper);
    box.helpId = helper;
    box.helpName = info.name;
    box.helpHeadId = info.HeadId;
    ShowSupplies(world, world.Get<Membership>(helper).alliance);
}

// Seconds: kAllyHelpsAfter until a bot helps with a box, kFirstBoxAsks from a player's login or entry into the alliance
// until a bot asks for help, kNextBoxAsks between two such requests.
constexpr int kAllyHelpsAfter = 20, kFirstBoxAsks = 10, kNextBoxAsks = 900;
constexpr size_t kMaxBoxesAsked = 4;

const Timer allyHelpsWithBox("AllyHelpsWithBox", [](World& world, int64_t id) {
    if (!world.Has<Box>(id) || world.Get<Box>(id).helpId > 0) return;
    const int64_t owner = world.Read<Box>(id).ownerId, alliance = AllianceIdOf(world, owner);
    if (alliance == 0) return;
    const int64_t ally = AnyNeighbour(world, Alliance(world, alliance).Get().members);
    if (ally == 0) return;
    HelpWithBox(world, id, ally);
    const bool isArabic = IsArabic(world.Read<Msg::PlayerInfo>(owner).Langue);
    SayOnceADay(world, alliance, ally, NumberedPhrases("Chat.Supplies{}", 5, isArabic));
});

const Timer allyPublishes("AllyPublishesBox", [](Player& player, int64_t) {
    const int64_t alliance = player.Get<Membership>().alliance;
    if (alliance == 0 || !player.IsOnline()) return;
    const int64_t ally = AnyNeighbour(player.world, Alliance(player.world, alliance).Get().members);
    if (ally > 0 && DescribeSupplies(player).helpSupplyList.size() < kMaxBoxesAsked) {
        player.world.Get<Box>(Make(player.world, ally)).publishTime = player.Now();
        ShowSupplies(player.world, alliance);
    }
    allyPublishes.Start(player, 0, player.Now() + kNextBoxAsks);
});

// ---- Requests

int64_t FindBox(Player& player, const std::string& text) {
    const int64_t id = NumberOfId(text).value_or(0);
    Require(player.world.Has<Box>(id), "ErrorCode_NoSuchThing");
    return id;
}

}  // namespace

// Fills a player's new lists with the existing boxes: a world of an earlier version has boxes, but no lists.
static const Beginning<BoxesOf> knownBefore([](World& world, int64_t uid, BoxesOf& first) {
    for (const int64_t id : world.Ids<Box>()) {
        const Box& box = world.Read<Box>(id);
        if (box.ownerId == uid) first.own.push_back(id);
        if (box.helpId == uid) first.helped.push_back(id);
    }
});

static const OnMember othersAskToo([](Player& player) {
    allyPublishes.Start(player, 0, player.Now() + kFirstBoxAsks);
});

static const OnNewDay again([](Player& player) {
    auto& numbers = player.Get<Msg::AllianceSupplyList>();
    numbers.helpCount = numbers.refreshCount = 0;
});

static const Handler onLoadAllianceSupplyList([](Player& player, const Msg::LoadAllianceSupplyList&) {
    Alliance::Of(player);
    RenewIfDue(player);
    player.Push(DescribeSupplies(player));
});

static const Handler onRefreshSupply([](Player& player, const Msg::RefreshSupply&) {
    const Alliance alliance = Alliance::Of(player);
    int32_t& count = player.Get<Msg::AllianceSupplyList>().refreshCount;
    City(player).PayMoney(PriceOfNewSupplies(count));
    ++count;
    Renew(player);
    ShowSupplies(player.world, alliance.Id());
});

static const Handler onPublishSupply([](Player& player, const Msg::PublishSupply& request) {
    const Alliance alliance = Alliance::Of(player);
    const int64_t id = FindBox(player, request.id);
    Box& box = player.world.Get<Box>(id);
    Require(box.ownerId == player.uid && !IsPublished(box), "ErrorCode_NoSuchThing");
    int32_t& count = player.Get<Msg::AllianceSupplyList>().publishCount;
    Require(count < ServerConfigManager::Instance()->GetAllianceTreasureNeedHelp(), "ErrorCode_TooEarly");
    const auto own = DescribeSupplies(player).playerSupplyList;
    const bool isAnotherOpen = std::any_of(own.begin(), own.end(), [&](const auto& other) {
        return IsPublished(*other) && player.Now() <= EndOf(*other);
    });
    if (isAnotherOpen)
        City(player).PayMoney(AllianceSupplyManager::Instance()->GetDataByID(box.tempId)->GetNeedDiamonds());
    ++count;
    box.publishTime = player.Now();
    SayInAlliance(player.world, alliance.Id(), player.uid,
                  {.MsgType = ChatContentType::AllianceSupply, .MsgParamId = box.tempId});
    allyHelpsWithBox.Start(player.world, id, player.Now() + kAllyHelpsAfter);
    ShowSupplies(player.world, alliance.Id());
});

static const Handler onHelpSupply([](Player& player, const Msg::HelpSupply& request) {
    const Alliance alliance = Alliance::Of(player);
    const int64_t id = FindBox(player, request.id);
    const Box& box = player.world.Read<Box>(id);
    Require(IsPublished(box) && player.Now() < EndOf(box) && box.ownerId != player.uid &&
                player.world.Get<Membership>(box.ownerId).alliance == alliance.Id(),
            "ErrorCode_NoSuchThing");
    Require(box.helpId == 0, "ErrorCode_AlreadyHelped");
    int32_t& count = player.Get<Msg::AllianceSupplyList>().helpCount;
    Require(count < ServerConfigManager::Instance()->GetAllianceTreasureHelpOthers(), "ErrorCode_LimitReached");
    ++count;
    HelpWithBox(player.world, id, player.uid);
    helpingWithSupplies.Count(player);
});

static const Handler onGetSupplyReward([](Player& player, const Msg::GetSupplyReward& request) {
    const int64_t id = FindBox(player, request.id);
    const Box& box = player.world.Get<Box>(id);
    Require(IsReady(player.world, box), "ErrorCode_TooEarly");
    Require(box.ownerId == player.uid || box.helpId == player.uid, "ErrorCode_NoSuchThing");
    auto& opened = player.world.Get<BoxOpened>(id);
    bool& isOpened = box.ownerId == player.uid ? opened.byOwner : opened.byHelper;
    Require(!std::exchange(isOpened, true), "ErrorCode_AlreadyDone");
    Bag(player).Give(box.rewards);
});

}  // namespace server
