#include "gds/ServerConfig.h"
#include "rules/BuildType.h"
#include "rules/EffectId.h"
#include "rules/Prices.h"
#include "rules/QuickUseId.h"
#include "rules/TaskKindId.h"
#include "rules/TroopPrice.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/city/Skills.h"
#include "server/city/Troops.h"
#include "server/events/Tasks.h"

namespace server {

namespace {

auto& Wounded(Player& player) { return player.Get<Msg::SoldierList>().WoundedSoldiers; }

// Returns the soldiers in the hospital: they are being healed, or are healed and wait until the player collects them.
// Refuses if there are none.
Msg::InjuredSoldierInfo& Patients(Player& player) {
    auto& patients = player.Get<Msg::InjuredSoldierInfo>();
    Require(!patients.soldiers.empty(), "ErrorCode_NoJob");
    return patients;
}

const BlockWork healing([](Player& player, int block) {
    return !player.Get<Msg::InjuredSoldierInfo>().soldiers.empty() &&
           block == City(player).BlockOf(BuildType::Hospital);
});

void Discharge(Player& player, const Troops& healed) {
    AddTroops(player, healed);
    for (const auto& [kind, count] : healed) player.Get<Msg::PlayerTgS2C>().TgCureSoldier += count;
    RefreshTasks(player);
}

}  // namespace

int64_t PowerOfWounded(Player& player) {
    return TroopPower(Wounded(player)) + TroopPower(player.Get<Msg::InjuredSoldierInfo>().soldiers);
}

static const Mirror<Msg::InjuredSoldierInfo> patients;

// When two buildings change places, the client no longer shows the work that is going on in them. So the server sends
// the list of the soldiers in the hospital again.
static const OnSwap tellAgain([](Player& player, int, int) {
    if (const auto& patients = player.Get<Msg::InjuredSoldierInfo>(); !patients.soldiers.empty()) player.Push(patients);
});

static const TaskKind healTroops(TaskKindId::Heal, [](Player& player, const std::vector<int32_t>&) {
    return player.Get<Msg::PlayerTgS2C>().TgCureSoldier;
});

// Heals up to `value` soldiers immediately, one type of troops after the other, each from its highest rank down.
static const SkillEffect emergency(EffectId::Emergency, [](Player& player, int value, SkillGifts&) {
    const Troops wounded = Wounded(player);
    Require(!wounded.empty(), "ErrorCode_NothingWounded");
    std::vector<std::pair<int32_t, int32_t>> sorted(wounded.begin(), wounded.end());
    std::sort(sorted.rbegin(), sorted.rend());
    Troops healed;
    for (const auto& [kind, count] : sorted) {
        const int some = std::min(count, value);
        if (some < 1) break;
        value -= some;
        TakeTroops(Wounded(player), kind, some);
        healed.Set(kind, some);
    }
    Discharge(player, healed);
});

static const SpeedUp ofHealing(QuickUseId::SpeedUpHealing, [](Player& player, int, int seconds) {
    auto& patients = Patients(player);
    patients.NeedTime = std::max(0, patients.NeedTime - seconds);
});

static const Handler onInjuredSoldiers([](Player& player, const Msg::InjuredSoldiers& request) {
    City city(player);
    Require(city.BlockOf(BuildType::Hospital) > 0, "ErrorCode_NeedsBuilding");
    city.RequireIdle(city.BlockOf(BuildType::Hospital), healing);
    Require(!request.soldiers.empty(), "ErrorCode_NoSuchThing");
    for (const auto& [kind, count] : request.soldiers) TakeTroops(Wounded(player), kind, count);

    const TroopPrice price = TroopPrice::OfHealing(request.soldiers);
    city.Pay(price.resources);
    const int seconds = city.Shorten(price.seconds, EffectId::TreatmentAddition);
    if (request.usemoney) {
        city.PayMoney(PriceOfTime(seconds));
        return Discharge(player, request.soldiers);
    }
    player.Get<Msg::InjuredSoldierInfo>() = {
        .soldiers = request.soldiers, .StartTime = static_cast<int32_t>(player.Now()), .NeedTime = seconds};
});

static const Handler onCancelinjure([](Player& player, const Msg::Cancelinjure&) {
    auto& patients = Patients(player);
    for (const auto& [kind, count] : patients.soldiers) AddTo(Wounded(player), kind, count);
    City(player).Refund(TroopPrice::OfHealing(patients.soldiers).resources,
                        ServerConfigManager::Instance()->GetCancelHealResRatio());
    patients = {};
});

static const Handler onInstantInjuredSoldiers([](Player& player, const Msg::InstantInjuredSoldiers&) {
    auto& patients = Patients(player);
    const auto passed = static_cast<int32_t>(player.Now() - patients.StartTime);
    City(player).PayMoney(PriceOfTime(patients.NeedTime - passed));
    patients.NeedTime = std::min(patients.NeedTime, passed);
});

static const Handler onGainWoundedSoldiers([](Player& player, const Msg::GainWoundedSoldiers&) {
    auto& patients = Patients(player);
    Require(patients.StartTime + patients.NeedTime <= player.Now(), "ErrorCode_TooEarly");
    Discharge(player, std::exchange(patients.soldiers, {}));
});

static const Handler onDismissWoundedSoldiers([](Player& player, const Msg::DismissWoundedSoldiers& request) {
    TakeTroops(Wounded(player), request.id, request.count);
});

}  // namespace server
