// The king, and the king's rights: to give offices and gifts, and to choose the flag.
#include "gds/CastleFlag.h"
#include "gds/CastleOfficial.h"
#include "rules/CastleRules.h"
#include "rules/NoticeId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/kingdom/Kingdom.h"
#include "server/city/City.h"
#include "server/social/Chat.h"

namespace server {

// A coronation in the player's alliance that the player hasn't seen, because it happened while the player was away.
struct MissedCoronation {
    int64_t king = 0;
    BOUND_RECORD(MissedCoronation)
};
BIND(MissedCoronation, king)

namespace {

using CastleRules::kKingsCity;
using CastleRules::kKingsOffice;

constexpr size_t kRememberedKings = 100;

Msg::CastleProtectorRightInfo& KingsRights(World& world) { return world.Get<Msg::CastleProtectorRightInfo>(0); }
std::vector<Ref<Msg::CastleLeader>>& AllKings(World& world) { return world.Get<Msg::CastleLeaderRecord>(0).leaders; }

bool IsKing(Player& player) { return Kingdom::Of(player.world).HolderOf(kKingsOffice) == player.uid; }

void RequireOfficeInHisGift(Player& player, int castle, int office) {
    Require(IsKing(player), "ErrorCode_NoRight");
    Require(castle == kKingsCity && office != kKingsOffice && CastleOfficialManager::Instance()->GetDataByID(office),
            "ErrorCode_NoSuchThing");
}

void Install(World& world, int office, int64_t uid) {
    ChangeEffectsOf(world, {&uid, 1}, [&] { Kingdom::Of(world).court.push_back({office, uid}); });
}

void Dismiss(World& world, Officer officer) {
    ChangeEffectsOf(world, {&officer.uid, 1}, [&] {
        std::erase_if(Kingdom::Of(world).court, [&](const Officer& other) { return other.office == officer.office; });
    });
}

void Appoint(World& world, int64_t king, int office, int64_t uid) {
    Install(world, office, uid);
    SendCastleMail(world, {uid}, SystemMailId::NewOffice,
                   {TagOf(world, king), NameOf(world, king), NameOf(world, uid)});
}

// Gives members of the king's alliance the honourable offices, because a bot as king doesn't appoint anybody. The other
// offices are punishments, and stay empty.
void FillCourt(World& world, const Castle& city) {
    auto members = Alliance(world, city.alliance).Read().members;
    std::erase(members, city.lord);
    auto next = members.begin();
    for (const auto& [id, office] : CastleOfficialManager::Instance()->GetAllDataDict())
        if (id != kKingsOffice && office->GetOfficalType() == CastleRules::kHonourable && next != members.end())
            Appoint(world, city.lord, id, *next++);
}

}  // namespace

Ref<Msg::CastleLeader> DescribeLord(World& world, int64_t uid) {
    return MakeRef(Msg::CastleLeader{.index = AllKings(world).empty() ? 0 : AllKings(world).front()->index,
                                     .allianceShortName = TagOf(world, uid),
                                     .name = NameOf(world, uid),
                                     .time = world.Now(),
                                     .headId = world.Get<Msg::PlayerInfo>(uid).HeadId,
                                     .uid = uid});
}

// Shows a missed coronation some seconds after the login, when the client knows the player's alliance. It isn't shown
// any more if there is another king.
static const Timer coronationIsSeen("CoronationIsSeen", [](Player& player, int64_t) {
    if (!player.IsOnline()) return;
    const int64_t king = player.Read<MissedCoronation>().king;
    player.world.Delete<MissedCoronation>(player.uid);
    if (king != 0 && Kingdom::Of(player.world).HolderOf(kKingsOffice) == king)
        player.Push(Msg::PaoMaDengS2C{.id = NoticeId::NewKing, .args = {NameOf(player.world, king)}});
});

static const OnEnter seesTheCoronation([](Player& player) {
    constexpr int kFirstSeconds = 15;
    if (player.world.Has<MissedCoronation>(player.uid)) coronationIsSeen.Start(player, 0, player.Now() + kFirstSeconds);
});

void Crown(World& world, const Castle& city) {
    Install(world, kKingsOffice, city.lord);
    const auto king = DescribeLord(world, city.lord);
    ++king->index;
    AllKings(world).insert(AllKings(world).begin(), king);
    if (AllKings(world).size() > kRememberedKings) AllKings(world).pop_back();
    for (const auto& [item, count] : CastleRules::GiftsOf(city.Row()))
        KingsRights(world).gift.push_back(MakeRef(Msg::CastleGift{.id = item, .count = count}));

    SendCastleMail(world, world.Ids<Msg::PlayerInfo>(), SystemMailId::NewKing, {king->allianceShortName, king->name});
    Announce(world, 0, NoticeId::NewKing, {king->name});
    for (const int64_t uid : Alliance(world, city.alliance).Read().members)
        if (!IsNeighbour(world, uid) && !world.online.contains(uid)) world.Get<MissedCoronation>(uid).king = city.lord;
    if (IsNeighbour(world, city.lord)) FillCourt(world, city);
}

void Depose(World& world) {
    for (const Officer& officer : std::vector(Kingdom::Of(world).court)) Dismiss(world, officer);
    KingsRights(world) = {};
}

static const Handler onGetCastleLeaderInfo([](Player& player, const Msg::GetCastleLeaderInfo&) {
    return Msg::CastleLeaderRecord{.leaders = AllKings(player.world)};
});

// ---- Offices

static const Handler onGetCastleOfficeInfo([](Player& player, const Msg::GetCastleOfficeInfo&) {
    World& world = player.world;
    Msg::CastleOfficeInfo board;
    for (const Officer& officer : Kingdom::Of(world).court) {
        const AllianceRecord& alliance = Alliance(world, AllianceIdOf(world, officer.uid)).Read();
        board.office.push_back(MakeRef(Msg::CastleOffice{.id = officer.office,
                                                         .allianceShortName = alliance.tag,
                                                         .allianceName = alliance.name,
                                                         .allianceFlag = alliance.flag,
                                                         .name = NameOf(world, officer.uid),
                                                         .headId = world.Get<Msg::PlayerInfo>(officer.uid).HeadId,
                                                         .uid = officer.uid}));
    }
    return board;
});

static const Handler onAppointCastleOffice([](Player& player, const Msg::AppointCastleOffice& request) {
    RequireOfficeInHisGift(player, request.castleId, request.officeId);
    Require(player.world.Has<Msg::PlayerInfo>(request.uid), "ErrorCode_NoSuchPlayer");
    const Kingdom& kingdom = Kingdom::Of(player.world);
    Require(
        kingdom.HolderOf(request.officeId) == 0 && std::ranges::count(kingdom.court, request.uid, &Officer::uid) == 0,
        "ErrorCode_AlreadyDone");
    Appoint(player.world, player.uid, request.officeId, request.uid);
});

static const Handler onCancelCastleOffice([](Player& player, const Msg::CancelCastleOffice& request) {
    RequireOfficeInHisGift(player, request.castleId, request.officeId);
    const int64_t holder = Kingdom::Of(player.world).HolderOf(request.officeId);
    Require(holder != 0, "ErrorCode_AlreadyDone");
    Dismiss(player.world, {request.officeId, holder});
});

// ---- Gifts and the flag

static const Handler onGetCastleProtectorRight([](Player& player, const Msg::GetCastleProtectorRight& request) {
    if (IsKing(player) && request.castleId == kKingsCity) return KingsRights(player.world);
    return Msg::CastleProtectorRightInfo{.flagId = KingsRights(player.world).flagId,
                                         .err = Refusal("ErrorCode_NoRight").code};
});

static const Handler onGrantGift([](Player& player, const Msg::GrantGift& request) {
    World& world = player.world;
    Require(IsKing(player), "ErrorCode_NoRight");
    Msg::CastleGift& gift = *Known(FindWith(KingsRights(world).gift, &Msg::CastleGift::id, request.id));
    Require(AreAllies(world, player.uid, request.uid), "ErrorCode_NotInAlliance");
    Require(std::ranges::count(gift.uid, request.uid) == 0, "ErrorCode_AlreadyDone");
    Require(gift.count > 0, "ErrorCode_NoItem");
    --gift.count;
    gift.uid.push_back(request.uid);
    SendCastleMail(world, {request.uid}, SystemMailId::GiftOfLord, {std::to_string(kKingsCity)}, {gift.id});
});

// Sets the flag of the king's city. The king can choose it only once in a reign.
static const Handler onSetCastleFlag([](Player& player, const Msg::SetCastleFlag& request) {
    Require(IsKing(player), "ErrorCode_NoRight");
    Require(bool(CastleFlagManager::Instance()->GetDataByID(request.flagId)), "ErrorCode_NoSuchThing");
    int32_t& flag = KingsRights(player.world).flagId;
    Require(flag == 0, "ErrorCode_AlreadyDone");
    flag = request.flagId;
});

}  // namespace server
