#pragma once
#include "server/world/fights/Army.h"
#include "server/world/map/Atlas.h"

namespace server {

// Says how map nodes of some types look, such as cities or monsters, and what can be done with them. Each kind has a
// file of its own with one static object. What a kind doesn't override is impossible with its nodes.
class NodeKind {
public:
    static const NodeKind& Of(const MapNode& node);
    virtual ~NodeKind() = default;

    // ---- What clients are shown

    virtual bool IsSeenFromAfar() const { return false; }
    // Returns the player who holds the node, for an alliance's building the alliance's leader; 0 means nobody.
    virtual int64_t HolderOf(World&, const MapNode&) const { return 0; }
    virtual void Describe(Player& /*viewer*/, const MapNode&, Msg::WorldNodeData&) const {}
    virtual void Detail(Player& /*viewer*/, const MapNode&, Msg::S2CWorldGetDetail&) const {}

    // ---- Attacks and scouting. The checks refuse a march when it leaves, and again when it arrives.

    // Returns the armies that defend the node, the leader's first.
    virtual std::vector<Army> Defenders(World&, const MapNode&) const { return {}; }
    virtual void CheckAttack(Player& attacker, const MapNode& node, bool isRally) const;
    virtual int StaminaFor(const MapNode&) const { return 0; }
    virtual void Attacked(World&, MapNode, const std::vector<March*>& /*the leader's first*/) const {}
    virtual void CheckScouting(Player& scout, const MapNode& node) const;
    // Adds to the scouts' report what they see at the node besides its armies, such as resources.
    virtual void Scouted(World&, const MapNode&, Msg::SpyReport&) const {}

    // ---- Garrisons

    struct Garrison {
        int marches = 0, soldiers = 0;  // largest numbers of marches and of soldiers that may stay at the node
    };
    virtual Garrison GarrisonOf(World&, const MapNode&) const { return {}; }
    // Returns whether the guest may reinforce the node. By default that holds for allies of its holder.
    virtual bool Welcomes(Player& guest, const MapNode& node) const;
    // Handles attackers whose own alliance has taken the node while they were on their way, for example by letting them
    // stay as guards. Returns false if it does nothing.
    virtual bool TakeIn(World&, const MapNode&, const std::vector<March*>& /*the leader's first*/) const {
        return false;
    }

protected:
    explicit NodeKind(std::initializer_list<int> types);
};

Ref<Msg::WorldNodeData> DescribeNode(Player& viewer, const MapNode& node);

}  // namespace server
