// Players join, found and leave alliances, and invite others.
#include "gds/ServerConfig.h"
#include "protocol/ErrorCode.h"
#include "rules/BuildType.h"
#include "rules/NameRules.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/City.h"
#include "server/host/Phrases.h"
#include "server/social/BadWords.h"
#include "server/social/BotPhrases.h"
#include "server/social/Chat.h"
#include "server/social/Mail.h"

namespace server {

// How many players the player has invited, and to how many alliances the player has applied, in the current hours.
struct JoiningPace {
    int64_t invitationHour = 0, applicationHour = 0;
    int invitations = 0, applications = 0;
    BOUND_RECORD(JoiningPace)
};
BIND(JoiningPace, invitationHour, applicationHour, invitations, applications)

namespace {

constexpr int kInvitationsInAnHour = 30, kApplicationsInAnHour = 10;  // limits for a player
constexpr size_t kMaxFound = 50;
constexpr const char* kPlainFlag = "103_3_5_104";  // flag of an alliance whose founder has chosen none

// Returns whether the player has unlocked the alliance hall. A level above 0 isn't enough, because the locked building
// stands in each city from the beginning.
bool HasHall(Player& player) {
    City city(player);
    return city.HighestLevel(BuildType::WarShip) > 0 && city.IsUnlocked(BuildType::WarShip);
}

// Refuses a player who can't enter this alliance now, whatever the alliance's own rules. 0 stands for a new one, or for
// any.
void RequireFree(Player& player, int64_t alliance = 0) {
    const auto& membership = player.Get<Membership>();
    Require(membership.alliance == 0, "ErrorCode_AlreadyInAlliance");
    Require(HasHall(player), "ErrorCode_NeedsBuilding");
    const bool isBack = alliance != 0 && alliance == membership.former;
    if (!isBack && membership.HasJustLeft(player.Now())) throw Refusal(kJoinsLater);
}

template <class T>
bool Contains(const std::vector<T>& list, const T& entry) {
    return std::find(list.begin(), list.end(), entry) != list.end();
}

void Invite(Player& player, int64_t alliance, int64_t inviter) {
    auto& invitations = player.Get<Membership>().invitations;
    if (!Contains(invitations, alliance)) invitations.push_back(alliance);
    SendAllianceMail(player, MailSubType::MailSubtypeAllianceInvite, alliance, {NameOf(player.world, inviter)});
}

bool IsInvited(Player& player, const Alliance& alliance) {
    return Contains(player.Get<Membership>().invitations, alliance.Id());
}

// Returns whether another player, perhaps a friend, has invited the player into the alliance.
bool IsExpected(Player& player, const Alliance& alliance) {
    return IsInvited(player, alliance) && Contains(player.Get<Membership>().friendly, alliance.Id());
}

// Returns the alliance that "Join any" leads to: the strongest one into which another player has invited this one, or
// otherwise the strongest one that can be joined without an application.
Alliance BestFor(Player& player) {
    const auto all = Alliance::All(player.world);
    for (const Alliance& alliance : all)
        if (!alliance.IsFull() && IsExpected(player, alliance)) return alliance;
    for (const Alliance& alliance : all)
        if (!alliance.IsFull() && alliance.IsOpenTo(player.uid)) return alliance;
    throw Refusal("ErrorCode_AllianceNotExsit");
}

bool IsCalled(const Alliance& alliance, const std::string& lowerCasePart) {
    return lowerCasePart.empty() ||
           engine::ToLower(alliance.Read().tag + " " + alliance.Read().name).find(lowerCasePart) != std::string::npos;
}

// ---- Bots answer after a while

constexpr int kThinks = 20;  // seconds until a bot answers an application or an invitation

// Returns whether a bot that leads the alliance takes this applicant. It leaves a player whom the alliance has removed
// to the human officers, and takes none back whom a member still blocks.
bool IsWelcome(const Alliance& alliance, int64_t applicant) {
    World& world = alliance.Where();
    const auto objects = [&](int64_t member) {
        return HasBlocked(world, member, applicant) ||
               (!IsNeighbour(world, member) && world.Read<Membership>(member).position >= Alliance::kOfficer);
    };
    return Contains(alliance.Read().removed, applicant) ? std::ranges::none_of(alliance.Read().members, objects)
                                                        : !alliance.IsBlockedByMany(applicant);
}

const Timer applicationIsRead("ApplicationIsRead", [](Player& player, int64_t alliance) {
    if (!player.world.Has<AllianceRecord>(alliance)) return;
    Alliance asked(player.world, alliance);
    if (Contains(asked.Get().applicants, player.uid) && !asked.IsFull() && IsWelcome(asked, player.uid))
        asked.Admit(player.uid);
});

const Timer invitationIsRead("InvitationIsRead", [](Player& player, int64_t alliance) {
    if (!player.world.Has<AllianceRecord>(alliance) || player.Get<Membership>().alliance > 0) return;
    Alliance inviting(player.world, alliance);
    if (!inviting.IsFull()) inviting.Admit(player.uid);
});

// Up to kMaxNewcomers bots join a new alliance or apply to it, kNewcomerDelay seconds after its founding.
constexpr int kMaxNewcomers = 5, kNewcomerDelay = 60;

const Timer neighbourApplies("NeighbourApplies", [](World& world, int64_t alliance) {
    if (!world.Has<AllianceRecord>(alliance)) return;
    Alliance fresh(world, alliance);
    int curious = 0;
    for (const int64_t uid : world.Ids<Msg::PlayerInfo>()) {
        if (curious == kMaxNewcomers || fresh.IsFull()) break;
        if (!IsNeighbour(world, uid) || AllianceIdOf(world, uid) > 0) continue;
        ++curious;
        fresh.Get().isOpen ? fresh.Admit(uid) : fresh.Get().applicants.push_back(uid);
    }
    fresh.Tell();
    Player founder(world, fresh.Leader());
    if (curious > 0 && fresh.Get().isOpen) LetAllySpeak(founder, kFollowed);
});

}  // namespace

// ---- Finding an alliance

std::optional<Alliance> AllianceFor(Player& player) {
    try {
        RequireFree(player);
        return BestFor(player);
    } catch (const Refusal&) {
        return {};
    }
}

static const Handler onGetAllianceInfo([](Player& player, const Msg::GetAllianceInfo& request) {
    if (!player.world.Has<AllianceRecord>(request.allianceId)) return Msg::AllianceInfo{};
    return Alliance(player.world, request.allianceId).ShowTo(player.uid);
});
static const Handler onSearchAlliance([](Player& player, const Msg::SearchAlliance& request) {
    const auto fits = [part = engine::ToLower(request.name)](const Alliance& alliance) {
        return IsCalled(alliance, part);
    };
    return Msg::SearchAllianceResult{Alliance::List(player, fits, kMaxFound)};
});
static const Handler onLookOtherAlliance([](Player& player, const Msg::LookOtherAlliance&) {
    const auto isOther = [own = player.Get<Membership>().alliance](const Alliance& one) { return one.Id() != own; };
    return Msg::SearchAllianceResult{Alliance::List(player, isOther, kMaxFound)};
});
static const Handler onFindAllianceCanJoin([](Player& player, const Msg::FindAllianceCanJoin&) {
    const Alliance best = BestFor(player);
    const AllianceRecord& record = best.Get();
    return Msg::FindAllianceCanJoinRes{.allianceId = best.Id(),
                                       .allianceName = record.name,
                                       .allianceShortName = record.tag,
                                       .allianceLogo = record.flag};
});

// ---- Joining

static void Apply(Player& player, Alliance alliance) {
    if (IsInvited(player, alliance)) return alliance.Admit(player.uid);
    auto& pace = player.Get<JoiningPace>();
    RequirePace(player, pace.applicationHour, pace.applications, kApplicationsInAnHour, /*seconds=*/3600);
    auto& applicants = alliance.Get().applicants;
    if (!Contains(applicants, player.uid)) applicants.push_back(player.uid);
    // If the alliance has removed the player, a bot decides only after a day.
    if (IsNeighbour(player.world, alliance.Leader()))
        applicationIsRead.Start(player, alliance.Id(),
                                player.Now() + (Contains(alliance.Read().removed, player.uid) ? kDay : kThinks));
    alliance.Tell();
}

// Lets the player join an alliance, or apply to it if it isn't open to all. If the request names no alliance, takes the
// best one that has room.
static const Handler onJoinAlliance([](Player& player, const Msg::JoinAlliance& request) {
    RequireFree(player, request.allianceId);
    Alliance alliance = request.allianceId > 0 ? Alliance::Find(player.world, request.allianceId) : BestFor(player);
    Require(!alliance.IsFull(), "ErrorCode_AllianceIsFull");
    alliance.IsOpenTo(player.uid) ? alliance.Admit(player.uid) : Apply(player, alliance);
});

static const Handler onApplyJoinAlliance([](Player& player, const Msg::ApplyJoinAlliance& request) {
    RequireFree(player, request.allianceId);
    const Alliance alliance = Alliance::Find(player.world, request.allianceId);
    Require(!alliance.IsFull(), "ErrorCode_AllianceIsFull");
    Apply(player, alliance);
});
static const Handler onCanceApplying([](Player& player, const Msg::CanceApplying& request) {
    const Alliance alliance = Alliance::Find(player.world, request.allianceId);
    if (std::erase(alliance.Get().applicants, player.uid) > 0) alliance.Tell();
    applicationIsRead.Stop(player, request.allianceId);
});

static const Handler onAllianceInvitationList([](Player& player, const Msg::AllianceInvitationList&) {
    auto list = Alliance::List(player, [&](const Alliance& one) { return IsInvited(player, one); });
    // Invitations by friends come before those by bots.
    std::ranges::stable_partition(
        list, [&](const auto& one) { return Contains(player.Get<Membership>().friendly, one->allianceId); });
    return Msg::AllianceInvitationListResult{std::move(list)};
});
static const Handler onReplyInvite([](Player& player, const Msg::ReplyInvite& request) {
    auto& membership = player.Get<Membership>();
    auto& invitations = membership.invitations;
    if (!request.agree) {
        if (std::erase(invitations, request.allianceId) > 0) membership.declined.push_back(request.allianceId);
        return;
    }
    RequireFree(player, request.allianceId);
    Require(Contains(invitations, request.allianceId), "ErrorCode_NoSuchThing");
    Alliance::Find(player.world, request.allianceId).Admit(player.uid);
});

// When a player without an alliance enters the game, the second strongest alliance sends an invitation in its leader's
// name. It does so only if a bot leads it, and if the player can join it without an application, has unlocked the
// alliance hall, has no other invitation, and hasn't declined one from this alliance before.
static const OnEnter isNoticed([](Player& player) {
    auto& membership = player.Get<Membership>();
    if (membership.alliance > 0 || !membership.invitations.empty() || !HasHall(player)) return;
    const auto all = Alliance::All(player.world);
    if (all.size() > 1 && IsNeighbour(player.world, all[1].Leader()) && all[1].IsOpenTo(player.uid) &&
        !all[1].IsFull() && !Contains(membership.declined, all[1].Id()))
        Invite(player, all[1].Id(), all[1].Leader());
});

// ---- Founding an alliance

// Returns the first letters of the alliance's name. They are its short name if the founder has chosen none.
static std::string TagFrom(const std::string& name) {
    return engine::ToUtf8(engine::ToUtf16(name).substr(0, NameRules::kLengthOfTag));
}

static const Handler onCreateAlliance([](Player& player, const Msg::CreateAlliance& request) {
    RequireVoice(player);
    RequireFree(player);
    RequireGoodName(request.name, NameRules::kOfAlliance);
    const std::string tag = request.shortName.empty() ? TagFrom(request.name) : request.shortName;
    RequireGoodName(tag, {NameRules::kLengthOfTag, NameRules::kLengthOfTag});
    const std::string flag = request.logo.empty() ? kPlainFlag : request.logo;
    RequireFlag(flag);
    RequireNotice(request.announcement);
    const std::string lookOfName = NameRules::LookOf(request.name), lookOfTag = NameRules::LookOf(tag);
    for (const Alliance& other : Alliance::All(player.world)) {
        Require(NameRules::LookOf(other.Read().name) != lookOfName, "ErrorCode_NameTaken");
        Require(NameRules::LookOf(other.Read().tag) != lookOfTag, "ErrorCode_TagTaken");
    }
    City(player).PayMoney(ServerConfigManager::Instance()->GetCreatLeagueCostDiamondNum());
    const bool isArabic = IsArabic(player.Read<Msg::PlayerInfo>().Langue);
    const AllianceRecord record{.name = request.name,
                                .tag = tag,
                                .flag = flag,
                                .notice = request.announcement.empty()
                                              ? PhraseFor("UI.LeagueDefaultDeclaration", isArabic)
                                              : WithoutBadWords(request).announcement};
    const Alliance alliance = Alliance::Found(player.world, record, player.uid);
    neighbourApplies.Start(player.world, alliance.Id(), player.Now() + kNewcomerDelay);
    return Msg::CreateAllianceResult{};
});

// ---- Leaving

static const Handler onLeaveAlliance([](Player& player, const Msg::LeaveAlliance&) {
    Alliance alliance = Alliance::Of(player);
    const bool isAlone = alliance.Get().members.size() == 1;
    Require(isAlone || player.Get<Membership>().position < Alliance::kLeader, "ErrorCode_NoRight");
    alliance.Log(Alliance::Event::Left, {NameOf(player.world, player.uid)});
    // The letter says that the alliance takes the player back.
    if (!player.Read<Membership>().HasJustLeft(player.Now())) LetCompanionWrite(player, "Chat.Farewell");
    alliance.Part(player.uid);
    if (isAlone)
        SendAllianceMail(player, MailSubType::MailSubtypeAllianceDismiss, alliance.Id(),
                         {NameOf(player.world, player.uid)});
});

// ---- Inviting

// Lets the bots without an alliance accept an invitation that was sent to the world chat, one after the other.
void InviteEverybody(const Alliance& alliance) {
    World& world = alliance.Where();
    Require(!alliance.IsFull(), "ErrorCode_AllianceIsFull");
    SettleNeighbours(world);
    static constexpr int64_t kIsGone = 3 * kDay;
    auto alone = world.Ids<Msg::PlayerInfo>();
    std::erase_if(alone, [&](int64_t uid) {
        return AllianceIdOf(world, uid) != 0 || LastSeen(world, uid) + kIsGone < world.Now();
    });
    Require(!alone.empty(), "ErrorCode_NobodyAlone");
    std::erase_if(alone, [&](int64_t uid) {
        Player asked(world, uid);
        return invitationIsRead.End(asked, alliance.Id()).has_value();
    });
    // Refuses if all bots that could accept still have to answer the alliance's last invitation.
    Require(!alone.empty(), "ErrorCode_TooEarly");
    for (int64_t reads = world.Now(); const int64_t uid : alone)
        if (IsNeighbour(world, uid)) {
            Player neighbour(world, uid);
            invitationIsRead.Start(neighbour, alliance.Id(), reads += kThinks);
        }
}

static const Handler onSearchPlayer([](Player& player, const Msg::SearchPlayer& request) {
    SettleNeighbours(player.world);
    Msg::SearchPlayerResult found;
    const std::string part = engine::ToLower(request.name);
    for (const int64_t uid : player.world.Ids<Msg::PlayerInfo>()) {
        const bool isAlone = AllianceIdOf(player.world, uid) == 0;
        const bool fits = engine::ToLower(NameOf(player.world, uid)).find(part) != std::string::npos;
        if (uid != player.uid && fits && (isAlone || request.haveAlliance) && found.players.size() < kMaxFound)
            player.world.Attempt(uid, [&] { found.players.push_back(DescribeMember(player.world, uid)); });
    }
    return found;
});

static const Handler onInviteJoinAlliance([](Player& player, const Msg::InviteJoinAlliance& request) {
    const Alliance alliance = Alliance::WithRight(player, Alliance::Right::Invite);
    Require(player.world.Has<Msg::PlayerInfo>(request.uid), "ErrorCode_NoSuchThing");
    Require(!alliance.IsFull(), "ErrorCode_AllianceIsFull");
    Player other(player.world, request.uid);
    auto& membership = other.Get<Membership>();
    Require(membership.alliance == 0, "ErrorCode_HasAlliance");
    // A player who has only declined a bot's invitation may still follow a friend.
    const bool isKnown = Contains(membership.friendly, alliance.Id());
    Require(!isKnown || !Contains(membership.declined, alliance.Id()), "ErrorCode_HasDeclined");
    auto& pace = player.Get<JoiningPace>();
    RequirePace(player, pace.invitationHour, pace.invitations, kInvitationsInAnHour, /*seconds=*/3600);
    if (IsNeighbour(player.world, request.uid))
        return invitationIsRead.Start(other, alliance.Id(), player.Now() + kThinks);
    if (IsExpected(other, alliance) || HasBlocked(player.world, request.uid, player.uid)) return;
    if (!isKnown) membership.friendly.push_back(alliance.Id());
    Invite(other, alliance.Id(), player.uid);
});

}  // namespace server
