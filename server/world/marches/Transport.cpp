// Transports of resources to an ally. A part of the resources is lost as tax.
#include "gds/ServerConfig.h"
#include "rules/EffectId.h"
#include "rules/MarchRules.h"
#include "rules/Shares.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/world/map/NodeKind.h"
#include "server/world/marches/MarchKind.h"
#include "server/world/marches/MarchMails.h"

namespace server {

namespace {

const ActionCounter sending(TaskKindId::SendGoods);

class TransportMarch : public MarchKind {
public:
    TransportMarch() : MarchKind("Transport", Msg::MarchType::Transport, Transport) {}

    bool Fits(const Msg::C2SWorldMarch&, const MapNode& target) const override { return target.type == MapRules::City; }
    int SpeedWithoutTroops() const override { return ServerConfigManager::Instance()->GetIntiTransSpeed(); }

    void Prepare(Player& player, const Msg::C2SWorldMarch& request, March& march) const override {
        RequireWelcome(player, march.target);
        Require(request.resources.size() == March::kCargoKinds && request.resources[0] == 0, "ErrorCode_NoSuchThing");
        City city(player);
        const auto& held = city.Resources().resources;
        for (size_t kind = 1; kind < request.resources.size(); ++kind)
            Require(request.resources[kind] >= 0 && request.resources[kind] <= held.at(kind), "ErrorCode_NoResource");
        march.cargo = request.resources;
        Require(march.Carried() > 0, "ErrorCode_NoResource");
        // The client rounds the maximum load up, so one unit more is allowed.
        const int capacity = city.Effect(EffectId::MaxTransportResournce);
        Require(capacity == 0 || AfterTax(player, march.Carried() - 1) <= capacity, "ErrorCode_TooMany");
        city.Pay(march.cargo);
    }

    void Arrive(Player& owner, March& march, MapNode target) const override {
        RequireWelcome(owner, target);
        const std::vector<int64_t> goods = Delivers(owner, march);
        std::ranges::fill(march.cargo, 0);
        Player receiver(owner.world, target.owner);
        City(receiver).Refund(goods, 100);
        MailDelivery(owner.world, march, goods);
        sending.Count(owner, std::accumulate(goods.begin(), goods.end(), int64_t{0}));
        owner.Push(Msg::ShowTip{.type = kDelivered});
    }

    std::vector<int64_t> Delivers(Player& owner, const March& march) const override {
        std::vector<int64_t> goods;
        for (const int64_t amount : march.cargo) goods.push_back(AfterTax(owner, amount));
        return goods;
    }

private:
    static constexpr int kDelivered = 1;

    static void RequireWelcome(Player& player, const MapNode& city) {
        Require(NodeKind::Of(city).Welcomes(player, city), "ErrorCode_NotInAlliance");
    }

    static int64_t AfterTax(Player& sender, int64_t amount) {
        const int tax = MarchRules::TransportTax(City(sender).Effect(EffectId::TransportAddition));
        return amount * (kWholeShare - tax) / kWholeShare;
    }
};

const TransportMarch transportMarch;

}  // namespace

}  // namespace server
