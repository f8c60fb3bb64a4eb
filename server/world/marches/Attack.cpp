// Marches that go to fight. The target's NodeKind decides what their attack does.
#include "server/world/marches/Attack.h"

#include "gds/ServerConfig.h"
#include "rules/MapRules.h"
#include "rules/MarchRules.h"
#include "rules/Shares.h"
#include "server/city/Buffs.h"
#include "server/city/City.h"
#include "server/player/Strength.h"
#include "server/world/fights/Reports.h"
#include "server/world/map/NodeKind.h"
#include "server/world/marches/MarchKind.h"
#include "server/world/marches/MarchMails.h"
#include "server/world/marches/MarchNews.h"

namespace server {

namespace {

class AttackMarch : public MarchKind {
public:
    AttackMarch() : MarchKind("Attack", Msg::MarchType::Battle, Attack) {}

    bool Fits(const Msg::C2SWorldMarch& request, const MapNode&) const override { return request.rallyTime == 0; }

    void Prepare(Player& player, const Msg::C2SWorldMarch&, March& march) const override {
        PrepareAttack(player, march);
        if (march.target.type == MapRules::Monster &&
            MarchRules::IsNewToHunting(player.Get<Msg::PlayerInfo>().monsterLv, City(player).ShipLevel()))
            march.way = ServerConfigManager::Instance()->GetInitialGuideMoveTime();
    }

    void Arrive(Player& owner, March& march, MapNode target) const override { Assault(owner, target, {&march}); }
};

const AttackMarch attackMarch;

// Returns whether a city's defenders are so much stronger that the attackers turn round without a fight.
bool IsHopeless(World& world, const MapNode& target, const std::vector<March*>& attackers) {
    constexpr int64_t kOdds = 200;
    if (target.type != MapRules::City) return false;
    int64_t attack = 0, defence = 0;
    for (const March* march : attackers) attack += Army::Of(world, *march).Power();
    for (const Army& army : NodeKind::Of(target).Defenders(world, target)) defence += army.Power();
    return attack * kOdds < defence;
}

}  // namespace

void PayStamina(Player& player, March& march, const MapNode& target) {
    march.stamina = NodeKind::Of(target).StaminaFor(target);
    if (march.stamina > 0) Strength(player, Strength::Marches).Spend(march.stamina);
}

void PrepareAttack(Player& player, March& march) {
    const MapNode target = Atlas(player.world).At(march.to).value();
    const NodeKind& kind = NodeKind::Of(target);
    kind.CheckAttack(player, target, march.isRally);
    march.way += march.way * DescribeNode(player, target)->attackMarchTimeAddRatio / kWholeShare;
    PayStamina(player, march, target);
    if (!MapRules::IsBeast(march.target.type)) DropShield(player);
}

void Assault(Player& leader, const MapNode& target, const std::vector<March*>& attackers) {
    const NodeKind& kind = NodeKind::Of(target);
    if (kind.Welcomes(leader, target) && kind.TakeIn(leader.world, target, attackers)) return;
    kind.CheckAttack(leader, target, attackers.front()->isRally);
    if (IsHopeless(leader.world, target, attackers)) {
        const Report report{Report::AttackNoEnoughCambate, NewReportId(leader.world), target, target.owner};
        for (const March* march : attackers) OnReport::Send(leader.world, march->owner, report);
        return;
    }
    MailBuildingAttacked(leader.world, target);
    if (!kind.Defenders(leader.world, target).empty()) {
        for (March* march : attackers) march->stamina = 0;
        BeginFight(leader.world, *attackers.front());
    }
    kind.Attacked(leader.world, target, attackers);
    if (attackers.front()->hasLost) ShowLooks(leader.world, *attackers.front());  // the fight on the map shows who wins
}

}  // namespace server
