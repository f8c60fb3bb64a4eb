#include "server/alliance/Alliance.h"

#include "gds/LeagueAuthority.h"
#include "gds/ServerConfig.h"
#include "gds/SystemMailNew.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/territory/Estate.h"
#include "server/city/City.h"
#include "server/social/Chat.h"
#include "server/social/Mail.h"
#include "server/world/map/Views.h"

namespace server {

BIND(AllianceRecord, name, tag, flag, notice, language, isOpen, giftLevel, giftExp, funds, founder, members, applicants,
     removed, friends, enemies)
BIND(Membership, alliance, position, joined, left, lastSeen, giftLevel, invitations, declined, friendly, former,
     formerPosition, hasBeenHandedTheLead)

static constexpr size_t kLongestLog = 50;

static const Mirror<Msg::AllianceInfo> ownAlliance;

bool Membership::HasJustLeft(int64_t now) const {
    return left > 0 && now < left + ServerConfigManager::Instance()->GetExitLeagueTime();
}

// ---- Lookup

Alliance Alliance::Of(Player& player, int lowestPosition) {
    const auto& membership = player.Read<Membership>();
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

// ---- Members, power and relations

const AllianceRecord& Alliance::Read() const {
    static const AllianceRecord none;
    // If the alliance has been dissolved, World::Read would store a new, empty record for it. All players would then
    // see an alliance without a name.
    const auto* record = world_.Peek<AllianceRecord>(id_);
    return record ? *record : none;
}

int64_t Alliance::Sum(int64_t (*valueOf)(World& world, int64_t uid)) const {
    int64_t sum = 0;
    for (const int64_t uid : Read().members) world_.Attempt(uid, [&] { sum += valueOf(world_, uid); });
    return sum;
}

int64_t Alliance::Power() const {
    return Sum([](World& world, int64_t uid) { return world.Read<Msg::PlayerInfo>(uid).FightPower; });
}
int64_t Alliance::Kills() const {
    return Sum([](World& world, int64_t uid) { return world.Read<Msg::PlayerTgS2C>(uid).TgKillSoldier; });
}

int Alliance::Place() const {
    const auto all = All(world_);
    const auto own = std::find_if(all.begin(), all.end(), [this](const Alliance& other) { return other.id_ == id_; });
    return static_cast<int>(own - all.begin()) + 1;
}

static size_t MostMembers() { return ServerConfigManager::Instance()->GetInitLeagueMemberNum()[0][1]; }

bool Alliance::IsFull() const { return Read().members.size() >= MostMembers(); }
bool Alliance::IsOpenTo(int64_t uid) const {
    return Read().isOpen && std::ranges::count(Read().removed, uid) == 0 && !HasBlocked(world_, Leader(), uid);
}

bool Alliance::IsBlockedByMany(int64_t uid) const {
    constexpr int kMany = 3;
    const auto isHurt = [&](int64_t member) {
        return !IsNeighbour(world_, member) && HasBlocked(world_, member, uid) &&
               world_.Read<Membership>(member).joined + AllianceWeek::kSeconds <= world_.Now();
    };
    return std::ranges::count_if(Read().members, isHurt) >= kMany;
}

int64_t Alliance::Leader() const {
    const auto& members = Read().members;
    const auto leader = std::find_if(members.begin(), members.end(),
                                     [this](int64_t uid) { return world_.Read<Membership>(uid).position == kLeader; });
    return leader == members.end() ? 0 : *leader;
}

int Alliance::RelationTo(int64_t other) const {
    const auto isIn = [other](const auto& list) { return std::find(list.begin(), list.end(), other) != list.end(); };
    return isIn(Read().friends)   ? AllianceRelationType::FriendlyCoord
           : isIn(Read().enemies) ? AllianceRelationType::EnemyCoord
                                  : AllianceRelationType::NeutralCoord;
}

// ---- Founding, joining and leaving

Alliance Alliance::Found(World& world, const AllianceRecord& record, int64_t leader) {
    Alliance alliance(world, world.NewId());
    alliance.Get() = record;
    alliance.Get().founder = leader;
    alliance.Admit(leader, kLeader);
    return alliance;
}

// Sends a new member a mail of welcome. If it is the player's first alliance, the mail has a present.
static void Welcome(Player& player, const Alliance& alliance, bool isFirst) {
    if (!isFirst) return SendSystemMail(player, SystemMailId::Welcome, {alliance.Get().name});
    const auto mail = SystemMailNewManager::Instance()->GetDataByID(SystemMailId::FirstWelcome);
    const auto &items = mail->GetEnclosureId(), &counts = mail->GetEnclosureNum();
    OrderedMap<int32_t, int32_t> present;
    for (size_t i = 0; i < std::min(items.size(), counts.size()); ++i) present.Set(items[i], counts[i]);
    SendSystemMail(player, SystemMailId::FirstWelcome, {}, present);
}

void Alliance::Admit(int64_t uid, int position) {
    auto& membership = world_.Get<Membership>(uid);
    Require(membership.alliance == 0, "ErrorCode_AlreadyInAlliance");
    Require(!IsFull(), "ErrorCode_AllianceIsFull");
    for (const int64_t id : world_.Ids<AllianceRecord>()) {
        const Alliance asked(world_, id);
        if (std::ranges::count(asked.Read().applicants, uid) == 0) continue;
        std::erase(asked.Get().applicants, uid);
        if (id != id_) asked.Tell();
    }
    const bool isFirst = membership.joined == 0;
    if (membership.former == id_) position = std::max(position, membership.formerPosition);
    Player player(world_, uid);
    if (!IsNeighbour(world_, uid)) OnAllianceChange::Run(player);
    // The new member gets the effects of the alliance's technologies.
    City(player).ChangeEffects([&] {
        membership = {.alliance = id_,
                      .position = position,
                      .joined = static_cast<int32_t>(world_.Now()),
                      .left = membership.left,
                      .lastSeen = world_.online.contains(uid) ? world_.Now() : membership.lastSeen,
                      .giftLevel = Get().giftLevel,
                      .invitations = membership.invitations,
                      .declined = membership.declined,
                      .friendly = membership.friendly,
                      .former = membership.former == id_ ? id_ : 0};
        std::erase(membership.invitations, id_);
        Get().members.push_back(uid);
        std::erase(Get().removed, uid);
    });
    Log(Event::Joined, {NameOf(world_, uid)});
    Tell();
    if (isFirst || position < kLeader) Welcome(player, *this, isFirst);
    if (IsNeighbour(world_, uid)) return;
    OnJoining::Run(player);
    OnMember::Run(player);
}

void Alliance::Part(int64_t uid, bool isRemoved) {
    auto& membership = world_.Get<Membership>(uid);
    Player player(world_, uid);
    if (!IsNeighbour(world_, uid)) {
        OnAllianceChange::Run(player);
        MailTaskRewards(player);
    }
    const int32_t position = membership.position;
    City(player).ChangeEffects([&] { membership.alliance = membership.position = 0; });
    membership.former = isRemoved || membership.HasJustLeft(world_.Now()) ? 0 : id_;
    membership.formerPosition = std::min<int32_t>(position, kVeteran);
    if (!isRemoved) membership.left = static_cast<int32_t>(world_.Now());
    std::erase(Get().members, uid);
    if (!IsNeighbour(world_, uid)) {
        player.Get<Msg::AllianceAidEventList>().event.clear();
        ShowAlliance(player);
    }
    if (!Get().members.empty()) return Tell();
    Estate(world_, id_).Dissolve();
    ForgetRequestsForHelp(world_, id_);
    // The alliance's castles lose its flag on the map, so ChangeLooks sends them again to the players who see them.
    ChangeLooks(world_, [this] { world_.Delete<AllianceRecord>(id_); });
    world_.Delete<Msg::AllianceLogsResult>(id_);
    world_.Delete<Msg::AllianceTecInfo>(id_);
    world_.Delete<Msg::AllianceShopInfo>(id_);
    world_.Delete<Msg::AllianceShopRecordInfo>(id_);
    world_.Delete<Msg::AllianceTaskList>(id_);
    world_.Delete<Msg::AllianceWarehouseInfo>(id_);
}

void Alliance::Log(Event event, std::vector<std::string> words) const {
    auto& entries = world_.Get<Msg::AllianceLogsResult>(id_).infos;
    entries.push_back(
        MakeRef(Msg::AllianceLogInfo{.id = static_cast<int>(event), .key = std::move(words), .time = world_.Now()}));
    if (entries.size() > kLongestLog) entries.erase(entries.begin());
}

// ---- Descriptions for all players

Alliance::Inside::Inside(const Alliance& alliance, int64_t member) {
    for (const auto& look : AllianceFact::All())
        look.Attempt(alliance.Where(), member, [&, &fact = facts.emplace_back()] { fact = look(alliance); });
    AllianceMark::RunAll(alliance.Where(), member, alliance, marks);
}

Msg::AllianceInfo Alliance::Portray(int place) const {
    const AllianceRecord& record = Read();
    return {.allianceId = id_,
            .name = record.name,
            .fightPower = Power(),
            .rank = place,
            .shortName = record.tag,
            .playerCount = static_cast<int32_t>(record.members.size()),
            .isOpen = record.isOpen,
            .language = record.language,
            .logo = record.flag,
            .presidentName = NameOf(world_, Leader()),
            .announcement = record.notice,
            .maxPlayerCount = static_cast<int32_t>(MostMembers()),
            .createUid = record.founder};
}

Msg::AllianceInfo Alliance::ShowTo(int64_t viewer, Msg::AllianceInfo seen, const Inside* inside) const {
    const auto& membership = world_.Read<Membership>(viewer);
    seen.isApply = std::ranges::count(Read().applicants, viewer) > 0;
    // The client shows the wait after this time, which doesn't hold for the alliance that the player has just left.
    if (membership.alliance != 0 || membership.former != id_) seen.leaveTime = membership.left;
    if (membership.alliance != id_) {
        seen.isOpen = IsOpenTo(viewer);
        if (membership.alliance != 0) seen.relation = Alliance(world_, membership.alliance).RelationTo(id_);
        return seen;
    }
    seen.position = membership.position;
    seen.joinTime = membership.joined;
    Player member(world_, viewer);
    const auto facts = inside ? inside->facts : Inside(*this, viewer).facts;
    for (size_t i = 0; i < facts.size(); ++i)
        if (facts[i]) AllianceFact::All()[i].Attempt(world_, viewer, [&] { facts[i](member, seen); });
    return seen;
}

std::vector<Ref<Msg::AllianceInfo>> Alliance::List(Player& viewer, const std::function<bool(const Alliance&)>& fits,
                                                   size_t most) {
    std::vector<Ref<Msg::AllianceInfo>> list;
    for (int place = 0; const Alliance& alliance : All(viewer.world)) {
        ++place;
        if (list.size() < most && fits(alliance))
            list.push_back(MakeRef<Msg::AllianceInfo>(alliance.ShowTo(viewer.uid, alliance.Portray(place))));
    }
    return list;
}

// ---- Messages to members, and names for other code

static Msg::AllianceRedPoint WhatWaits(const AllianceRecord& record, const Msg::AllianceInfo& seen) {
    Msg::AllianceRedPoint waiting;
    if (seen.position >= Alliance::kOfficer && !record.applicants.empty())
        waiting.type.push_back(AllianceRedPointType::Applications);
    if (seen.helpCount > 0) waiting.type.push_back(AllianceRedPointType::Help);
    if (seen.giftCount > 0) waiting.type.push_back(AllianceRedPointType::Gifts);
    return waiting;
}

// Copies the player's name, alliance, its flag and the player's rank in it into the record that other players see. The
// operator may have changed the name.
static void Introduce(Player& player, const Msg::AllianceInfo& own, int position) {
    const auto& known = player.Read<Msg::PlayerBaseInfo>();
    const std::string name = NameOf(player.world, player.uid);
    if (known.name == name && known.allianceId == own.allianceId && known.allianceName == own.name &&
        known.logo == own.logo && known.alliancePosition == position)
        return;
    auto& base = player.Get<Msg::PlayerBaseInfo>();
    base.name = name;
    base.allianceId = static_cast<int32_t>(own.allianceId);
    base.allianceName = own.name;
    base.logo = own.logo;
    base.alliancePosition = position;
}

void Alliance::Tell() const {
    const Msg::AllianceInfo portrait = Portray(Place());
    std::optional<Inside> inside;
    AttemptForEach(world_, Read().members, [&](Player& member) {
        // Offline members get the alliance's new state at their next login. Until then, only the record that shows them
        // and their alliance to other players is updated.
        if (!member.IsOnline()) {
            if (!IsNeighbour(world_, member.uid)) Introduce(member, portrait, member.Read<Membership>().position);
            return;
        }
        if (!inside) inside.emplace(*this, member.uid);
        TellMember(member, portrait, *inside);
    });
}

void Alliance::TellMember(Player& member, const Msg::AllianceInfo& portrait, const Inside& inside) const {
    const Msg::AllianceInfo& seen = member.Get<Msg::AllianceInfo>() = ShowTo(member.uid, portrait, &inside);
    Introduce(member, seen, seen.position);
    Msg::AllianceRedPoint waiting = WhatWaits(Read(), seen);
    std::ranges::copy(inside.marks, std::back_inserter(waiting.type));
    member.Push(waiting);
}

void ShowAlliance(Player& player) {
    const auto& membership = player.Read<Membership>();
    if (membership.alliance > 0) {
        const Alliance alliance(player.world, membership.alliance);
        return alliance.TellMember(player, alliance.Portray(alliance.Place()), Alliance::Inside(alliance, player.uid));
    }
    player.Get<Msg::AllianceInfo>() = {.leaveTime = membership.left};
    Introduce(player, {}, 0);
}

static const OnEnter comes([](Player& player) {
    if (player.Get<Membership>().alliance > 0) OnMember::Run(player);
    player.Get<Membership>().lastSeen = player.Now();
    ShowAlliance(player);
});

std::string NameOf(World& world, int64_t uid) {
    const auto* info = world.Peek<Msg::PlayerInfo>(uid);
    return info ? info->name : "";
}

std::string NamesOf(World& world, const std::vector<int64_t>& uids) {
    std::vector<std::string> names;
    for (const int64_t uid : uids) names.push_back(NameOf(world, uid));
    return fmt::format("{}", fmt::join(names, ", "));
}

int64_t AllianceIdOf(World& world, int64_t uid) {
    const Membership* membership = world.Peek<Membership>(uid);
    return membership ? membership->alliance : 0;
}

std::string TagOf(World& world, int64_t uid) { return Alliance(world, AllianceIdOf(world, uid)).Read().tag; }

bool AreAllies(World& world, int64_t one, int64_t other) {
    const int64_t alliance = AllianceIdOf(world, one);
    return one == other || (alliance != 0 && alliance == AllianceIdOf(world, other));
}

Ref<Msg::AlliancePlayerInfo> DescribeMember(World& world, int64_t uid) {
    const auto& info = world.Read<Msg::PlayerInfo>(uid);
    const auto& membership = world.Read<Membership>(uid);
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
    if (membership.alliance > 0) member.allianceShortName = Alliance(world, membership.alliance).Read().tag;
    return MakeRef<Msg::AlliancePlayerInfo>(std::move(member));
}

}  // namespace server
