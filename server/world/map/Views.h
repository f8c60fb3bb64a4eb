#pragma once
#include "msg/world.h"
#include "server/world/map/Atlas.h"

namespace server {

// The part of the map that a player has requested last. The player is sent all changes in it.
struct MapView {
    MapRules::Square near, far;  // in `near` the player sees all nodes, in `far` only those that are seen from afar
    int64_t followed = 0;        // a march that is shown wherever it goes

    static MapView* Of(Player& player);  // nothing if the player isn't on the map
    static void ForEach(World& world, const std::function<void(Player& viewer, const MapView& view)>& action);
    bool Shows(const MapNode& node) const;
};

void ShowNode(World& world, const MapNode& node, bool isCityMove = false);
void HideNode(World& world, const MapNode& node, bool isDefeated);
// Makes a change that is seen at many places, such as a name or a flag. Shows all nodes again that look different then.
void ChangeLooks(World& world, const std::function<void()>& change);
// Returns whether a march stays at the node or is on its way to it.
bool IsSoughtAfter(World& world, const MapNode& node);

// Adds more to the response with a view of the map, such as roads.
struct ViewPart : Registry<ViewPart, void(Player& viewer, const MapView& view, Msg::S2CWorldGet& seen)> {
    using Registry::Registry;
};

// Adds more to the mini map.
struct MiniMapPart : Registry<MiniMapPart, void(Player& viewer, Msg::S2CSmallMapGet& seen)> {
    using Registry::Registry;
};

// Called when a player opens the map, before the first view is sent.
struct OnMapOpened : Moment<OnMapOpened> {
    using Moment::Moment;
};

}  // namespace server
