// Technologies that the members of an alliance pay for together.
#include "engine/Dice.h"
#include "gds/LeagueTech.h"
#include "gds/ServerConfig.h"
#include "rules/TaskKindId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/territory/Estate.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/social/BotPhrases.h"

namespace server {

namespace {

using Tech = Ref<Ovren::GDS::LeagueTech>;

// How many donations of resources and of diamonds a player can still make. `resources` rises again by one after some
// time, `money` (for diamonds) is reset each day.
struct Donations {
    int32_t resources = 0, money = 0;
    BOUND_RECORD(Donations)
};
BIND(Donations, resources, money)

const auto& MostDonations() { return ServerConfigManager::Instance()->GetAllianceTechnologyMax(); }

std::vector<Tech> AllTechs() {
    std::vector<Tech> techs;
    for (const auto& [id, tech] : LeagueTechManager::Instance()->GetAllDataDict())
        if (tech->GetServerZoneID() == kMapSize) techs.push_back(tech);
    return techs;
}

Tech FindTech(int id) {
    const auto tech = LeagueTechManager::Instance()->GetDataByID(id);
    Require(tech && tech->GetServerZoneID() == kMapSize, "ErrorCode_NoSuchThing");
    return tech;
}

Msg::AllianceTech& StateOfTech(World& world, int64_t alliance, int id) {
    auto& techs = world.Get<Msg::AllianceTecInfo>(alliance).tech;
    if (!techs.Contains(id)) techs.Set(id, MakeRef(Msg::AllianceTech{.id = id}));
    return **techs.Find(id);
}

// ---- Descriptions of technologies for members

constexpr const char* kDonationReturns = "DonationReturns";

Msg::AllianceTecInfo DescribeTech(Player& player) {
    Msg::AllianceTecInfo info = player.world.Read<Msg::AllianceTecInfo>(Alliance::Of(player).Id());
    const auto& donations = player.Read<Donations>();
    info.DonateRssCount = donations.resources;
    info.DonateMoneyCount = donations.money;
    info.time = player.world.TimerEnd(kDonationReturns, player.uid, 0).value_or(0);
    return info;
}

void ShowTech(Player& player) {
    if (player.IsOnline() && player.Read<Membership>().alliance > 0) player.Push(DescribeTech(player));
}

void ShowTechs(const Alliance& alliance, World& world) {
    AttemptForEach(world, alliance.Read().members, [](Player& member) { ShowTech(member); });
    alliance.Tell();
}

// ---- Progress of a technology

void Advance(World& world, const Alliance& alliance, const Tech& tech, int exp) {
    Msg::AllianceTech& state = StateOfTech(world, alliance.Id(), tech->GetID());
    Add(state.exp, exp);
    const auto isReached = [&] {
        return state.level < tech->GetMaxLevel() && state.exp >= tech->GetNeedResearchPoint()[state.level];
    };
    if (!isReached()) return;
    std::vector<int64_t> members = alliance.Read().members;
    std::erase_if(members, [&](int64_t uid) { return IsNeighbour(world, uid); });
    ChangeEffectsOf(world, members, [&] {
        while (isReached()) state.exp -= tech->GetNeedResearchPoint()[state.level++];
    });
}

// ---- Donations

const Timer donationReturns(kDonationReturns, [](Player& player, int64_t) {
    auto& donations = player.Get<Donations>();
    if (++donations.resources < MostDonations()[1])
        donationReturns.Start(player, 0,
                              player.Now() + ServerConfigManager::Instance()->GetAllianceTechnologyRecoveryTime());
    ShowTech(player);
});

void PayResources(Player& player, const Ovren::GDS::LeagueTech& tech, int level) {
    auto& left = player.Get<Donations>().resources;
    // Refuses until the player may donate again: `left` rises by one after some time.
    Require(left > 0, "ErrorCode_TooEarly");
    auto& held = City(player).Resources().resources;
    const auto type = static_cast<size_t>(tech.GetResType());
    Require(type < held.size() && held[type] >= tech.GetResCost()[level], "ErrorCode_NoResource");
    held[type] -= tech.GetResCost()[level];
    --left;
    donationReturns.StartOnce(player, 0,
                              player.Now() + ServerConfigManager::Instance()->GetAllianceTechnologyRecoveryTime());
}

void PayMoney(Player& player, const Ovren::GDS::LeagueTech& tech, int level) {
    const auto& membership = player.Get<Membership>();
    const int64_t since = membership.left > 0 ? membership.left : membership.joined;
    const bool isFounder = Alliance::Of(player).Get().founder == player.uid;
    Require(isFounder || player.Now() >= since + ServerConfigManager::Instance()->GetAllianceDonateLimitTime(),
            "ErrorCode_TooEarly");
    auto& left = player.Get<Donations>().money;
    Require(left > 0, "ErrorCode_LimitReached");
    City(player).PayMoney(tech.GetDiamondsCost()[level]);
    --left;
}

// ---- Bots donate as well

constexpr int kNextGives = 1800, kGives = 100;  // seconds between two donations by bots, and the points of each

const Timer alliesGive("AlliesGive", [](World& world, int64_t id) {
    if (!world.Has<AllianceRecord>(id)) return;
    const Alliance alliance(world, id);
    if (AnyNeighbour(world, alliance.Get().members) == 0) return;
    CountDonation(world, AnyNeighbour(world, alliance.Get().members), kGives);
    const auto& state = world.Get<Msg::AllianceTecInfo>(id);
    auto techs = AllTechs();
    std::erase_if(techs, [&](const Tech& tech) {
        const auto known = state.tech.Find(tech->GetID());
        return known && (*known)->level >= tech->GetMaxLevel();
    });
    const auto recommended = std::ranges::find(techs, state.recommendTechId, &Ovren::GDS::LeagueTech::GetID);
    if (!techs.empty())
        Advance(world, alliance, recommended != techs.end() ? *recommended : Dice::PickFrom(techs), kGives);
    Add(alliance.Get().funds, kGives);
    ShowTechs(alliance, world);
    alliesGive.Start(world, id, world.Now() + kNextGives);
});

}  // namespace

static const Beginning<Donations> donations([](Player&, Donations& first) {
    first = {.resources = MostDonations()[1], .money = MostDonations()[0]};
});
static const OnNewDay moneyAgain([](Player& player) {
    player.Get<Donations>().money = MostDonations()[0];
    ShowTech(player);
});

// Alliances that bots have founded begin with some technologies.
static const Beginning<Msg::AllianceTecInfo> known([](World& world, int64_t alliance, Msg::AllianceTecInfo& first) {
    if (!IsNeighbour(world, Alliance(world, alliance).Get().founder)) return;
    static constexpr int kPageOfLand = 3;
    for (const Tech& tech : AllTechs())
        if (tech->GetTable() < kPageOfLand)
            first.tech.Set(tech->GetID(),
                           MakeRef(Msg::AllianceTech{.id = tech->GetID(), .level = kPageOfLand - tech->GetTable()}));
});

static const EffectSource ofAlliance([](Player& player, EffectSums& sums) {
    const int64_t alliance = player.Get<Membership>().alliance;
    if (alliance == 0) return;
    for (const auto& [id, state] : player.world.Get<Msg::AllianceTecInfo>(alliance).tech) {
        const auto tech = LeagueTechManager::Instance()->GetDataByID(id);
        if (!tech || state->level < 1) continue;
        const int value = tech->GetEffectValue()[state->level - 1];
        const bool isWeak = tech->GetBuildingEffect() && tech->GetPreBuilding() > 0 &&
                            !Estate(player.world, alliance).Stands(tech->GetPreBuilding());
        sums.Add(tech->GetEffectId(), isWeak ? value * 4 / 5 : value);
    }
});

static const AllianceFact donationsLeft([](const Alliance& alliance) {
    return [funds = alliance.Read().funds](Player& member, Msg::AllianceInfo& seen) {
        seen.techDonateCount = member.Read<Donations>().resources;
        seen.Score = funds;
    };
});

static const OnMember othersGiveToo([](Player& player) {
    alliesGive.StartOnce(player.world, player.Get<Membership>().alliance, player.Now() + kNextGives);
});

// ---- Requests of clients

static const Handler onGetAllianceTech([](Player& player, const Msg::GetAllianceTech&) {
    return DescribeTech(player);
});

static const ActionCounter donating(TaskKindId::Donate);

static const Handler onDonateAllianceTech([](Player& player, const Msg::DonateAllianceTech& request) {
    static constexpr int kMoney = 0;
    const Alliance alliance = Alliance::Of(player);
    const Tech tech = FindTech(request.techId);
    const int level = StateOfTech(player.world, alliance.Id(), tech->GetID()).level;
    Require(level < tech->GetMaxLevel(), "ErrorCode_TopLevel");
    request.useType == kMoney ? PayMoney(player, *tech, level) : PayResources(player, *tech, level);

    // `ratio` begins with the amount of resources that counts as one share. The next numbers say how many points a
    // share gives to the player, to the alliance's funds and to the technology.
    const auto& ratio = ServerConfigManager::Instance()->GetAllianceTechnologyResourceRatio();
    const int shares = tech->GetResCost()[level] / ratio[0];
    Add(player.Get<Msg::PlayerInfo>().allianceScore, int64_t{ratio[1]} * shares);
    CountDonation(player.world, player.uid, ratio[1] * shares);
    LetAllyThank(player, 0);
    CountForAlliance(player, TaskKindId::Donate, 1);
    donating.Count(player);
    Add(alliance.Get().funds, int64_t{ratio[2]} * shares);
    Advance(player.world, alliance, tech, ratio[3] * shares);
    if (StateOfTech(player.world, alliance.Id(), tech->GetID()).level > level)
        alliance.Log(Alliance::Event::Researched, {NameOf(player.world, player.uid)});
    ShowTechs(alliance, player.world);
});

static const Handler onRecommendAllianceTech([](Player& player, const Msg::RecommendAllianceTech& request) {
    const Alliance alliance = Alliance::WithRight(player, Alliance::Right::Technology);
    if (request.techId != 0) {
        FindTech(request.techId);
        alliance.Log(Alliance::Event::Recommended, {NameOf(player.world, player.uid)});
    }
    player.world.Get<Msg::AllianceTecInfo>(alliance.Id()).recommendTechId = request.techId;
    ShowTechs(alliance, player.world);
});

}  // namespace server
