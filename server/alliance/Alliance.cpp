#include "server/alliance/Alliance.h"

#include "gds/LeagueAuthority.h"
#include "gds/ServerConfig.h"
#include "gds/SystemMailNew.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/territory/Estate.h"
#include "server/city/City.h"
#include "server/social/Mail.h"

namespace server {

BIND(AllianceRecord, name, tag, flag, notice, language, isOpen, giftLevel, giftExp, funds, founder, members, applicants,
     friends, enemies)
BIND(Membership, alliance, position, joined, left, lastSeen, giftLevel, invitations)

static constexpr size_t kLongestLog = 50;

static const Mirror<Msg::AllianceInfo> ownAlliance;

// ---- Finding one

Alliance Alliance::Of(Player& player, int lowestPosition) {
    const auto& membership = player.Get<Membership>();
    Require(membership.alliance > 0, "ErrorCode_NotInAlliance");
    Require(membership.position >= lowestPosition, "ErrorCode_NoRight");
    return {player.world, membership.alliance};
}

Alliance Alliance::WithRight(Player& player, Right right) {
    const auto row = LeagueAuthorityManager::Instance()->GetDataByID(static_cast<int>(right));
    return Of(player, row ? row->GetLevel() : kLeader);
}

Alliance Alliance::Find(World& world, int64_t id) {
    Require(world.Has<AllianceRecord>(id), "ErrorCode_AllianceNotExsit");
    return {world, id};
}

std::vector<Alliance> Alliance::All(World& world) {
    SettleNeighbours(world);
    std::vector<std::pair<int64_t, int64_t>> order;
    for (const int64_t id : world.Ids<AllianceRecord>()) order.emplace_back(-Alliance(world, id).Power(), id);
    std::sort(order.begin(), order.end());
    std::vector<Alliance> all;
    for (const auto& [power, id] : order) all.emplace_back(world, id);
    return all;
}

// ---- What it is

int64_t Alliance::Sum(int64_t (*valueOf)(World& world, int64_t uid)) const {
    int64_t sum = 0;
    for (const int64_t uid : Get().members) sum += valueOf(world_, uid);
    return sum;
}

int64_t Alliance::Power() const {
    return Sum([](World& world, int64_t uid) { return world.Get<Msg::PlayerInfo>(uid).FightPower; });
}
int64_t Alliance::Kills() const {
    return Sum([](World& world, int64_t uid) { return world.Get<Msg::PlayerTgS2C>(uid).TgKillSoldier; });
}

int Alliance::Place() const {
    const auto all = All(world_);
    const auto own = std::find_if(all.begin(), all.end(), [this](const Alliance& other) { return other.id_ == id_; });
    return static_cast<int>(own - all.begin()) + 1;
}

static size_t MostMembers() { return ServerConfigManager::Instance()->GetInitLeagueMemberNum()[0][1]; }

bool Alliance::IsFull() const { return Get().members.size() >= MostMembers(); }

int64_t Alliance::Leader() const {
    const auto& members = Get().members;
    const auto leader = std::find_if(members.begin(), members.end(),
                                     [this](int64_t uid) { return world_.Get<Membership>(uid).position == kLeader; });
    return leader == members.end() ? 0 : *leader;
}

int Alliance::RelationTo(int64_t other) const {
    const auto isIn = [other](const auto& list) { return std::find(list.begin(), list.end(), other) != list.end(); };
    return isIn(Get().friends) ? kFriend : isIn(Get().enemies) ? kEnemy : kNeutral;
}

// ---- Coming and going

Alliance Alliance::Found(World& world, const AllianceRecord& record, int64_t leader) {
    Alliance alliance(world, world.NewId());
    alliance.Get() = record;
    alliance.Get().founder = leader;
    alliance.Admit(leader, kLeader);
    return alliance;
}

// The first alliance has a present.
static void Welcome(Player& player, const Alliance& alliance, bool isFirst) {
    static constexpr int kFirstWelcome = 1001, kWelcome = 1004;
    if (!isFirst) return SendSystemMail(player, kWelcome, {alliance.Get().name});
    const auto mail = SystemMailNewManager::Instance()->GetDataByID(kFirstWelcome);
    const auto &items = mail->GetEnclosureId(), &counts = mail->GetEnclosureNum();
    OrderedMap<int32_t, int32_t> present;
    for (size_t i = 0; i < std::min(items.size(), counts.size()); ++i) present.Set(items[i], counts[i]);
    SendSystemMail(player, kFirstWelcome, {}, present);
}

void Alliance::Admit(int64_t uid, int position) {
    auto& membership = world_.Get<Membership>(uid);
    Require(membership.alliance == 0, "ErrorCode_AlreadyInAlliance");
    Require(!IsFull(), "ErrorCode_AllianceIsFull");
    for (const int64_t id : world_.Ids<AllianceRecord>()) {
        const Alliance asked(world_, id);
        if (std::erase(asked.Get().applicants, uid) > 0 && id != id_) asked.Tell();
    }
    const bool isFirst = membership.joined == 0;
    Player player(world_, uid);
    City(player).ChangeEffects([&] {  // its technologies are his from now on
        membership = {.alliance = id_,
                      .position = position,
                      .joined = static_cast<int32_t>(world_.Now()),
                      .left = membership.left,
                      .lastSeen = membership.lastSeen,
                      .giftLevel = Get().giftLevel,
                      .invitations = membership.invitations};
        std::erase(membership.invitations, id_);
        Get().members.push_back(uid);
    });
    Log(Event::Joined, {NameOf(world_, uid)});
    Tell();
    if (isFirst || position < kLeader) Welcome(player, *this, isFirst);
    if (!IsNeighbour(world_, uid)) OnMember::Run(player);
}

void Alliance::Part(int64_t uid) {
    auto& membership = world_.Get<Membership>(uid);
    Player player(world_, uid);
    City(player).ChangeEffects([&] { membership.alliance = membership.position = 0; });
    membership.left = static_cast<int32_t>(world_.Now());
    std::erase(Get().members, uid);
    if (!IsNeighbour(world_, uid)) {
        player.Get<Msg::AllianceAidEventList>().event.clear();
        ShowAlliance(player);
    }
    if (!Get().members.empty()) return Tell();
    Estate(world_, id_).Dissolve();
    world_.Delete<AllianceRecord>(id_);
    world_.Delete<Msg::AllianceLogsResult>(id_);
    world_.Delete<Msg::AllianceTecInfo>(id_);
    world_.Delete<Msg::AllianceShopInfo>(id_);
    world_.Delete<Msg::AllianceShopRecordInfo>(id_);
    world_.Delete<Msg::AllianceTaskList>(id_);
    world_.Delete<Msg::AllianceWarehouseInfo>(id_);
}

void Alliance::Log(Event event, std::vector<std::string> words) const {
    auto& entries = world_.Get<Msg::AllianceLogsResult>(id_).infos;
    entries.push_back(MakeRef<Msg::AllianceLogInfo>(
        Msg::AllianceLogInfo{.id = static_cast<int>(event), .key = std::move(words), .time = world_.Now()}));
    if (entries.size() > kLongestLog) entries.erase(entries.begin());
}

// ---- What others see

void Alliance::Tell() const {
    for (const int64_t uid : Get().members) {
        Player member(world_, uid);
        if (!IsNeighbour(world_, uid)) ShowAlliance(member);
    }
}

Msg::AllianceInfo Alliance::ShowTo(int64_t viewer, int place) const {
    const AllianceRecord& record = Get();
    const auto& membership = world_.Get<Membership>(viewer);
    const bool isOwn = membership.alliance == id_;
    const bool isStranger = isOwn || membership.alliance == 0;
    const auto& applicants = record.applicants;
    Msg::AllianceInfo seen{.allianceId = id_,
                           .name = record.name,
                           .fightPower = Power(),
                           .rank = place,
                           .shortName = record.tag,
                           .playerCount = static_cast<int32_t>(record.members.size()),
                           .isOpen = record.isOpen,
                           .language = record.language,
                           .isApply = std::find(applicants.begin(), applicants.end(), viewer) != applicants.end(),
                           .logo = record.flag,
                           .presidentName = NameOf(world_, Leader()),
                           .position = isOwn ? membership.position : 0,
                           .announcement = record.notice,
                           .relation = isStranger ? 0 : Alliance(world_, membership.alliance).RelationTo(id_),
                           .maxPlayerCount = static_cast<int32_t>(MostMembers()),
                           .joinTime = isOwn ? membership.joined : 0,
                           .leaveTime = membership.left,
                           .createUid = record.founder};
    Player member(world_, viewer);
    if (isOwn)
        for (const auto& add : AllianceFact::All()) add(*this, member, seen);
    return seen;
}

std::vector<Ref<Msg::AllianceInfo>> Alliance::List(Player& viewer, const std::function<bool(const Alliance&)>& fits,
                                                   size_t most) {
    std::vector<Ref<Msg::AllianceInfo>> list;
    for (int place = 0; const Alliance& alliance : All(viewer.world)) {
        ++place;
        if (list.size() < most && fits(alliance))
            list.push_back(MakeRef<Msg::AllianceInfo>(alliance.ShowTo(viewer.uid, place)));
    }
    return list;
}

// By the client's numbers.
static Msg::AllianceRedPoint WhatWaits(const AllianceRecord& record, const Msg::AllianceInfo& seen) {
    Msg::AllianceRedPoint waiting;
    if (seen.position >= Alliance::kOfficer && !record.applicants.empty()) waiting.type.push_back(1);
    if (seen.helpCount > 0) waiting.type.push_back(4);
    if (seen.giftCount > 0) waiting.type.push_back(5);
    return waiting;
}

void ShowAlliance(Player& player) {
    const auto& membership = player.Get<Membership>();
    auto& own = player.Get<Msg::AllianceInfo>();
    own = {.leaveTime = membership.left};
    if (membership.alliance > 0) {
        const Alliance alliance(player.world, membership.alliance);
        own = alliance.ShowTo(player.uid);
        Msg::AllianceRedPoint waiting = WhatWaits(alliance.Get(), own);
        for (const auto& add : AllianceMark::All()) add(alliance, player, waiting.type);
        player.Push(waiting);
    }
    auto& base = player.Get<Msg::PlayerBaseInfo>();
    base.allianceId = static_cast<int32_t>(own.allianceId);
    base.allianceName = own.name;
    base.logo = own.logo;
    base.alliancePosition = own.position;
}

static const OnEnter comes([](Player& player) {
    player.Get<Membership>().lastSeen = player.Now();
    if (player.Get<Membership>().alliance > 0) OnMember::Run(player);
    ShowAlliance(player);
});

std::string NameOf(World& world, int64_t uid) {
    const auto* info = world.Peek<Msg::PlayerInfo>(uid);
    return info ? info->name : "";
}

int64_t AllianceIdOf(World& world, int64_t uid) {
    const Membership* membership = world.Peek<Membership>(uid);
    return membership ? membership->alliance : 0;
}

std::string TagOf(World& world, int64_t uid) {
    const AllianceRecord* alliance = world.Peek<AllianceRecord>(AllianceIdOf(world, uid));
    return alliance ? alliance->tag : "";
}

bool AreAllies(World& world, int64_t one, int64_t other) {
    const int64_t alliance = AllianceIdOf(world, one);
    return one == other || (alliance != 0 && alliance == AllianceIdOf(world, other));
}

Ref<Msg::AlliancePlayerInfo> DescribeMember(World& world, int64_t uid) {
    const auto& info = world.Get<Msg::PlayerInfo>(uid);
    const auto& membership = world.Get<Membership>(uid);
    Msg::AlliancePlayerInfo member{.name = info.name,
                                   .fightPower = info.FightPower,
                                   .position = membership.position,
                                   .logoutTime = std::max<int64_t>(world.Now() - LastSeen(world, uid), 0),
                                   .level = info.level,
                                   .headIconId = info.HeadId,
                                   .playerUid = uid,
                                   .language = info.Langue,
                                   .allianceId = membership.alliance};
    member.online = world.online.contains(uid) || member.logoutTime == 0;
    if (membership.alliance > 0) member.allianceShortName = Alliance(world, membership.alliance).Get().tag;
    return MakeRef<Msg::AlliancePlayerInfo>(std::move(member));
}

}  // namespace server
