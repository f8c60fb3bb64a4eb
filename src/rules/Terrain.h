#pragma once
#include "engine/Math.h"
#include "rules/MapRules.h"

// The heights, lakes and rivers of the world map. They are only for the eye: the client draws them (see Landscape), and
// the server lets nodes appear on level ground. Each value depends on the place alone. Places are in tiles; whole
// numbers are the corners of tiles.
namespace Terrain {

float Chance(int x, int y, int what);                 // pseudo-random number from 0 to 1 for this tile and purpose
float Patches(Vector2 place, float width, int what);  // smooth noise from 0 to 1, in patches of about this width

float HeightAt(Vector2 place);   // height of the land, from 0 to 1
int TerraceAt(float height);     // number of the terrace at this height; the client draws cliffs between terraces
float AboveLakes(float height);  // approximate distance to the shore in tiles; below 0 in a lake
// Returns the approximate distance to the middle of the next river in tiles; below 0 on its other side.
float BesideRiver(Vector2 place, float height);

enum class Ground { Level, Cliff, Water };
// Returns what the tiles are like: `Water` if a lake or river touches them, or else `Cliff` if a cliff does.
Ground GroundOf(const MapRules::Square& tiles);

}  // namespace Terrain
