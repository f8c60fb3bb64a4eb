// Members of an alliance shorten each other's construction, research and healing.
#include "engine/Dice.h"
#include "gds/LeagueHelpEvent.h"
#include "gds/ServerConfig.h"
#include "rules/BuildType.h"
#include "rules/BuildingRules.h"
#include "rules/EffectId.h"
#include "rules/JobType.h"
#include "rules/QuickUseId.h"
#include "rules/TaskKindId.h"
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

// A member's request for help with a job or an aid event.
struct HelpRequest {
    int64_t alliance = 0, uid = 0;
    int32_t type = 0, block = 0;  // `type`: a JobType; `block`: plot of land with the job's building
    // For a job, such as research: the building where it is done, with its level, as an id in the table BuildingLevel.
    // For an aid event, such as a dust storm in the member's city: the event's id in the table LeagueHelpEvent.
    int32_t building = 0;
    int32_t most = 0;  // number of allies whose help completes the request
    // End of a bot's job or of an aid event. Not used for players' jobs, whose end stands in their own records.
    int64_t until = 0;
    std::vector<int64_t> helpers;
    BOUND_RECORD(HelpRequest)
};
BIND(HelpRequest, alliance, uid, type, block, building, most, until, helpers)

// The ids of an alliance's help requests, the oldest first. Stored by the alliance's id.
struct HelpRequests {
    std::vector<int64_t> ids;
    BOUND_RECORD(HelpRequests)
};
BIND(HelpRequests, ids)

// Honour points that a player gets for helping an ally once. Players pay with them in the alliance's shop.
constexpr int kHonour = 10;
// After this many helps in a day, further ones bring no honour points and don't count for tasks.
constexpr int kHonouredHelps = 50;

struct HonouredHelps {
    int today = 0;
    BOUND_RECORD(HonouredHelps)
};
BIND(HonouredHelps, today)
const OnNewDay honouredAgain([](Player& player) { player.Get<HonouredHelps>().today = 0; });

struct Work {
    std::string& helpId;  // id of the request for help with this job; empty if the player hasn't sent one
    int64_t end;
    int speedUps;  // QuickUseId of the list with the items that shorten this job
};

std::optional<Work> FindWork(Player& player, int type, int block) {
    if (type == JobType::Upgrading_Tech) {
        auto& study = player.Get<Msg::TechnologyInfo>();
        if (study.StudyTechId > 0) return Work{study.helpId, study.StudyEndSec, QuickUseId::SpeedUpResearch};
    } else if (type == JobType::Treatment) {
        auto& patients = player.Get<Msg::InjuredSoldierInfo>();
        if (!patients.soldiers.empty())
            return Work{patients.helpId, patients.StartTime + patients.NeedTime, QuickUseId::SpeedUpHealing};
    } else if (type == JobType::Upgrading_Build) {
        for (const auto& job : player.Get<Msg::UpgradeBuildingList>().jobList)
            if (job->blockId == block && job->jobType == JobType::Upgrading_Build)
                return Work{job->helpId, job->starTimeTS + job->needTime, QuickUseId::SpeedUpBuilding};
    }
    return std::nullopt;
}

// ---- Requests for help

bool IsOpen(World& world, int64_t id) {
    const auto* known = world.Peek<HelpRequest>(id);
    if (!known) return false;
    const HelpRequest& request = *known;
    if (AllianceIdOf(world, request.uid) != request.alliance) return false;
    if (request.type == JobType::AidEvent || IsNeighbour(world, request.uid)) return request.until > world.Now();
    Player asker(world, request.uid);
    const auto work = FindWork(asker, request.type, request.block);
    return work && work->end > world.Now() && work->helpId == std::to_string(id);
}

// Returns the help requests of the alliance that are still open. Deletes the others: their job or aid event has ended,
// or the member has left the alliance.
std::vector<int64_t> OpenRequests(World& world, int64_t alliance) {
    std::vector<int64_t> open, closed;
    for (const int64_t id : world.Read<HelpRequests>(alliance).ids) {
        const auto* request = world.Peek<HelpRequest>(id);
        world.Attempt(request ? request->uid : 0, [&] { (IsOpen(world, id) ? open : closed).push_back(id); });
    }
    for (const int64_t id : closed) {
        world.Delete<HelpRequest>(id);
        std::erase(world.Get<HelpRequests>(alliance).ids, id);
    }
    return open;
}

void Keep(World& world, int64_t id, const HelpRequest& request) {
    auto& all = world.Get<HelpRequests>(request.alliance).ids;
    world.Get<HelpRequest>(id) = request;
    all.push_back(id);
}

bool CanHelp(const HelpRequest& request, int64_t uid) {
    const auto& helpers = request.helpers;
    return request.uid != uid && std::find(helpers.begin(), helpers.end(), uid) == helpers.end();
}

std::vector<int64_t> RequestsFor(Player& helper) {
    std::vector<int64_t> requests = OpenRequests(helper.world, AllianceIdOf(helper.world, helper.uid));
    std::erase_if(requests, [&](int64_t id) { return !CanHelp(helper.world.Read<HelpRequest>(id), helper.uid); });
    return requests;
}

void TellMembers(World& world, const HelpRequest& request) {
    const Alliance alliance(world, request.alliance);
    alliance.Tell();
    for (const int64_t uid : alliance.Read().members)
        if (uid != request.uid) world.Push(uid, Msg::AllianceCanHelp{.help = true});
}

// If two buildings change places, stores their new blocks, the plots of land, in the help requests for jobs in these
// buildings.
const OnSwap movesRequests([](Player& player, int one, int other) {
    for (const auto& job : player.Get<Msg::UpgradeBuildingList>().jobList)
        if (const int64_t id = NumberOfId(job->helpId).value_or(0); player.world.Has<HelpRequest>(id)) {
            int32_t& block = player.world.Get<HelpRequest>(id).block;
            block = AfterSwap(block, one, other);
        }
});

// Once a player has left an alliance, clears the ids of the help requests that the player has sent to it. Otherwise the
// player couldn't ask the next alliance for help with the same jobs.
const OnEffects asksTheNext([](Player& player) {
    if (AllianceIdOf(player.world, player.uid) != 0) return;
    for (const auto& job : player.Get<Msg::UpgradeBuildingList>().jobList) job->helpId.clear();
    player.Get<Msg::TechnologyInfo>().helpId.clear();
    player.Get<Msg::InjuredSoldierInfo>().helpId.clear();
});

// ---- Help with a request

void Shorten(World& world, const HelpRequest& request, int64_t helper) {
    Player asker(world, request.uid);
    const Work work = *FindWork(asker, request.type, request.block);
    const auto config = ServerConfigManager::Instance();
    const auto left = static_cast<int>(work.end - world.Now());
    const int share = left / 100 * config->GetInitLeagueHelpRatio();
    const int least =
        std::max(config->GetInitLeagueHelpMinTime(), City(asker).Effect(EffectId::AlliaceHelpTimeAddition));
    SpeedUp::Work(asker, work.speedUps, request.block, std::max(least, share));
    FinishedAlone::Add(asker, &FinishedAlone::helpers, helper);
    asker.Push(Msg::AllianceHelpTip{.tipKeys = {NameOf(world, helper), std::to_string(request.building)}});
}

// If enough allies have helped with an aid event, mails its reward to the player who had the event.
void ReceiveAid(World& world, const HelpRequest& request) {
    if (std::ssize(request.helpers) < request.most) return;
    OrderedMap<int32_t, int32_t> rewards;
    for (const auto& reward : LeagueHelpEventManager::Instance()->GetDataByID(request.building)->GetReward())
        if (reward.at(0) != 0) rewards.Set(reward.at(0), reward.at(1));
    Player asker(world, request.uid);
    SendSystemMail(asker, SystemMailId::AlliesHaveCome,
                   {NamesOf(world, request.helpers), std::to_string(request.building)}, rewards);
}

// Lets the second ally who helps with an aid event announce it, if it is a bot. The first is usually the player's
// companion, which speaks often enough.
void SayWhoComes(World& world, const HelpRequest& request) {
    const int64_t helper = request.helpers.back();
    if (request.helpers.size() != 2 || !IsNeighbour(world, helper)) return;
    const auto event = LeagueHelpEventManager::Instance()->GetDataByID(request.building);
    const bool isArabic = IsArabic(world.Read<Msg::PlayerInfo>(request.uid).Langue);
    SayToAllies(world, helper, [&](const std::string& voice) {
        return PhrasesInVoice(voice, event->GetEventName() + ".Coming{}", 5, isArabic);
    });
}

void Help(World& world, int64_t id, int64_t helper) {
    auto& request = world.Get<HelpRequest>(id);
    request.helpers.push_back(helper);
    if (request.type == JobType::AidEvent) {
        SayWhoComes(world, request);
        ReceiveAid(world, request);
    } else if (!IsNeighbour(world, request.uid)) {
        Shorten(world, request, helper);
    }
    if (static_cast<int>(request.helpers.size()) >= request.most) world.Delete<HelpRequest>(id);
}

// Refreshes the lists of help requests that members have open, so that they show how many allies have helped.
void TellOfHelp(World& world, int64_t alliance) {
    for (const int64_t uid : Alliance(world, alliance).Read().members) world.Push(uid, Msg::AllianceHelpTip{});
}

const ActionCounter helping(TaskKindId::HelpAllies);

void HelpWith(Player& helper, const std::vector<int64_t>& requests) {
    std::vector<int64_t> helped;
    for (const int64_t id : requests) {
        helped.push_back(helper.world.Read<HelpRequest>(id).uid);
        Help(helper.world, id, helper.uid);
    }
    TellOfHelp(helper.world, AllianceIdOf(helper.world, helper.uid));
    int& today = helper.Get<HonouredHelps>().today;
    if (const int honoured = std::min(static_cast<int>(requests.size()), kHonouredHelps - today); honoured > 0) {
        // Players say thanks themselves.
        if (const int64_t ally = AnyNeighbour(helper.world, helped); today == 0 && ally != 0)
            LetAllyThank(helper, ally);
        today += honoured;
        CountForAlliance(helper, TaskKindId::HelpAllies, honoured);
        Add(helper.Get<Msg::PlayerInfo>().allianceScore, kHonour * honoured);
        helping.Count(helper, honoured);
    }
    ShowAlliance(helper);
}

// ---- Bots help while they are online, and ask for help

// Seconds: kFirstHelp until a bot helps with a new request, kNextHelp until the next bot helps, kLaterHelp until the
// next try if no bot that is online can help.
constexpr int kFirstHelp = 4, kNextHelp = 7, kLaterHelp = 240;

const Timer allyHelps("AllyHelps", [](World& world, int64_t id) {
    if (!IsOpen(world, id)) return;
    const auto& request = world.Get<HelpRequest>(id);
    const int64_t alliance = request.alliance;
    auto members = Alliance(world, alliance).Read().members;
    std::ranges::shuffle(members, Dice::Source());  // otherwise the leader would always come second
    PutCompanionFirst(world, request.uid, members);
    std::erase_if(members, [&](int64_t uid) { return !IsNeighbour(world, uid) || !CanHelp(request, uid); });
    // A bot has to be online to help with a job, but not to help with an aid event.
    const auto ally = std::ranges::find_if(
        members, [&](int64_t uid) { return request.type == JobType::AidEvent || LastSeen(world, uid) == world.Now(); });
    const bool isHelped = ally != members.end();
    if (isHelped) {
        Help(world, id, *ally);
        TellOfHelp(world, alliance);
    } else if (!members.empty()) {
        WakeUp(world, members.front());  // helps at the next try
    }
    allyHelps.Start(world, id, world.Now() + (isHelped ? kNextHelp : kLaterHelp));
});

// Seconds: kFirstAsks from a player's login or entry into the alliance until a bot asks for help, kNextAsks between two
// such requests, kWaits until the bot's job ends.
constexpr int kFirstAsks = 8, kNextAsks = 240, kWaits = 3600;
constexpr size_t kMaxOpenRequests = 5;

void LetSomebodyAsk(World& world, int64_t alliance) {
    static constexpr std::pair<JobType::Id, int> works[] = {{JobType::Upgrading_Build, BuildType::Ship},
                                                            {JobType::Upgrading_Build, BuildType::WarShip},
                                                            {JobType::Upgrading_Tech, BuildType::Library},
                                                            {JobType::Treatment, BuildType::Hospital}};
    // Others than those who wait for help already, so that the player gets to know more of them.
    std::vector<int64_t> members = Alliance(world, alliance).Read().members;
    for (const int64_t id : OpenRequests(world, alliance)) std::erase(members, world.Read<HelpRequest>(id).uid);
    const int64_t uid = AnyNeighbour(world, members);
    if (uid == 0) return;
    const auto [type, building] = works[Dice::Roll(0, std::size(works) - 1)];
    Player neighbour(world, uid);
    const HelpRequest request{.alliance = alliance,
                              .uid = uid,
                              .type = type,
                              .building = BuildingRules::LevelId(building, City(neighbour).ShipLevel()),
                              .most = ServerConfigManager::Instance()->GetInitLeagueHelpNum(),
                              .until = world.Now() + kWaits};
    Keep(world, world.NewId(), request);
    TellMembers(world, request);
}

const Timer allyAsks("AllyAsks", [](Player& player, int64_t) {
    const int64_t alliance = player.Get<Membership>().alliance;
    if (alliance == 0 || !player.IsOnline()) return;
    if (RequestsFor(player).size() < kMaxOpenRequests) LetSomebodyAsk(player.world, alliance);
    // If no request is left with which the player could help, hides the bubble that offers to help.
    if (RequestsFor(player).empty()) player.Push(Msg::AllianceCanHelp{.help = false});
    allyAsks.Start(player, 0, player.Now() + kNextAsks);
});

void PutUpRequest(World& world, int64_t id, const HelpRequest& request) {
    Keep(world, id, request);
    TellMembers(world, request);
    allyHelps.Start(world, id, world.Now() + kFirstHelp);
}

}  // namespace

void AskForAid(Player& player, int event) {
    const auto row = Known(LeagueHelpEventManager::Instance()->GetDataByID(event));
    PutUpRequest(player.world, player.world.NewId(),
                 {.alliance = Alliance::Of(player).Id(),
                  .uid = player.uid,
                  .type = JobType::AidEvent,
                  .building = event,
                  .most = row->GetHelpNum(),
                  .until = player.Now() + row->GetDuration()});
}

static const OnMember othersBuildToo([](Player& player) { allyAsks.Start(player, 0, player.Now() + kFirstAsks); });

// Fills an alliance's new list with its existing help requests: a world of an earlier version has requests, but no
// lists.
static const Beginning<HelpRequests> askedBefore([](World& world, int64_t alliance, HelpRequests& first) {
    for (const int64_t id : world.Ids<HelpRequest>())
        if (world.Read<HelpRequest>(id).alliance == alliance) first.ids.push_back(id);
});

void ForgetRequestsForHelp(World& world, int64_t alliance) {
    for (const int64_t id : world.Read<HelpRequests>(alliance).ids) world.Delete<HelpRequest>(id);
    world.Delete<HelpRequests>(alliance);
}

static const AllianceFact helpCount([](const Alliance& alliance) {
    return [open = OpenRequests(alliance.Where(), alliance.Id())](Player& member, Msg::AllianceInfo& seen) {
        seen.helpCount = static_cast<int32_t>(std::ranges::count_if(
            open, [&](int64_t id) { return CanHelp(member.world.Read<HelpRequest>(id), member.uid); }));
    };
});

// ---- Requests of clients

static const Handler onAddAllianceHelp([](Player& player, const Msg::AddAllianceHelp& request) {
    const Alliance alliance = Alliance::Of(player);
    const auto work = FindWork(player, request.type, request.blockId);
    Require(work && work->helpId.empty(), "ErrorCode_NoJob");
    City city(player);
    const auto row = Known(city.RowOn(request.blockId));
    const int64_t id = player.world.NewId();
    work->helpId = std::to_string(id);
    const HelpRequest help{.alliance = alliance.Id(),
                           .uid = player.uid,
                           .type = request.type,
                           .block = request.blockId,
                           .building = row->GetID() + (request.type == JobType::Upgrading_Build),
                           .most = std::max(ServerConfigManager::Instance()->GetInitLeagueHelpNum(),
                                            city.Effect(EffectId::AllianceHelpNumAddition))};
    PutUpRequest(player.world, id, help);
});

static const Handler onAllianceHelpList([](Player& player, const Msg::AllianceHelpList&) {
    Msg::AllianceHelpListResult list;
    for (const int64_t id : OpenRequests(player.world, Alliance::Of(player).Id())) {
        const auto& request = player.world.Read<HelpRequest>(id);
        if (request.uid != player.uid && !CanHelp(request, player.uid)) continue;
        const auto& asker = player.world.Read<Msg::PlayerInfo>(request.uid);
        list.helps.push_back(MakeRef(Msg::AllianceHelpInfo{.ID = std::to_string(id),
                                                           .uid = request.uid,
                                                           .name = asker.name,
                                                           .count = static_cast<int32_t>(request.helpers.size()),
                                                           .buildingId = request.building,
                                                           .headId = asker.HeadId,
                                                           .totalCount = request.most,
                                                           .type = request.type}));
    }
    return list;
});

static const Handler onAllianceHelp([](Player& player, const Msg::AllianceHelp& request) {
    const int64_t id = NumberOfId(request.id).value_or(0);
    const bool isOpen = std::ranges::count(OpenRequests(player.world, Alliance::Of(player).Id()), id) > 0;
    Require(isOpen, "ErrorCode_AlreadyDone");
    Require(CanHelp(player.world.Read<HelpRequest>(id), player.uid), "ErrorCode_AlreadyHelped");
    HelpWith(player, {id});
});
static const Handler onAllianceHelpAll([](Player& player, const Msg::AllianceHelpAll&) {
    // Refuses players without an alliance. If no ally needs help any more, the request succeeds without doing anything:
    // after an error, the client would go on showing the bubble that offers to help.
    Alliance::Of(player);
    if (const auto requests = RequestsFor(player); !requests.empty()) HelpWith(player, requests);
});

}  // namespace server
