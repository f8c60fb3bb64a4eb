#pragma once
#include "server/world/map/Atlas.h"

namespace server {

// The part of the map that a player has requested last. The player gets all changes in it.
struct MapView {
    // In `near` the player sees all nodes, in `far` only those that are shown even on a map that is zoomed out, such as
    // cities.
    MapRules::Square near, far;
    int64_t followed = 0;  // id of a march that is shown wherever it goes; 0 means none

    static MapView* Of(Player& player);  // returns the player's view; nothing if the player isn't on the map
    static void ForEach(World& world, const std::function<void(Player& viewer, const MapView& view)>& action);
    bool Shows(const MapNode& node) const;
};

void ShowNode(World& world, const MapNode& node, bool isCityMove = false);
void HideNode(World& world, const MapNode& node, bool isDefeated);
// Makes a change that can be seen at many places, such as that of a name or a flag. Nodes that then look different are
// sent again to the players who see them.
void ChangeLooks(World& world, const std::function<void()>& change);
// Returns whether a march stays at the node, is on its way to it, or is a rally that still gathers against it.
bool IsSoughtAfter(World& world, const MapNode& node);

// A function that adds something to the response with a view of the map, such as roads. Define a static constant to
// register it:
//     static const ViewPart roads([](Player& viewer, const MapView& view, Msg::S2CWorldGet& seen) { … });
using ViewPart = Registry<struct ViewPartList, void(Player& viewer, const MapView& view, Msg::S2CWorldGet& seen)>;

// A function that adds something to the response with the mini map, such as castles. Define a static constant to
// register it:
//     static const MiniMapPart castles([](Player& viewer, Msg::S2CSmallMapGet& seen) { … });
using MiniMapPart = Registry<struct MiniMapPartList, void(Player& viewer, Msg::S2CSmallMapGet& seen)>;

// Registers a function that is called when a player opens the map, before the first view is sent.
using OnMapOpened = Moment<struct OnMapOpenedList>;

}  // namespace server
