// Marches that go to fight. What comes of it is up to the kind of node.
#include "server/city/Buffs.h"
#include "server/player/Strength.h"
#include "server/world/map/NodeKind.h"
#include "server/world/marches/MarchKind.h"

namespace server {

namespace {

class AttackMarch : public MarchKind {
public:
    AttackMarch() : MarchKind("Attack", Attack) {}

    bool Fits(const Msg::C2SWorldMarch& request, const MapNode&) const override {
        return request.type == Msg::MarchType::Battle && request.rallyTime == 0;
    }

    void Prepare(Player& player, const Msg::C2SWorldMarch&, March& march) const override {
        const MapNode target = Atlas(player.world).At(march.to).value();
        const NodeKind& kind = NodeKind::Of(target);
        kind.CheckAttack(player, target, /*isRally=*/false);
        march.way += march.way * DescribeNode(player, target)->attackMarchTimeAddRatio / kWholeRatio;
        march.stamina = kind.StaminaFor(target);
        if (march.stamina > 0) Strength(player, Strength::Marches).Spend(march.stamina);
        if (march.warned != 0) DropShield(player);
    }

    void Arrive(Player& owner, March& march, MapNode target) const override {
        const NodeKind& kind = NodeKind::Of(target);
        kind.CheckAttack(owner, target, /*isRally=*/false);
        if (!kind.Defenders(owner.world, target).empty()) BeginFight(owner.world, march);
        kind.Attacked(owner.world, target, {&march});
    }

private:
    static constexpr int64_t kWholeRatio = 10000;
};

const AttackMarch attackMarch;

}  // namespace

}  // namespace server
