// What members do in their alliance, each as far as his rank goes.
#include "gds/LeagueLanguage.h"
#include "gds/ServerConfig.h"
#include "server/alliance/Alliance.h"
#include "server/city/City.h"
#include "server/social/Mail.h"

namespace server {

static constexpr int kMostOfficers = 5;
static constexpr size_t kLongestNotice = 500;

// ---- Members

static const Handler onAllianceMemberList(RouteName::AllianceMemberList, [](Player& player,
                                                                            const Msg::AllianceMemberList& request) {
    Msg::AllianceMemberListResult list;
    for (const int64_t uid : Alliance::Find(player.world, request.allianceId).Get().members)
        list.players.push_back(DescribeMember(player.world, uid));
    return list;
});

// Somebody of a lower rank in the player's own alliance.
static Membership& RankBelow(Player& player, int64_t uid) {
    const auto& own = player.Get<Membership>();
    Require(player.world.Has<Membership>(uid), "ErrorCode_NoSuchThing");
    auto& other = player.world.Get<Membership>(uid);
    Require(other.alliance == own.alliance && other.position < own.position, "ErrorCode_NoRight");
    return other;
}

static int CountOfficers(World& world, const Alliance& alliance) {
    const auto& all = alliance.Get().members;
    return static_cast<int>(std::count_if(all.begin(), all.end(), [&](int64_t uid) {
        return world.Get<Membership>(uid).position == Alliance::kOfficer;
    }));
}

static const Handler onSetAlliancePosition(RouteName::SetAlliancePosition, [](Player& player,
                                                                              const Msg::SetAlliancePosition& request) {
    const Alliance alliance = Alliance::Of(player, Alliance::kOfficer);
    auto& own = player.Get<Membership>();
    Membership& other = RankBelow(player, request.uid);
    const std::string name = NameOf(player.world, player.uid), otherName = NameOf(player.world, request.uid);
    Require(request.position >= 0 && request.position <= own.position, "ErrorCode_NoRight");
    if (request.position == Alliance::kLeader) {
        own.position = Alliance::kOfficer;
        alliance.Log(4, {otherName});
    } else {
        Require(request.position < own.position, "ErrorCode_NoRight");
        Require(request.position < Alliance::kOfficer || CountOfficers(player.world, alliance) < kMostOfficers,
                "ErrorCode_TooMany");
        alliance.Log(request.position > other.position ? 5 : 6, {name, otherName, std::to_string(request.position)});
    }
    other.position = request.position;
    Player ranked(player.world, request.uid);
    SendAllianceMail(ranked, AllianceNews::NewRank, alliance.Id(), {name, std::to_string(request.position)});
    alliance.Tell();
});

static const Handler onKickOutAlliance(RouteName::KickOutAlliance, [](Player& player,
                                                                      const Msg::KickOutAlliance& request) {
    Alliance alliance = Alliance::Of(player, Alliance::kOfficer);
    RankBelow(player, request.uid);
    alliance.Log(3, {NameOf(player.world, player.uid), NameOf(player.world, request.uid)});
    alliance.Part(request.uid);
    player.world.Push(request.uid, Msg::NoticeKickOutAlliance{});
    Player removed(player.world, request.uid);
    SendAllianceMail(removed, AllianceNews::Removed, alliance.Id());
});

// ---- Applications

static const Handler onAllianceApplyList(RouteName::AllianceApplyList, [](Player& player,
                                                                          const Msg::AllianceApplyList&) {
    Msg::AllianceApplyListResult list;
    for (const int64_t uid : Alliance::Of(player, Alliance::kOfficer).Get().applicants)
        list.players.push_back(DescribeMember(player.world, uid));
    return list;
});

static const Handler onReplyApply(RouteName::ReplyApply, [](Player& player, const Msg::ReplyApply& request) {
    Alliance alliance = Alliance::Of(player, Alliance::kOfficer);
    auto& applicants = alliance.Get().applicants;
    Require(std::find(applicants.begin(), applicants.end(), request.uid) != applicants.end(), "ErrorCode_NoSuchThing");
    if (request.agree) return alliance.Admit(request.uid);
    std::erase(applicants, request.uid);
    alliance.Tell();
});

// ---- How others see it

template <class Change>
static void ChangeRecord(Player& player, int lowestPosition, const Change& change) {
    const Alliance alliance = Alliance::Of(player, lowestPosition);
    change(alliance.Get());
    alliance.Tell();
}

static const Handler onSetOpen(RouteName::SetOpen, [](Player& player, const Msg::SetOpen& request) {
    ChangeRecord(player, Alliance::kOfficer, [&](AllianceRecord& record) { record.isOpen = request.open; });
});

static const Handler onSetAllianceLanguage(RouteName::SetAllianceLanguage, [](Player& player,
                                                                              const Msg::SetAllianceLanguage& request) {
    Require(bool(LeagueLanguageManager::Instance()->GetDataByID(request.languageId)), "ErrorCode_NoSuchThing");
    ChangeRecord(player, Alliance::kOfficer, [&](AllianceRecord& record) { record.language = request.languageId; });
});

static const Handler onModifyAnnouncement(RouteName::ModifyAnnouncement, [](Player& player,
                                                                            const Msg::ModifyAnnouncement& request) {
    Require(request.announcement.size() <= kLongestNotice, "ErrorCode_TooMany");
    ChangeRecord(player, Alliance::kOfficer, [&](AllianceRecord& record) { record.notice = request.announcement; });
    Alliance::Of(player).Log(9, {NameOf(player.world, player.uid)});
});

static const Handler onSetAllianceLogo(RouteName::SetAllianceLogo, [](Player& player,
                                                                      const Msg::SetAllianceLogo& request) {
    Alliance::Of(player, Alliance::kLeader);
    City(player).PayMoney(ServerConfigManager::Instance()->GetAllianceFlagSaveCost());
    ChangeRecord(player, Alliance::kLeader, [&](AllianceRecord& record) { record.flag = request.logo; });
    Alliance::Of(player).Log(7, {NameOf(player.world, player.uid)});
});

static const Handler onAllianceLogs(RouteName::AllianceLogs, [](Player& player, const Msg::AllianceLogs& request) {
    return player.world.Get<Msg::AllianceLogsResult>(Alliance::Find(player.world, request.allianceId).Id());
});

// ---- Friends and enemies

static const Handler onLookAllianceRelation(RouteName::LookAllianceRelation, [](Player& player,
                                                                                const Msg::LookAllianceRelation&) {
    const AllianceRecord& own = Alliance::Of(player).Get();
    Msg::AllianceRelationList list;
    for (const auto& others : {own.friends, own.enemies})
        for (const int64_t id : others)
            if (player.world.Has<AllianceRecord>(id))
                list.infos.push_back(MakeRef<Msg::AllianceInfo>(Alliance(player.world, id).ShowTo(player.uid)));
    return list;
});

static const Handler onSetAllianceRelationship(
    RouteName::SetAllianceRelationship, [](Player& player, const Msg::SetAllianceRelationship& request) {
        const Alliance alliance = Alliance::Of(player, Alliance::kOfficer);
        const Alliance other = Alliance::Find(player.world, request.allianceId);
        Require(other.Id() != alliance.Id(), "ErrorCode_NoSuchThing");
        AllianceRecord& own = alliance.Get();
        std::erase(own.friends, other.Id());
        std::erase(own.enemies, other.Id());
        if (request.relation == Alliance::kFriend) own.friends.push_back(other.Id());
        if (request.relation == Alliance::kEnemy) own.enemies.push_back(other.Id());
        if (request.relation != Alliance::kNeutral)
            alliance.Log(request.relation == Alliance::kFriend ? 19 : 20, {other.Get().name});
        for (const int64_t uid : own.members)
            player.world.Push(uid, Msg::AllianceRelationship{.allianceId = other.Id(), .relation = request.relation});
    });

}  // namespace server
