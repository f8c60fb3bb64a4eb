// Stores what clients report about their device, and carries out what the developers' menu requests.
#include "gds/Army.h"
#include "gds/HeroNew.h"
#include "gds/ItemNew.h"
#include "rules/DropType.h"
#include "server/city/Bag.h"
#include "server/city/Troops.h"
#include "server/hero/Heroes.h"
#include "server/host/Handler.h"
#include "server/player/TestGrants.h"
#include "server/world/fights/Army.h"

namespace server {

namespace {

constexpr int kRescan = -2, kLargestGrant = 100'000'000;
constexpr size_t kLongestDeviceText = 512;

// Returns the id of a hero. `id` is either that of the hero, or that of the item that is the hero's card. Refuses if
// there is no such hero.
int HeroMeantBy(int id) {
    for (const auto& [hero, row] : HeroNewManager::Instance()->GetAllDataDict())
        if (id == hero || id == row->GetHeroCardItemId()) return hero;
    throw Refusal("ErrorCode_NoSuchThing");
}

}  // namespace

static const Handler onRegisterFireBaseToken([](Player& player, const Msg::RegisterFireBaseToken& request) {
    Require(request.token.size() + request.deviceId.size() <= kLongestDeviceText, "ErrorCode_UnknownError");
    player.Get<Msg::RegisterFireBaseToken>() = request;
});

static const Handler onAppsflyerId([](Player& player, const Msg::AppsflyerId& request) {
    Require(request.flyerId.size() <= kLongestDeviceText, "ErrorCode_UnknownError");
    player.Get<Msg::AppsflyerId>() = request;
});

// Gives the player what the developers' menu requests, if the server allows that. The changes are pushed like any
// others, so the response is empty.
static const Handler onTestAddObjects([](Player& player, const Msg::TestAddObjects& request) {
    Require(TestGrants::Current().areAllowed, "ErrorCode_NoRight");
    // kRescan asks the server to run late timers. This server does that by itself, so there is nothing to do.
    if (request.id == kRescan) return Msg::DataUpdates{};
    Require(request.amount > 0 && request.amount <= kLargestGrant, "ErrorCode_NoSuchThing");
    if (request.type == ObjectTypeSoldier || request.type == ObjectTypeWounded) {
        Require(bool(ArmyManager::Instance()->GetDataByID(request.id)), "ErrorCode_NoSuchThing");
        if (request.type == ObjectTypeSoldier)
            AddTroops(player, request.id, request.amount);
        else
            AddTo(player.Get<Msg::SoldierList>().WoundedSoldiers, request.id, request.amount);
    } else if (request.type == ObjectTypeHero) {
        Heroes(player).JoinOrAddShards(HeroMeantBy(request.id));
    } else {
        Require(bool(ItemNewManager::Instance()->GetDataByID(request.id)), "ErrorCode_NoSuchThing");
        Bag(player).Give(request.id, request.amount);
    }
    return Msg::DataUpdates{};
});

}  // namespace server
