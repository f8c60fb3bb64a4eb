#pragma once
#include "tests/support/Playthrough.h"

class OvrenComponent;

// Moves and looks around on the world map, for play-throughs.
namespace OnTheMap {

void FlyOut(Playthrough& player);   // taps the main screen's button and waits for the nodes around the city
void FlyHome(Playthrough& player);  // until the city's main screen lies open

Msg::WPoint Home();                                          // the tile of the player's city
Msg::WPoint Center();                                        // the one in the middle of the screen
Vector2 ScreenPointOf(const Msg::WPoint& tile);              // where to tap it
Handle<OvrenComponent> ViewAt(const Msg::WPoint& tile);      // the view of the node on this tile
void LookAt(Playthrough& player, const Msg::WPoint& tile);   // puts the camera there, and waits for the nodes
void TapTile(Playthrough& player, const Msg::WPoint& tile);  // looks at it first, and waits for its menu
void PinchToHeight(Playthrough& player, float height);       // to within a few percent

// Nodes that the server knows nothing of, to be pushed. They are gone with its next view.
Ref<Msg::WorldNodeData> Node(int type, const Msg::WPoint& tile, int level = 1);
void PushNode(Playthrough& player, const Ref<Msg::WorldNodeData>& node, bool isCityMove = false);

size_t CountObjects();  // number of objects in the whole scene, with the inactive ones

}  // namespace OnTheMap
