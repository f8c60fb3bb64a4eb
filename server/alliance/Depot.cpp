// The depot of an alliance: it collects taxes, and officers distribute its content among members.
#include "server/alliance/Depot.h"

#include "engine/Dice.h"
#include "gds/ServerConfig.h"
#include "rules/ResourcesType.h"
#include "rules/Shares.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/territory/Territory.h"
#include "server/city/City.h"
#include "server/social/Mail.h"

namespace server {

namespace {

// An alliance's depot. The stored `time` is when officers can distribute again; clients get the seconds until then.
using Depot = Msg::AllianceWarehouseInfo;

constexpr size_t kLongestTaxLog = 50;
constexpr int kDepotPause = 8 * 3600;

void RequireEnough(const Depot& depot, int type) {
    const auto config = ServerConfigManager::Instance();
    const int least =
        type == ResourcesType::Money ? config->GetAllianceAwardDiamonds() : config->GetAllianceAwardResources();
    const int32_t* stock = depot.resource.Find(type);
    Require(stock && *stock >= least, "ErrorCode_NoResource");
}

// Gives all receivers an equal share of one resource. The remainder stays in the depot.
void HandOut(World& world, Depot& depot, int type, const std::vector<int64_t>& receivers) {
    const int32_t stock = *depot.resource.Find(type);
    const auto share = static_cast<int32_t>(stock / std::ssize(receivers));
    AttemptForEach(world, receivers, [&](Player& member) {
        auto& purse = City(member).Resources();
        if (type == ResourcesType::Money)
            Add(purse.money, share);
        else
            Add(purse.resources.at(type), share);
        // If the member's record is damaged, the lines above throw an exception, and the share stays in the depot.
        *depot.resource.Find(type) -= share;
    });
}

// ---- Bots gather on the alliance's land and pay taxes, too

constexpr int kTaxInterval = 1800, kMinGathered = 20'000, kMaxGathered = 60'000;

const Timer neighbourPaysTax("NeighbourPaysTax", [](World& world, int64_t alliance) {
    if (!world.Has<AllianceRecord>(alliance)) return;
    if (const int64_t uid = AnyNeighbour(world, world.Ids<Msg::PlayerInfo>())) {
        Player payer(world, uid);
        const int64_t gathered = Dice::Roll(kMinGathered, kMaxGathered);
        PayTax(payer, alliance, Dice::Roll(1, 2), gathered * TaxRateOf(world, alliance) / kWholeShare);
    }
    neighbourPaysTax.Start(world, alliance, world.Now() + kTaxInterval);
});

}  // namespace

void PayTax(Player& payer, int64_t alliance, int resourceType, int64_t amount) {
    if (amount < 1 || !payer.world.Has<AllianceRecord>(alliance)) return;
    Depot& depot = payer.world.Get<Depot>(alliance);
    AddTo(depot.resource, resourceType, amount);
    int32_t paid = 0;
    Add(paid, amount);
    const Msg::WarehouseRecord payment{.name = NameOf(payer.world, payer.uid),
                                       .allianceShortName = TagOf(payer.world, payer.uid),
                                       .itemId = resourceType,
                                       .count = paid,
                                       .time = payer.Now()};
    depot.records.insert(depot.records.begin(), MakeRef<Msg::WarehouseRecord>(payment));
    if (depot.records.size() > kLongestTaxLog) depot.records.pop_back();
    Alliance(payer.world, alliance).Tell();
}

static const OnMember othersPayTaxToo([](Player& player) {
    neighbourPaysTax.StartOnce(player.world, player.Get<Membership>().alliance, player.Now() + kTaxInterval);
});

// ---- Requests of clients

static const Handler onGetAllianceWarehouse([](Player& player, const Msg::GetAllianceWarehouse&) {
    const int64_t alliance = Alliance::WithRight(player, Alliance::Right::Depot).Id();
    Depot seen = player.world.Read<Depot>(alliance);
    seen.time = player.world.Left(seen.time);
    seen.taxRate = TaxRateOf(player.world, alliance);
    return seen;
});

static const Handler onSetOutResource([](Player& player, const Msg::SetOutResource& request) {
    const Alliance alliance = Alliance::Of(player, Alliance::kOfficer);
    Depot& depot = player.world.Get<Depot>(alliance.Id());
    Require(depot.time <= player.Now(), "ErrorCode_TooEarly");
    std::vector<int64_t> receivers = alliance.Get().members;
    std::erase_if(receivers, [&](int64_t uid) {
        const auto* member = player.world.Peek<Membership>(uid);
        return !member || std::ranges::count(request.target, member->position) == 0;
    });
    Require(!receivers.empty() && !request.resource.empty(), "ErrorCode_NoSuchThing");
    const std::set types(request.resource.begin(), request.resource.end());
    for (const int type : types) RequireEnough(depot, type);
    for (const int type : types) HandOut(player.world, depot, type, receivers);
    depot.time = static_cast<int32_t>(player.Now() + kDepotPause);
    alliance.Tell();
    AttemptForEach(player.world, receivers, [&](Player& member) {
        SendAllianceMail(member, MailSubType::MailSubtypeAllianceTax, alliance.Id());
    });
});

}  // namespace server
