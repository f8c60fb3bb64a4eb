#include "server/world/map/NodeKind.h"

#include "server/alliance/Alliance.h"

namespace server {

static std::map<int, const NodeKind*>& NodeKinds() {
    static std::map<int, const NodeKind*> kinds;
    return kinds;
}

NodeKind::NodeKind(std::initializer_list<int> types) {
    for (const int type : types)
        if (!NodeKinds().emplace(type, this).second)
            throw std::logic_error(fmt::format("two kinds of nodes have the type {}", type));
}

const NodeKind& NodeKind::Of(const MapNode& node) { return *NodeKinds().at(node.type); }

void NodeKind::CheckAttack(Player&, const MapNode&, bool) const { throw Refusal("ErrorCode_TargetProtected"); }
void NodeKind::CheckScouting(Player&, const MapNode&) const { throw Refusal("ErrorCode_TargetProtected"); }

bool NodeKind::Welcomes(Player& guest, const MapNode& node) const {
    const int64_t holder = HolderOf(guest.world, node);
    return holder != guest.uid && AreAllies(guest.world, guest.uid, holder);
}

Ref<Msg::WorldNodeData> DescribeNode(Player& viewer, const MapNode& node) {
    World& world = viewer.world;
    const NodeKind& kind = NodeKind::Of(node);
    auto seen = MakeRef(Msg::WorldNodeData{.point = node.tile.For(viewer),
                                           .type = node.type,
                                           .userId = kind.HolderOf(world, node),
                                           .level = node.level,
                                           .cid = node.cid});
    if (seen->userId != 0) seen->name = NameOf(world, seen->userId);
    seen->allianceId = AllianceIdOf(world, seen->userId);
    const AllianceRecord& alliance = Alliance(world, seen->allianceId).Read();
    seen->allianceName = alliance.name;
    seen->allianceFlag = alliance.flag;
    seen->allianceShortName = alliance.tag;
    kind.Describe(viewer, node, *seen);
    return seen;
}

}  // namespace server
