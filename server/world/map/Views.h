#pragma once
#include "msg/world.h"
#include "server/world/map/Atlas.h"

namespace server {

// The part of the map that a player has asked for last. He is told of all that changes in it.
struct MapView {
    MapRules::Square near, far;  // with everything; with what is seen from afar
    int64_t followed = 0;        // a march of which he hears wherever it goes

    static MapView* Of(Player& player);  // nothing while he is not on the map
    static void ForEach(World& world, const std::function<void(Player& viewer, const MapView& view)>& action);
    bool Shows(const MapNode& node) const;
};

void ShowNode(World& world, const MapNode& node, bool isCityMove = false);
void HideNode(World& world, const MapNode& node, bool isDefeated);
// For what is seen at many places at once, such as a name or a flag: shows all nodes anew that look different then.
void ChangeLooks(World& world, const std::function<void()>& change);
bool IsSoughtAfter(World& world, const MapNode& node);  // a march stays there or is on its way

// What else a view holds, such as roads.
struct ViewPart : Registry<ViewPart, void(Player& viewer, const MapView& view, Msg::S2CWorldGet& seen)> {
    using Registry::Registry;
};

// What else the mini map holds.
struct MiniMapPart : Registry<MiniMapPart, void(Player& viewer, Msg::S2CSmallMapGet& seen)> {
    using Registry::Registry;
};

// A player has come out to the map, before he gets his first view.
struct OnMapOpened : Moment<OnMapOpened> {
    using Moment::Moment;
};

}  // namespace server
