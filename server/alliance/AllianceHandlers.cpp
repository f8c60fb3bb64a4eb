// How members manage their alliance. Most requests need a certain rank.
#include "gds/LeagueColorManager.h"
#include "gds/LeagueFlag.h"
#include "gds/LeagueLanguage.h"
#include "gds/ServerConfig.h"
#include "rules/AllianceRules.h"
#include "server/alliance/Alliance.h"
#include "server/city/City.h"
#include "server/social/BadWords.h"
#include "server/social/Chat.h"
#include "server/social/Mail.h"
#include "server/world/map/Views.h"

namespace server {

static constexpr size_t kLongestNotice = 500;

void RequireNotice(const std::string& notice) {
    Require(engine::ToUtf16(notice).size() <= kLongestNotice, "ErrorCode_TooMany");
    Require(!IsInsult(notice), "ErrorCode_BadWords");
}

void RequireFlag(const std::string& flag) {
    int sign = 0, ground = 0, groundColour = 0, signColour = 0;
    std::sscanf(flag.c_str(), "%9d_%9d_%9d_%9d", &sign, &ground, &groundColour, &signColour);
    const auto has = [](auto table, int id, int type) {
        const auto row = table->GetDataByID(id);
        return row && row->GetType() == type;
    };
    const auto parts = LeagueFlagManager::Instance();
    const auto colours = LeagueColorManagerManager::Instance();
    Require(flag == fmt::format("{}_{}_{}_{}", sign, ground, groundColour, signColour) &&
                has(parts, sign, FlagPartId::Pattern) && has(parts, ground, FlagPartId::Bottom) &&
                has(colours, groundColour, FlagPartId::Bottom) && has(colours, signColour, FlagPartId::Pattern),
            "ErrorCode_NoSuchThing");
}

// ---- Members

static const Handler onAllianceMemberList([](Player& player, const Msg::AllianceMemberList& request) {
    Msg::AllianceMemberListResult list;
    AttemptForEach(player.world, Alliance::Find(player.world, request.allianceId).Get().members,
                   [&](Player& member) { list.players.push_back(DescribeMember(member.world, member.uid)); });
    return list;
});

// Returns the alliance membership of another player. Refuses unless that player is in the same alliance and has a lower
// rank.
static Membership& RankBelow(Player& player, int64_t uid) {
    const auto& own = player.Get<Membership>();
    Require(player.world.Has<Membership>(uid), "ErrorCode_NoSuchThing");
    auto& other = player.world.Get<Membership>(uid);
    Require(other.alliance == own.alliance, "ErrorCode_HasLeft");
    Require(other.position < own.position, "ErrorCode_NoRight");
    return other;
}

static int CountOfficers(World& world, const Alliance& alliance) {
    const auto& all = alliance.Get().members;
    return static_cast<int>(std::count_if(all.begin(), all.end(), [&](int64_t uid) {
        const auto* member = world.Peek<Membership>(uid);
        return member && member->position == Alliance::kOfficer;
    }));
}

static const Handler onSetAlliancePosition([](Player& player, const Msg::SetAlliancePosition& request) {
    const Alliance alliance = Alliance::WithRight(
        player, request.position == Alliance::kLeader ? Alliance::Right::HandOver : Alliance::Right::ChangeRank);
    auto& own = player.Get<Membership>();
    Membership& other = RankBelow(player, request.uid);
    const std::string name = NameOf(player.world, player.uid), otherName = NameOf(player.world, request.uid);
    Require(request.position >= 0 && request.position <= own.position, "ErrorCode_NoRight");
    Require(request.position != other.position, "ErrorCode_AlreadyDone");
    const bool hasRoomForOfficer =
        other.position == Alliance::kOfficer || CountOfficers(player.world, alliance) < kMaxOfficers;
    if (request.position == Alliance::kLeader) {
        own.position = hasRoomForOfficer ? Alliance::kOfficer : Alliance::kVeteran;
        alliance.Log(Alliance::Event::NewLeader, {otherName});
    } else {
        Require(request.position < own.position, "ErrorCode_NoRight");
        Require(request.position < Alliance::kOfficer || hasRoomForOfficer, "ErrorCode_TooMany");
        alliance.Log(request.position > other.position ? Alliance::Event::Promoted : Alliance::Event::Demoted,
                     {name, otherName, std::to_string(request.position)});
    }
    other.position = request.position;
    Player ranked(player.world, request.uid);
    SendAllianceMail(ranked, MailSubType::MailSubtypeAllianceJob, alliance.Id(),
                     {name, std::to_string(request.position)});
    alliance.Tell();
});

// How many members the player has removed on the current day.
struct RemovalPace {
    int64_t day = 0;
    int removals = 0;
    BOUND_RECORD(RemovalPace)
};
BIND(RemovalPace, day, removals)

static const Handler onKickOutAlliance([](Player& player, const Msg::KickOutAlliance& request) {
    constexpr int kRemovalsInADay = 3;  // limit for an officer, who could empty the alliance otherwise
    Alliance alliance = Alliance::WithRight(player, Alliance::Right::Remove);
    RankBelow(player, request.uid);
    if (player.Get<Membership>().position < Alliance::kLeader) {
        auto& pace = player.Get<RemovalPace>();
        RequirePace(player, pace.day, pace.removals, kRemovalsInADay, kDay);
    }
    alliance.Log(Alliance::Event::Removed, {NameOf(player.world, player.uid), NameOf(player.world, request.uid)});
    alliance.Get().removed.push_back(request.uid);
    alliance.Part(request.uid, /*isRemoved=*/true);
    ForgetLines(player.world, alliance.Id(), request.uid);
    player.world.Push(request.uid, Msg::NoticeKickOutAlliance{});
    Player removed(player.world, request.uid);
    SendAllianceMail(removed, MailSubType::MailSubtypeAllianceTick, alliance.Id());
});

// ---- Applications

static const Handler onAllianceApplyList([](Player& player, const Msg::AllianceApplyList&) {
    Msg::AllianceApplyListResult list;
    AttemptForEach(player.world, Alliance::WithRight(player, Alliance::Right::Applications).Get().applicants,
                   [&](Player& applicant) { list.players.push_back(DescribeMember(player.world, applicant.uid)); });
    return list;
});

static const Handler onReplyApply([](Player& player, const Msg::ReplyApply& request) {
    Alliance alliance = Alliance::WithRight(player, Alliance::Right::Applications);
    auto& applicants = alliance.Get().applicants;
    Require(std::find(applicants.begin(), applicants.end(), request.uid) != applicants.end(), "ErrorCode_NoSuchThing");
    if (request.agree) return alliance.Admit(request.uid);
    std::erase(applicants, request.uid);
    Player declined(player.world, request.uid);
    RepeatSystemMail(declined, SystemMailId::ApplicationDeclined, {alliance.Get().name});
    alliance.Tell();
});

// ---- Settings

template <class Change>
static void ChangeRecord(Player& player, Alliance::Right right, const Change& change) {
    const Alliance alliance = Alliance::WithRight(player, right);
    change(alliance.Get());
    alliance.Tell();
}

static const Handler onSetOpen([](Player& player, const Msg::SetOpen& request) {
    ChangeRecord(player, Alliance::Right::JoinSettings, [&](AllianceRecord& record) { record.isOpen = request.open; });
});

static const Handler onSetAllianceLanguage([](Player& player, const Msg::SetAllianceLanguage& request) {
    Require(bool(LeagueLanguageManager::Instance()->GetDataByID(request.languageId)), "ErrorCode_NoSuchThing");
    ChangeRecord(player, Alliance::Right::Language,
                 [&](AllianceRecord& record) { record.language = request.languageId; });
});

static const Handler onModifyAnnouncement([](Player& player, const Msg::ModifyAnnouncement& request) {
    RequireVoice(player);
    RequireNotice(request.announcement);
    ChangeRecord(player, Alliance::Right::Notice,
                 [&](AllianceRecord& record) { record.notice = WithoutBadWords(request).announcement; });
    Alliance::Of(player).Log(Alliance::Event::NewNotice, {NameOf(player.world, player.uid)});
});

static const Handler onSetAllianceLogo([](Player& player, const Msg::SetAllianceLogo& request) {
    RequireFlag(request.logo);
    ChangeLooks(player.world, [&] {
        ChangeRecord(player, Alliance::Right::Flag, [&](AllianceRecord& record) { record.flag = request.logo; });
    });
    City(player).PayMoney(ServerConfigManager::Instance()->GetAllianceFlagSaveCost());
    Alliance::Of(player).Log(Alliance::Event::NewFlag, {NameOf(player.world, player.uid)});
});

static const Handler onAllianceLogs([](Player& player, const Msg::AllianceLogs& request) {
    Require(request.allianceId == Alliance::Of(player).Id(), "ErrorCode_NoRight");
    // The newest entry comes first. The client sorts the entries by time, but keeps the order of those with the same
    // time.
    Msg::AllianceLogsResult log = player.world.Get<Msg::AllianceLogsResult>(request.allianceId);
    std::ranges::reverse(log.infos);
    return log;
});

// ---- Friends and enemies

static const OnMember knowsTheRelations([](Player& player) {
    const Alliance alliance = Alliance::Of(player);
    Msg::AllianceRelationshipList list;
    for (const auto& others : {alliance.Get().friends, alliance.Get().enemies})
        for (const int64_t id : others)
            list.relations.push_back(
                MakeRef(Msg::AllianceRelationship{.allianceId = id, .relation = alliance.RelationTo(id)}));
    player.Push(list);
});

static const Handler onLookAllianceRelation([](Player& player, const Msg::LookAllianceRelation&) {
    const Alliance own = Alliance::Of(player);
    const auto matters = [&](const Alliance& other) {
        return own.RelationTo(other.Id()) != AllianceRelationType::NeutralCoord;
    };
    return Msg::AllianceRelationList{Alliance::List(player, matters)};
});

static const Handler onSetAllianceRelationship([](Player& player, const Msg::SetAllianceRelationship& request) {
    const Alliance alliance = Alliance::WithRight(player, Alliance::Right::Relations);
    Require(
        request.relation >= AllianceRelationType::NeutralCoord && request.relation <= AllianceRelationType::EnemyCoord,
        "ErrorCode_NoSuchThing");
    const Alliance other = Alliance::Find(player.world, request.allianceId);
    Require(other.Id() != alliance.Id(), "ErrorCode_NoSuchThing");
    AllianceRecord& own = alliance.Get();
    std::erase(own.friends, other.Id());
    std::erase(own.enemies, other.Id());
    if (request.relation == AllianceRelationType::FriendlyCoord) own.friends.push_back(other.Id());
    if (request.relation == AllianceRelationType::EnemyCoord) own.enemies.push_back(other.Id());
    if (request.relation != AllianceRelationType::NeutralCoord)
        alliance.Log(request.relation == AllianceRelationType::FriendlyCoord ? Alliance::Event::Friends
                                                                             : Alliance::Event::Enemies,
                     {other.Get().name});
    for (const int64_t uid : own.members)
        player.world.Push(uid, Msg::AllianceRelationship{.allianceId = other.Id(), .relation = request.relation});
});

}  // namespace server
